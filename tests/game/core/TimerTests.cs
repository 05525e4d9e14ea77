/*
 * Checks how Timer schedules, repeats, replaces and drops callbacks. The constructor puts a Ticker
 * into a stepped Runtime, so run.Step leads through EveryTick to Timer.step, and the callbacks
 * write their words into heard, which the tests compare.
 */
using Orvane.Engine;

namespace Orvane.Game.Tests.Core;

public sealed class TimerTests : IDisposable
{
    private readonly Runtime run = new(new RunOptions { Stepped = true });
    private readonly List<string> heard = [];

    public TimerTests()
    {
        // The sink swallows the text of the error that Break causes; Log.Errors still counts it.
        Log.Sink = (_, _) => { };
        new Node("clock").Add<Ticker>();
    }

    public void Dispose() => run.Dispose();

    public sealed class Ticker : Script
    {
        protected override void EveryTick() => Timer.step();
    }

    private void Ring() => heard.Add("ring");

    private void Break()
    {
        heard.Add("break");
        throw new InvalidOperationException("broken");
    }

    private void RingOnceMore()
    {
        heard.Add("again");
        if (heard.Count(word => word == "again") < 2) Timer.invoke(RingOnceMore, 0.1f);
    }

    /// <summary>
    /// With a delay of 0, or with negative times, one run is expected; times of 0 sets no limit, so
    /// the runs go on as long as time is stepped.
    /// </summary>
    [Theory]
    [InlineData(0, 5, 1)]
    [InlineData(0.1f, 1, 1)]
    [InlineData(0.1f, 3, 3)]
    [InlineData(0.1f, -2, 1)]
    [InlineData(0.5f, 0, 3)]
    public void A_callback_runs_so_many_times(float delay, int times, int expected)
    {
        Timer.invoke(Ring, delay, times);
        run.Step(2);

        Assert.Equal(expected, heard.Count);
    }

    /// <summary>
    /// The second invoke at 0.4 moves the ring from 0.5 to 0.9: nothing is heard at 0.8, one ring
    /// at 1.0.
    /// </summary>
    [Fact]
    public void The_same_callback_has_one_schedule()
    {
        Timer.invoke(Ring, 0.5f);
        run.Step(0.4f);
        Timer.invoke(Ring, 0.5f);
        run.Step(0.4f);
        Assert.Empty(heard);

        run.Step(0.2f);
        Assert.Single(heard);
    }

    [Fact]
    public void A_callback_may_renew_itself_and_an_error_ends_its_schedule_alone()
    {
        Timer.invoke(Break, 0.1f, 0);
        Timer.invoke(RingOnceMore, 0.1f);
        Timer.invoke(Ring, 0.3f);
        run.Step(1);

        Assert.Equal(["break", "again", "again", "ring"], heard);
        Assert.Equal(1, Log.Errors);
    }
}
