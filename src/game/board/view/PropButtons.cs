/*
 * Runs the prop buttons from tap to effect. Press checks whether a prop may be used; one without a
 * target goes straight to Ask, the others pass through Choose, which masks unfit cells and waits
 * for a tap. Ask holds the board and sends the request, and the answer ends in Use or Release. The
 * callbacks keep the battle they began with and compare it with the present one, since the view
 * can replace or clear it meanwhile.
 */
using myspace;
using Orvane.Engine;

namespace Orvane;

/// <summary>
/// The three props beside the board. Hammer and wand ask for their target first. A prop acts when the server has taken it, and nothing
/// else happens on the board until then.
/// </summary>
public sealed class PropButtons : Script
{
    private const string Mask = "prefabs/module/pk/blackMask";

    private static readonly System.Collections.Immutable.ImmutableArray<string> names = ["", "resetBtn", "hamerBtn", "magicBtn"];

    private readonly Label[] counts = new Label[4];
    /// <summary>
    /// Indexed by kind, with place 0 unused. The −1 differs from an owned count of 0, so the first
    /// frame writes "+" even for a player who has none.
    /// </summary>
    private readonly int[] shown = [0, -1, -1, -1];
    private readonly List<Node> masked = [];
    private NodeStock masks = null!;
    private BlackPane dark = null!;
    private BoardTouch touch = null!;
    private PkView view = null!;
    private int aimed;

    /// <summary>A target is being chosen.</summary>
    public bool inChooseProp => aimed > 0;

    internal Battle? battle { get; set; }

    internal void Begin(BoardTouch board, PkView page)
    {
        (touch, view) = (board, page);
        masks = new NodeStock(Node.Child("maskPane")!);
        dark = Node.Child<BlackPane>("blackGo")!;
        for (var kind = 1; kind <= 3; kind++)
        {
            // The loop has a single variable for all its handlers. Without this copy each button
            // would call Press(4), the value left when the loop ends.
            var chosen = kind;
            counts[kind] = Node.Child<Label>(names[kind] + "/Label")!;
            EventListener.Of(Node.Child(names[kind])!).onClick = _ => Press(chosen);
        }

        EventListener.Of(Node.Child("blackGo/undo")!).onClick = _ => cancelPropUse();
    }

    /// <summary>The choice is over.</summary>
    internal void cancelPropUse()
    {
        // The view also calls this at the start of a battle, when often nothing is being chosen;
        // then there is no button to bring back. It has to run before aimed is cleared, which
        // names that button.
        if (aimed > 0)
        {
            battle?.Board.checkMapFlush.Hint();
            Node.Child(names[aimed])!.Active = true;
        }

        aimed = 0;
        touch.Aim = null;
        dark.setUsePropState(false);
        foreach (var mask in masked) masks.Back(mask);
        masked.Clear();
    }

    protected override void EveryFrame()
    {
        for (var kind = 1; kind <= 3; kind++)
        {
            var owned = Owned(kind);
            if (owned == shown[kind]) continue;

            shown[kind] = owned;
            counts[kind].Text = owned > 0 ? owned.ToString() : "+";
        }
    }

    private static int Owned(int kind) => GameManager.GetPlayerData() is not { } player ? 0 : kind switch
    {
        LevelItems.Reset => player.ItemReset,
        LevelItems.Hammer => player.ItemHammer,
        _ => player.ItemWand,
    };

    private void Press(int kind)
    {
        if (battle is not { Board.canClickHandler: true } running || inChooseProp || Sheets.IsAsking(view)) return;

        // Asked before the count, so that a player at the limit with none left gets the bubble and
        // not the shop.
        if (running.Props.IsUsedUp(kind))
        {
            GM.facade.Send(Notices.ShowBubble, $"单局最多使用{UseProp.LimitOf(kind)}次");
        }
        else if (Owned(kind) == 0)
        {
            // The tap after the last one did not ask for more.
            if (!NetManager.Instance.IsOneTooMany(UseOf(kind))) ShopUI.ShowMultyItemPop(kind + 2);
        }
        else if (kind == LevelItems.Reset)
        {
            Ask(running, kind, 0);
        }
        else
        {
            Choose(running, kind);
        }
    }

    private void Choose(Battle running, int kind)
    {
        running.Show.StopHint();
        aimed = kind;
        // The way out takes its place.
        var button = Node.Child(names[kind])!;
        button.Active = false;
        dark.setUsePropState(true, button);
        foreach (var cell in LevelManager.Cells)
        {
            if (running.Props.IsTarget(kind, cell)) continue;

            var mask = masks.Take(Mask);
            mask.Position = BoardPlaces.Of(cell);
            mask.Active = true;
            masked.Add(mask);
        }

        touch.Aim = cell =>
        {
            if (!running.Props.IsTarget(kind, cell)) return;

            // Ends the choice before the request goes out: Aim is cleared, so another tap cannot
            // pick a second target.
            cancelPropUse();
            Ask(running, kind, cell);
        };
    }

    /// <summary>The board waits with the request, and gets back what the answer allows.</summary>
    private void Ask(Battle running, int kind, int cell)
    {
        // Read now, while the tapped cell still holds its ball: the wand works by colour, the
        // hammer by cell. An empty cell gives 0.
        var color = running.Board.map[cell]?.baseColor ?? 0;
        running.Hold(Holds.Prop);
        // Pay calls the count again if the line broke: with 3 before and 2 at the next Fetch, the
        // prop was paid for and Use still runs. Release has by then already freed the board.
        view.Pay(view, UseOf(kind), () => Owned(kind), () => Use(running, kind, cell, color), () => Release(running));
    }

    private Request UseOf(int kind)
    {
        // Takes the part before the underscore, "12" from "12_ab". Split returns at least one
        // part, so the index holds even while the id is unknown.
        var code = view.battleId.Split('_')[0];
        return PkProxy.isPKTaskPK
            ? new ActivityBattleRQ { Type = ActivityBattleRQ.UseItem, BattleCode = code, BattleData = kind.ToString() }
            : new LevelItemUseRQ { Type = kind, BattleCode = code };
    }

    private void Release(Battle running)
    {
        running.Release(Holds.Prop);
        // Choose or an earlier battle may have left the hint stopped; only the battle on screen
        // gets it back.
        if (running == battle) running.Board.checkMapFlush.Hint();
    }

    private void Use(Battle running, int kind, int cell, int color)
    {
        // Another battle has begun while the server thought about it.
        if (running != battle) return;

        running.Release(Holds.Prop);
        switch (kind)
        {
            case LevelItems.Reset:
                GM.sound.Play("YX091");
                running.Props.useresetPropSec();
                break;
            case LevelItems.Hammer: running.Props.useHamerPropSec(cell); break;
            default: running.Props.useMagicPropSec(color); break;
        }
    }
}
