/*
 * Moves a pointer over a button, presses, disables and copies it, and checks the picture, colour
 * or size it shows. Make builds the button, Hand supplies the pointer, and run.Step lets the
 * button react.
 */
using System.Numerics;

namespace Orvane.Engine.Tests.Widgets;

public sealed class ButtonTests : IDisposable
{
    private static readonly Vector2 middle = new(360, 640);

    private readonly Runtime run = new(new RunOptions { Stepped = true, Strict = true, Assets = Project.Assets });

    public void Dispose() => run.Dispose();

    /// <summary>
    /// The picture is set before the button is added, so the button finds its resting look in
    /// place.
    /// </summary>
    private static Button Make(string picture)
    {
        var node = new Node("button");
        var sprite = node.Add<Sprite>();
        (sprite.atlas, sprite.sprite) = ("common", picture);
        node.Add<BoxCollider>().Follow = true;
        return node.Add<Button>();
    }

    [Fact]
    public void Its_sprite_follows_the_pointer_and_a_copy_knows_how_it_rests()
    {
        var button = Make("button-gold");
        var sprite = button.Get<Sprite>()!;
        var seen = new List<string?>();

        Hand.Move(middle);
        run.Step();
        seen.Add(sprite.sprite);
        Hand.Down(middle);
        run.Step();
        seen.Add(sprite.sprite);
        // Let go outside the button, so it goes back to rest and not to its "over" picture.
        Hand.Up(new Vector2(5, 5));
        run.Step();
        seen.Add(sprite.sprite);
        button.IsEnabled = false;
        seen.Add(sprite.sprite);
        // Copied while "button-off" is showing, so the copy must carry the resting picture's name
        // along to get it back.
        var copy = button.Node.Copy().Get<Button>()!;
        copy.IsEnabled = true;
        seen.Add(copy.Get<Sprite>()!.sprite);

        Assert.Equal(["button-gold-over", "button-gold-down", "button-gold", "button-off", "button-gold"], seen);
    }

    [Fact]
    public void Its_colour_fades_and_returns_to_what_others_made_it()
    {
        var button = Make("star");
        var sprite = button.Get<Sprite>()!;
        // Set after the button was added, so the colour to return to cannot be the one it began
        // with.
        sprite.Color = new Color(1, 0.5f, 0.5f, 0.3f);

        button.IsEnabled = false;
        run.Step(0.2f);
        Assert.True(sprite.Color.R < 0.6f);
        Assert.Equal(0.3f, sprite.Alpha);

        button.IsEnabled = true;
        run.Step(0.2f);
        Assert.Equal(new Color(1, 0.5f, 0.5f, 0.3f), sprite.Color);
    }

    [Fact]
    public void Under_the_finger_it_gives_way_and_comes_back_to_the_size_it_had()
    {
        var button = Make("star");
        button.Node.Add<PressScale>();
        button.Node.Scale = new Vector3(2, 2, 1);

        Hand.Down("button");
        run.Step(0.1f);
        Assert.Equal(1.88f, button.Node.Scale.X, 0.001f);
        Hand.Up();
        run.Step(0.1f);
        Hand.Down("button");
        run.Step();
        // Hidden in the middle of shrinking: the full size must be back at once, with no further
        // step.
        button.Node.Active = false;

        Assert.Equal(new Vector3(2, 2, 1), button.Node.Scale);
    }
}
