namespace Orvane.Rules;

/// <summary>A row of a rule table as it was written: its texts by column, and the place they come from. A column left out is empty.</summary>
public sealed class Row(string file, int line)
{
    private readonly Dictionary<string, string> cells = [];

    /// <summary>Path below the folder of the sources, for messages.</summary>
    public string File { get; } = file;

    /// <summary>Counted from 1, for messages.</summary>
    public int Line { get; } = line;

    public IEnumerable<string> Columns => cells.Keys;

    public string this[string column]
    {
        get => cells.GetValueOrDefault(column, "");
        set => cells[column] = value;
    }

    public bool Has(string column) => cells.ContainsKey(column);

    /// <summary>A column that only a recipe knows: read it, and it is no longer there when the row is packed.</summary>
    public string Take(string column) => cells.Remove(column, out var text) ? text : "";

    /// <summary>Another row from the same place, with the same texts and some of its own.</summary>
    public Row With(params ReadOnlySpan<(string Column, string Text)> others)
    {
        var row = new Row(File, Line);
        foreach (var (column, text) in cells) row[column] = text;
        foreach (var (column, text) in others) row[column] = text;
        return row;
    }
}
