using System.Text;
using System.Text.Json;

namespace Orvane.Engine;

/// <summary>Loads assets of every kind from one place. Everything is kept; what is missing is none.</summary>
public sealed class AssetLibrary
{
    private static readonly PerRun<Dictionary<Type, Func<AssetLibrary, string, object?>>> kinds = new(() => new()
    {
        [typeof(Picture)] = static (library, path) => library.LoadPicture(path),
        [typeof(Drawing)] = static (library, path) => library.Files.Find(path, AssetFiles.Pictures) is { } file && library.Files.Read(file) is var bytes && Drawing.Is(bytes) ? new Drawing(bytes) : null,
        [typeof(SoundClip)] = static (library, path) => library.Files.Find(path, AssetFiles.Sounds) is { } file ? SoundClip.FromOgg(Path.GetFileNameWithoutExtension(file), library.Files.Read(file)) : null,
        [typeof(Node)] = static (library, path) => TemplateLoader.Load(library, path),
        [typeof(TemplateFile)] = static (library, path) => TemplateFile.Load(library, path),
        [typeof(SkeletonData)] = static (library, path) => SkeletonLoader.Load(library, path),
        [typeof(string)] = static (library, path) => library.LoadText(path),
    });

    [SameInEveryRun] private static readonly JsonSerializerOptions lenient = new() { ReadCommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };

    private readonly Dictionary<(Type, string), object?> loaded = [];
    private readonly Dictionary<string, Dictionary<string, Borders>> borders = [];
    private readonly AssetLibrary? below;

    /// <param name="below">Where templates and figures find what they need and do not bring along.</param>
    internal AssetLibrary(AssetFiles files, AssetLibrary? below = null)
    {
        Files = files;
        this.below = below;
    }

    internal AssetFiles Files { get; }

    public static bool HasKind(Type type) => kinds.Value.ContainsKey(type);

    /// <summary>What people call assets of that type.</summary>
    public static string NameOf(Type type) =>
        type == typeof(Node) ? "template" : type == typeof(string) ? "text" : type == typeof(SoundClip) ? "sound" : type == typeof(SkeletonData) ? "figure" : type.Name.ToLowerInvariant();

    public T? Load<T>(string path) where T : class => (T?)Load(typeof(T), path);

    public object? Load(Type type, string path)
    {
        var key = (type, AssetFiles.Bare(path));
        if (loaded.TryGetValue(key, out var known)) return known;

        try
        {
            return loaded[key] = kinds.Value[type](this, path);
        }
        catch (Exception error) when (error is IOException or InvalidDataException or UnauthorizedAccessException)
        {
            Log.Warning($"{path} can't be read: {error.Message}");
            return loaded[key] = null;
        }
    }

    public byte[]? Bytes(string path, params string[] endings) => Files.Find(path, endings) is { } name ? Files.Read(name) : null;

    /// <summary>A sprite of an atlas, with the rim that keeps its size. A folder of textures serves as an atlas too, so that goods are drawn once.</summary>
    public Picture? Sprite(string atlas, string name) => Load<Picture>($"atlas/{atlas}/{name}") ?? Load<Picture>($"textures/{atlas}/{name}");

    internal bool HasSprite(string atlas, string name) =>
        (Files.Find($"atlas/{atlas}/{name}", AssetFiles.Pictures) ?? Files.Find($"textures/{atlas}/{name}", AssetFiles.Pictures)) is not null;

    /// <summary>A part of a figure: "animation/x/figure#Head" is the group Head of that drawing. It knows its place there.</summary>
    /// <exception cref="FormatException">The drawing has no such group.</exception>
    internal Picture? Part(string path, PictureColors? colors, float detail = 1)
    {
        var mark = path.LastIndexOf('#');
        var (file, group) = mark < 0 ? (path, null) : (path[..mark], path[(mark + 1)..]);
        if (Need<Drawing>(file) is not { } drawing) return group is null ? Need<Picture>(file) : null;
        if (group is not null && !drawing.Has(group)) throw new FormatException($"{file} has no group {group}");

        return Picture.FromDrawing(path, drawing, group, colors, detail);
    }

    /// <summary>What a template or a figure of this place names: the place's own assets, then the built-in ones, then those of open bundles.</summary>
    internal object? Need(Type type, string path) => Load(type, path) ?? (below is null ? Assets.Open(type, path) : below.Need(type, path));

    internal T? Need<T>(string path) where T : class => (T?)Need(typeof(T), path);

    /// <summary>A question to add to "there is no …", when a file of the same folder has nearly that name.</summary>
    internal string Near(string path)
    {
        var folder = path[..(path.LastIndexOf('/') + 1)];
        return Spelling.Near(path, Files.Names.Where(name => name.StartsWith(folder, StringComparison.OrdinalIgnoreCase)).Select(name => name[..^Path.GetExtension(name).Length]));
    }

    private Picture? LoadPicture(string path)
    {
        if (Files.Find(path, AssetFiles.Pictures) is not { } file) return null;

        var folder = Path.GetDirectoryName(file)!.Replace('\\', '/');
        var name = Path.GetFileNameWithoutExtension(file);
        return Picture.FromFile(name, Files.Read(file), folder.StartsWith("atlas/", StringComparison.OrdinalIgnoreCase) ? BordersOf(folder, name) : default);
    }

    private string? LoadText(string path) => Files.Find(path, AssetFiles.Texts) is { } file ? Encoding.UTF8.GetString(Files.Read(file)).TrimStart('\uFEFF') : null;

    private Borders BordersOf(string folder, string name)
    {
        if (!borders.TryGetValue(folder, out var all)) borders[folder] = all = ReadBorders(folder);
        return all.GetValueOrDefault(name);
    }

    private Dictionary<string, Borders> ReadBorders(string folder)
    {
        var all = new Dictionary<string, Borders>(StringComparer.OrdinalIgnoreCase);
        if (LoadText(folder + "/borders") is not { } text) return all;

        try
        {
            foreach (var (name, rim) in JsonSerializer.Deserialize<Dictionary<string, float[]>>(text, lenient) ?? [])
            {
                if (rim is [var left, var top, var right, var bottom]) all[name] = new Borders(left, top, right, bottom);
                else Log.Warning($"{folder}/borders: {name} needs four numbers.");
            }
        }
        catch (JsonException error)
        {
            Log.Warning($"{folder}/borders, line {error.LineNumber + 1}, can't be read.");
        }

        return all;
    }
}
