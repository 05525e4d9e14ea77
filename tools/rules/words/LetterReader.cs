/*
 * Turns a text of many letters into one row for each. Read first gathers the lines below their
 * letters; Begin makes a row of the bracketed orders, and End checks the text and writes it into
 * Content once all lines are in. Between the two the sender waits in the row's From column.
 */
namespace Orvane.Rules;

/// <summary>Turns the letters of the mailbox into rows.</summary>
internal sealed class LetterReader(string file, Report report)
{
    private const int TitleRoom = 8;
    private const int Room = 110;

    /// <summary>The sender stands at the end, like a name under a letter.</summary>
    private const string Indent = "　　";

    public List<Row> Read(string text)
    {
        var letters = new List<(Row Row, List<string> Lines)>();
        var number = 0;
        foreach (var line in text.TrimStart('\uFEFF').Split('\n').Select(static line => line.Trim()))
        {
            number++;
            if (line.Length == 0 || line.StartsWith('#')) continue;

            // A line that opens with a bracket begins a new letter, so all orders of one letter
            // stand on a single line. The row takes its number from here, because WordFile.Read
            // sees just this line and would count it as 1.
            if (line[0] == '[') letters.Add((Begin(number, WordFile.Read(line, file, report)), []));
            else if (letters.Count == 0) report.Error(file, number, "", "This line stands in no letter. A letter begins with its title in brackets");
            else letters[^1].Lines.Add(line);
        }

        foreach (var (row, lines) in letters) End(row, lines);
        return letters.ConvertAll(static letter => letter.Row);
    }

    private Row Begin(int number, List<WordLine> orders)
    {
        var row = new Row(file, number);
        foreach (var order in orders)
            switch (order.Who)
            {
                case "letter":
                    row["Title"] = order.Text;
                    break;
                case "from":
                    row["From"] = order.Text;
                    break;
                case "when":
                    // Two words are a cause and its number: "level 5" gives level and 5. With
                    // fewer or more words the whole text is the cause, and the number is 0.
                    var (cause, count) = order.Text.Split(' ') is [var first, var second] ? (first, second) : (order.Text, "0");
                    (row["Cause"], row["Number"]) = (cause, count);
                    break;
                case "gift":
                    row["Reward"] = order.Text;
                    break;
                default:
                    report.Error(row, "", $"\"{order.Who}\" is none of letter, from, when and gift");
                    break;
            }

        // Number is not asked for, as it is set together with Cause.
        foreach (var (column, order) in ((string, string)[])[("Title", "letter"), ("From", "from"), ("Cause", "when"), ("Reward", "gift")])
            if (row[column].Length == 0) report.Error(row, "", $"[{order} …] is missing");
        return row;
    }

    private void End(Row row, List<string> lines)
    {
        // Counts the lines alone; the breaks, the indent and the sender added below take none of
        // the room.
        var length = lines.Sum(static line => line.Length);
        if (length is 0 or > Room) report.Error(row, "", $"The letter has {length} characters, and there is room for {Room}");
        if (row["Title"].Length > TitleRoom) report.Error(row, "", $"The title has {row["Title"].Length} characters, and there is room for {TitleRoom}");
        // The mailbox would read them as colours.
        if (lines.Exists(static line => line.Contains('[') || line.Contains(']'))) report.Error(row, "", "A letter has no square brackets");
        // Take removes From, so the sender leaves as the last line of Content and not as a column.
        row["Content"] = string.Join('\n', [.. lines, Indent + row.Take("From")]);
    }
}
