namespace Orvane.Engine;

/// <summary>
/// The built-in assets, by their paths without ending. Everything is cached. What is missing is none, with one warning.
/// </summary>
public static class Assets
{
    private const string FolderName = "assets";

    private static readonly PerRun<string?> folder = new(FindFolder);
    private static readonly PerRun<AssetLibrary> library = new(() => new AssetLibrary(new AssetFolder(Folder ?? "")));

    private static readonly PerRun<HashSet<string>> missed = new(() => []);
    private static readonly PerRun<List<(string Place, AssetBundle Bundle)>> open = new(() => []);

    public static AssetLibrary Library => library.Value;

    /// <summary>Where the built-in assets lie: as the run was told, beside the program, or above it.</summary>
    public static string? Folder => folder.Value;

    /// <summary>The template itself, not a copy.</summary>
    public static Node? Template(string path) => Load<Node>(path);

    public static Picture? Picture(string path) => Load<Picture>(path);

    public static string? Text(string path) => Load<string>(path);

    public static SoundClip? Sound(string path) => Load<SoundClip>(path);

    public static Picture? Sprite(string atlas, string name) =>
        Told(Library.Sprite(atlas, name) ?? (Picture?)Open(typeof(Picture), $"atlas/{atlas}/{name}"), $"atlas/{atlas}/{name}");

    public static byte[]? Bytes(string path, params string[] endings) => Library.Bytes(path, endings);

    public static T? Load<T>(string path) where T : class => Told(Library.Load<T>(path), path);

    /// <summary>
    /// Gets pictures, figures, sounds and all that templates show ready while the game goes on, so that nothing halts when they are first seen.
    /// </summary>
    public static void Warm(params IEnumerable<string> paths) => WarmUp.Current.Add(paths);

    /// <summary>The same for all that an object and those below it show.</summary>
    public static void Warm(Node node) => WarmUp.Current.Add(node);

    /// <summary>The same for all faces and hands that a figure may show.</summary>
    public static void Warm(SkeletonData figure) => WarmUp.Current.Add(figure);

    /// <summary>The same for something that will be seen in another look, too.</summary>
    public static void Warm(string path, Look look) => WarmUp.Current.Add([path], look);

    /// <summary>Holds a bundle open, in place of an older one: whatever is loaded from now on may name its assets, as if they were built in.</summary>
    /// <param name="place">The bundle's path without ending: that of its one asset, or the folder of many.</param>
    public static void Hold(string place, AssetBundle bundle)
    {
        open.Value.RemoveAll(one => one.Place == place);
        open.Value.Add((place, bundle));
    }

    internal static object? Open(Type type, string path)
    {
        foreach (var (place, bundle) in open.Value)
            if (path.StartsWith(place, StringComparison.OrdinalIgnoreCase) && bundle.Load(type, Path.GetFileName(AssetFiles.Bare(path))) is { } found) return found;

        return null;
    }

    /// <summary>Whether there is such a sprite, without a warning when there is none.</summary>
    public static bool HasSprite(string atlas, string name) => Library.HasSprite(atlas, name) || Open(typeof(Picture), $"atlas/{atlas}/{name}") is not null;

    private static T? Told<T>(T? asset, string path) where T : class
    {
        if (asset is null && missed.Value.Add(path)) Log.Warning(Spelling.Sentence($"There is no {AssetLibrary.NameOf(typeof(T))} at {path}{Library.Near(path)}"));
        return asset;
    }

    private static string? FindFolder()
    {
        if (Runtime.Current.Options.Assets is { } told) return told;

        for (var at = new DirectoryInfo(AppContext.BaseDirectory); at is not null; at = at.Parent)
            if (File.Exists(Path.Combine(at.FullName, FolderName, "README.md"))) return Path.Combine(at.FullName, FolderName);

        return null;
    }
}
