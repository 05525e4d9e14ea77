using System.Numerics;

namespace Orvane.Engine;

public enum ScrollMovement
{
    Horizontal,
    Vertical,
    Unrestricted,

    /// <summary>By factors of its own for each direction.</summary>
    Custom,
}

/// <summary>
/// Moves the content of the clipping panel on its object: by drags, by the momentum they leave, and back into its bounds.
/// The content's place is the object's own; the panel's clipping goes the opposite way, so that the view stands still.
/// </summary>
public sealed class ScrollView : Script, IStepped, IPressable, IDraggable
{
    /// <summary>How fast a free list slows down.</summary>
    public const float Friction = 9;

    private const float FrictionBeyond = 30;
    private const float SlowBeyond = 200;
    private const float LongestStep = 100;
    private const float ReturnStrength = 13;

    // Shares of a unit that nobody sees.
    private const float Close = 0.25f;

    private readonly Pace pace = new();
    private Vector3 start;
    private Vector2 startOffset;
    private bool shouldMove;
    private bool isPressed;
    private bool isDragged;

    // Since a touch ended, and until the content has come to rest.
    private bool isRestless;
    private bool mustReturn;
    private bool isShowingBars;

    public ScrollMovement Movement { get; set; } = ScrollMovement.Vertical;

    /// <summary>What a drag is multiplied with when the movement is custom.</summary>
    public Vector2 Factors { get; set; }

    /// <summary>Speed of the free content in units a second.</summary>
    [NotCopied]
    public Vector3 currentMomentum { get; set; }

    /// <summary>What whoever predicts the end of a movement multiplies the momentum with.</summary>
    public float momentumAmount { get; set; } = 100;

    /// <summary>Called after each relative move: drags, momentum, returns at one stroke. Springs and resets don't call it.</summary>
    [NotCopied]
    public Action? onPosisionMove { get; set; }

    public Signal onDragStarted { get; } = new();

    public Signal onDragFinished { get; } = new();

    /// <summary>The content has come to rest after a touch.</summary>
    public Signal onStoppedMoving { get; } = new();

    /// <summary>The behaviour that chooses where the content rests. Its snap takes the place of the return into bounds.</summary>
    [NotCopied]
    public Script? Centring { get; set; }

    public ScrollBar? HorizontalBar { get; set; }

    public ScrollBar? VerticalBar { get; set; }

    public bool CanMoveHorizontally => Ways.X != 0;

    public bool CanMoveVertically => Ways.Y != 0;

    Phase IStepped.Phase => Phase.Scroll;

    /// <summary>Slows a speed down over a time.</summary>
    /// <returns>The way made meanwhile.</returns>
    public static Vector3 Dampen(ref Vector3 speed, float strength, float seconds)
    {
        var left = MathF.Exp(-strength * seconds);
        var way = speed * (1 - left) / strength;
        speed *= left;
        return way;
    }

    /// <summary>Moves the content and tells so.</summary>
    public void MoveRelative(Vector3 way)
    {
        Slide(way);
        if (onPosisionMove is { } moved) Runtime.Guard(moved);
    }

    /// <summary>The middle of the view, in the content's space.</summary>
    public Vector2 Middle => Get<Panel>() is { } panel ? new Vector2(panel.ClipRect.X, panel.ClipRect.Y) + panel.ClipOffset : Vector2.Zero;

    /// <summary>Where a descendant stands in the content's space. It is right even while a window opens from scale 0.</summary>
    public Vector2 PlaceOf(Node entry) => Box.PlaceOf(entry, Node);

    /// <summary>Lets the content move or not, until the next press or release decides anew.</summary>
    public void SetShouldMove(bool value) => shouldMove = value;

    /// <summary>Back to where the template has it, at rest. Tells nobody: lists use it while they are filled.</summary>
    public void ResetPosition()
    {
        // One that was never seen stands there still.
        if (!HasCreated) return;

        StopSpring();
        currentMomentum = Vector3.Zero;
        isRestless = mustReturn = false;
        Node.Position = start;
        if (Get<Panel>() is { } panel) panel.ClipOffset = startOffset;
        ShowBars();
    }

