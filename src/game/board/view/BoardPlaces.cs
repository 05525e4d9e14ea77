using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>Where things stand on the battle screen, and in which colours the five elements shine.</summary>
public static class BoardPlaces
{
    public const int CellSize = 85;

    private const int Left = -298;
    private const int Top = 35;

    private static readonly System.Collections.Immutable.ImmutableArray<Color> tints =
        [Color.White, new(0.93f, 0.26f, 1), new(1, 0.31f, 0.31f), new(1, 0.73f, 0.14f), new(0.19f, 0.43f, 1), new(0.19f, 1, 0.53f)];

    private static readonly System.Collections.Immutable.ImmutableArray<Color> tails =
        [Color.White, new(1, 0.38f, 0.93f), new(1, 0.18f, 0.18f), new(1, 0.74f, 0.06f), new(0.06f, 0.54f, 1), new(0.04f, 1, 0.28f)];

    private static readonly System.Collections.Immutable.ImmutableArray<Color> bands =
        [Color.White, new(0.93f, 0.26f, 1), new(1, 0, 0), new(1, 0.54f, 0), new(0, 0.73f, 1), new(0, 1, 0.24f)];

    private static readonly System.Collections.Immutable.ImmutableArray<Vector3> heroes =
        [Vector3.Zero, new(0, 130, 0), new(-128, 168, 0), new(128, 168, 0), new(250, 140, 0), new(-250, 140, 0)];

    public static Vector3 Enemy { get; } = new(8, 460, 0);

    public static Vector3 Of(int cell) => Of(LevelManager.Row(cell), LevelManager.Column(cell));

    public static Vector3 Of(int row, int column) => new(Left + (CellSize * column), Top - (CellSize * row), 0);

    /// <summary>The cell under a point of the board; −1 beside it.</summary>
    /// <param name="reach">How near to a cell's middle the point must be, in shares of half a cell.</param>
    public static int At(Vector3 point, float reach)
    {
        var (x, y) = ((point.X - Left) / CellSize, (Top - point.Y) / CellSize);
        var (column, row) = ((int)MathF.Round(x), (int)MathF.Round(y));
        var isNear = Vector2.DistanceSquared(new(x, y), new(column, row)) <= reach * reach / 4 || reach >= 1;
        return isNear && LevelManager.IsOnBoard(row, column) ? LevelManager.Key(row, column) : -1;
    }

    /// <summary>Where what is taken off flies to.</summary>
    public static Vector3 Hero(int slot) => heroes[slot];

    public static Color Tint(int color) => tints[Known(color)];

    /// <summary>Of the tail behind a flying ball.</summary>
    public static Color TailTint(int color) => tails[Known(color)];

    /// <summary>Behind a knight who has his say.</summary>
    public static Color BandTint(int color) => bands[Known(color)];

    private static int Known(int color) => color is >= 1 and <= 5 ? color : 0;
}
