/*
 * Checks tweens and sequences: when they read their start, what they show in each frame and when
 * they tell their end. Most tests use To, which moves the shared field value and adds a name to
 * heard on completion, so the order of names is the order of endings. The runtime moves only
 * through Step, in frames of 0.025 seconds.
 */
using System.Collections;
using System.Numerics;

namespace Orvane.Engine.Tests.Motion;

public sealed class TweenTests : IDisposable
{
    private readonly Runtime run = new(new RunOptions { Stepped = true, Strict = true });
    private readonly Node node = new("portrait");
    private readonly List<string> heard = [];
    private float value;

    public void Dispose() => run.Dispose();

    /// <summary>
    /// Linear makes the expected values plain fractions of the way. A further Then adds to the one
    /// set here and does not replace it.
    /// </summary>
    private Tween To(float target, float seconds, string name = "value") =>
        Tween.Value(() => value, v => value = v, target, seconds).With(Ease.Linear).Then(() => heard.Add(name));

    [Fact]
    public void It_waits_until_it_is_played_and_reads_its_start_then()
    {
        var tween = To(10, 1);
        run.Step(1);
        Assert.False(tween.IsPlaying);

        // Set after the tween was made: halfway from 5 to 10 is 7.5, while a start read at
        // creation would give 5.
        value = 5;
        tween.Play();
        run.Step(0.5f);
        Assert.Equal(7.5f, value, 0.001f);
        run.Step(0.5f);

        Assert.Equal(10, value);
        Assert.Equal(["value"], heard);
        Assert.True(tween.IsDone);
    }

    // Played by a script in the middle of a frame: this frame shows the start, and even a tween without time ends in the next.
    [Theory]
    [InlineData(0, 1)]
    [InlineData(-1, 1)]
    [InlineData(0.025f, 1)]
    [InlineData(0.1f, 4)]
    public void The_frame_of_its_play_does_not_count(float seconds, int frames)
    {
        value = 3;
        // Post lets the play happen inside the next frame instead of between two frames.
        Runtime.Post(() => To(4, seconds).Play());

        run.Step();
        Assert.Equal(3, value);
        // For 0.1 seconds, three frames pass here without an end, and the fourth, below, brings
        // it.
        for (var frame = 1; frame < frames; frame++) run.Step();
        Assert.Empty(heard);
        run.Step();

        Assert.Equal(4, value);
        Assert.Single(heard);
    }

    /// <summary>
    /// OutQuad at half time is 1 - 0.5 * 0.5 = 0.75. OutElastic is past its target there, yet the
    /// last value must be exactly 1.
    /// </summary>
    [Theory]
    [InlineData(Ease.Linear, 0.5f)]
    [InlineData(Ease.OutQuad, 0.75f)]
    [InlineData(Ease.InOutSine, 0.5f)]
    [InlineData(Ease.OutElastic, 1.0156f)]
    public void Eases_end_exactly(Ease ease, float half)
    {
        To(1, 1).With(ease).Play();
        run.Step(0.5f);
        Assert.Equal(half, value, 0.001f);
        run.Step(0.5f);
        Assert.Equal(1, value);
    }

    /// <summary>
    /// The count is of single ways, not of round trips: a Yoyo of 2 goes up and back and ends at 0.
    /// At 100.5 seconds a hundred ways are done, so it is going up again.
    /// </summary>
    [Theory]
    [InlineData(LoopKind.Restart, 2, 1.5f, 0.5f, 0)]
    [InlineData(LoopKind.Restart, 2, 2, 1, 1)]
    [InlineData(LoopKind.Yoyo, 2, 1.25f, 0.75f, 0)]
    [InlineData(LoopKind.Yoyo, 2, 2, 0, 1)]
    [InlineData(LoopKind.Yoyo, int.MaxValue, 100.5f, 0.5f, 0)]
    public void Loops_tell_their_end_once(LoopKind kind, int times, float seconds, float expected, int ends)
    {
        To(1, 1).Loop(kind, times).Play();
        run.Step(seconds);
        Assert.Equal(expected, value, 0.001f);
        Assert.Equal(ends, heard.Count);
    }

    [Fact]
    public void Equal_texts_are_one_id_and_killing_stops_in_place()
    {
        var name = "portrait";
        // The text is joined at run time and is a different object from the literal given to Kill,
        // so ids have to be compared by content.
        To(1, 1).Id(name + "Press").Play();
        var scale = Tween.Scale(node, new Vector3(3), 1).With(Ease.Linear).Id(node).Play();
        run.Step(0.5f);

        Tween.Kill("portraitPress");
        run.Step(0.25f);

        Assert.Equal(0.5f, value, 0.001f);
        Assert.Empty(heard);
        Assert.True(scale.IsPlaying);
        // The other tween has its node as id and goes on: 1 + 2 * 0.75 = 2.5.
        Assert.Equal(2.5f, node.Scale.X, 0.001f);
    }

    [Fact]
    public void Hidden_objects_go_on_and_dead_ones_end_in_silence()
    {
        // Hiding the node does not pause its tween; destroying it ends the tween without calling
        // Then.
        node.Active = false;
        Tween.Y(node, 100, 1).With(Ease.Linear).Then(() => heard.Add("moved")).Play();
        run.Step(0.5f);
        Assert.Equal(50, node.Y, 0.01f);

        node.Destroy();
        run.Step(1);
        Assert.Empty(heard);
    }

