/*
 * Checks what objects are told of a touch, in what order, and when a tap is withheld because its
 * target changed under the finger. Hand plays the finger or the keyboard and the stepped runtime
 * hands the input out, so nothing is heard until a step follows. Most tests place balls that write
 * their events into one shared list, then compare that list or search it. Time is counted on the
 * runtime's clock, and Pass steps until enough of it has gone by.
 */
using System.Numerics;

namespace Orvane.Engine.Tests.Touch;

public sealed class PointerTests : IDisposable
{
    /// <summary>
    /// Fingers are placed in screen coordinates, nodes from the centre. Adding an offset to this
    /// point lands on the node with that X.
    /// </summary>
    private static readonly Vector2 middle = new(360, 640);

    private readonly Runtime run = new(new RunOptions { Stepped = true, Strict = true });
    private readonly List<string> heard = [];

    public void Dispose() => run.Dispose();

    /// <summary>
    /// A radius of 40 leaves a gap of 5 between balls placed 85 apart, so a finger is never over
    /// two neighbours. Of two balls in the same place the later one is touched, unless widget
    /// depths decide.
    /// </summary>
    private EventListener Ball(string name, float x)
    {
        var node = new Node(name) { X = x };
        node.Add<SphereCollider>().Radius = 40;
        var ball = EventListener.Of(node);
        ball.onPress = (_, down) => heard.Add($"{name} {(down ? "down" : "up")}");
        ball.onClick = _ => heard.Add($"{name} click");
        ball.onDragStart = _ => heard.Add($"{name} drag start");
        ball.onDrag = (_, delta) => heard.Add($"{name} drag {delta.X}");
        ball.onDragEnd = _ => heard.Add($"{name} drag end");
        ball.onDragOver = _ => heard.Add($"{name} over");
        return ball;
    }

    /// <summary>Down in one frame, the whole way and up in the next.</summary>
    private void Swipe(float from, float to)
    {
        Hand.Down(middle + new Vector2(from, 0));
        run.Step();
        Hand.Up(middle + new Vector2(to, 0));
        run.Step();
    }

    [Theory]
    [InlineData(0, 3, "0 down, 0 up, 0 click")]
    [InlineData(0, 25, "0 down, 0 drag start, 0 drag end, 0 up")]                         // no tap any more
    [InlineData(0, 255, "0 down, 1 over, 2 over, 3 over, 0 drag start, 0 drag end, 0 up")] // nothing is jumped over
    [InlineData(-200, 85, "0 over, 1 over")]                                              // begun on nothing
    public void A_touch_is_told_in_order(float from, float to, string events)
    {
        // The balls stand at 0, 85, 170 and 255. A way of 3 is still a tap, 25 is a drag. A way of
        // 255 enters the three others though it is made in one frame, and a touch that begins at
        // -200, on nothing, is told to the balls it enters but presses none.
        for (var i = 0; i < 4; i++) Ball($"{i}", i * 85);

        Swipe(from, to);

        Assert.Equal(events, string.Join(", ", heard));
    }

    [Fact]
    public void What_gives_way_under_the_finger_is_tapped_at_its_rim_too()
    {
        Ball("behind", 0);
        var button = Ball("button", 0).Node;
        button.Add<PressScale>();
        button.Add<Widget>().Depth = 1;
        // One unit inside the rim of 40: if the button shrinks while it is held, the finger is no
        // longer over it, yet the click must not be lost or go to the ball behind.
        Hand.Down(middle + new Vector2(39, 0));
        Pass(0.2f);
        Hand.Up();
        run.Step();

        Assert.Contains("button click", heard);
    }

    /// <summary>A button that went at the first tap of a double tap does not hand the second one to what lay below it.</summary>
    [Theory]
    [InlineData(0.05f, "a click")]
    [InlineData(0.25f, "a click")]
    [InlineData(0.4f, "a click, b click")]
    public void The_second_half_of_a_double_tap_meets_nothing_new(float gap, string clicks)
    {
        Ball("b", 0);
        var above = Ball("a", 0);
        // Added to the handler that Ball set, not put in its place, so the click is still noted
        // before the node goes.
        above.onClick += node => node.Active = false;
        for (var tap = 0; tap < 2; tap++)
        {
            Hand.Down(middle);
            Hand.Up();
            // Down and up fall into one step as long as the gap. After 0.25 seconds the second tap
            // still goes to nobody, after 0.4 it reaches the ball below.
            run.Step(gap);
        }

        run.Step();
        Assert.Equal(clicks, string.Join(", ", heard.Where(static one => one.EndsWith("click", StringComparison.Ordinal))));
    }

