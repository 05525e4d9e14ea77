/*
 * Plays tweens on one node through a runtime whose time is moved by hand, then checks where the
 * node stands and what its finish callbacks wrote down. Most tests take a resting tween from Grow,
 * start it, let time pass through run.Step and read the node and the list heard. xUnit makes a new
 * instance for every test case, so runtime, node and list start fresh.
 */
using System.Numerics;

namespace Orvane.Engine.Tests.Motion;

public sealed class TweenerTests : IDisposable
{
    private readonly Runtime run = new(new RunOptions { Stepped = true, Strict = true });
    private readonly Node node = new("ball");
    private readonly List<string> heard = [];

    public void Dispose() => run.Dispose();

    /// <summary>
    /// Sets the tween up without starting it, so the node keeps its scale of 1. The listener is
    /// added here, so a callback a test adds later is heard after "finished".
    /// </summary>
    private ScaleTween Grow(float seconds = 0.5f)
    {
        var tween = node.Add<ScaleTween>();
        tween.from = Vector3.Zero;
        tween.to = new Vector3(2);
        tween.duration = seconds;
        tween.onFinished.Add(() => heard.Add("finished"));
        return tween;
    }

    // What is done to a tween of 0.5 s from 0 to 2, where it stands a frame before and at its end, and how often it told so.
    [Theory]
    [InlineData("forward", 0.475f, 1.9f, 0)]
    [InlineData("forward", 0.5f, 2, 1)]
    [InlineData("final reverse", 0.5f, 0, 1)]
    [InlineData("final reverse", 0.475f, 0.1f, 0)]
    [InlineData("forward 0.25 reverse", 0.225f, 0.1f, 0)]
    [InlineData("forward 0.25 reverse", 0.25f, 0, 1)]
    [InlineData("forward 0.25 off", 1, 1, 0)]
    [InlineData("forward 0.25 off forward", 0.25f, 2, 1)]
    [InlineData("forward 0.25 hide 1 show", 0.25f, 2, 1)]
    [InlineData("forward 0.25 origin", 1, 0, 0)]
    [InlineData("final reverse 0.25 origin", 1, 0, 0)]
    [InlineData("final", 1, 2, 0)]
    [InlineData("forward 0.25 final", 0.025f, 2, 1)]
    [InlineData("forward 0.5 forward", 0.025f, 2, 2)]
    [InlineData("reverse", 0.025f, 0, 1)]
    [InlineData("short forward", 0.025f, 2, 1)]
    [InlineData("late forward", 0.2f, 0, 0)]
    [InlineData("late forward", 0.7f, 2, 1)]
    [InlineData("loop forward", 10.125f, 0.5f, 0)]
    [InlineData("ping-pong forward", 0.625f, 1.5f, 0)]
    [InlineData("ping-pong forward", 10, 0, 0)]
    public void A_tween_goes_on_from_where_it_is_and_tells_each_end_once(string steps, float seconds, float size, int finishes)
    {
        var tween = Grow();
        foreach (var step in steps.Split(' '))
        {
            switch (step)
            {
                case "forward": tween.PlayForward(); break;
                case "reverse": tween.PlayReverse(); break;
                case "origin": tween.ResetToOrigin(); break;
                case "final": tween.SetToFinal(); break;
                case "off": tween.On = false; break;
                case "hide": node.Active = false; break;
                case "show": node.Active = true; break;
                case "short": tween.duration = 0; break;
                case "late": tween.delay = 0.2f; break;
                case "loop": tween.style = TweenStyle.Loop; break;
                case "ping-pong": tween.style = TweenStyle.PingPong; break;
                // A word that is no command is a number of seconds to run. In "forward 0.25
                // reverse" the size reaches 1 and turns round; 0.225 s later 0.025 s are left, a
                // twentieth of the way, so the size is 0.1.
                default: run.Step(float.Parse(step)); break;
            }
        }

        run.Step(seconds);

        Assert.Equal(size, node.Scale.X, 0.001f);
        // Counts ends met during the words too: "forward 0.5 forward" hears one there and one in
        // the last stretch.
        Assert.Equal(finishes, heard.Count);
    }

    [Fact]
    public void A_resting_tween_writes_nothing()
    {
        Grow();
        run.Step(1);
        Assert.Equal(Vector3.One, node.Scale);
    }

    [Fact]
    public void A_tween_started_anew_in_its_own_callback_stays_on()
    {
        var tween = Grow(0.1f);
        tween.onFinished.AddOnce(() =>
        {
            heard.Add(tween.On ? "on" : "off");
            PositionTween.Begin(node, 0.1f, new Vector3(0, -85, 0)).onFinished.AddOnce(() => heard.Add("fell"));
            // The tween is already off when its callbacks run, so this restart has to survive
            // them; switching it off afterwards would undo it.
            ScaleTween.Begin(tween, 0.1f, Vector3.One);
        });
        tween.PlayForward();

        run.Step(0.1f);
        Assert.Equal(["finished", "off"], heard);
        Assert.True(tween.On);

        run.Step(0.1f);
        // The listener from Grow is heard again, while "off" is missing because AddOnce was used
        // up in the first round.
        Assert.Equal(["finished", "off", "finished", "fell"], heard);
        Assert.Equal(Vector3.One, node.Scale);
        Assert.Equal(-85, node.Y);
    }

