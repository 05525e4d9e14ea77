/*
 * Copies the rules of the assets into a temporary directory, where With replaces text in one file
 * and Errors reads the whole copy and returns what was reported. Dispose deletes the directory.
 */
namespace Orvane.Rules.Tests;

/// <summary>A copy of the game's own sources in which one thing can be spoilt.</summary>
public sealed class SourceFolder : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("rules").FullName;

    public SourceFolder()
    {
        foreach (var file in Directory.EnumerateFiles(Path.Combine(Assets, "rules"), "*", SearchOption.AllDirectories))
        {
            // The path is relative to Assets, not to its rules folder, so "rules" stays the first
            // level and RuleBook.Read finds the same layout as in Assets.
            var copy = Path.Combine(folder, Path.GetRelativePath(Assets, file));
            Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
            File.Copy(file, copy);
        }
    }

    public static string Assets { get; } = Find();

    public SourceFolder With(string file, string old, string @new)
    {
        var path = Path.Combine(folder, "rules", file);
        var text = File.ReadAllText(path);
        // A text that no longer occurs fails here, not later as a missing error. Replace then
        // changes each occurrence.
        Assert.Contains(old, text);
        File.WriteAllText(path, text.Replace(old, @new));
        return this;
    }

    public IReadOnlyList<string> Errors()
    {
        var report = new Report();
        RuleBook.Read(folder, report);
        return report.Errors;
    }

    public void Dispose() => Directory.Delete(folder, recursive: true);

    private static string Find()
    {
        var at = new DirectoryInfo(AppContext.BaseDirectory);
        while (!File.Exists(Path.Combine(at!.FullName, "assets", "README.md"))) at = at.Parent;
        return Path.Combine(at.FullName, "assets");
    }
}
