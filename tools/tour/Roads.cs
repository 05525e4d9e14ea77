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
        traveller.Wait(0.5f);
        traveller.Stop("first-window");
    }
}
