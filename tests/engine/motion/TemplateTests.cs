/*
 * Checks that motion components can be written in template files and that mistakes in them are
 * reported with their place. Begin writes the given JSON as effect/gift.json into a temporary
 * folder and starts a runtime with that folder as its assets; the tests then load it through
 * Assets.Template.
 */
namespace Orvane.Engine.Tests.Motion;

/// <summary>Motion as templates write it.</summary>
public sealed class TemplateTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("templates").FullName;

    public void Dispose()
    {
        // Begin keeps no reference to its runtime, so it is fetched from Current here. It ends
        // before its assets folder is deleted.
        if (Runtime.IsRunning) Runtime.Current.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    private Runtime Begin(string template)
    {
        Directory.CreateDirectory(Path.Combine(folder, "effect"));
        File.WriteAllText(Path.Combine(folder, "effect", "gift.json"), template);
        return new Runtime(new RunOptions { Stepped = true, Strict = true, Assets = folder });
    }

    [Fact]
    public void Tweens_animators_and_lists_come_up_from_a_template()
    {
        var run = Begin("""
            {
              "components": [
                { "type": "Panel", "clipping": "soft", "clipRect": [0, 0, 300, 400] },
                { "type": "ScrollView", "movement": "horizontal" },
                { "type": "AlphaTween", "from": 0, "to": 1, "duration": 1, "style": "once", "curve": [[0, 0], [0.5, 1], [1, 1]], "onEnable": true },
                { "type": "Animator", "states": [ { "name": "open", "keys": { "lid": [ { "t": 0, "rotation": 0 }, { "t": 1, "rotation": 90 } ] } } ] } ],
              "children": [ { "name": "lid", "components": [
                { "type": "Grid", "arrangement": "vertical", "cellHeight": 30, "pivot": "centre" },
                { "type": "DragArea", "view": "@" },
                { "type": "ScaleTween", "to": [2, 2, 1] } ] } ]
            }
            """);

        var gift = Node.Copy(Assets.Template("effect/gift"));
        // The tween starts on activation and sets its first value during the copy, before any
        // frame.
        Assert.Equal(0, gift.Get<Panel>()!.Alpha);
        run.Step(0.5f);

        // Halfway through, the curve has already reached 1; a straight line would give 0.5. The
        // ScaleTween lacks onEnable and leaves the size at 1, and "@" leads from the child to the
        // view on the root.
        Assert.Equal(1, gift.Get<Panel>()!.Alpha, 0.001f);
        Assert.Equal(45, gift.Child("lid")!.Angle, 0.01f);
        Assert.Equal(1, gift.Child("lid")!.Scale.X);
        Assert.Same(gift.Get<ScrollView>(), gift.Child<DragArea>("lid")!.View);
    }

    [Theory]
    [InlineData("""{ "type": "AlphaTween", "curve": [[0, 0], [0, 1]] }""", "order of their times")]
    [InlineData("""{ "type": "Animator", "states": [ { "nmae": "open" } ] }""", "nmae")]
    public void A_slip_names_its_file_and_line(string component, string slip)
    {
        Begin($$"""
            {
              "components": [ {{component}} ]
            }
            """);

        var error = Assert.Throws<TemplateException>(() => Assets.Template("effect/gift"));
        Assert.Contains("gift.json, line 2", error.Message);
        Assert.Contains(slip, error.Message);
    }
}
