/*
 * Checks that a clock does planned actions in order of time, leaves out cancelled ones and stops
 * where the frame ends.
 */
namespace Orvane.Game.Tests.Board;

public sealed class BattleClockTests
{
    [Fact]
    public void A_frame_does_only_what_falls_into_it()
    {
        var clock = new BattleClock();
        var done = "";
        clock.After(0.1, () => done += "a").Cancel();
        clock.After(0.3, () => done += "c");
        // Planned at 0.2 for 0.1 later, d falls together with c but was planned after it.
        clock.After(0.2, () => clock.After(0.1, () => done += "d"));
        clock.After(0, () => done += "b");
        clock.Advance(0.15);
        Assert.Equal(("b", 0.15), (done, clock.Now));

        // Of two that fall together the one planned first is first.
        clock.Advance(0.15);
        Assert.Equal(("bcd", true), (done, clock.IsIdle));
        Assert.False(clock.Next());
    }
}
