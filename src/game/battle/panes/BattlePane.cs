using System.Numerics;
using myspace;
using Orvane.Engine;

namespace Orvane;

/// <summary>A pane over the battle. It is made once, rests hidden and serves every later battle.</summary>
public abstract class BattlePane : Script, ISheet
{
    [NotCopied]
    public bool IsOpen { get; private set; }

    protected PkView view { get; private set; } = null!;

    /// <summary>Number of the level; in the tower, of its floor.</summary>
    protected static int LevelShown => PkProxy.isPKTaskPK ? PkProxy.PKTastLevel : PkProxy.curLevel;

    /// <summary>Stamina that a battle of this level costs.</summary>
    protected static int Price => int.TryParse(PkProxy.CurLvConf.Cost_strength, out var price) ? price : 0;

    public void init(PkView view) => this.view = view;

    public virtual void Back() { }

    public virtual void Draw() { }

    /// <summary>At once.</summary>
    internal virtual void Hide() => Node.Active = IsOpen = false;

    protected static void Click() => GM.sound.PlayTap();

    /// <summary>A button clicks and does something, while the pane is open and waits for no answer.</summary>
    protected void WhenTapped(Button button, Action action) => Sheets.WhenTapped(this, button.Node, () =>
    {
        Click();
        action();
    });

    /// <returns>Whether the player can pay for another battle; if not, the shop window for stamina opens.</returns>
    protected static bool HasStamina()
    {
        if (GameManager.GetPlayerData()?.Power >= Price) return true;

        Sheets.Open<PowerSupplyPane>();
        return false;
    }

    protected void Show()
    {
        Node.Position = Vector3.Zero;
        Node.Active = IsOpen = true;
        Draw();
    }

    /// <summary>It is on its way out: what lies below can be used.</summary>
    protected void Leave() => IsOpen = false;

    /// <summary>An effect that belongs to this pane.</summary>
    /// <param name="above">How far over the pane's own pictures.</param>
    protected Node? MakeEffect(string path, float x, float y, int above)
    {
        if (GM.asset.loadEffPrefab(path)?.Copy() is not { } effect) return null;

        effect.SetParent(Node, keepWorld: false);
        effect.Position = new Vector3(x, y, 0);
        foreach (var renderer in effect.AllBelow<Renderer>(hidden: true)) renderer.SortingOrder += above;
        return effect;
    }

    protected static void Replay(Node? effect)
    {
        if (effect is null) return;

        effect.Active = false;
        effect.Active = true;
    }
}