    /// <summary>Goes in the second frame in which a touch begins, as by an answer that has just come.</summary>
    public sealed class Fleeting : Script
    {
        private int touches;

        protected override void EveryFrame()
        {
            // The count goes up only in frames in which a touch begins, since the second half of
            // the condition is skipped otherwise.
            if (Input.WentDown && ++touches == 2) Node.Active = false;
        }
    }

    [Fact]
    public void What_changes_in_the_very_frame_of_the_second_tap_hands_it_on_to_nobody()
    {
        Ball("below", 0);
        var above = Ball("above", 0).Node;
        above.Add<Widget>();
        above.Add<Fleeting>();
        for (var tap = 0; tap < 2; tap++) Tap(0, thenPass: 0.05f);

        // The second tap leaves no trace at all: its target went within the frame, and the ball
        // below gets neither press nor click.
        Assert.Equal(["above down", "above up", "above click"], heard);
    }

    /// <summary>
    /// Down and up get a frame each, so the two steps add to the pause that follows.
    /// </summary>
    private void Tap(float x, float thenPass)
    {
        Hand.Down(middle + new Vector2(x, 0));
        run.Step();
        Hand.Up();
        run.Step();
        Pass(thenPass);
    }

    /// <summary>
    /// Runs at least this long and passes the end by less than one step. Zero seconds make no step.
    /// </summary>
    private void Pass(float seconds)
    {
        for (var end = Clock.ExactTime + seconds; Clock.ExactTime < end;) run.Step();
    }

    /// <summary>A price comes to lie under the finger in one of these ways. It is paid only by who has had the time to see it.</summary>
    [Theory]
    [InlineData("uncovered", 0.1f, false)]
    [InlineData("uncovered", 0.9f, false)]
    [InlineData("uncovered", 1.2f, true)]
    [InlineData("moved", 0.9f, false)]
    [InlineData("moved", 1.2f, true)]
    [InlineData("faded in", 0.4f, false)]
    [InlineData("faded in", 0.7f, true)]
    [InlineData("shown elsewhere", 0.4f, false)]
    [InlineData("shown elsewhere", 0.7f, true)]
    [InlineData("brought by a tap elsewhere", 0.4f, false)]
    [InlineData("brought by a tap elsewhere", 0.6f, true)]
    [InlineData("slid in by a tap elsewhere", 0.1f, true)]
    [InlineData("tapped before", 0.1f, true)]
    [InlineData("gone and back", 0.1f, false)]
    public void What_costs_counts_for_who_has_seen_it(string how, float pause, bool counts)
    {
        // Each way has two stages: a scene that stands for two seconds, then the change that
        // brings the price under the finger. The pause is counted from that change. Beneath the
        // finger's last tap a price needs about a second, after a tap elsewhere or none about half
        // a second.
        var price = Ball("price", how == "moved" ? 200 : 0).Node;
        price.Get<Collider>()!.Costs = true;
        if (how is "uncovered" or "moved")
        {
            var above = Ball("above", 0);
            above.Node.Add<Widget>().Depth = 1;
            // Serves both ways: the cover goes and the price moves to 0, where an uncovered one
            // already is.
            above.onClick = _ => (above.Node.Active, price.X) = (false, 0);
        }

        // These begin without the price, so that it has not been seen when it appears.
        if (how is "shown elsewhere" or "brought by a tap elsewhere" or "slid in by a tap elsewhere") price.Active = false;
        if (how == "brought by a tap elsewhere") Ball("tab", 200).onClick = _ => price.Active = true;
        var look = price.Add<Widget>();
        if (how == "faded in") look.Alpha = 0;
        Pass(2);

        if (how == "faded in") look.Alpha = 1;
        else if (how == "shown elsewhere") price.Active = true;
        else if (how == "brought by a tap elsewhere") Tap(200, thenPass: 0);
        else if (how == "slid in by a tap elsewhere")
        {
            // The tap at 200 meets nothing here. By the time the price appears that tap is 0.6
            // seconds old, and a pause of 0.1 is enough.
            Tap(200, thenPass: 0.6f);
            price.Active = true;
        }
        else Tap(0, thenPass: 0);
        // The branch before has tapped the price itself, which alone would let the next tap count,
        // as in "tapped before". A single frame of absence takes that away.
        if (how == "gone and back")
        {
            price.Active = false;
            run.Step();
            price.Active = true;
        }

        // Drops what the preparing taps noted, so the last tap is judged alone.
        heard.Clear();
        Pass(pause);
        Tap(0, thenPass: 0);

        // Who did not mean it feels nothing either.
        Assert.Equal((counts, counts), (heard.Contains("price down"), heard.Contains("price click")));
    }

