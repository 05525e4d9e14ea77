/*
 * Draws the link while the player builds it. Joined and SteppedBack keep a stack of threads and
 * lead to LinkChanged, which dims the balls that can't follow, nudges the head's neighbours and
 * refreshes banner, shield and power. LinkReleased undoes the nudges and LinkGone returns the
 * threads. Marks of coming hits are opened at once by Mark, but Close merely notes them, and Step
 * takes them away at the next frame. Threads, marks and score labels are borrowed from a pool and
 * have to be given back.
 */
using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>The link under the player's finger: its thread, what can still join it, and what its skill will hit.</summary>
internal sealed partial class BattleScreen
{
    private const string Line = "prefabs/module/pk/linkline";
    private const string Icon = "prefabs/module/pk/explosionIcon";
    private const string ScoreLabel = "prefabs/module/pk/scoreLabel";
    private const float Dimmed = 0.35f;
    private const int Nudge = 4;
    private const string Opening = "1";
    private const string Closing = "2";
    private const double CloseTime = 1;

    /// <summary>
    /// In the order of the link, so the last thread leads to its head. The first element brings
    /// none: 4 elements have 3 threads.
    /// </summary>
    private readonly List<Node> lines = [];
    private readonly Dictionary<int, Node> icons = [];
    /// <summary>
    /// Cells whose mark was closed since the last frame and not set again.
    /// </summary>
    private readonly HashSet<int> staleIcons = [];
    /// <summary>
    /// The cells allowed by Dim; null allows all.
    /// </summary>
    private IReadOnlyList<int>? asked;
    private Sprite banner = null!;
    private Node shield = null!;

    private void FindLinkParts()
    {
        banner = Find<Sprite>("equMap/hurt");
        shield = Find("equMap/defend");
    }

    /// <summary>Once a frame.</summary>
    public void Step(float seconds)
    {
        // The film goes first, so marks closed by its callbacks leave in this same frame.
        film.Advance(seconds);
        // A mark that is set again in the same frame goes on; only the others leave.
        foreach (var cell in staleIcons)
            if (icons.Remove(cell, out var icon)) CloseMark(icon);

        staleIcons.Clear();
    }

    public void Joined(EquItem element, EquItem? before, int direction)
    {
        if (before is not null)
        {
            // The thread runs from the former head to the new one, and the former head comes down
            // before the new one is lifted.
            lines.Add(TakeLine(before.Cell, element.Cell));
            Settle(before);
        }

        LookOf(element)?.Dress(effects);
        Lift(element);

        LinkChanged(element);
    }

    public void SteppedBack(EquItem last, EquItem end)
    {
        // The newest thread belongs to the element that leaves. Bringing that element down is left
        // to Unlink.
        if (lines.Count > 0)
        {
            pieces.Back(lines[^1]);
            lines.RemoveAt(lines.Count - 1);
        }

        Lift(end);
        LinkChanged(end);
    }

    public void Unlink(EquItem element)
    {
        LookOf(element)?.Dress(effects);
        Settle(element);
    }

    public void LinkReleased()
    {
        foreach (var look in elements)
        {
            look.Fade(IsMeant(look) ? 1 : Dimmed);
            // Without a head no ball counts as near, so the nudged ones go home.
            Push(look, null);
        }

        // The earlier elements came down when their successors joined; just the last is still
        // lifted.
        if (lm.linkItem.linkEqus is [.., { } last]) Settle(last);
        banner.Node.Active = shield.Active = false;
        bar.flushTempPower(0);
        missing = 0;
    }

    public void LinkGone()
    {
        foreach (var line in lines) pieces.Back(line);
        lines.Clear();
    }

    public void LineDone() => TutorManager.SendNotification_TutorGo(MVCConst.PK + Config.TutorExtraMsg.LineDone);

    public void LinkPlayed() => MovePlayed?.Invoke();

    public void LinkOver() => effects.clear();

    /// <summary>Told as soon as a link counts.</summary>
    public Action? MovePlayed { get; set; }

    public void Mark(ExplosionIcon icon, int cell)
    {
        if (icon.IsHidden) return;

        // Takes back a Close from the same frame, so the mark that is showing stays and its
        // animation runs on.
        staleIcons.Remove(cell);
        if (!icons.TryGetValue(cell, out var mark)) icons[cell] = mark = pieces.Take(Icon);
        mark.Position = BoardPlaces.Of(cell);
        mark.Active = true;
        var figure = mark.Below<Skeleton>()!;
        var data = GM.asset.Orvane_loadRigAnimation(icon.skeletonName);
        // A pooled mark may still carry the figure of its last use. It is rebuilt just when
        // skeleton or skin differ, since rebuilding would restart a figure that is already right.
        if (figure.Data != data || figure.InitialSkin != icon.skinName)
        {
            figure.Data = data;
            figure.InitialSkin = icon.skinName;
            figure.Initialise(overwrite: true);
        }

        if (figure.AnimationName != icon.animationName) figure.Play(icon.animationName, loop: true);
    }

    /// <summary>
    /// Goes by the place where the icon was first set, so a mark is found here only if it was shown
    /// at that cell.
    /// </summary>
    public void Close(ExplosionIcon icon) => staleIcons.Add(icon.key);

    public void Preview(EquItem crystal, int left) => LookOf(crystal)?.Preview(left);

    public void Points(int cell, int points)
    {
        if (points <= 0) return;

        var label = pieces.Take(ScoreLabel, effectLayer);
        label.Position = BoardPlaces.Of(cell);
        label.Get<Label>()!.Text = "+" + points.ToString();
        label.Active = true;
        PositionTween.Begin(label, 0.6f, label.Position + new Vector3(0, 50, 0));
        // The label rises for 0.6 seconds and stays until 1, so it isn't returned to the pool
        // while it still moves.
        film.After(1, () => pieces.Back(label));
    }

