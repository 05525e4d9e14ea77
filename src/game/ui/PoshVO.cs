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

public enum ConfirmStyle { Double, Single }

/// <summary>What a confirm pane says and does.</summary>
public sealed class ConfirmVO
{
    public string? Title { get; set; }

    public string? Content { get; set; }

    public ConfirmStyle Style { get; set; }

    public Action? OnConfirm { get; set; }

    public Action? OnCancle { get; set; }

    /// <summary>The confirm button works only while this holds.</summary>
    public Func<bool>? Check { get; set; }
}

/// <summary>Moves the login screen to one of its pages.</summary>
public sealed record LoginGotoVO(int Index, int Y, bool ChangeImmediately);
