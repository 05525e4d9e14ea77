/*
 * Builds typed records from written rows by reflection: a record type's name without its prefix is
 * the table's name, and its properties are the columns. Pack fills every list of RuleModelVO,
 * PackLetters makes the letters apart from it, and both send each row through Record and Value. A
 * bad cell is reported and packed as 0, so one run can find many errors.
 */
using System.Collections;
using System.Globalization;
using System.Reflection;

namespace Orvane.Rules;

/// <summary>Turns written rows into the records that the game and its servers read.</summary>
public static class RulePacker
{
    private static readonly string[] ids = ["Id", "ID", "Idx"];
    private static readonly string[] prefixes = ["RuleConf_", "RuleTb_"];

    public static RuleModelVO Pack(RuleSources sources, Report report)
    {
        var rules = new RuleModelVO();
        foreach (var table in typeof(RuleModelVO).GetProperties())
        {
            // The type argument of the list names the table, so each property of RuleModelVO has
            // to be a generic list.
            var type = table.PropertyType.GenericTypeArguments[0];
            var records = (IList)Activator.CreateInstance(table.PropertyType)!;
            foreach (var row in sources[TableOf(type)]) records.Add(Record(type, row, records.Count + 1, report));
            table.SetValue(rules, records);
        }

        return rules;
    }

    public static List<RuleConf_letter> PackLetters(RuleSources sources, Report report) =>
        [.. sources["letter"].Select((row, i) => (RuleConf_letter)Record(typeof(RuleConf_letter), row, i + 1, report))];

    public static IEnumerable<string> Tables => typeof(RuleModelVO).GetProperties().Select(table => TableOf(table.PropertyType.GenericTypeArguments[0])).Append("letter");

    /// <summary>
    /// RuleConf_letter becomes "letter". A type with neither prefix makes First throw.
    /// </summary>
    private static string TableOf(Type row) => row.Name[prefixes.First(row.Name.StartsWith).Length..];

    private static object Record(Type type, Row row, int number, Report report)
    {
        var record = Activator.CreateInstance(type)!;
        foreach (var column in type.GetProperties()) column.SetValue(record, Value(column, row, number, report));

        // A misspelt heading has no property to fill, so without this its texts would be dropped
        // silently.
        foreach (var column in row.Columns.Where(column => type.GetProperty(column) is null))
            report.Error(row, column, $"{TableOf(type)} has no such column. It has {string.Join(", ", type.GetProperties().Select(known => known.Name))}");
        return record;
    }

    // Columns that nobody wrote are numbered, in use, or empty: no reader meets an absent text.
    private static object Value(PropertyInfo column, Row row, int number, Report report)
    {
        var text = row[column.Name];
        if (column.PropertyType == typeof(string)) return text;
        // The number is the row's place counted from 1, so a row put in between shifts the
        // unwritten ids below it.
        if (text.Length == 0) return ids.Contains(column.Name) ? number : column.Name == "Flag" ? 1 : 0;
        if (int.TryParse(text, NumberStyles.AllowLeadingSign, null, out var value)) return value;

        report.Error(row, column.Name, $"\"{text}\" is no whole number");
        return 0;
    }
}
