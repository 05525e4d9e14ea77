namespace Orvane.World;

internal static class Chance
{
    /// <summary>Picks one by weight. Where all weigh nothing, all weigh the same.</summary>
    public static T Pick<T>(this Random dice, IReadOnlyList<T> from, Func<T, int> weight)
    {
        var sum = from.Sum(weight);
        if (sum == 0) return from[dice.Next(from.Count)];

        var drawn = dice.Next(sum);
        return from.First(one => (drawn -= weight(one)) < 0);
    }
}
