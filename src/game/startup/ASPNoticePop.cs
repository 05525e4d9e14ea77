using Orvane.Engine;

namespace Orvane;

/// <summary>The start-up notice.</summary>
public static class ASPNoticePop
{
    private static readonly PerRun<bool[]> skip = new(() => new bool[1]);

    /// <summary>The next notice is not fetched.</summary>
    public static bool DontShowOnce { get => skip.Value[0]; set => skip.Value[0] = value; }
}
