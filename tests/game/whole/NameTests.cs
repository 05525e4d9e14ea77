using System.Text.RegularExpressions;
using Orvane.Engine;

namespace Orvane.Game.Tests.Whole;

/// <summary>
/// What the code shows and plays by name is there. A name that doesn't exist is a gap on the screen or a silence, and nothing else tells.
/// Names in templates and in the rules are checked where those are read.
/// </summary>
public sealed class NameTests
{
    // How a name is written in the code, and where it lies then.
    private static readonly (string Written, string Place)[] ways =
    [
        ("\"(Y[XY][0-9]{3})\"", "(sound|preLoad/Sound)/$1$"),
        ("\"((?:effect|textures|prefabs|atlas|animation|sound|preLoad|config)/[^\"]+)\"", "$1"),
        ("getTexture\\(\"([^\"]+)\", \"([^\"]+)\"\\)", "textures/$2/$1$"),
        ("loadModuleComPrefab\\(\"([^\"]+)\", \"([^\"]+)\"\\)", "prefabs/module/$1/$2$"),
        // Either of two sprites, or the beginning or end of a name.
        ("(?<=\\.(?:sprite|NormalSprite) = .*)\"([^\"]+)\"", "(atlas|textures)/[^/]+/[^/]*$1"),
    ];

    private static readonly Lazy<string[]> assets = new(static () =>
        [.. Directory.EnumerateFiles(Assets.Folder!, "*", SearchOption.AllDirectories)
            .Select(static file => Path.ChangeExtension(Path.GetRelativePath(Assets.Folder!, file), null).Replace('\\', '/'))]);

    [Fact]
    public void Every_name_in_the_code_exists()
    {
        using var run = new Runtime(new RunOptions { Stepped = true });
        var places = Directory.EnumerateFiles(Path.Combine(Assets.Folder!, "..", "src", "game"), "*.cs", SearchOption.AllDirectories)
            .SelectMany(File.ReadLines)
            .SelectMany(static line => ways.SelectMany(way => Regex.Matches(line, way.Written).Select(found => Fill(way.Place, found))))
            .ToHashSet();
        var missing = places.Where(static place => !assets.Value.Any(name => Regex.IsMatch(name, "^" + place, RegexOptions.IgnoreCase))).ToList();

        Assert.Empty(missing);
        Assert.InRange(places.Count, 80, int.MaxValue);
    }

    // These are put together from numbers.
    [Fact]
    public void Every_counted_name_exists()
    {
        using var run = new Runtime(new RunOptions { Stepped = true });
        var names = EffectNames.All
            .Concat(Enumerable.Range(3, 12).Where(static balls => balls != 8).Select(static balls => $"sound/YX0{balls + 21}"))
            .Concat(Enumerable.Range(68, 15).Select(static blow => $"sound/YX0{blow}"))
            .Concat(Enumerable.Range(1, 5).SelectMany(static chapter => (string[])[$"textures/adventure/Wmap{chapter}", $"textures/adventure/{chapter}"]))
            .Concat(((string[])["FUT", "mst001", "mumuQB", "fusu", "jiantou"]).Select(static code => $"animation/{code}/{code}_SkeletonData"));

        Assert.Empty(names.Except(assets.Value, StringComparer.OrdinalIgnoreCase));
    }

    // What a name is put together from while the game runs may be anything.
    private static string Fill(string place, Match found) =>
        Regex.Replace(place, "\\$([12])", group => Regex.Replace(Regex.Escape(found.Groups[group.Groups[1].Value].Value), "\\\\\\{[^}]*}", ".+"));
}
