namespace Orvane.Rules;

/// <summary>Every level has to begin with a link to make, whatever the random balls turn out to be.</summary>
internal static class OpeningCheck
{
    private const int Rolls = 100;
    private const string RandomBall = "8";
    private const string Wild = "0";
    private const string Cake = "7";

    public static void Run(LevelFile level, Board board, int[] weights, Report report)
    {
        for (var seed = 0; seed < Rolls; seed++)
        {
            var dice = new Random(seed);
            var colours = Place.All.ToDictionary(place => place, place => Colour(board, place, weights, dice));
            if (HasLink(board, colours)) continue;

            report.Error(level.Name, level.Layer("elements").LineOf(0), "elements", "Some openings offer no link of three");
            return;
        }
    }

    /// <returns>None where nothing can be linked.</returns>
    private static string? Colour(Board board, Place place, int[] weights, Random dice)
    {
        var id = board.Element(place);
        if (!board.IsFree(place) || !board.Pieces.TryGetValue(id, out var piece) || piece["Clear_type"] == Cake) return null;

        // A list of ids stands for one of each colour, by the same weights as plain balls.
        return id == RandomBall || piece["Color"].Length > 1 ? $"{Roll(weights, dice) + 1}" : piece["Color"];
    }

    private static int Roll(int[] weights, Random dice)
    {
        var rolled = dice.Next(weights.Sum());
        var colour = 0;
        while ((rolled -= weights[colour]) >= 0) colour++;
        return colour;
    }

    private static bool HasLink(Board board, Dictionary<Place, string?> colours)
    {
        foreach (var (middle, colour) in colours.Where(cell => cell.Value is not null))
        {
            var around = colours.Where(cell => cell.Value is not null && board.AreNeighbours(middle, cell.Key)).Select(cell => cell.Value!).ToArray();
            var wild = around.Count(other => other == Wild);
            var best = colour == Wild ? around.Where(other => other != Wild).GroupBy(other => other).Select(same => same.Count()).DefaultIfEmpty().Max() : around.Count(other => other == colour);
            if (best + wild >= 2) return true;
        }

        return false;
    }
}
