/*
 * Lays out the cards from the lists that the mediator hands over, and keeps the rare ones shining
 * in a routine. Opening asks the mediator for the last shown element, and the answer comes back
 * within that call through SetKnights. That method fills, wires and deals the cards, then places
 * the end of the scroll area and refreshes the lanterns.
 */
using System.Collections;
using Orvane.Engine;

namespace Orvane;

/// <summary>A hall with the cards of all knights. A tap on one, met or not, opens his room.</summary>
public sealed class KnightOverviewUI_V2 : FadingPage
{
    private const float TimeBetweenShines = 4;
    private const float ShineAfterShine = 0.3f;

    // So that the last row can be lifted out of the dusk at the lower end.
    private const float BelowLastRow = 300;

    private readonly LazyProperty<Node> template = new(static () => GM.asset.loadModuleComPrefab("knight", "KnightOverviewItem"));

    [Child("typeButtons")] private TypeButtons_V2 typeButtons = null!;
    [Child("sv_knights")] private ScrollView sv_knights = null!;
    [Child("sv_knights/grid_knights")] private Grid grid_knights = null!;
    [Child("sv_knights/end")] private Node end = null!;

    protected override Action BackAction => static () => PageManager.GoTo(Pages.Main);

    /// <summary>Gets the hall ready while the player is still at home.</summary>
    public static void Prepare() => Assets.Warm(
    [
        "prefabs/module/knightoverview/KnightOverviewPage", "prefabs/module/knight/KnightOverviewItem", "prefabs/module/knight/KnightPage",
        .. KnightTables.Knights.AllKnights.Select(static row => $"textures/knight/{Players.GetKnightSkinCodeByCode(row.Knight_code!)}"),
    ]);

    public override void Open()
    {
        base.Open();
        Assets.Warm(Enumerable.Range(1, 5).Select(static element => $"textures/knightground/{element}"));
        // Builds the list anew on each opening, so levels and skins changed meanwhile show up.
        if (GM.facade.RetrieveMediator<KnightOverviewMediator>(Pages.KnightOverview) is { } list) list.ShowKnight(list.CurrentType);
    }

    public void SetKnights(KnightUISetKnightsVO vo)
    {
        sv_knights.ResetPosition();
        Utils.AdjItemNum(vo.Count, grid_knights, template);
        for (var i = 0; i < vo.Count; i++)
        {
            var card = Card(i);
            // Met knights take the first places and the others follow: with 5 met, card 7 shows
            // LockedKnights[2].
            var isMet = i < vo.UnlockedKnights.Count;
            var code = isMet ? vo.UnlockedKnights[i].Code : vo.LockedKnights[i - vo.UnlockedKnights.Count].Knight_code;
            if (KnightTables.Knights.GetKnightByCode(code) is not { } row) continue;

            if (isMet) card.Show(vo.UnlockedKnights[i], row);
            else card.ShowLocked(row);
            WhenTapped(card.Face, () => OpenKnight(row));
            // While the finger is still down his room is being lit.
            card.Face.GetOrAdd<EventListener>().onPress = (_, _) => KnightPortrait.Prepare(Players.GetKnightSkinCodeByCode(row.Knight_code!));
            card.Deal(i);
        }

        grid_knights.Reposition();
        // Whole-number division counts the rows below the first: 10 cards at 4 a line give 9 / 4 =
        // 2, so the end lies two cells and BelowLastRow under the grid's origin.
        end.Y = grid_knights.Node.Y - ((vo.Count - 1) / grid_knights.PerLine * grid_knights.CellHeight) - BelowLastRow;
        Display();
    }

    public override void Display() => typeButtons.Display();

    protected override void InitialAction()
    {
        base.InitialAction();
        typeButtons.Initial();
        AddChild(typeButtons);
        if (iPhoneX.More is > 0 and var more && sv_knights.Get<Panel>() is { } view)
        {
            // Very tall screens have room for another row.
            view.ClipRect = view.ClipRect with { W = view.ClipRect.W + (2 * more) };
            typeButtons.Node.Y += more;
            grid_knights.Node.Y += more;
        }
    }

    protected override void Enabled() => StartRoutine(Shine());

    /// <summary>
    /// Looks among hidden children too, because a card may still be inactive here: Deal, which
    /// activates it, comes last.
    /// </summary>
    private KnightOverviewItem_V2 Card(int index) => grid_knights.ChildAt(index, hidden: true)!.Get<KnightOverviewItem_V2>()!;

    internal static void OpenKnight(RuleConf_knight row)
    {
        // The knight and his skins are sent before the page changes, so they are on their way
        // before his room opens.
        GM.facade.Send(Notices.SetKnights, new KnightUIDateVO_SkinVersion { Knight = row, Skins = KnightTables.Skins.GetAllSkinByCode(row.Knight_code!) });
        PageManager.GoTo(Pages.Knight);
    }

    private IEnumerator Shine()
    {
        while (true)
        {
            // Stands outside the inner loop, so that a list without a rare card still yields;
            // otherwise the endless loop would never give the frame back. Three rare cards make a
            // round of 4 + 3 * 0.3 = 4.9 seconds.
            yield return Yielders.GetWaitForSeconds(TimeBetweenShines);

            foreach (var card in grid_knights.Children())
            {
                if (card.Get<KnightOverviewItem_V2>() is not { CanShine: true } rare) continue;

                rare.Shine();
                yield return Yielders.GetWaitForSeconds(ShineAfterShine);
            }
        }
    }
}
