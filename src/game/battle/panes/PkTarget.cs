/*
 * Shows the goals of a level on a card that falls in, then hands over to the board. setInfo fills
 * one row per goal and starts Fall, which drops the card, reveals the rows in turn and then sets
 * IsRead. Taps and Back both go through exit: before IsRead it reveals everything, after it
 * closePane sends the card out below. closePane stops Fall and starts GoOut, which hides the pane
 * once the card is gone. Rows are kept between levels, and count says how many of them are in use.
 */
using System.Collections;
using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>
/// Drops in before a battle and tells what the level asks for. The first tap shows all at once, the next one begins. Whoever has read it
/// at the entry of the level need not tap at all.
/// </summary>
public sealed class PkTarget : BattlePane
{
    private const int RowGap = 80;
    private const int RowsMiddle = -35;
    private const float MoveTime = 0.5f;
    private const float ReadTime = 1.2f;
    private const string Stress = "[C615DD]";

    private readonly List<Node> rows = [];
    [Child("blackbg")] private Sprite black = null!;
    [Child("info")] private Node info = null!;
    [Child("info/level")] private Label level = null!;
    [Child("info/targetItem")] private Node first = null!;
    [Child("info/hint")] private Node hint = null!;
    private int count;
    private float shade;

    private static float Outside => 870 + iPhoneX.More;

    /// <summary>All goals are shown: the next tap begins.</summary>
    public bool IsRead { get => hint.Active; private set => hint.Active = value; }

    public void setInfo(Dictionary<string, int> targets)
    {
        // A Fall or GoOut still running from before would move or hide the new card.
        StopRoutines();
        Show();
        IsRead = false;
        Get<BoxCollider>()!.On = true;
        level.Text = $"第{LevelShown}关";
        count = 0;
        // A level with fewer goals than the last would otherwise show old rows.
        foreach (var row in rows) row.Active = false;
        foreach (var (kind, wanted) in targets) Fill(Row(count++), kind, wanted);
        ViewUtil.setMiddlePosY(rows, count, RowGap, RowsMiddle);
        StartRoutine(Fall());
    }

    public override void Back() => exit();

    public void closePane()
    {
        if (!IsOpen) return;

        Leave();
        StopRoutines();
        // The board below is open from now on, while the card still falls.
        Get<BoxCollider>()!.On = false;
        AlphaTween.Begin(black.Node, 0.3f, 0);
        PositionTween.Begin(info, MoveTime, new Vector3(0, -Outside, 0));
        // Must come after StopRoutines, which would end it too.
        StartRoutine(GoOut());
        TutorManager.SendNotification_TutorGo($"PkBattleStart{PkProxy.curLevel}");
        view.resetEnemy();
    }

    protected override void Created()
    {
        rows.Add(first);
        // The scene's own darkness, kept before Fall first sets it to 0, is what Fall fades back
        // to.
        shade = black.Alpha;
        EventListener.Of(Node).onClick = _ => exit();
    }

    private void exit()
    {
        if (IsRead)
        {
            closePane();
            return;
        }

        // Fall isn't stopped: its later calls of Reveal skip what is already shown here.
        for (var i = 0; i < count; i++) Reveal(rows[i], isAtOnce: true);
        IsRead = true;
    }

    private Node Row(int index)
    {
        // Indices come in order from 0, so one copy is enough; the first row is there since
        // Created.
        if (index == rows.Count)
        {
            var row = first.Copy();
            row.SetParent(info, keepWorld: false);
            rows.Add(row);
        }

        return rows[index];
    }

    private static void Fill(Node row, string kind, int wanted)
    {
        row.Active = true;
        // The row is on but its parts are off; Reveal takes that as not shown yet.
        row.Child("icon")!.Active = row.Child("Label")!.Active = false;
        row.Child<Sprite>("icon")!.sprite = TopInfo.IconOf(PkProxy.Tables, kind);
        row.Child<Label>("Label")!.Text = PkProxy.getTagetStrByType(kind, wanted.ToString(), Stress, "[-]");
    }

    private static void Reveal(Node row, bool isAtOnce)
    {
        foreach (var part in new[] { row.Child("icon")!, row.Child("Label")! })
        {
            if (part.Active && !isAtOnce) continue;

            part.Active = true;
            var tween = part.Get<TweenerBase>()!;
            tween.ResetToOrigin();
            if (isAtOnce) tween.SetToFinal();
            else tween.PlayForward();
        }
    }

    private IEnumerator Fall()
    {
        black.Alpha = 0;
        info.Scale = Vector3.One;
        info.Position = new Vector3(0, Outside, 0);
        // The page comes out of the dark first.
        while (view.IsDark) yield return null;

        AlphaTween.Begin(black.Node, MoveTime, shade);
        PositionTween.Begin(info, MoveTime, Vector3.Zero);
        // With three goals the hint appears 0.6 + 0.9 + 0.5 = 2 seconds after the dark, and the
        // card, if it leaves by itself, does so 1.2 seconds later.
        yield return Yielders.GetWaitForSeconds(0.3f);

        ScaleTween.Begin(info, 0.2f, new Vector3(1, 0.8f, 1));
        yield return Yielders.GetWaitForSeconds(0.2f);

        ScaleTween.Begin(info, 0.1f, new Vector3(1.1f, 1, 1));
        yield return Yielders.GetWaitForSeconds(0.1f);

        // Nobody waits before an empty card: the goals come while it settles.
        ScaleTween.Begin(info, 0.2f, Vector3.One);
        for (var i = 0; i < count; i++)
        {
            Reveal(rows[i], isAtOnce: false);
            yield return Yielders.GetWaitForSeconds(0.3f);
        }

        yield return Yielders.GetWaitForSeconds(0.5f);

        IsRead = true;
        if (PkProxy.GoalsRead != PkProxy.curLevel) yield break;

        yield return Yielders.GetWaitForSeconds(ReadTime);

        closePane();
    }

    private IEnumerator GoOut()
    {
        // Gives the card the time of its tween; hiding at once would cut the fall off.
        yield return Yielders.GetWaitForSeconds(MoveTime);

        Hide();
    }
}
