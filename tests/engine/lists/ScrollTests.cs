/*
 * Checks where a scrolled list stands while a finger drags it, while it runs on and when an entry
 * is centred. The constructor builds panel, view and rows; Drag sends one movement per frame,
 * Release ends the touch and Swipe does both. list.Y is the distance scrolled, and moves counts
 * the calls of the view's hook. Zeros at the end of a swipe are a resting finger, which lets the
 * momentum die before the release.
 */
using System.Numerics;

namespace Orvane.Engine.Tests.Lists;

/// <summary>A list of ten rows of 100 units in a view of 400, seen from its first row on.</summary>
public sealed class ScrollTests : IDisposable
{
    /// <summary>
    /// Ten rows of 100 less the 400 in view: here the last row meets the lower edge.
    /// </summary>
    private const float End = 600;

    private readonly Runtime run = new(new RunOptions { Stepped = true, Strict = true });
    private readonly Node list = new("list");
    private readonly Panel panel;
    private readonly ScrollView view;
    private int moves;

    public ScrollTests()
    {
        panel = list.Add<Panel>();
        panel.Clipping = Clipping.Soft;
        panel.ClipRect = new Vector4(0, 0, 300, 400);
        view = list.Add<ScrollView>();
        view.onPosisionMove = () => moves++;
        for (var i = 0; i < 10; i++)
        {
            var row = new Node($"row{i}").Add<Widget>();
            row.Node.SetParent(list, keepWorld: false);
            // Row 0 lies around 150, so its top touches the edge of the view at 200. Row i is in
            // the middle when list.Y is 100 * i - 150.
            row.Node.Y = 150 - (100 * i);
        }
    }

    public void Dispose() => run.Dispose();

    private void Drag(params float[] ways)
    {
        view.Pressed(true);
        view.DragStarted();
        foreach (var way in ways)
        {
            // The 3 sideways must have no effect on this vertical list.
            view.Dragged(new Vector2(3, way));
            run.Step();
        }
    }

    private void Release()
    {
        view.DragEnded();
        view.Pressed(false);
    }

    private void Swipe(params float[] ways)
    {
        Drag(ways);
        Release();
    }

    /// <summary>
    /// The panel sits on the moving list, so its clip has to go the opposite way for the visible
    /// part to stay in place.
    /// </summary>
    private void AssertSeenPartStands() => Assert.Equal(-list.Y, panel.ClipOffset.Y, 0.01f);

    [Theory]
    [InlineData(new float[] { 20, 20, 20, 20 })]
    [InlineData(new float[] { 40 })]
    [InlineData(new float[] { 20, 20, 20, 20, 0, 0, 0, 0 })]
    public void A_free_list_rests_where_the_momentum_predicts(float[] ways)
    {
        var predicted = 0f;
        // The momentum is read as the drag ends, because later frames use it up. Dampen changes
        // only the local speed, not the view.
        view.onDragFinished.Add(() =>
        {
            var speed = view.currentMomentum * view.momentumAmount;
            predicted = list.Y + (ScrollView.Dampen(ref speed, 9, 2) * 0.01f).Y;
        });

        Swipe(ways);
        Assert.Equal(ways.Sum(), list.Y, 0.01f);
        run.Step(2);

        Assert.Equal(predicted, list.Y, 0.01f);
        // Only a swipe that ends in motion runs on: four times 20 goes past 80, but with four
        // zeros behind it the list stays at 80.
        Assert.Equal(ways[^1] > 0, predicted > ways.Sum());
        Assert.Equal(0, list.X);
        AssertSeenPartStands();
    }

    /// <summary>
    /// Drags of -100 and 810 overshoot and return to 0 and 600; 50 is within the bounds and stays.
    /// </summary>
    [Theory]
    [InlineData(new float[] { -50, -50, 0, 0, 0, 0 }, 0)]
    [InlineData(new float[] { 90, 90, 90, 90, 90, 90, 90, 90, 90 }, End)]
    [InlineData(new float[] { 50, 0, 0, 0, 0 }, 50)]
    public void It_comes_back_into_its_bounds_by_a_spring_that_calls_nobody(float[] ways, float rest)
    {
        var stopped = 0;
        view.onStoppedMoving.Add(() => stopped++);
        Swipe(ways);
        // Once the momentum is gone, only the spring can still move the list, so moves is counted
        // from here.
        run.RunUntil(() => view.currentMomentum == Vector3.Zero);
        moves = 0;
        run.Step(2);

        Assert.Equal(rest, list.Y, 0.3f);
        Assert.Equal(0, moves);
        Assert.Equal(1, stopped);
        AssertSeenPartStands();
    }

