using Orvane.Engine;

namespace Orvane.Tour;

/// <summary>A way through the game.</summary>
/// <param name="IsShort">Walked before every change that lands.</param>
public sealed record Road(Action<Traveller> Walk, bool IsShort);

internal static class Roads
{
    public static IReadOnlyDictionary<string, Road> All { get; } = new Dictionary<string, Road>
    {
        ["start"] = new(Start, IsShort: true),
    };

    private static void Start(Traveller traveller)
    {
        traveller.Until("the title", static () => Scene.Find<LoginEnterTip>() is { Node.ActiveInTree: true });
        traveller.Wait(0.8f);
        traveller.Stop("title");
    }
}
