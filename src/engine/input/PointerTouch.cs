using System.Numerics;

namespace Orvane.Engine;

/// <summary>One touch from its beginning to its end: what it pressed, crossed and dragged.</summary>
internal sealed class PointerTouch
{
    /// <summary>A touch that moved farther (in units) is a swipe and no tap.</summary>
    private const float LongestTap = 20;

    /// <summary>A finger that taps on hits about the same spot.</summary>
    private const float SameSpot = 40;

    /// <summary>A hand is never quite still; what moves less is no drag.</summary>
    private const float Trembling = 4;

    /// <summary>The path is looked at this often, so that a quick swipe misses nothing.</summary>
    private const float PathStep = 20;

    private const int FramesBetweenLooks = 8;

    /// <summary>The second tap of a double tap begins within this many seconds after the first.</summary>
    private const double DoubleTap = 0.3;

    /// <summary>Seconds that it takes to see something and to mean it.</summary>
    private const double Glance = 0.5;

    /// <summary>For so many seconds a finger may simply tap on where it has tapped, whatever has come under it.</summary>
    private const double TappingOn = 1.1;

    private bool isOn;
    private bool isDragging;
    private bool isMeant;
    private Node? pressed;
    private Node? entered;
    private Node? hovered;
    private Vector2 begin;
    private Vector2 followed;
    private Vector2 dragged;
    private Vector2 seen = new(float.NaN);
    private float farthest;
    private (Node? Node, Vector2 Place, double Time) tapped = (null, new(float.NaN), 0);

    /// <summary>The touch, or the last one, began where the finger had just tapped.</summary>
    public bool FollowsTap { get; private set; }

    /// <summary>
    /// Whether a touch that begins there is the second half of a double tap, and something else has come under the finger meanwhile.
    /// Nobody has seen that yet, so nobody means it.
    /// </summary>
    /// <param name="isSlow">It need not follow at once.</param>
    public bool IsMeantForWhatWent(Vector2 position, bool isSlow = false) =>
        Clock.ExactTime - tapped.Time < (isSlow ? TappingOn : DoubleTap) && IsTappedAt(position) && !IsTapped(Picker.Current.At(position));

    /// <summary>
    /// Whether a touch that begins there is meant for what lies there. The first tap on what has just come under a tapping finger is not;
    /// the next one is, as soon as it could be seen.
    /// </summary>
    public bool IsMeant(Vector2 position)
    {
        if (Picker.Current.At(position)?.Get<Collider>() is not { IsWatched: true } area) return !IsMeantForWhatWent(position);
        if (IsMeantForWhatWent(position, isSlow: true)) return false;
        if (!area.Costs && !TapsOn(position)) return true;

        // What her own tap elsewhere has brought she has expected since.
        var (seen, sinceTap) = (area.Presence.SecondsAt(position), Clock.ExactTime - tapped.Time);
        return seen >= Glance || (sinceTap >= Glance && sinceTap < seen + TappingOn && !IsTappedAt(position));
    }

    /// <summary>Whether the finger may be about to tap again where it has tapped: it has neither rested nor gone elsewhere.</summary>
    public bool TapsOn(Vector2 position) => IsTappedAt(position) && Clock.ExactTime - tapped.Time < TappingOn;

    /// <summary>Tells every object that the touch has entered since the last frame, in the order of its path.</summary>
    public void Follow(List<Deed> turn)
    {
        if (!isOn) return;

        foreach (var deed in turn)
            if (deed is { Kind: DeedKind.Move or DeedKind.Up, Point: { } point }) FollowTo(point);
    }

    public void Tell(List<Deed> turn, Vector2 position)
    {
        Hover(position);
        // What she taps when she comes back she has chosen.
        if (!IsTappedAt(position)) tapped.Place = new(float.NaN);
        var released = false;
        foreach (var deed in turn)
        {
            if (deed.Kind == DeedKind.Down) Press(position);
            else if (deed.Kind == DeedKind.Up) released = true;
        }

        if (released) Release(position);
        else if (isOn) Drag(position);
    }

    private void FollowTo(Vector2 point)
    {
        var steps = (int)MathF.Ceiling(Vector2.Distance(followed, point) * Sight.UnitsPerPixel / PathStep);
        for (var i = 1; i <= steps; i++)
        {
            var under = Picker.Current.At(Vector2.Lerp(followed, point, i / (float)steps));
            if (under == entered) continue;

            entered = under;
            PointerEvents.DragOver(under);
        }

        followed = point;
        farthest = MathF.Max(farthest, Vector2.Distance(begin, point) * Sight.UnitsPerPixel);
    }

    // Things also move under a pointer that rests, but nobody sees an eighth of a second.
    private void Hover(Vector2 position)
    {
        if (position == seen && Runtime.Current.FrameNumber % FramesBetweenLooks != 0) return;

        seen = position;
        var under = Picker.Current.At(position);
        if (under == hovered) return;

        PointerEvents.Hover(hovered, over: false);
        hovered = under;
        PointerEvents.Hover(under, over: true);
    }

    private void Press(Vector2 position)
    {
        begin = followed = dragged = position;
        (isOn, isDragging, farthest, FollowsTap) = (true, false, 0, TapsOn(position));
        // An answer may have changed the room since the frame began.
        pressed = entered = IsMeantForWhatWent(position) ? null : Picker.Current.At(position);
        isMeant = IsMeant(position);
        PointerEvents.Press(pressed, isDown: true, isMeant);
        Input.Select(pressed);
    }

    private void Drag(Vector2 position)
    {
        if (position == dragged || !StartDrag()) return;

        var delta = position - dragged;
        dragged = position;
        PointerEvents.Drag(pressed, delta);
    }

    private bool StartDrag()
    {
        if (isDragging) return true;
        if (farthest < Trembling) return false;

        isDragging = true;
        PointerEvents.DragStart(pressed);
        return true;
    }

    // The last frame's motion comes with no drag: whoever glides on takes it from the pointer at the end of the drag.
    private void Release(Vector2 position)
    {
        isOn = false;
        if (farthest < LongestTap) tapped = (pressed, position, Clock.ExactTime);
        var isTap = isMeant && farthest < LongestTap && pressed is not null && IsUnder(position, pressed);
        if (StartDrag()) PointerEvents.DragEnd(pressed);
        PointerEvents.Press(pressed, isDown: false);
        if (isTap) PointerEvents.Click(pressed);
        pressed = entered = null;
    }

    // What gives way under the finger is not left by it.
    private static bool IsUnder(Vector2 position, Node node)
    {
        var middle = Sight.Pixel(node, node.ToWorld(Vector2.Zero));
        return Picker.Current.At(middle + ((position - middle) * (node.Get<PressScale>()?.Share ?? 1))) == node;
    }

    // The last tap may have met it when it stood for something else.
    private bool IsTapped(Node? node) => tapped.Node == node && node?.Get<Collider>()?.WasThere(tapped.Time) != false;

    private bool IsTappedAt(Vector2 position) => Vector2.Distance(position, tapped.Place) * Sight.UnitsPerPixel < SameSpot;
}
