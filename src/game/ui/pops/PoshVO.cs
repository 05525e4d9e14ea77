using Orvane.Engine;

namespace Orvane;

/// <summary>What lies between a pop-up and the page.</summary>
public enum PopBlockerType
{
    /// <summary>The page behind dims.</summary>
    BlackBlocker,

    /// <summary>Touches stop, nothing dims.</summary>
    TransparentBlocker,

    /// <summary>The loading screen.</summary>
    PureBlackBlocker,
}

/// <summary>Asks for a pop-up, or for its end.</summary>
/// <param name="depth">The blocker takes an odd depth, the window the even one above it.</param>
/// <param name="popWindowName">None: a blocker alone.</param>
/// <param name="extra">Handed to the window.</param>
public sealed class PoshVO(int depth, PopBlockerType popBlockerType, string? popWindowName = null, object? extra = null)
{
    public int Depth { get; set; } = depth;

    public PopBlockerType PopBlockerType { get; set; } = popBlockerType;

    public string? PopWindowName { get; set; } = popWindowName;

    public object? Extra { get; set; } = extra;
}

/// <summary>What a confirm pane says and does. The pane never closes itself: its actions do.</summary>
public sealed class ConfirmVO
{
    public enum PopStyle_Type { Single, Double }

    public string? Title { get; set; }

    public string? Content { get; set; }

    public PopStyle_Type PopStyle { get; set; }

    public Action? ConfirmAction { get; set; }

    public Action? CancleAction { get; set; }

    /// <summary>Whether the confirm button of a pane with two buttons works. Asked once, when the pane opens.</summary>
    public Func<bool>? ConfirmCheck { get; set; }
}

/// <summary>For pop-ups that only need to be left.</summary>
public class CancleVO
{
    public Action? CancleAction { get; set; }
}

/// <summary>Moves the login screen to one of its pages.</summary>
/// <param name="Index">Outside the pages: none is shown.</param>
/// <param name="Y">Height of the panel; below 0 it stays.</param>
public sealed record LoginGotoVO(int Index, int Y, bool ChangeImmediately)
{
    /// <summary>Hides all pages at once.</summary>
    [SameInEveryRun] public static readonly LoginGotoVO Nowhere = new(-1, -1, ChangeImmediately: true);
}
