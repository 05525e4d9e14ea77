/*
 * Turns a text table into rows of string cells and answers questions about them by field name, id
 * or range. initConfig only stores the text and its separators; the first query calls initContext,
 * which splits the text, reads the names and then hands the other lines to analyRow. The rows lie
 * in _configList in their order, and configMap holds the same arrays by id when an id field was
 * named. Lookups go through getFieldIndex, so cells are found by name and not by a fixed column.
 * sort rearranges the shared list in place, which changes what later positional and first-match
 * queries return.
 */
namespace Orvane;

/// <summary>
/// A table written as plain text: a line of names, then a line for each row. It is read at its first use.
/// A line with "$" in it is a comment.
/// </summary>
public class ConfigObject
{
    public const char newLine = '\n';
    public const char split = '~';
    public const string explan = "$";

    private List<string[]>? _configList;
    private Dictionary<string, string[]>? configMap;
    private string idFieldName = "";
    private string[] fieldNames = [];
    private string lastSortInfo = "";
    private string? context;
    private char m_split = split;
    private char m_newLine = newLine;

    /// <summary>
    /// Hands out the live list, not a copy: a caller who changes it changes the table. Before any
    /// text is given it is an empty list.
    /// </summary>
    public List<string[]> configList
    {
        get
        {
            initContext();
            return _configList ??= [];
        }
    }

    /// <returns>None for an empty text.</returns>
    public ConfigObject? initConfig(string? context, string idFieldName = "", char split = split, char newLine = newLine)
    {
        // An empty text leaves the object as it was, so a chained call must be ready for null.
        if (string.IsNullOrEmpty(context)) return null;

        this.context = context;
        this.idFieldName = idFieldName;
        m_split = split;
        m_newLine = newLine;
        return this;
    }

    public void initContext()
    {
        if (context is null) return;

        var lines = context.Split(m_newLine);
        // The text is dropped before the rows are read, because analyRow can reach getFieldIndex,
        // which enters this method again; with the text still set that would never end.
        context = null;
        analyFieldName(lines[0]);
        // Without an id field there is no map, and getRow by id then finds nothing.
        configMap = idFieldName.Length > 0 ? [] : null;
        _configList = [];
        foreach (var line in lines.AsSpan(1))
            if (!line.Contains(explan, StringComparison.Ordinal)) analyRow(line);
    }

    public int getFieldIndex(string? fieldName)
    {
        initContext();
        return Array.IndexOf(fieldNames, fieldName);
    }

    /// <summary>
    /// Null stands for a missing row, an unknown name or a row that is too short. With the names
    /// "id~name~hp" and the row "7~Ann", "hp" is at 2 but the row has 2 cells, so the answer is
    /// null.
    /// </summary>
    public string? getFieldValue(string? fieldName, string[]? row) =>
        row is not null && !string.IsNullOrEmpty(fieldName) && getFieldIndex(fieldName) is var at and >= 0 && at < row.Length ? row[at] : null;

    public string[]? getRow(string? id)
    {
        initContext();
        return string.IsNullOrEmpty(id) ? null : configMap?.GetValueOrDefault(id);
    }

    public string? getFieldValue(string fieldName, string id) => getFieldValue(fieldName, getRow(id));

    /// <summary>The first row in which the field has that value.</summary>
    public string[]? getRow(string? fieldName, string? fieldValue, List<string[]>? cs = null) =>
        string.IsNullOrEmpty(fieldName) && string.IsNullOrEmpty(fieldValue) ? null : (cs ?? configList).Find(row => getFieldValue(fieldName, row) == fieldValue);

    public string? getFieldValue(string fieldName, string key, string value, List<string[]>? ls = null) => getFieldValue(fieldName, getRow(key, value, ls));

    /// <summary>A field of the first row in which all the given fields have their values.</summary>
    public string? getFieldValue(string fieldName, IReadOnlyDictionary<string, string> kvs, List<string[]>? cs = null) =>
        getFieldValue(fieldName, (cs ?? configList).Find(row => kvs.All(entry => getFieldValue(entry.Key, row) == entry.Value)));

