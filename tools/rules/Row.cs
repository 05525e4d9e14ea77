namespace Orvane.Rules;

/// <summary>A row of a rule table as it was written: its texts by column, and the place they come from. A column left out is empty.</summary>
public sealed class Row(string file, int line)
{
    private readonly Dictionary<string, string> cells = [];

    /// <summary>Path below <c>assets/rules</c>, for messages.</summary>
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
}