    [Fact]
    public void A_completion_may_start_the_next_tween_and_the_same_one_again()
    {
        var again = To(1, 0.1f, "up");
        again.Then(() =>
        {
            // Play reads the start again, so without this the second run would go from 1 to 1.
            value = 0;
            // The name is added before this runs, because To registered its Then first: the count
            // is 1 after the first run and 2 after the second.
            if (heard.Count < 2) again.Play();
            else To(5, 0.1f, "next").Play();
        });
        again.Play();

        run.Step(1);

        Assert.Equal(["up", "up", "next"], heard);
        Assert.Equal(5, value);
    }

    [Fact]
    public void A_jump_goes_straight_under_its_bows()
    {
        Tween.Jump(node, new Vector3(200, 100, 0), height: 40, jumps: 2, duration: 1).Play();
        run.Step(0.25f);
        // Each of the two jumps takes half a second. At 0.25 the straight line is at (50, 25) and
        // the first bow at its full 40, so y is 65; at 0.5 the node is back on the line.
        Assert.Equal(new Vector3(50, 65, 0), node.Position);
        run.Step(0.25f);
        Assert.Equal(new Vector3(100, 50, 0), node.Position);
        run.Step(0.5f);
        Assert.Equal(new Vector3(200, 100, 0), node.Position);
    }

    private sealed class Host : Script;

    [Fact]
    public void A_routine_waits_for_its_end()
    {
        IEnumerator Show()
        {
            yield return To(1, 0.5f).Play();
            heard.Add("shown");
        }

        node.Add<Host>().StartRoutine(Show());
        run.Step(0.5f);
        Assert.Equal(["value"], heard);
        // The tween has ended, but the routine goes on only in the following frame.
        run.Step();
        Assert.Equal(["value", "shown"], heard);
    }

    // ---- sequences

    [Fact]
    public void Parts_read_their_start_when_their_turn_comes_and_tell_their_end_before_the_next_begins()
    {
        var sequence = new Sequence()
            .Append(To(1, 0.5f, "first").Then(() => value = 20))
            .Append(To(10, 0.5f, "second"))
            .Then(() => heard.Add("all"));
        // Parts inside a sequence wait as a lone tween does; a second passes and nothing begins.
        run.Step(1);
        Assert.Empty(heard);

        sequence.Play();
        run.Step(0.5f);
        Assert.Equal(["first"], heard);
        Assert.Equal(20, value);
        run.Step(0.25f);
        // The second part starts from the 20 that the first one's completion has set, and is
        // halfway to 10.
        Assert.Equal(15, value, 0.01f);
        run.Step(0.25f);

        Assert.Equal(10, value);
        Assert.Equal(["first", "second", "all"], heard);
        Assert.False(sequence.IsPlaying);
    }

    // A finger goes from 0 to 100, to (100, 50), and rests there as long as a move takes.
    [Theory]
    [InlineData(LoopKind.Restart, 0.5f, 50, 0)]
    [InlineData(LoopKind.Restart, 1.5f, 100, 25)]
    [InlineData(LoopKind.Restart, 2.5f, 100, 50)]
    [InlineData(LoopKind.Restart, 30.25f, 25, 0)]
    [InlineData(LoopKind.Yoyo, 3.5f, 100, 50)]
    [InlineData(LoopKind.Yoyo, 4.5f, 100, 25)]
    [InlineData(LoopKind.Yoyo, 5.75f, 25, 0)]
    [InlineData(LoopKind.Yoyo, 30.25f, 25, 0)]
    public void An_endless_sequence_begins_from_the_same_values(LoopKind kind, float seconds, float x, float y)
    {
        Tween Move(float toX, float toY) => Tween.Position(node, new Vector3(toX, toY, 0), 1).With(Ease.Linear);
        // The third move goes where the node already is and so makes the rest. A pass takes 3
        // seconds: at 30.25, Restart is 0.25 into its eleventh and starts from 0 again, not from
        // (100, 50). Yoyo runs the parts backwards from 3 to 6, so 4.5 is halfway back through the
        // second.
        new Sequence().Append(Move(100, 0)).Append(Move(100, 50)).Append(Move(100, 50)).Loop(kind).Id("finger").Play();

        run.Step(seconds);
        Assert.Equal(x, node.X, 0.05f);
        Assert.Equal(y, node.Y, 0.05f);

        Tween.Kill("finger");
        run.Step(0.5f);
        Assert.Equal(x, node.X, 0.05f);
    }

    [Fact]
    public void An_endless_sequence_without_time_lets_the_frame_end()
    {
        new Sequence().Append(To(1, 0)).Loop().Play();
        run.Step(0.1f);
        // Four frames, one pass in each: a sequence without length must not loop on within a
        // frame.
        Assert.Equal(4, heard.Count);
    }

    [Fact]
    public void Running_tweens_leave_no_garbage()
    {
        for (var i = 0; i < 50; i++)
        {
            Tween.Scale(node, new Vector3(i), 1).Loop().Play();
            new Sequence().Append(Tween.X(node, i, 0.1f)).Append(Tween.Y(node, i, 0.1f)).Loop(LoopKind.Yoyo).Play();
            var tween = PositionTween.Begin(new Node("ball"), 1, Vector3.One);
            tween.style = TweenStyle.PingPong;
        }

        // A first second lets whatever is allocated at the start happen before the measuring
        // begins.
        run.Step(1);
        var before = GC.GetAllocatedBytesForCurrentThread();
        run.Step(10);

        // The smallest object has 24 bytes: one in each of the 400 frames would be more. The runtime itself takes something now and then.
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 400 * 24 - 1);
    }
}
