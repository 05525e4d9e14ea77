using Orvane.Engine;

namespace Orvane;

/// <summary>Finds assets where they may be: in downloaded bundles, in packaged ones, or among the built-in resources.</summary>
public sealed class AssetManager
{
    private static readonly PerRun<AssetManager> instance = new(() => new AssetManager());

    private readonly Dictionary<(Type, string), object> kept = [];

    private AssetManager() { }

    public static AssetManager GetInstance() => instance.Value;

    /// <summary>Made by the update: bundles that are newer than what came with the game.</summary>
    public Func<string, AssetBundle?>? Downloaded { get; set; }

    /// <summary>The template itself, not a copy; none when it is nowhere.</summary>
    public Node? loadModuleComPrefab(string moduleName, string name) =>
        loadReasource<Node>($"prefabs/module/{moduleName.ToLowerInvariant()}/{name}");

    /// <summary>An instance of a module's main template, with its view class added.</summary>
    public Node loadModulePrefab(string moduleName)
    {
        var name = moduleName.ToLowerInvariant();
        var template = loadReasource<Node>($"prefabs/module/{name}/{name}main") ?? throw new FileNotFoundException($"The module {moduleName} has no template.");
        var module = template.Copy();
        module.Add($"myspace.{moduleName}View");
        return module;
    }

    public Node? loadCommPrefab(string name) => loadReasource<Node>("prefabs/comm/" + name);

    public Node? loadEffPrefab(string path) => loadReasource<Node>(path, loadFromLocal: true);

    public Node? loadPreLoadPrefab(string name) => loadReasource<Node>("preLoad/" + name, loadFromLocal: true);

    public string? loadTextAsset(string name) => loadReasource<string>("config/" + name);

    public SoundClip? loasSound(string path) => loadReasource<SoundClip>(path);

    public SoundClip? loadSound(string path, bool loadFromLocal) => loadReasource<SoundClip>(path, loadFromLocal);

    public Picture? getTexture(string name, string path) => loadReasource<Picture>($"textures/{path}/{name}");

    /// <param name="loadFromLocal">Built-in resources are tried first.</param>
    public T? loadReasource<T>(string path, bool loadFromLocal = false) where T : class
    {
        var key = (typeof(T), path.ToLowerInvariant());
        if (kept.TryGetValue(key, out var known)) return (T)known;
        if (loadFromLocal && Assets.Library.Load<T>(path) is { } local) return local;

        if (Downloaded?.Invoke(path)?.Load<T>(Path.GetFileName(path)) is { } found)
        {
            kept[key] = found;
            return found;
        }

        return Assets.Load<T>(path);
    }
}
