namespace Orvane;

/// <summary>Where a new score stands among the scores of a level.</summary>
public static class Placing
{
    private const int LongestList = 99;

    /// <param name="rows">In the order of the leaderboard.</param>
    /// <returns>The place, from 1; none when it lies behind the end of a full list.</returns>
    public static int? Of(IReadOnlyList<SortRP> rows, int score, int playerId)
    {
        for (var i = 0; i < rows.Count; i++)
            if (rows[i].LevelMark < score) return i + 1;

        for (var i = rows.Count - 1; i >= 0; i--)
            if (rows[i].PlayerId == playerId) return i + 1;

        return rows.Count <= LongestList ? rows.Count + 1 : null;
    }
}