    [Fact]
    public void Each_drag_and_each_step_of_momentum_calls_the_hook()
    {
        Drag(20, 20, 20);
        Assert.Equal(3, moves);
        Release();
        // A frame lasts 0.025 seconds, so 0.1 gives four steps of momentum: 3 + 4 = 7.
        run.Step(0.1f);
        Assert.Equal(7, moves);
    }

    [Fact]
    public void A_long_drag_comes_in_steps_that_a_list_of_few_rows_can_follow()
    {
        // A single frame brings all 250 units, yet the hook runs three times, so its owner can
        // move rows along in between.
        Drag(250);
        Assert.Equal(3, moves);
        Assert.Equal(250, list.Y, 0.01f);
    }

    [Fact]
    public void A_touch_stops_a_running_list()
    {
        Swipe(30, 30, 30);
        run.Step(0.1f);
        var at = list.Y;

        // No drag follows, so the press itself must end the momentum and the release must not
        // revive it.
        view.Pressed(true);
        run.Step(0.5f);
        view.Pressed(false);
        run.Step(0.5f);

        Assert.Equal(at, list.Y, 0.001f);
    }

    [Fact]
    public void Told_not_to_move_it_stands_until_the_next_press()
    {
        Swipe(30, 30, 30);
        view.SetShouldMove(false);
        var at = list.Y;
        run.Step(1);
        // A movement without a press is ignored; the press inside the Swipe below lets the list
        // move again.
        view.Dragged(new Vector2(0, 50));
        Assert.Equal(at, list.Y);

        Swipe(50);
        Assert.Equal(at + 50, list.Y, 0.01f);
    }

    [Fact]
    public void A_list_that_fits_does_not_move()
    {
        // Four rows of 100 exactly fill the view of 400, and that counts as fitting.
        for (var i = 4; i < 10; i++) list.ChildAt(i)!.Active = false;
        Swipe(50, 50);
        run.Step(1);
        Assert.Equal(0, list.Y);
        Assert.Equal(0, moves);
    }

    [Fact]
    public void A_list_that_has_shrunk_shows_its_entries_in_the_next_picture()
    {
        Swipe(90, 90, 90, 90, 0, 0, 0, 0);
        run.Step(1);

        // The rows vanish after this call, so the measuring has to wait for the next frame. Six
        // rows leave 600 - 400 = 200; two rows fit and give 0.
        view.UpdatePosition();
        for (var i = 6; i < 10; i++) list.ChildAt(i)!.Active = false;
        run.Step();
        Assert.Equal(200, list.Y, 0.01f);

        view.UpdatePosition();
        for (var i = 2; i < 10; i++) list.ChildAt(i)!.Active = false;
        run.Step();
        Assert.Equal(0, list.Y, 0.01f);
    }

    [Fact]
    public void A_list_stays_at_its_beginning_while_its_rows_still_grow()
    {
        // Halved about its centre, row 0 has its top at 175 instead of 200. The list must not
        // shift to close that gap.
        foreach (var row in list.Children) row.Scale = new Vector3(0.5f, 0.5f, 1);
        view.UpdatePosition();
        run.Step();
        Assert.Equal(0, list.Y);
    }

    [Fact]
    public void Reset_ends_everything_and_calls_nobody()
    {
        Swipe(-50, 50, 90, 90);
        moves = 0;
        view.ResetPosition();
        run.Step(1);

        Assert.Equal(0, list.Y);
        Assert.Equal(0, moves);
        AssertSeenPartStands();
    }

    [Fact]
    public void Rows_hand_their_drags_on_while_they_are_switched_on()
    {
        // The area is given no view and has to find the one on the list above it.
        var area = list.ChildAt(0)!.Add<DragArea>();
        area.On = false;
        area.Pressed(true);
        area.Dragged(new Vector2(0, 50));
        area.Pressed(false);
        Assert.Equal(0, list.Y);

        area.On = true;
        area.Pressed(true);
        area.Dragged(new Vector2(0, 50));
        // The row dies while it is held. The 50 it has dragged must stand, and the list may go
        // further, hence the lower bound.
        list.ChildAt(0)!.Destroy();
        run.Step(1);
        Assert.True(list.Y >= 50);
    }