    /// <summary>
    /// Unlike getRow, it answers with an empty list when nothing fits. The list is new, but its
    /// arrays are the table's own.
    /// </summary>
    public List<string[]> getRows(string? fieldName, string? fieldValue) =>
        string.IsNullOrEmpty(fieldName) && string.IsNullOrEmpty(fieldValue) ? [] : configList.FindAll(row => getFieldValue(fieldName, row) == fieldValue);

    /// <summary>The first row whose two fields enclose the value.</summary>
    public string[]? getRowBetween(string? minFieldName, string? maxFieldName, int value) =>
        string.IsNullOrEmpty(minFieldName) || string.IsNullOrEmpty(maxFieldName)
            ? null
            : configList.Find(row => Whole(getFieldValue(minFieldName, row)) <= value && value <= Whole(getFieldValue(maxFieldName, row)));

    /// <param name="type">1: the cells are numbers.</param>
    public bool sort(string fieldName, bool down, int type, List<string[]>? ls = null)
    {
        // Only the table's own list has its last order remembered, for instance as "hpTrue1", and
        // is then not sorted again. A list from the caller is sorted at every call.
        if (ls is null)
        {
            var info = $"{fieldName}{down}{type}";
            if (info == lastSortInfo) return true;

            lastSortInfo = info;
        }

        if (getFieldIndex(fieldName) < 0) return false;

        var rows = ls ?? configList;
        // As numbers "9" comes before "10"; as text "10" comes before "9", since the characters
        // are compared by their codes. Rows that compare equal may change places, because
        // List.Sort isn't stable.
        rows.Sort((a, b) => type == 1
            ? Number(getFieldValue(fieldName, a)).CompareTo(Number(getFieldValue(fieldName, b)))
            : string.CompareOrdinal(getFieldValue(fieldName, a), getFieldValue(fieldName, b)));
        if (down) rows.Reverse();
        return true;
    }

    public List<string[]> GetRange(int index, int count)
    {
        // With 10 rows, index 8 and count 5 give the last 2 rows; index -3 begins at 0, and an
        // index past the end gives an empty list.
        index = Math.Clamp(index, 0, configList.Count);
        return count < 0 ? [] : configList.GetRange(index, Math.Min(count, configList.Count - index));
    }

    public int Count() => configList.Count;

    public string[]? frist() => configList.FirstOrDefault();

    public string[]? last() => configList.LastOrDefault();

    public string toString(string[]? ss)
    {
        initContext();
        // Zip stops at the shorter side, so a short row shows only the fields that it has.
        return ss is null ? "null" : $"[{string.Join(',', fieldNames.Zip(ss, (name, cell) => $"{name}={cell}"))}]";
    }

    public string toString(List<string[]>? ls) => ls is null ? "null" : "List<string[]>=" + string.Concat(ls.Select(row => $"\t{toString(row)}\n"));

    protected virtual void analyFieldName(string row) => fieldNames = row.Split(m_split);

    /// <summary>
    /// The list and the names are private, so an override in a subclass has to call this one to
    /// store a row.
    /// </summary>
    protected virtual void analyRow(string row)
    {
        row = row.Trim();
        // A line of bare separators holds nothing.
        if (row.Length == 0 || row.Length == fieldNames.Length - 1) return;

        var cells = row.Split(m_split);
        _configList!.Add(cells);
        // When an id comes twice the map keeps the later row, while both stay in the list, where a
        // search by field finds the earlier one. A row with an empty id is only in the list.
        if (configMap is not null && getFieldValue(idFieldName, cells) is { Length: > 0 } id) configMap[id] = cells;
    }

    /// <summary>
    /// A cell that is missing or isn't a whole number counts as 0, also as a bound in
    /// getRowBetween.
    /// </summary>
    private static int Whole(string? cell) => int.TryParse(cell, out var value) ? value : 0;

    private static double Number(string? cell) => double.TryParse(cell, out var value) ? value : 0;
}
