namespace Orvane.Engine;

/// <summary>Guesses what a misspelt name was meant to be, for messages to people.</summary>
internal static class Spelling
{
    /// <returns>A question to add to a message; empty when nothing is close.</returns>
    public static string Near(string wrong, IEnumerable<string> right)
    {
        var lower = wrong.ToLowerInvariant();
        var best = right.Select(name => (Name: name, Distance: Distance(lower, name.ToLowerInvariant()))).OrderBy(one => one.Distance).FirstOrDefault();
        return best.Name is not null && best.Distance <= 2 + (wrong.Length / 6) ? $"; is {best.Name} meant?" : "";
    }

    /// <summary>The text with a mark at its end.</summary>
    public static string Sentence(string text) => text.EndsWith('.') || text.EndsWith('?') ? text : text + ".";

    private static int Distance(string a, string b)
    {
        var row = new int[b.Length + 1];
        for (var j = 0; j <= b.Length; j++) row[j] = j;
        for (var i = 1; i <= a.Length; i++)
        {
            var corner = row[0];
            row[0] = i;
            for (var j = 1; j <= b.Length; j++)
            {
                var next = Math.Min(Math.Min(row[j], row[j - 1]) + 1, corner + (a[i - 1] == b[j - 1] ? 0 : 1));
                corner = row[j];
                row[j] = next;
            }
        }

        return row[b.Length];
    }
}