    [Theory]
    [InlineData("new", 200, 0.3f)]
    [InlineData("old", 0, 0.1f)]
    public void A_price_that_was_tapped_too_soon_holds_up_neither_the_next_tap_nor_another_price(string name, float place, float pause)
    {
        var (old, latest) = (Ball("old", 0).Node, Ball("new", 200).Node);
        old.Get<Collider>()!.Costs = latest.Get<Collider>()!.Costs = true;
        latest.Active = false;
        Pass(2);

        latest.Active = true;
        Pass(0.3f);
        // Too soon after 0.3 seconds, so it must not click. The refusal doesn't start the wait
        // afresh: 0.3 seconds later the same price counts, and the old one, long in view, already
        // after 0.1.
        Tap(200, pause);
        Assert.DoesNotContain("new click", heard);
        Tap(place, thenPass: 0);
        Assert.Contains(name + " click", heard);
    }

    /// <summary>
    /// A tap brings a price under the finger, in whatever frame. Whoever taps on does nothing the first time, and pays the next time,
    /// if it could be seen for half a second by then.
    /// </summary>
    [Theory]
    [InlineData(0.2f, 4)]
    [InlineData(0.35f, 3)]
    [InlineData(0.55f, 3)]
    [InlineData(1, 3)]
    [InlineData(1.2f, 2)]
    public void A_finger_that_taps_on_pays_with_the_second_tap_on_what_it_sees(float pause, int paysWith)
    {
        // Repeats it with 0 to 7 more steps beforehand, so the result can't hang on the frame in
        // which the tapping starts.
        for (var frame = 0; frame < 8; frame++)
        {
            var price = Ball("price", 0).Node;
            price.Get<Collider>()!.Costs = true;
            price.Active = false;
            var above = Ball("above", 0);
            above.onClick = _ => (above.Node.Active, price.Active) = (false, true);
            Pass(2);
            for (var i = 0; i < frame; i++) run.Step();
            heard.Clear();

            var taps = 0;
            // The first tap removes the cover. With pauses of 0.2 the price has been in view for
            // about 0.2, 0.4 and 0.6 seconds at the next three, so the fourth pays. With 0.55 the
            // second is still refused as a mere tapping on, and with 1.2 it pays. Nine taps end
            // the loop if none does.
            while (!heard.Contains("price click") && taps < 9)
            {
                Tap(0, thenPass: pause);
                taps++;
            }

            Assert.Equal(paysWith, taps);
            // Both go before the next round, or the old balls would still lie under the finger.
            price.Destroy();
            above.Node.Destroy();
        }
    }

    /// <summary>The way to another room is taken at once, but not by a finger that only taps on.</summary>
    [Theory]
    [InlineData(0, 0.9f, false)]
    [InlineData(0, 1.2f, true)]
    [InlineData(200, 0.1f, true)]
    public void What_leads_away_counts_unless_it_came_under_the_finger(float tapped, float pause, bool counts)
    {
        var way = Ball("way", 0).Node;
        way.Get<Collider>()!.LeadsAway = true;
        way.Active = false;
        // The tapped ball hides itself and shows the way. Tapped at 200, it leaves the finger
        // elsewhere, and the way counts after 0.1 seconds; a price would have to be seen for
        // longer.
        Ball("other", tapped).onClick = other => (other.Active, way.Active) = (false, true);
        Pass(1);

        Tap(tapped, pause);
        Tap(0, thenPass: 0);
        Assert.Equal(counts, heard.Contains("way click"));
    }

