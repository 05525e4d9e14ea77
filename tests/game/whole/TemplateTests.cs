using Orvane.Engine;

namespace Orvane.Game.Tests.Whole;

/// <summary>Every template in the assets, with the classes that the game has.</summary>
public sealed class TemplateTests
{
    private static readonly string[] Folders = ["prefabs", "scenes", "preLoad", "effect"];

    [Fact]
    public void Every_template_comes_up_without_a_fault()
    {
        Types.Register(typeof(GM).Assembly);
        using var run = new Runtime(new RunOptions { Stepped = true });
        var faults = new List<string>();
        Log.Sink = (level, text) =>
        {
            if (level != LogLevel.Info) faults.Add(text);
        };

        foreach (var folder in Folders.Select(folder => Path.Combine(Assets.Folder!, folder)).Where(Directory.Exists))
            foreach (var file in Directory.EnumerateFiles(folder, "*.json", SearchOption.AllDirectories))
                Assets.Template(Path.ChangeExtension(Path.GetRelativePath(Assets.Folder!, file), null));

        Assert.Empty(faults);
    }
}
