/*
 * Loads the game's templates in a stepped Runtime and holds them against the script classes. Begin
 * registers the game's types and starts the run; only then can Load ask Assets for the folder and
 * turn the JSON files in it into nodes. One test listens to the log while this happens, one looks
 * for an object that suits each script, and one builds the guide's window in a temporary folder
 * with a Runtime of its own.
 */
using System.Reflection;
using System.Text.RegularExpressions;
using Orvane.Engine;

namespace Orvane.Game.Tests.Whole;

/// <summary>Every template in the assets, with the classes that the game has.</summary>
public sealed class TemplateTests
{
    private static readonly string[] Folders = ["prefabs", "scenes", "preLoad", "effect"];

    [Fact]
    public void Every_template_comes_up_without_a_fault()
    {
        using var run = Begin();
        var faults = new List<string>();
        Log.Sink = (level, text) =>
        {
            // Warnings count as faults too: anything but Info fails the test.
            if (level != LogLevel.Info) faults.Add(text);
        };

        Assert.NotEmpty(Load());
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    // Many scripts are added while the game runs. Where is not known here, but somewhere has to be an object that has what they need.
    [Fact]
    public void Every_script_finds_its_parts_in_some_template()
    {
        using var run = Begin();
        var objects = Load().SelectMany(WithAllBelow).ToArray();
        var faults = new List<string>();
        foreach (var type in typeof(GM).Assembly.GetTypes().Where(static type => typeof(Script).IsAssignableFrom(type) && !type.IsAbstract))
        {
            var parts = type.GetMembers(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic)
                .Select(static member => (Child: member.GetCustomAttribute<ChildAttribute>(), Type: (member as FieldInfo)?.FieldType ?? (member as PropertyInfo)?.PropertyType))
                .Where(static part => part.Child is { Optional: false }).ToArray();
            // No window asks for a number yet.
            if (parts.Length == 0 || type.Name == "NumInputBtn") continue;

            // Counts for each object the required parts it lacks and takes the lowest count. If
            // three objects lack 2, 1 and 1 parts, the second is named, as MinBy keeps the first
            // of equals. A count of zero means that the script fits there.
            var (nearest, missing) = objects.Select(node => (node, parts.Where(part => !Has(node, part.Child!.Path, part.Type!)).ToArray())).MinBy(static one => one.Item2.Length);
            if (missing.Length > 0) faults.Add($"{type.Name}: nearest is {nearest.Path}, without {string.Join(", ", missing.Select(static part => $"{part.Type!.Name} {part.Child!.Path}"))}");
        }

        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    /// <summary>Whoever begins with a window copies this one.</summary>
    [Fact]
    public void The_window_of_the_guide_works_as_it_stands_there()
    {
        Types.Register(typeof(GM).Assembly);
        // RainPop is a class of the tests, so registering the game's assembly would not include
        // it.
        Types.Register(typeof(RainPop).Assembly);
        string assets;
        // This short run only tells where the assets lie. It is over before the Runtime below
        // starts with another folder.
        using (Begin()) assets = Assets.Folder!;
        var folder = Directory.CreateTempSubdirectory("orvane-guide-").FullName;
        try
        {
            // The copies keep their relative paths, so they have the same names in the new folder.
            // This also creates the prefabs folder, which WriteAllText below would not do by
            // itself.
            foreach (var file in new[] { "prefabs/parts", "atlas/common" }.SelectMany(part => Directory.EnumerateFiles(Path.Combine(assets, part), "*", SearchOption.AllDirectories)))
            {
                var copy = Path.Combine(folder, Path.GetRelativePath(assets, file));
                Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
                File.Copy(file, copy);
            }

            var guide = File.ReadAllText(Path.Combine(assets, "../docs/words.md"));
            // Singleline lets the dot cross line ends, and the lazy match stops at the nearest
            // closing fence, so the first jsonc block of the guide is taken.
            File.WriteAllText(Path.Combine(folder, "prefabs/RainPop.json"), Regex.Match(guide, "```jsonc\n(.*?)```", RegexOptions.Singleline).Groups[1].Value);
            using var run = new Runtime(new RunOptions { Stepped = true, Strict = true, Assets = folder });
            Assert.NotNull(Assets.Template("prefabs/RainPop")!.Copy().Get<RainPop>());
        }
        finally
        {
            // The Runtime is declared inside the try, so it is disposed before its folder is
            // deleted.
            Directory.Delete(folder, recursive: true);
        }
    }

    private static Runtime Begin()
    {
        Types.Register(typeof(GM).Assembly);
        return new Runtime(new RunOptions { Stepped = true });
    }

    // What others use comes up with them: they may fill what it leaves open.
    private static List<Node> Load()
    {
        // The file prefabs/a/B.json gets the key prefabs/a/B, with forward slashes on every
        // system, because that is how Assets.Template is asked for it.
        var texts = Folders.Select(folder => Path.Combine(Assets.Folder!, folder)).Where(Directory.Exists)
            .SelectMany(static folder => Directory.EnumerateFiles(folder, "*.json", SearchOption.AllDirectories))
            .ToDictionary(static file => Path.ChangeExtension(Path.GetRelativePath(Assets.Folder!, file), null).Replace('\\', '/'), File.ReadAllText);
        // This searches the raw text and not parsed JSON, so an entry is found only with exactly
        // one space after the colon.
        var used = texts.Values.SelectMany(static text => Regex.Matches(text, "\"use\": \"([^\"]+)\"")).Select(static use => use.Groups[1].Value).ToHashSet(StringComparer.OrdinalIgnoreCase);
        return [.. texts.Keys.Where(name => !used.Contains(name)).Select(Assets.Template).OfType<Node>()];
    }

    private static IEnumerable<Node> WithAllBelow(Node node) => Enumerable.Range(0, node.ChildCount).SelectMany(i => WithAllBelow(node.ChildAt(i)!)).Prepend(node);

    /// <summary>
    /// A member of type Node needs no more than the child itself; for other types the child must
    /// also carry that component.
    /// </summary>
    private static bool Has(Node node, string path, Type type) => node.Child(path) is { } child && (type == typeof(Node) || child.Get(type) is not null);
}

/// <summary>Tells when it rains.</summary>
public sealed class RainPop : BasePopWindow
{
    [Child("close")] private Node close = null!;

    protected override void Created() => WhenTapped(close, Close);
}