    /// <summary>Fits the place to a content that has changed, before the next picture: as the bars say, and within its bounds.</summary>
    public void UpdatePosition() => mustReturn = true;

    /// <summary>Does what <see cref="UpdatePosition"/> does, but now.</summary>
    public void Fit()
    {
        mustReturn = false;
        if (HorizontalBar is not null) FollowBar(0, HorizontalBar.Value);
        if (VerticalBar is not null) FollowBar(1, VerticalBar.Value);
        ShowBars();

        // Rows that still grow or rise don't draw a list away from its beginning.
        if (Node.Position == start) return;

        var back = WayBack();
        if (back == Vector2.Zero) return;

        StopSpring();
        currentMomentum = Vector3.Zero;
        MoveRelative(new Vector3(back, 0));
    }

    public void StopSpring()
    {
        if (Get<PanelSpring>() is { } spring) spring.On = false;
    }

    public void Pressed(bool down)
    {
        if (!down)
        {
            Release();
            return;
        }

        // A touch that only stops a list leaves it between two places, so its end counts like that of a drag.
        isDragged = currentMomentum != Vector3.Zero || Get<PanelSpring>() is { On: true };
        isPressed = true;
        StopSpring();
        currentMomentum = Vector3.Zero;
        pace.Clear();
        shouldMove = MayMove();
    }

    public void DragStarted()
    {
        isDragged = true;
        onDragStarted.Call();
    }

    public void Dragged(Vector2 delta)
    {
        if (!shouldMove) return;

        var way = InMySpace(delta) * Ways;
        if (Vector2.Dot(WayBack(), way) < 0) way /= 2;
        pace.Add(way);
        Move(way);
    }

    public void DragEnded() => Release();

    void IStepped.Step(float seconds)
    {
        if (isPressed)
        {
            pace.Next(seconds);
            return;
        }

        if (mustReturn) Fit();
        if (!isRestless || !shouldMove || Get<PanelSpring>() is { On: true }) return;

        var back = WayBack();
        if (currentMomentum != Vector3.Zero)
        {
            Glide(seconds, isLeaving: Vector2.Dot(back, new Vector2(currentMomentum.X, currentMomentum.Y)) < 0);
        }
        else if (back != Vector2.Zero)
        {
            PanelSpring.Begin(Node, Node.Position + new Vector3(back, 0), ReturnStrength);
        }
        else
        {
            isRestless = false;
            onStoppedMoving.Call();
        }
    }

    /// <summary>Puts the content to a place at once and tells nobody.</summary>
    internal void Place(Vector3 target)
    {
        StopSpring();
        currentMomentum = Vector3.Zero;
        Slide(target - Node.Position);
    }

    /// <summary>Moves the content under its view and tells nobody.</summary>
    internal void Slide(Vector3 way)
    {
        Shift(Node, way);
        ShowBars();
    }

    /// <summary>Moves a panel, and its clipping against it.</summary>
    internal static void Shift(Node node, Vector3 way)
    {
        node.Position += way;
        if (node.Get<Panel>() is { } panel) panel.ClipOffset -= new Vector2(way.X, way.Y);
    }

    protected override void Created()
    {
        start = Node.Position;
        startOffset = Get<Panel>()?.ClipOffset ?? Vector2.Zero;
    }

    protected override void Started()
    {
        HorizontalBar?.onChange.Add(value => FollowBar(0, value));
        VerticalBar?.onChange.Add(value => FollowBar(1, value));
        ShowBars();
    }

    protected override void Disabled()
    {
        isPressed = false;
        currentMomentum = Vector3.Zero;
    }

    private bool HasCentring => Centring is { IsActive: true };

    private Vector2 Ways => Movement switch
    {
        ScrollMovement.Horizontal => Vector2.UnitX,
        ScrollMovement.Vertical => Vector2.UnitY,
        ScrollMovement.Custom => Factors,
        _ => Vector2.One,
    };