    /// <summary>A knight's own mark flies apart; the others are just gone.</summary>
    private void CloseMark(Node mark)
    {
        var figure = mark.Below<Skeleton>()!;
        if (figure.AnimationName is not { } name || !name.EndsWith(Opening, StringComparison.Ordinal))
        {
            pieces.Back(mark);
            return;
        }

        // The last character is swapped: a name such as "x1" plays "x2" once. The mark has already
        // left the dictionary, so a new one can open on the cell meanwhile.
        figure.Play(name[..^1] + Closing, loop: false);
        film.After(CloseTime, () => pieces.Back(mark));
    }

    private Node TakeLine(int from, int to)
    {
        var line = pieces.Take(Line);
        line.Position = BoardPlaces.Of(from);
        var way = BoardPlaces.Of(to) - line.Position;
        // The picture of the thread stands upright, hence the 90 degrees: a way straight to the
        // right has angle 0 and turns it by 90. Its length is stretched in cells, so a way of one
        // CellSize gives scale 1.
        line.Angle = float.RadiansToDegrees(MathF.Atan2(way.Y, way.X)) + 90;
        line.Scale = new Vector3(1, way.Length() / BoardPlaces.CellSize, 1);
        line.Active = true;
        return line;
    }

    /// <summary>
    /// The sound climbs with the link: 1 plays YX022, 7 YX028, 9 YX030 and 14 YX035. The lengths 8
    /// and 15 have sounds of their own, and from 16 on it stays the same.
    /// </summary>
    private static void PlayStep(int count) => GM.sound.Play(count switch
    {
        8 => "YX039",
        15 => "YX040",
        >= 16 => "YX036",
        _ => $"YX0{count + 21}",
    }, repeat: true);

    /// <summary>Shows who can still join, how strong the link is, and gives its head some room.</summary>
    private void LinkChanged(EquItem head)
    {
        var link = lm.linkItem;
        var count = link.linkEqus.Count;
        PlayStep(count);
        var end = link.End();
        foreach (var look in elements)
        {
            if (look.element is not { } other) continue;

            // Bright are linked elements and those that may follow the head, as long as Dim's
            // cells include them.
            look.Fade((other.state == EquState.Linked || end.MayFollow(other)) && IsMeant(look) ? 1 : Dimmed);
            Push(look, head);
        }

        banner.Node.Active = Grades.LinkCountGrade2(count);
        if (banner.Node.Active) banner.sprite = Grades.LinkCountGrade3(count) ? "linkhurt2" : "linkhurt1";
        // The shield warns that the enemy is immune to the link's colour; Immune 0 never shows it.
        shield.Active = battle.Enemies.Immune is > 0 and var color && color == link.targetEquType;
        shield.Position = BoardPlaces.Of(head.Cell) + new Vector3(0, 30, 0);
        bar.flushTempPower(count);
        // Slot 0 holds no knight and is left out.
        foreach (var hero in heroes.AsSpan(1)) hero.Power(count);
        if (Grades.LinkCountGrade2(count)) effects.Flash(bar.effPos, count);
    }

    /// <summary>Only these cells stay bright; without them, all.</summary>
    internal void Dim(IReadOnlyList<int>? way)
    {
        asked = way;
        foreach (var look in elements) look.Fade(IsMeant(look) ? 1 : Dimmed);
    }

    /// <summary>
    /// A look without an element stays bright, as it has no cell to compare.
    /// </summary>
    private bool IsMeant(EquLook look) => asked is null || look.element is not { } element || asked.Contains(element.Cell);

    /// <summary>A mask holds its ball in place.</summary>
    private bool IsCovered(EquItem element) => lm.maskHDic[element.Cell] is not null;

    /// <summary>The head of the link stands above everything; only its own frame stays over it.</summary>
    private void Lift(EquItem head)
    {
        LookOf(head)?.Lift();
        FrameOf(head)?.Float(isUp: true);
    }

    private void Settle(EquItem element)
    {
        LookOf(element)?.Settle();
        FrameOf(element)?.Float(isUp: false);
    }

    private HinderLook? FrameOf(EquItem element) => lm.maskHDic[element.Cell]?.Look as HinderLook;

    private void Push(EquLook look, EquItem? head)
    {
        if (look.element is not { } element) return;

        // The pair 9, 9 merely stands for "too far away": it fails the test for neighbours below.
        var (x, y) = head is null ? (9, 9) : (element.posx - head.posx, element.posy - head.posy);
        var isNear = Math.Abs(x) <= 1 && Math.Abs(y) <= 1 && element.state != EquState.Linked && !IsCovered(element);
        // A ball that is neither near nor out of place needs no move; this runs over the whole
        // board at each change of the link.
        if (!isNear && !look.IsNudged) return;

        look.IsNudged = isNear;
        // A right-hand neighbour (x = 1) moves 4 to the right. Rows count against the screen's y,
        // so that part has its sign turned.
        look.MoveTo(BoardPlaces.Of(element.Cell) + (isNear ? new Vector3(Nudge * x, -Nudge * y, 0) : Vector3.Zero), 0.2);
    }

    private void ClearLink()
    {
        LinkGone();
        // Marks go back at once, without the closing animation that Step would give them.
        foreach (var icon in icons.Values) pieces.Back(icon);
        icons.Clear();
        staleIcons.Clear();
        banner.Node.Active = shield.Active = false;
    }
}