    [Fact]
    public void Callbacks_run_from_a_copy_of_the_list()
    {
        var tween = Grow(0.1f);
        tween.onFinished.Set(() =>
        {
            // Replaces the list while it is being called. "second" is still heard in this round,
            // and the next end reaches "replaced" alone.
            tween.onFinished.Set(() => heard.Add("replaced"));
            heard.Add("first");
        });
        tween.onFinished.Add(() => heard.Add("second"));

        tween.PlayForward();
        run.Step(0.1f);
        tween.PlayReverse();
        run.Step(0.1f);

        Assert.Equal(["first", "second", "replaced"], heard);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(-1)]
    public void Begun_without_time_it_jumps_to_the_end_and_tells_nobody(float seconds)
    {
        var tween = Grow();

        // Begin hands back the tween the node already has. With no time to play, the scale is 3
        // before any step, and the listener from Grow stays silent.
        Assert.Same(tween, ScaleTween.Begin(node, seconds, new Vector3(3)));

        Assert.Equal(new Vector3(3), node.Scale);
        Assert.False(tween.On);
        run.Step(1);
        Assert.Empty(heard);
    }

    [Fact]
    public void Begin_replaces_the_running_tween_from_where_the_object_is_and_keeps_the_finish_list()
    {
        var tween = Grow();
        tween.curve = new Curve(new CurveKey(0, 5, 0, 0));
        tween.style = TweenStyle.Loop;
        tween.PlayReverse();
        node.Scale = Vector3.One;

        // Must start from the scale of 1 just written to the node, not from the tween's own start
        // of 0, and drop the old curve, loop and direction. Halfway is then 1 + 0.5 * (3 - 1) = 2.
        ScaleTween.Begin(node, 0.5f, new Vector3(3));
        Assert.Equal(Vector3.One, node.Scale);
        run.Step(0.25f);
        Assert.Equal(2, node.Scale.X, 0.001f);
        run.Step(0.25f);

        Assert.Equal(new Vector3(3), node.Scale);
        Assert.Equal(["finished"], heard);
    }

    [Fact]
    public void A_tween_marked_so_plays_anew_at_each_activation_also_in_a_copy()
    {
        var tween = Grow();
        tween.onEnable = true;
        node.Active = false;
        var copy = node.Copy();

        for (var i = 0; i < 2; i++)
        {
            copy.Active = true;
            // The start value is there on activation, before any step. In the second round this
            // takes the scale from 2 back to 0.
            Assert.Equal(Vector3.Zero, copy.Scale);
            run.Step(0.5f);
            Assert.Equal(new Vector3(2), copy.Scale);
            copy.Active = false;
        }

        Assert.Equal(Vector3.One, node.Scale);
    }

    // A bow of 60 units over a rise of 300.
    [Theory]
    [InlineData(60, 300, 1, 60)]
    [InlineData(60, 300, 2, 0.1f)]
    [InlineData(-60, 300, 1, 0)]
    [InlineData(60, 300, 0, 0)]
    [InlineData(60, 0, 1, 0)]
    public void A_flight_swings_by_the_height_it_has_made(float offsetFactor, float offsetY, int curTime, float beside)
    {
        // Halfway up, 150 of 300 is made: with a curTime of 1 that is the crest, 60 aside, and
        // with 2 the path is back near its line. A negative factor, no rise or a curTime of 0
        // gives no bow.
        var tween = PositionTween.Begin(node, 1, new Vector3(0, 300, 0), offsetY, offsetFactor, curTime);

        run.Step(0.5f);

        Assert.Equal(150, node.Y, 0.01f);
        Assert.Equal(beside, node.X, 0.05f);
        Assert.Equal(node.X, tween.offVec.X);
    }

    private sealed class Figure : Script, ITinted
    {
        public Color Color { get; set; } = new(1, 0.5f, 0, 0.5f);
    }

    [Fact]
    public void Fades_reach_the_widget_first_and_else_the_given_figure()
    {
        var figure = new Node("figure").Add<Figure>();
        AlphaTween.Begin(node, 1, 1, figure);
        run.Step(0.5f);
        Assert.Equal(new Color(1, 0.5f, 0, 0.75f), figure.Color);

        var widget = node.Add<Widget>();
        // The same call as before, but the node now has a widget, so the fade goes there although
        // the figure is still passed in.
        AlphaTween.Begin(node, 1, 0, figure);
        ColorTween.Begin(figure.Node, 1, Color.Black, figure);
        run.Step(0.5f);
        Assert.Equal(0.5f, widget.Alpha, 0.001f);
        run.Step(0.5f);
        Assert.Equal(Color.Black, figure.Color);
    }

    [Fact]
    public void Late_steps_on_a_dead_object_do_nothing()
    {
        var tween = Grow();
        node.Destroy();

        tween.PlayForward();
        tween.ResetToOrigin();
        // Begin on a destroyed node still returns a tween that takes listeners, so callers need no
        // check of their own.
        PositionTween.Begin(node, 1, Vector3.One).onFinished.Add(() => heard.Add("dead"));
        run.Step(2);

        Assert.Empty(heard);
    }

    [Theory]
    [InlineData(0, 0)]
    [InlineData(0.25f, 0.5f)]
    [InlineData(0.5f, 1)]
    [InlineData(0.75f, 1.2f)]
    [InlineData(1, 1)]
    [InlineData(7, 1)]
    public void A_curve_runs_through_its_keys(float time, float value)
    {
        // Straight up to 1, over the top and back.
        var curve = Curve.From([0, 0, 0, 2], [0.5f, 1, 2, 1.6f], [1, 1, -1.6f, 0]);
        // The keys read time, value, slope in, slope out. Between the last two, 0.5 apart with
        // slopes 1.6 and -1.6, the middle lies at 1 + 0.5 / 8 * 3.2 = 1.2. Past the last key its
        // value holds.
        Assert.Equal(value, curve.At(time), 0.001f);
    }
}
