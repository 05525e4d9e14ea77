/*
 * Switches a knight's page between two states: panels on the screen, or a near portrait alone with
 * a spoken line. OnOpend brings the panels in and makes taps count; an accepted tap runs Tween,
 * which flips hasPlayed and moves portrait, side panels, bottom panel and bars together. OnClose
 * puts things back from either state. KnightCode must be set before a tap, because ZoomIn looks up
 * the line by it.
 */
using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>A tap on the portrait brings it nearer: everything else leaves the screen and the knight says a line. Another tap ends it.</summary>
public sealed class Magnifier_Goddess : Script
{
    private Vector3 ZoomFrom;

    public PositionTween BottomPartTween { get; set; } = null!;

    public PositionTween TopPartTween { get; set; } = null!;

    public PositionTween? RightPartTween { get; set; }

    public PositionTween? LeftPartTween { get; set; }

    public Node Portrait { get; set; } = null!;

    /// <summary>What the person says then.</summary>
    public DailyDialogueBubble words { get; set; } = null!;

    /// <summary>
    /// Its X must differ from the portrait's first X scale, because Zoom divides by that
    /// difference.
    /// </summary>
    public Vector3 ZoomTo { get; set; } = new(100);

    /// <summary>Seconds of the whole way.</summary>
    public float ZoomDuration { get; set; } = 1;

    /// <summary>Who speaks.</summary>
    [NotCopied]
    public string KnightCode { get; set; } = "";

    [NotCopied]
    public bool interactive { get; set; }

    /// <summary>The page's panels are on the screen.</summary>
    public bool hasPlayed { get; private set; }

    public void OnOpend()
    {
        interactive = hasPlayed = true;
        BottomPartTween.PlayForward();
        TopPartTween.PlayForward();
    }

    public void OnClose()
    {
        // Closed while near, the page still owes the bars their return. The flags are read here
        // before the next line clears them.
        if (!hasPlayed && interactive) GM.facade.Send(Notices.OpenBars);
        interactive = hasPlayed = false;
        ZoomOut();
        foreach (var part in new[] { LeftPartTween, RightPartTween, BottomPartTween, TopPartTween }) part?.PlayReverse();
    }

    public void Tween()
    {
        if (!interactive) return;

        if (hasPlayed)
        {
            ZoomIn();
            RightPartTween?.PlayForward();
            LeftPartTween?.PlayForward();
            BottomPartTween.PlayReverse();
            GM.facade.Send(Notices.CloseBars);
        }
        else
        {
            ZoomOut();
            RightPartTween?.PlayReverse();
            LeftPartTween?.PlayReverse();
            BottomPartTween.PlayForward();
            GM.facade.Send(Notices.OpenBars);
        }

        hasPlayed = !hasPlayed;
    }

    protected override void Created()
    {
        // Taken before any zoom, so that ZoomOut has the resting size to return to.
        ZoomFrom = Portrait.Scale;
        var toggle = Sheets.NotTwice(Tween, Sheets.SlowDoublePress);
        ViewUtil.AddClickListener(Node, _ => toggle());
    }

    private void ZoomIn()
    {
        if (MainUI.DailyLine(KnightCode)?.EXP_2Line() is { } line)
        {
            words.SetDialogue(line, () => Look(Config.SkinName_Face0));
            Look(line.Face);
        }

        Zoom(ZoomTo);
    }

    private void ZoomOut()
    {
        Zoom(ZoomFrom);
        words.Clear();
    }

    private void Look(string? face)
    {
        if (Portrait.Below<Skeleton>() is { } figure) figure.Skin = face ?? Config.SkinName_Face0;
    }

    // What is halfway there takes half the time.
    private void Zoom(Vector3 target)
    {
        // Ends a zoom still under way, so that two don't pull at the scale. If the whole way is 50
        // to 100, turning back at 60 takes 10/50 of ZoomDuration.
        Engine.Tween.Kill(this);
        Engine.Tween.Scale(Portrait, target, ZoomDuration * Math.Abs((target.X - Portrait.Scale.X) / (ZoomTo.X - ZoomFrom.X))).With(Ease.InOutSine).Id(this).Play();
    }
}
