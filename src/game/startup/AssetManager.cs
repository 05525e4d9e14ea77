using System.Text;
using Orvane.Engine;
using Orvane.Protocol;

namespace Orvane;

/// <summary>
/// Finds assets where they may be: in bundles that the update brought, in packaged ones, or among the built-in resources.
/// What comes out of a bundle is kept until an update brings others.
/// </summary>
public sealed class AssetManager
{
    internal const string BundleEnding = RuleTexts.BundleEnding;

    private static readonly PerRun<AssetManager> instance = new(() => new AssetManager());

    private readonly Dictionary<(Type, string), object> loadRes = [];
    private readonly HashSet<string> dpdic = [];
    private AssetManifest? manifest;
    private RuleTexts? rules;

    private AssetManager() { }

    private static string Downloaded => $"{GM.basePath}/{GM.sysPlatform}";

    private static string Packaged => $"{Folders.Packaged}/{GM.sysPlatform}";

    public static AssetManager GetInstance() => instance.Value;

    /// <summary>What the game plays by.</summary>
    internal RuleTexts Rules => rules ??= new RuleTexts(loadTextAsset("GameRule") ?? "", loadTextAsset("GameMap") ?? "");

    /// <summary>What came with the game, as it is now: whoever makes rules of her own may have changed them since it was opened.</summary>
    internal static RuleTexts PackagedRules => new(PackagedText("GameRule") ?? "", PackagedText("GameMap") ?? "");

    /// <summary>
    /// Whether what lies here differs from what a world plays by. Only bundles can be wrong when the game has just been opened: it need not
    /// read what it came with.
    /// </summary>
    /// <param name="mark">That of the world; empty when it names none.</param>
    internal bool HasOtherRules(string mark) =>
        mark.Length > 0 && (rules is not null || BundlesOf("config/gamerule").Concat(BundlesOf("config/gamemap")).Any()) && mark != Rules.Mark.ToString();

    /// <summary>There are other bundles. What is asked for from now on comes out of them.</summary>
    internal void Renew()
    {
        rules = null;
        loadRes.Clear();
        dpdic.Clear();
        manifest = null;
    }

    /// <returns>The file's first line; "0" when it can't be read.</returns>
    public static string? getResVersion(string file) => SafeFile.Read(file) is { } text ? text.Split('\n')[0].TrimEnd('\r') : "0";

    /// <summary>The template itself, not a copy; none when it is nowhere.</summary>
    public Node? loadModuleComPrefab(string moduleName, string name) =>
        loadReasource<Node>($"prefabs/module/{moduleName.ToLowerInvariant()}/{name}");

    /// <summary>An instance of a module's main template, with its view class added.</summary>
    /// <exception cref="FileNotFoundException">The module has no template, or no view.</exception>
    public Node loadModulePrefab(string moduleName)
    {
        var name = moduleName.ToLowerInvariant();
        var view = Types.Find($"myspace.{moduleName}View");
        if (view is null || loadReasource<Node>($"prefabs/module/{name}/{name}main") is not { } template)
            throw new FileNotFoundException($"The module {moduleName} has no template or no view.");

        var module = template.Copy();
        module.Add(view);
        return module;
    }

    /// <summary>Whether there is such an asset, without a warning when there is none.</summary>
    public static bool Has<T>(string path) where T : class => BundlesOf(path.ToLowerInvariant()).Any() || Assets.Library.Load<T>(path) is not null;

    public static bool HasModule(string name) => Has<Node>($"prefabs/module/{name.ToLowerInvariant()}/{name.ToLowerInvariant()}main");

    public Node? loadCommPrefab(string name) => loadReasource<Node>("prefabs/comm/" + name);

    public Node? loadEffPrefab(string path) => loadReasource<Node>(path, loadFromLocal: true);

    public Node? loadPreLoadPrefab(string name) => loadReasource<Node>("preLoad/" + name, loadFromLocal: true);

    public string? loadTextAsset(string name)
    {
        var key = (typeof(string), "config/" + name.ToLowerInvariant());
        if (loadRes.TryGetValue(key, out var known)) return (string)known;
        if ((FromBundle<string>(key.Item2) ?? PackagedText(name)) is not { } text) return null;

        loadRes[key] = text;
        return text;
    }

    public SoundClip? loasSound(string path) => loadReasource<SoundClip>(path);

    public SoundClip? loadSound(string path, bool loadFromLocal) => loadReasource<SoundClip>(path, loadFromLocal);

    public Picture? getTexture(string name, string path) => loadReasource<Picture>($"textures/{path}/{name}");

    public Picture? getDownTexture(string path) => loadReasource<Picture>(path);

    /// <summary>A person's large figure. A skin without a figure of its own shows its knight's.</summary>
    public SkeletonData? Orvane_loadRigAnimation(string id) => Figure("animation/{0}/{0}_SkeletonData", id);

    /// <summary>A person's small figure.</summary>
    public SkeletonData? Orvane_loadRigQAnimation(string id) => Figure("animation/q{0}/{0}_A_SkeletonData", id);

    /// <summary>The goddess's small figure, drawn finely enough to be shown large.</summary>
    public SkeletonData? LoadLargeGoddess(string id) => Figure("animation/q{0}/{0}_Large_SkeletonData", id);

    /// <param name="loadFromLocal">Built-in resources are tried first.</param>
    public T? loadReasource<T>(string path, bool loadFromLocal = false) where T : class
    {
        var name = path.ToLowerInvariant();
        if (loadRes.TryGetValue((typeof(T), name), out var known)) return (T)known;
        if (loadFromLocal && Assets.Library.Load<T>(path) is { } local) return local;

        if (FromBundle<T>(name) is { } found)
        {
            loadRes[(typeof(T), name)] = found;
            return found;
        }

        return Assets.Load<T>(path);
    }

    private static string? PackagedText(string name) => Assets.Bytes("config/" + name, ".txt", ".json") is { } bytes ? Encoding.UTF8.GetString(bytes) : null;

    private static IEnumerable<string> BundlesOf(string name) => new[] { Downloaded, Packaged }.Select(folder => $"{folder}/{name}{BundleEnding}").Where(File.Exists);

    // A damaged bundle counts as absent, so the older one stands in for it.
    private T? FromBundle<T>(string name) where T : class
    {
        foreach (var file in BundlesOf(name))
        {
            checkAtlas(name);
            if (AssetBundle.FromFile(file) is { } bundle) return bundle.Load<T>(Path.GetFileName(name));
        }

        return null;
    }

    /// <summary>Opens the bundles that a bundle needs. They stay open, so that it finds their pictures.</summary>
    private void checkAtlas(string name)
    {
        manifest ??= AssetBundle.FromFile($"{Downloaded}/{GM.sysPlatform}") is { } bundle ? AssetManifest.From(bundle) : null;
        foreach (var need in manifest?.NeedsOf(name + BundleEnding) ?? [])
            if (dpdic.Add(need) && BundlesOf(need[..^BundleEnding.Length]).Select(AssetBundle.FromFile).FirstOrDefault(static one => one is not null) is { } needed)
                Assets.Hold(need[..^BundleEnding.Length], needed);
    }

    private SkeletonData? Figure(string path, string id)
    {
        var own = path.Replace("{0}", id, StringComparison.Ordinal);
        var knight = path.Replace("{0}", SkinProxy.GetKnightCode(id), StringComparison.Ordinal);
        return own == knight || Has<SkeletonData>(own) ? loadReasource<SkeletonData>(own) : loadReasource<SkeletonData>(knight);
    }
}