    [Theory]
    [InlineData(1, 1, "")]
    [InlineData(1.25f, 0.8f, "")]
    [InlineData(1, 1, "off")]
    [InlineData(1, 1, "price")] // which nobody has seen yet
    public void A_row_stays_under_the_finger_and_feels_no_tap(float cameraSize, float windowScale, string kind)
    {
        new Node("camera").Add<Camera>().Size = cameraSize;
        list.SetParent(new Node("window") { Scale = new Vector3(windowScale) }, keepWorld: false);
        var row = list.ChildAt(2)!;
        row.Add<BoxCollider>().Follow = true;
        row.Add<DragArea>();
        // Neither a disabled button nor a collider with Costs set may keep the drag from the list.
        row.Get<Collider>()!.Costs = kind == "price";
        if (kind == "off") row.Add<Button>().IsEnabled = false;
        var taps = 0;
        EventListener.Of(row).onClick = _ => taps++;
        run.Step();

        Hand.Down(row);
        run.Step();
        var finger = Input.Position;
        for (var i = 0; i < 4; i++)
        {
            finger.Y += 30;
            Hand.Move(finger);
            run.Step();
        }

        // Camera size and window scale both change how far the list must go per pixel, so row and
        // finger are compared in pixels.
        Assert.Equal(finger.Y, Sight.Pixel(row, new Vector2(0, row.WorldPosition.Y)).Y, 0.1f);
        var held = list.Y;
        Hand.Up();
        run.Step(2);
        Assert.True(list.Y > held + 80);
        Assert.Equal(0, taps);
    }

    [Fact]
    public void Its_bar_shows_and_sets_the_place()
    {
        var bar = new Node("bar").Add<ScrollBar>();
        view.VerticalBar = bar;
        run.Step();
        // The view shows 400 of 1000 units. Below, 150 of the 600 that can be scrolled give 0.25.
        Assert.Equal(0.4f, bar.BarSize, 0.001f);

        Drag(150, 0, 0, 0, 0);
        Release();
        Assert.Equal(0.25f, bar.Value, 0.001f);

        // Setting the value moves the list within the assignment; no frame runs before the check.
        bar.Value = 1;
        Assert.Equal(End, list.Y, 0.01f);
        view.ResetPosition();
        Assert.Equal(0, bar.Value);
    }

    // ---- centring

    private readonly List<string> centred = [];

    private CenterOnChild Centre()
    {
        var centre = list.Add<CenterOnChild>();
        centre.onCenter.Add(entry => centred.Add(entry?.Name ?? "none"));
        return centre;
    }

    private string InTheMiddle()
    {
        // Two seconds let the spring settle. The sum below is a row's distance from the middle,
        // and Single fails unless exactly one row is there.
        run.Step(2);
        return list.Children.Single(row => Math.Abs(row.Y + list.Y) < 0.3f).Name;
    }

    [Fact]
    public void It_centres_the_nearest_at_its_start_after_drags_and_at_each_activation()
    {
        var centre = Centre();
        run.Step();
        // Rows 1 and 2 lie 50 above and 50 below the middle, and the earlier one wins. That takes
        // the list to -50, which plain scrolling would not keep.
        Assert.Equal(["row1"], centred);
        Assert.Equal("row1", InTheMiddle());

        // From -50 to 10: row 2 is now 40 away and row 1 is 60.
        Swipe(60, 0, 0, 0, 0);
        Assert.Same(list.ChildAt(2), centre.centeredObject);
        Assert.Equal("row2", InTheMiddle());

        // A flick takes the entry that the list is heading for.
        Swipe(30, 30, 30, 30);
        // The drag ends at 170, where row 3 is nearest; the momentum moves the choice on to row 5.
        Assert.Equal("row5", InTheMiddle());

        list.Active = false;
        list.Active = true;
        Assert.Equal(["row1", "row2", "row5", "row5"], centred);
    }

    [Fact]
    public void A_touch_that_only_stops_the_list_centres_again()
    {
        var centre = Centre();
        run.Step(1);
        centre.CenterOn(list.ChildAt(8));
        run.Step(0.1f);

        // This interrupts the way to row 8. The release has no drag behind it and must still
        // choose an entry.
        view.Pressed(true);
        run.Step(0.5f);
        view.Pressed(false);

        Assert.Equal(centre.centeredObject!.Name, InTheMiddle());
    }

    [Theory]
    [InlineData(false, 1)]
    [InlineData(true, 1)]
    [InlineData(true, 0)]
    public void A_given_entry_is_centred_within_the_call_also_while_hidden_or_opening(bool hidden, float scale)
    {
        var window = new Node("window");
        list.SetParent(window, keepWorld: false);
        var centre = Centre();
        run.Step(1);
        centred.Clear();
        window.Active = !hidden;
        // At scale 0 all rows share one world position, so the target has to come from local ones.
        window.Scale = new Vector3(scale);

        centre.CenterOn(list.ChildAt(5), callback: false);

        Assert.Same(list.ChildAt(5), centre.centeredObject);
        Assert.Equal(5, centre.GetIndex());
        Assert.Empty(centred);
        // Row 5 lies at -350. A hidden list must be there when the call returns, while a visible
        // one may still be gliding.
        if (hidden) Assert.Equal(350, list.Y, 0.01f);
        window.Active = true;
        // Activation centres again and has to keep to row 5.
        Assert.Equal("row5", InTheMiddle());
    }
}
