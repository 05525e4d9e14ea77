namespace Orvane.Engine;

/// <summary>Chance of the run. In stepped runs it is seeded, so that a run can be repeated.</summary>
public static class Dice
{
    private static readonly PerRun<Random> random = new(() => new Random());

    /// <summary>A whole number in [low, high); equal or reversed bounds give low.</summary>
    public static int Next(int low, int high) => high <= low ? low : random.Value.Next(low, high);

    /// <summary>A number in [low, high).</summary>
    public static float Next(float low, float high) => low + ((high - low) * random.Value.NextSingle());

    /// <summary>A number in [0, 1).</summary>
    public static float Share() => random.Value.NextSingle();

    public static void Seed(int seed) => random.Value = new Random(seed);
}
