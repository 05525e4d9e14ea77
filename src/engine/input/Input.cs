using System.Numerics;

namespace Orvane.Engine;

/// <summary>
/// The pointer and the back key as they are in this frame. Nothing blocks these readings, neither widgets nor blockers.
/// "Went down" and "went up" stay true for the whole frame.
/// </summary>
public sealed class Input
{
    private static readonly PerRun<Input> current = new(() => new Input());

    private readonly Queue<Deed> waiting = new();
    private readonly List<Deed> turn = [];
    private readonly PointerTouch touch = new();
    private readonly Typing typing = new();
    private bool wentDown;
    private bool wentUp;
    private bool isDown;
    private bool backWentDown;
    private Vector2 position;
    private Vector2 begin;
    private bool hasPointer;

    private Input()
    {
        Runtime.Current.At(Stage.Input, Collect);
        Runtime.Current.At(Stage.DragOver, () => touch.Follow(turn));
        Runtime.Current.At(Stage.Events, Tell);
    }

    public static bool WentDown => Current.wentDown;

    public static bool WentUp => Current.wentUp;

    /// <summary>A touch is in progress.</summary>
    public static bool IsDown => Current.isDown;

    /// <summary>Pixels from the screen's lower left corner.</summary>
    public static Vector2 Position => Current.position;

    /// <summary>The way from the beginning of the touch, still to be read in the frame of its end.</summary>
    public static Vector2 TotalDrag => Current.isDown || Current.wentUp ? Current.position - Current.begin : Vector2.Zero;

    public static bool BackWentDown => Current.backWentDown;

    /// <summary>The object that has the focus.</summary>
    public static Node? Selected => Current.typing.Target is { IsDead: false } target ? target : null;

    /// <summary>A pointer has been seen at all.</summary>
    internal static bool HasPointer => Current.hasPointer;

    internal static Input Current => current.Value;

    /// <summary>
    /// The screen that acts on the back key takes it just before it acts, so that one press acts once.
    /// Nobody takes it for looking.
    /// </summary>
    public static void TakeBack() => Current.backWentDown = false;

    /// <summary>The object that a touch at that pixel would meet.</summary>
    public static Node? Over(Vector2 pixel) => Picker.Current.At(pixel);

    /// <summary>
    /// Whether a touch that began there now would be meant for what lies there. What costs something and came only a moment ago
    /// has not been seen by anybody.
    /// </summary>
    public static bool IsMeant(Vector2 pixel) => Current.touch.IsMeant(pixel);

    /// <summary>Whether a touch that begins there now may be the slow second tap on something that lay there a moment ago.</summary>
    public static bool MayBeSecondTap(Vector2 pixel) => Current.touch.IsMeantForWhatWent(pixel, isSlow: true);

    /// <summary>The finger may be about to tap again where it has tapped: it has neither rested for a second nor gone elsewhere.</summary>
    public static bool TapsOn => IsDown || Current.touch.TapsOn(Position);

    /// <summary>The tap that is being told of is one of several at the same spot: the finger taps on.</summary>
    public static bool FollowsTap => Current.touch.FollowsTap;

    /// <summary>Does what a tap on the object does, wherever it is and even when it is hidden.</summary>
    public static void Click(Node node) => PointerEvents.Click(node);

    /// <summary>Gives the focus to an object, or takes it away.</summary>
    public static void Select(Node? node) => Current.typing.Select(node);

    internal void Take(Deed deed) => waiting.Enqueue(deed);

    // A press or a release ends what a frame takes: motion after a press counts for the next frame, and no tap is too quick to be seen.
    private void Collect()
    {
        wentDown = wentUp = backWentDown = false;
        turn.Clear();
        var isComposing = typing.IsComposing;
        while (!wentDown && !wentUp && waiting.TryDequeue(out var deed))
        {
            if (deed.Kind is DeedKind.Down && (isDown || touch.IsMeantForWhatWent(deed.Point ?? position)) || deed.Kind is DeedKind.Up && !isDown) continue;

            turn.Add(deed);
            hasPointer |= deed.Point is not null;
            position = deed.Point ?? position;
            if (deed.Kind == DeedKind.Down) (wentDown, isDown, begin) = (true, true, position);
            if (deed.Kind == DeedKind.Up) (wentUp, isDown) = (true, false);
            if (deed.Kind == DeedKind.Composition) isComposing |= deed.Text.Length > 0;
            // While an input method is at work, the key only ends its composition.
            if (deed is { Kind: DeedKind.Key, Key: Key.Escape } && !isComposing) backWentDown = true;
        }
    }

    // A press or release is the last thing in its frame, so what was typed comes before.
    private void Tell()
    {
        typing.Tell(turn);
        if (hasPointer) touch.Tell(turn, position);
    }
}