    [Fact]
    public void Both_ends_of_a_tap_too_quick_for_a_frame_are_seen()
    {
        Ball("a", 0);
        Hand.Down("a");
        // No step between the two: the press is told in the first frame and the release kept for
        // the second, so neither is lost.
        Hand.Up();

        run.Step();
        Assert.Equal((true, false), (Input.WentDown, Input.WentUp));
        run.Step();
        Assert.Equal((false, true), (Input.WentDown, Input.WentUp));
        Assert.Equal("a click", heard[^1]);
    }

    [Fact]
    public void Drags_come_frame_by_frame_and_the_last_motion_is_left_for_the_end()
    {
        Ball("a", 0);
        Hand.Down("a");
        run.Step();
        Hand.Move(middle + new Vector2(10, 0));
        // Two moves within a frame become one drag of 30. The last 40 units come with the release
        // and are not told as a drag, but the total of 70 includes them.
        Hand.Move(middle + new Vector2(30, 0));
        run.Step();
        Hand.Up(middle + new Vector2(70, 0));
        run.Step();

        Assert.Equal(["a down", "a drag start", "a drag 30", "a drag end", "a up"], heard);
        Assert.Equal(70, Input.TotalDrag.X);
    }

    [Fact]
    public void The_release_comes_to_the_pressed_object_though_it_was_hidden()
    {
        var ball = Ball("a", 0);
        Hand.Down("a");
        run.Step();
        ball.Node.Active = false;
        Hand.Up();
        run.Step();

        // The press is brought to its end, but a hidden object gets no click.
        Assert.Equal(["a down", "a up"], heard);
    }

    /// <summary>Notes what it knows of the touch in its own turn of the frame.</summary>
    public sealed class Watcher : Script
    {
        public List<string> Heard { get; set; } = [];

        protected override void EveryFrame() => Heard.Add(Input.WentDown ? "frame of down" : "frame of up");
    }

    [Fact]
    public void What_a_swipe_enters_is_told_before_the_scripts_have_their_turn_and_all_else_after()
    {
        Ball("a", 0);
        Ball("b", 85);
        // Shares the list with the balls, so that its notes show where the scripts' turn falls
        // among their events.
        new Node("watcher").Add<Watcher>().Heard = heard;

        Swipe(0, 85);

        Assert.Equal(["frame of down", "a down", "b over", "frame of up", "a drag start", "a drag end", "a up"], heard);
    }

    [Fact]
    public void Objects_are_touched_where_they_are_seen()
    {
        // Half a turn and a doubled size put the cell at 100 - 2 * 50 = 0, the middle. Its box of
        // 20 becomes 40 high, so 19 from the centre is a hit and 21 a miss.
        var board = new Node("board") { X = 100, Euler = new Vector3(0, 180, 0), Scale = new Vector3(2, 2, 0) };
        var cell = new Node("cell") { X = 50 };
        cell.SetParent(board, keepWorld: false);
        var box = cell.Add<BoxCollider>();
        (box.Width, box.Height) = (20, 20);

        Assert.Same(cell, Input.Over(middle + new Vector2(0, 19)));
        Assert.Null(Input.Over(middle + new Vector2(0, 21)));

        cell.Layer = 8;
        Assert.Null(Input.Over(middle));
        // 256 is 1 << 8, the bit of the cell's layer, which wasn't touchable without it.
        new Node("camera").Add<TouchInput>().Mask = 256;
        Assert.Same(cell, Input.Over(middle));
    }

    [Fact]
    public void A_click_from_code_reaches_hidden_buttons_but_none_that_is_off()
    {
        var button = new Node("button") { Active = false }.Add<Button>();
        button.onClick.Add(() => heard.Add("click"));

        button.Click();
        // Being hidden didn't stop the click from code, being disabled does: the list stays at one
        // entry.
        button.IsEnabled = false;
        button.Click();

        Assert.Equal(["click"], heard);
    }

    [Fact]
    public void One_escape_is_one_act()
    {
        var acts = 0;
        Hand.Press(Key.Escape);
        run.Step();
        // Two screens ask in the same frame. The first takes the press back, so the second finds
        // none and skips its act.
        for (var screen = 0; screen < 2; screen++)
        {
            if (!Input.BackWentDown) continue;

            Input.TakeBack();
            acts++;
        }

        Assert.Equal(1, acts);
        run.Step();
        Assert.False(Input.BackWentDown);
    }
}
