namespace Orvane.Rules;

/// <summary>A place on the board, counted from the upper left corner.</summary>
internal readonly record struct Place(int Row, int Column)
{
    public bool IsOnBoard => Row is >= 0 and < LevelFile.Size && Column is >= 0 and < LevelFile.Size;

    public static IEnumerable<Place> All =>
        from row in Enumerable.Range(0, LevelFile.Size) from column in Enumerable.Range(0, LevelFile.Size) select new Place(row, column);

    public override string ToString() => $"{Row}{Column}";
}

/// <summary>A packed board, as far as it matters for who can be linked with whom.</summary>
internal sealed class Board(MapInfoVO maps, int level, IReadOnlyDictionary<string, Row> pieces)
{
    private const string Nothing = "0";

    public IReadOnlyDictionary<string, Row> Pieces => pieces;

    public string Element(Place place) => At(maps.EquMap, place);

    /// <summary>All ids in a cell, from the bottom up.</summary>
    public IEnumerable<string> Ids(Place place) =>
        new[] { maps.BottomMap, maps.GroundMap, maps.RectHinderMap, maps.EquMap, maps.MaskHinderMap, maps.HinderMap, maps.HinderColMap }
            .Select(layer => At(layer, place)).Where(id => id != Nothing);

    /// <summary>Whether a finger can reach the ball here.</summary>
    public bool IsFree(Place place) =>
        At(maps.RectHinderMap, place) == Nothing && (At(maps.MaskHinderMap, place) is var mask && (mask == Nothing || pieces.GetValueOrDefault(mask)?["Can_link"] == "1"));

    /// <summary>Neighbours touch at an edge or a corner. Round a corner, one way without a wall is enough.</summary>
    public bool AreNeighbours(Place from, Place to)
    {
        if (from == to || !to.IsOnBoard || Math.Abs(from.Row - to.Row) > 1 || Math.Abs(from.Column - to.Column) > 1) return false;
        if (from.Row == to.Row || from.Column == to.Column) return IsOpen(from, to);

        var (aside, below) = (new Place(from.Row, to.Column), new Place(to.Row, from.Column));
        return (IsOpen(from, aside) && IsOpen(aside, to)) || (IsOpen(from, below) && IsOpen(below, to));
    }

    // A row wall lies on top of its cell, a column wall at its right edge.
    private bool IsOpen(Place a, Place b) =>
        a.Column == b.Column
            ? At(maps.HinderMap, new Place(Math.Max(a.Row, b.Row), a.Column)) == Nothing
            : At(maps.HinderColMap, new Place(a.Row, Math.Min(a.Column, b.Column))) == Nothing;

    private string At(Dictionary<int, List<List<string>>>? layer, Place place) => layer![level][place.Row][place.Column];
}
