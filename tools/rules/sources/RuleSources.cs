namespace Orvane.Rules;

/// <summary>All rows as they are written, by table, and the levels.</summary>
public sealed class RuleSources
{
    private readonly Dictionary<string, List<Row>> tables = [];

    public List<LevelFile> Levels { get; } = [];

    public List<Row> this[string table]
    {
        get
        {
            if (!tables.TryGetValue(table, out var rows)) tables[table] = rows = [];
            return rows;
        }
        set => tables[table] = value;
    }

    /// <summary>The first row of each table that no reader has heard of.</summary>
    public IEnumerable<Row> UnknownTables() =>
        tables.Where(table => !RulePacker.Tables.Contains(table.Key)).SelectMany(table => table.Value.Take(1));

    public static RuleSources Read(string folder, Report report)
    {
        var sources = new RuleSources();
        Words.Read(Path.Combine(folder, "words"), report, (table, row) => sources[table].Add(row));

        foreach (var file in Files(folder, "tables", "*.csv"))
            sources[Path.GetFileNameWithoutExtension(file)].AddRange(Csv.Read(File.ReadAllText(file), $"tables/{Path.GetFileName(file)}", report));

        foreach (var file in Files(folder, "levels", "*.txt"))
            sources.Levels.Add(LevelFile.Read(File.ReadAllText(file), $"levels/{Path.GetFileName(file)}", report));
        // By name the hundredth would stand before the eleventh.
        sources.Levels.Sort(static (a, b) => a.Number.CompareTo(b.Number));
        return sources;
    }

    // In the order of their names, so that the packed texts are the same on every machine.
    private static IEnumerable<string> Files(string folder, string part, string pattern) =>
        Directory.Exists(Path.Combine(folder, part)) ? Directory.GetFiles(Path.Combine(folder, part), pattern).Order(StringComparer.Ordinal) : [];
}
