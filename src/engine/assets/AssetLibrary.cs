using System.Text;
using System.Text.Json;

namespace Orvane.Engine;

/// <summary>Loads assets of every kind from one place. Everything is kept; what is missing is none.</summary>
public sealed class AssetLibrary
{
    private static readonly PerRun<Dictionary<Type, Func<AssetLibrary, string, object?>>> kinds = new(() => new()
    {
        [typeof(Picture)] = static (library, path) => library.LoadPicture(path),
        [typeof(SoundClip)] = static (library, path) => library.LoadSound(path),
        [typeof(Node)] = static (library, path) => TemplateLoader.Load(library, path),
        [typeof(SkeletonData)] = static (library, path) => SkeletonLoader.Load(library, path),
        [typeof(string)] = static (library, path) => library.LoadText(path),
    });

    private readonly Dictionary<(Type, string), object?> loaded = [];
    private readonly Dictionary<string, Dictionary<string, Borders>> borders = [];

    internal AssetLibrary(AssetFiles files) => Files = files;

    internal AssetFiles Files { get; }

    /// <summary>Says how assets of a further kind are made from their path. Template properties of that type are filled by path, too.</summary>
    public static void AddKind<T>(Func<AssetLibrary, string, T?> load) where T : class => kinds.Value[typeof(T)] = load;

    public static bool HasKind(Type type) => kinds.Value.ContainsKey(type);

    public T? Load<T>(string path) where T : class => (T?)Load(typeof(T), path);

    public object? Load(Type type, string path)
    {
        var key = (type, path.ToLowerInvariant());
        if (loaded.TryGetValue(key, out var known)) return known;

        return loaded[key] = kinds.Value[type](this, path);
    }

    public byte[]? Bytes(string path, params string[] endings) => Files.Find(path, endings) is { } name ? Files.Read(name) : null;

    /// <summary>A sprite of an atlas, with the rim that keeps its size. A folder of textures serves as an atlas too, so that goods are drawn once.</summary>
    public Picture? Sprite(string atlas, string name) => Load<Picture>($"atlas/{atlas}/{name}") ?? Load<Picture>($"textures/{atlas}/{name}");

    private Picture? LoadPicture(string path)
    {
        if (Files.Find(path, AssetFiles.Pictures) is not { } file) return null;

        var folder = Path.GetDirectoryName(file)!.Replace('\\', '/');
        var name = Path.GetFileNameWithoutExtension(file);
        return Picture.FromFile(name, Files.Read(file), folder.StartsWith("atlas/", StringComparison.OrdinalIgnoreCase) ? BordersOf(folder, name) : default);
    }

    private SoundClip? LoadSound(string path)
    {
        if (Files.Find(path, AssetFiles.Sounds) is not { } file) return null;

        try
        {
            return SoundClip.FromOgg(Path.GetFileNameWithoutExtension(file), Files.Read(file));
        }
        catch (InvalidDataException error)
        {
            Log.Warning($"{file}: {error.Message}");
            return null;
        }
    }

    private string? LoadText(string path) => Files.Find(path, AssetFiles.Texts) is { } file ? Encoding.UTF8.GetString(Files.Read(file)).TrimStart('\uFEFF') : null;

    private Borders BordersOf(string folder, string name)
    {
        if (!borders.TryGetValue(folder, out var all))
        {
            all = new(StringComparer.OrdinalIgnoreCase);
            if (LoadText(folder + "/borders") is { } text)
            {
                using var json = JsonDocument.Parse(text, TemplateLoader.Lenient);
                foreach (var entry in json.RootElement.EnumerateObject())
                {
                    var rim = entry.Value.Deserialize<float[]>()!;
                    all[entry.Name] = new Borders(rim[0], rim[1], rim[2], rim[3]);
                }
            }

            borders[folder] = all;
        }

        return all.GetValueOrDefault(name);
    }
}
