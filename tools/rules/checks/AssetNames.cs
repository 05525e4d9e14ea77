using System.Text.RegularExpressions;

namespace Orvane.Rules;

/// <summary>Which pictures, figures and sounds there are, by the names that the game asks for: without ending, in any letter case.</summary>
public sealed partial class AssetNames
{
    private readonly string folder;
    private readonly HashSet<string> names = new(StringComparer.OrdinalIgnoreCase);
    private readonly HashSet<string> sprites = new(StringComparer.OrdinalIgnoreCase);

    public AssetNames(string folder)
    {
        this.folder = folder;
        foreach (var file in Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories))
        {
            var path = Path.GetRelativePath(folder, Path.ChangeExtension(file, null)).Replace('\\', '/');
            names.Add(path);
            if (path.StartsWith("atlas/", StringComparison.OrdinalIgnoreCase)) sprites.Add(Path.GetFileName(path));
        }
    }

    public bool Has(string path) => names.Contains(path);

    /// <summary>Screens take a sprite from the atlas that their template names, so any will do.</summary>
    public bool HasSprite(string name) => sprites.Contains(name);

    public bool HasFigure(string code) => Has($"animation/{code}/{code}_SkeletonData");

    /// <summary>Whether a figure has this skin.</summary>
    public bool HasLook(string code, string look) => HasFigure(code) && Names($"{code}/{code}_SkeletonData", look);

    // A recipe also has what the one that it starts from has.
    private bool Names(string recipe, string look)
    {
        var text = File.ReadAllText(Path.Combine(folder, "animation", recipe + ".json"));
        return text.Contains($"\"{look}\"", StringComparison.Ordinal) || (Base().Match(text) is { Success: true } found && Names(found.Groups[1].Value, look));
    }

    [GeneratedRegex("\"use\": *\"([^\"]+)\"")]
    private static partial Regex Base();
}
