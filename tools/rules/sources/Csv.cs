/*
 * Turns CSV text into rows keyed by the names in the first line that isn't blank. Lines walks the
 * text sign by sign and hands over the cells of one row at a time; Read pairs them with the
 * header. Errors go to the report and reading goes on, so one run can show several.
 */
using System.Text;

namespace Orvane.Rules;

/// <summary>Reads tables as every spreadsheet writes them: commas, quotes round texts that hold commas, quotes or line breaks.</summary>
public static class Csv
{
    /// <param name="name">Of the file, for messages.</param>
    public static List<Row> Read(string text, string name, Report report)
    {
        var rows = new List<Row>();
        string[]? header = null;
        foreach (var (line, cells) in Lines(text.TrimStart('\uFEFF')))
        {
            if (cells.All(string.IsNullOrWhiteSpace)) continue;

            if (header is null)
            {
                header = [.. cells.Select(cell => cell.Trim())];
                continue;
            }

            // Zip below would drop a text beyond the header without a word. Empty surplus cells
            // lose nothing and pass.
            if (cells.Skip(header.Length).Any(cell => cell.Length > 0)) report.Error(name, line, "", $"has {cells.Count} cells below {header.Length} columns. A text with a comma stands in quotes");

            var row = new Row(name, line);
            foreach (var (column, cell) in header.Zip(cells))
                if (column.Length > 0 && cell.Length > 0) row[column] = cell;
            rows.Add(row);
        }

        return rows;
    }

    private static IEnumerable<(int Line, List<string> Cells)> Lines(string text)
    {
        var (line, start, quoted) = (1, 1, false);
        var cell = new StringBuilder();
        var cells = new List<string>();
        for (var i = 0; i < text.Length; i++)
        {
            var sign = text[i];
            if (sign == '\n') line++;

            if (quoted)
            {
                if (sign != '"') cell.Append(sign);
                else if (i + 1 < text.Length && text[i + 1] == '"') cell.Append(text[++i]);
                else quoted = false;
            }
            else if (sign == '"' && cell.Length == 0) quoted = true;
            else if (sign == ',') EndCell();
            else if (sign == '\n')
            {
                EndCell();
                yield return (start, cells);
                (start, cells) = (line, []);
            }
            else if (sign != '\r') cell.Append(sign);
        }

        // A final line break has already closed the last row; without this check an empty one
        // would follow.
        if (cell.Length == 0 && cells.Count == 0) yield break;
        EndCell();
        yield return (start, cells);

        void EndCell()
        {
            cells.Add(cell.ToString());
            cell.Clear();
        }
    }
}
