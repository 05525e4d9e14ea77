using Orvane.Engine;

namespace Orvane;

/// <summary>A person's skins, side by side like a paper theatre. The one in the middle is the one on show.</summary>
public sealed class SkinCarousel : Script
{
    private const float Middle = 0.96f;
    private const float Beside = 0.74f;
    private const int Front = 3;

    private readonly LazyProperty<Node> template = new(static () => GM.asset.loadModuleComPrefab("knight", nameof(KnightItem)));
    private int index;
    private bool isDragged;

    [Child("grid_knights")] private Grid grid_knights = null!;
    [Child("grid_knights")] private CenterOnChild COC_knights = null!;

    /// <summary>The player has brought another skin into the middle.</summary>
    public Action<int>? Chosen { get; set; }

    public void Fill(IReadOnlyList<RuleConf_knight_skin> skins)
    {
        Utils.AdjItemNum(skins.Count, grid_knights, template);
        for (var i = 0; i < skins.Count; i++)
        {
            var at = i;
            var item = Item(i);
            ViewUtil.AddClickListener(item.Node, _ => Tapped(at));
            item.Node.Active = true;
        }

        grid_knights.Reposition();
        Draw(skins);
    }

    /// <summary>Shows anew which skins are owned.</summary>
    public void Draw(IReadOnlyList<RuleConf_knight_skin> skins)
    {
        for (var i = 0; i < skins.Count; i++) Item(i).Show(skins[i].Skin_code!, !HasSkin(skins[i]));
    }

    public void CenterOn(int wanted)
    {
        // News of the player's counters must not pull it from under her finger.
        if (isDragged) return;

        index = wanted;
        COC_knights.CenterOn(grid_knights.ChildAt(wanted), callback: false);
    }

    /// <summary>The one in the middle makes a gesture.</summary>
    public void Greet() => Item(index).Greet();

    internal static bool HasSkin(RuleConf_knight_skin skin) => GM.facade.RetrieveProxy<PlayerProxy>(PlayerProxy.NAME)!.HasSkin(skin.Skin_code!);

    protected override void Created()
    {
        Get<ScrollView>()!.onDragStarted.Add(() => isDragged = true);
        COC_knights.onCenter.Add(Centred);
    }

    protected override void Disabled() => isDragged = false;

    protected override void Late()
    {
        if (Get<ScrollView>() is not { } view) return;

        var alpha = Node.Above<SkinPage>()?.Get<Panel>()?.Alpha ?? 1;
        for (var i = 0; grid_knights.ChildAt(i, hidden: true) is { } cell; i++)
        {
            var away = Math.Min(1, Math.Abs(view.PlaceOf(cell).X - view.Middle.X) / grid_knights.CellWidth);
            cell.Get<KnightItem>()!.Stand(Middle - ((Middle - Beside) * away), away < 0.5f ? Front : Front - 1, alpha);
        }
    }

    private KnightItem Item(int at) => grid_knights.ChildAt(at, hidden: true)!.Get<KnightItem>()!;

    // The list also centres by itself when it appears: only the player's own drag chooses.
    private void Centred(Node? cell)
    {
        if (!isDragged)
        {
            CenterOn(index);
            return;
        }

        isDragged = false;
        Choose(COC_knights.GetIndex());
    }

    private void Tapped(int at)
    {
        if (at == index) Greet();
        else Choose(at);
    }

    private void Choose(int at)
    {
        if (at == index) return;

        index = at;
        Chosen?.Invoke(at);
    }
}
