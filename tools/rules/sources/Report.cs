namespace Orvane.Rules;

/// <summary>What is wrong with the sources of the rules. An error keeps them from being packed; a warning tells what is still to come.</summary>
public sealed class Report
{
    private readonly List<string> errors = [];
    private readonly List<string> warnings = [];

    public IReadOnlyList<string> Errors => errors;
    public IReadOnlyList<string> Warnings => warnings;

    public void Error(string file, int line, string column, string text) => errors.Add(At("error", file, line, column, text));

    public void Error(Row row, string column, string text) => Error(row.File, row.Line, column, text);

    public void Warning(string file, int line, string column, string text) => warnings.Add(At("warning", file, line, column, text));

    public void Warning(Row row, string column, string text) => Warning(row.File, row.Line, column, text);

    // The form that builds and editors read, so that a click leads to the place.
    private static string At(string kind, string file, int line, string column, string text) =>
        $"assets/rules/{file}({line}): {kind} Rules: {(column.Length > 0 ? $"{column}: " : "")}{text}";
}
