using Orvane.Engine;

namespace Orvane.Game.Tests.Whole;

/// <summary>Every figure in the assets, large and small, in each of its skins and movements.</summary>
public sealed class FigureTests
{
    private const string Ending = "_SkeletonData";

    [Fact]
    public void Every_figure_moves_in_every_skin_without_a_fault()
    {
        using var run = new Runtime(new RunOptions { Stepped = true, Strict = true });
        var faults = new List<string>();
        Log.Sink = (level, text) =>
        {
            if (level != LogLevel.Info) faults.Add(text);
        };
        var page = new Node("page");
        page.Add<Panel>();

        foreach (var path in Figures())
        {
            var node = new Node(path);
            node.SetParent(page, keepWorld: false);
            var figure = node.Add<Skeleton>();
            figure.Data = Assets.Load<SkeletonData>(path);
            foreach (var skin in figure.Data!.SkinNames)
            {
                figure.Skin = skin;
                foreach (var animation in figure.Data.Animations)
                {
                    figure.Play(animation.Name, loop: false);
                    run.Step();
                }
            }

            figure.Initialise(overwrite: true);
        }

        run.Step();
        Runtime.Shot();

        Assert.Empty(faults);
    }

    // A battle looks for the two attacks among the first five movements, and plays the others by name.
    [Fact]
    public void Every_small_figure_can_fight_and_win()
    {
        using var run = new Runtime(new RunOptions { Stepped = true, Strict = true });

        foreach (var path in Figures().Where(path => path.EndsWith("_A" + Ending, StringComparison.Ordinal)))
        {
            var names = Assets.Load<SkeletonData>(path)!.Animations.Select(animation => animation.Name).ToList();
            Assert.True(names.Take(5).Contains("Attack1") && names.Take(5).Contains("Attack2") && names.Contains("Win2"), $"{path}: {string.Join(' ', names)}");
        }
    }

    private static List<string> Figures()
    {
        var root = Path.Combine(Assets.Folder!, "animation");
        return [.. Directory.EnumerateFiles(root, "*" + Ending + ".json", SearchOption.AllDirectories)
            .Order(StringComparer.Ordinal)
            .Select(file => "animation/" + Path.ChangeExtension(Path.GetRelativePath(root, file), null).Replace('\\', '/'))];
    }
}