    private void Release()
    {
        if (!isPressed) return;

        isPressed = false;
        shouldMove = MayMove();
        isRestless = true;
        if (shouldMove) currentMomentum = new Vector3(pace.Speed, 0);
        if (!isDragged) return;

        isDragged = false;
        onDragFinished.Call();
    }

    // The row stays under the finger, however near the camera is and however large the window stands.
    private Vector2 InMySpace(Vector2 pixels)
    {
        var camera = Canvas.Current.CameraOf(Node);
        var (from, to) = (new Vector3(Canvas.FromPixel(camera, Vector2.Zero), 0), new Vector3(Canvas.FromPixel(camera, pixels), 0));
        var way = Node.Parent is { } parent ? parent.ToLocal(to) - parent.ToLocal(from) : to - from;
        return new Vector2(way.X, way.Y);
    }

    // Lists that use their rows again bring one row round at each call, so a long way goes in steps.
    private void Move(Vector2 way)
    {
        var steps = MathF.Ceiling(way.Length() / LongestStep);
        for (var i = 0; i < steps; i++) MoveRelative(new Vector3(way / steps, 0));
    }

    private void Glide(float seconds, bool isLeaving)
    {
        var speed = currentMomentum;
        var way = Dampen(ref speed, isLeaving ? FrictionBeyond : Friction, seconds);
        if (speed.Length() < Friction * Close || (isLeaving && speed.Length() < SlowBeyond))
        {
            // The last bit at one stroke, so that the list rests exactly where it was predicted.
            if (!isLeaving) way += speed / Friction;
            speed = Vector3.Zero;
        }

        currentMomentum = speed;
        Move(new Vector2(way.X, way.Y));
    }

    private void ShowBars()
    {
        if ((HorizontalBar is null && VerticalBar is null) || !Look(out var view, out var content)) return;

        isShowingBars = true;
        Show(HorizontalBar, 0, view.Min.X - content.Min.X);
        Show(VerticalBar, 1, content.Max.Y - view.Max.Y);
        isShowingBars = false;

        void Show(ScrollBar? bar, int axis, float passed)
        {
            if (bar is null) return;

            bar.BarSize = view.Size[axis] / content.Size[axis];
            bar.Value = passed / (content.Size[axis] - view.Size[axis]);
        }
    }

    private void FollowBar(int axis, float value)
    {
        if (isShowingBars || !Look(out var view, out var content) || content.Size[axis] <= view.Size[axis]) return;

        StopSpring();
        currentMomentum = Vector3.Zero;
        var passed = value * (content.Size[axis] - view.Size[axis]);
        MoveRelative(axis == 0
            ? new Vector3(view.Min.X - content.Min.X - passed, 0, 0)
            : new Vector3(0, view.Max.Y - content.Max.Y + passed, 0));
    }

    private bool MayMove()
    {
        if (HasCentring || Get<Panel>() is not { IsClipping: true }) return true;

        return Look(out var view, out var content)
            && ((CanMoveHorizontally && !content.IsWithin(view, 0)) || (CanMoveVertically && !content.IsWithin(view, 1)));
    }

    /// <summary>The way that brings the content back into its bounds.</summary>
    private Vector2 WayBack()
    {
        if (HasCentring || !Look(out var view, out var content)) return Vector2.Zero;

        return new Vector2(CanMoveHorizontally ? Back(0) : 0, CanMoveVertically ? Back(1) : 0);

        float Back(int axis)
        {
            if (content.IsWithin(view, axis)) return 0;
            // A content that fits rests at its start; a longer one leaves no gap at either end.
            if (content.Size[axis] <= view.Size[axis]) return start[axis] - Node.Position[axis];

            var way = Math.Max(0, view.Max[axis] - content.Max[axis]) + Math.Min(0, view.Min[axis] - content.Min[axis]);
            return Math.Abs(way) < Close ? 0 : way;
        }
    }

    /// <returns>Whether there is a view with an end, and something in it.</returns>
    private bool Look(out Box view, out Box content)
    {
        view = Get<Panel>() is { } panel ? Box.ViewOf(panel) : Box.Empty;
        content = view.IsEmpty ? Box.Empty : Box.ContentOf(Node);
        return !content.IsEmpty;
    }
}
