namespace Orvane.Rules;

/// <summary>Which pictures, figures and sounds there are, by the names that the game asks for: without ending, in any letter case.</summary>
public sealed class AssetNames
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

    /// <summary>Whether a figure of its own recipe names this look.</summary>
    public bool HasLook(string code, string look) =>
        HasFigure(code) && File.ReadAllText(Path.Combine(folder, "animation", code, $"{code}_SkeletonData.json")).Contains($"\"{look}\"", StringComparison.Ordinal);
}
