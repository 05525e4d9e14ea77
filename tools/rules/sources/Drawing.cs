namespace Orvane.Rules;

/// <summary>
/// A layer of a board, drawn: eight rows of signs with one place between them. There a "|" is a wall; a line of "-" holds the walls on top
/// of the cells below it. One above the first row closes columns to new balls.
/// </summary>
public sealed class Drawing(int line)
{
    public const char Free = '.';

    public static readonly string[] Layers = ["elements", "ground", "bottom", "masks", "blocks"];

    private readonly char[,] signs = new char[LevelFile.Size, LevelFile.Size];
    private readonly bool[,] rightWalls = new bool[LevelFile.Size, LevelFile.Size];
    private readonly bool[,] topWalls = new bool[LevelFile.Size, LevelFile.Size];
    private readonly int[] lines = [.. Enumerable.Repeat(line, LevelFile.Size)];

    public char this[int row, int column] => signs[row, column] is '\0' ? Free : signs[row, column];

    public bool HasWallRight(int row, int column) => rightWalls[row, column];

    public bool HasWallAbove(int row, int column) => topWalls[row, column];

    /// <summary>Where a row stands in its file.</summary>
    public int LineOf(int row) => lines[row];

    /// <returns>The line after the drawing.</returns>
    public int Read(string[] text, int at, string name, Report report)
    {
        var row = 0;
        for (; at < text.Length && text[at].Length > 0; at++)
        {
            var drawn = text[at].PadRight(2 * LevelFile.Size);
            if (drawn.Contains('-'))
            {
                if (row == LevelFile.Size) report.Error(name, at + 1, "", "The lower edge of the board needs no walls");
                else
                    for (var column = 0; column < LevelFile.Size; column++) topWalls[row, column] = drawn[2 * column] == '-';
                continue;
            }

            if (row == LevelFile.Size || text[at].Length is < (2 * LevelFile.Size) - 1 or > 2 * LevelFile.Size)
            {
                report.Error(name, at + 1, "", $"A drawing has {LevelFile.Size} rows of {LevelFile.Size} signs with one place between them");
                if (row == LevelFile.Size) continue;
            }

            for (var column = 0; column < LevelFile.Size; column++)
            {
                signs[row, column] = drawn[2 * column];
                rightWalls[row, column] = drawn[(2 * column) + 1] == '|';
            }

            lines[row++] = at + 1;
        }

        if (row < LevelFile.Size) report.Error(name, at, "", $"The drawing has {row} rows and needs {LevelFile.Size}");
        return at;
    }
}
