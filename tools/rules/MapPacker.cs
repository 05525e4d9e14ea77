/*
 * Turns the drawn layers of each level into grids of codes, stored by level number. Signs first
 * builds one lookup from layer and sign to code, which Pack then uses for all levels. Unknown or
 * clashing signs go to the report and packing carries on, so one run can show several mistakes.
 */
namespace Orvane.Rules;

/// <summary>Turns the drawings of the levels into the layers that the board is laid out from.</summary>
public static class MapPacker
{
    private const string Nothing = "0";
    private const string RandomBall = "8";
    private const string RowWall = "3010";
    private const string ColumnWall = "3011";

    public static MapInfoVO Pack(RuleSources sources, Report report)
    {
        var signs = Signs(sources["hinder"], report);
        var maps = new MapInfoVO { EquMap = [], GroundMap = [], HinderColMap = [], HinderMap = [], MaskHinderMap = [], RectHinderMap = [], BottomMap = [] };
        foreach (var level in sources.Levels)
        {
            var elements = level.Layer("elements");
            var blocks = Layer("blocks");
            // An element is kept only where the cell has no block or one that can fall. Under a
            // fixed block the cell becomes "0" and its element sign is not even looked up, so a
            // wrong one there goes unreported.
            maps.EquMap[level.Number] = Grid((row, column) => blocks[row][column] == Nothing || Falls(blocks[row][column]) ? Id("elements", row, column) : Nothing);
            maps.RectHinderMap[level.Number] = blocks;
            maps.GroundMap[level.Number] = Layer("ground");
            maps.MaskHinderMap[level.Number] = Layer("masks");
            maps.BottomMap[level.Number] = Layer("bottom");
            maps.HinderMap[level.Number] = Grid((row, column) => elements.HasWallAbove(row, column) ? RowWall : Nothing);
            maps.HinderColMap[level.Number] = Grid((row, column) => elements.HasWallRight(row, column) ? ColumnWall : Nothing);

            List<List<string>> Layer(string name) => Grid((row, column) => Id(name, row, column));

            string Id(string layer, int row, int column)
            {
                var drawing = level.Layer(layer);
                var sign = drawing[row, column];
                // Free is settled before the lookup: it means "8" among the elements and "0" in
                // other layers.
                if (sign == Drawing.Free) return layer == "elements" ? RandomBall : Nothing;
                if (signs.TryGetValue((layer, sign), out var id)) return id;

                report.Error(level.Name, drawing.LineOf(row), (column + 1).ToString(), $"\"{sign}\" stands for nothing in the layer {layer}");
                return Nothing;
            }
        }

        return maps;

        // A code without a row in the table counts as not falling.
        bool Falls(string code) => sources["hinder"].Find(row => row["Code"] == code)?["Can_fall"] == "1";
    }

    private static List<List<string>> Grid(Func<int, int, string> cell) =>
        [.. Enumerable.Range(0, LevelFile.Size).Select(row => Enumerable.Range(0, LevelFile.Size).Select(column => cell(row, column)).ToList())];

    /// <summary>Each layer has its own signs. They are no part of the packed table.</summary>
    private static Dictionary<(string Layer, char Sign), string> Signs(List<Row> hinders, Report report)
    {
        var signs = new Dictionary<(string, char), string>();
        foreach (var row in hinders)
        {
            if (row.Take("Sign") is not { Length: > 0 } sign) continue;

            // An unknown type gives an empty layer, which the next check reports.
            var layer = row["Type"] switch { "" => "elements", "4" => "blocks", "5" => "masks", "6" => "ground", "7" => "bottom", _ => "" };
            // TryAdd runs only if the first two tests pass, and the first owner of a sign keeps
            // it. The same sign may serve in two layers.
            if (sign.Length > 1 || layer.Length == 0 || !signs.TryAdd((layer, sign[0]), row["Code"])) report.Error(row, "Sign", $"\"{sign}\" is no single sign, or another piece of the layer has it");
        }

        return signs;
    }
}
