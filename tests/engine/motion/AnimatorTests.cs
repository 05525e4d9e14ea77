/*
 * Checks how an Animator plays states read from JSON: keys, events, loops, triggers and the order
 * in which states follow. The constructor builds a gift with the children that the keys name and
 * leaves it hidden, so each test starts the animator by activating it. Ear sits on the same node
 * and records the calls made by events.
 */
using System.Text.Json;

namespace Orvane.Engine.Tests.Motion;

public sealed class AnimatorTests : IDisposable
{
    // A gift opens, glows until it is taken, and fades away.
    private const string Gift = """
        [
          { "name": "open", "length": 1, "next": "standby",
            "keys": { "lid": [ { "t": 0, "y": 0, "ease": "linear" }, { "t": 1, "y": 40 } ], "glow": [ { "active": false }, { "t": 0.5, "active": true } ] },
            "events": [ { "t": 0.5, "call": "Hear", "value": 7 } ] },
          { "name": "standby", "length": 0.5, "loop": true,
            "keys": { "glow": [ { "t": 0, "scale": 1 }, { "t": 0.25, "scale": 2 }, { "t": 0.5, "scale": 1 } ] },
            "events": [ { "t": 0, "call": "Hear", "value": 1 } ] },
          { "name": "close", "trigger": "FadeOut", "keys": { "lid": [ { "t": 0, "alpha": 1, "ease": "linear" }, { "t": 1, "alpha": 0 } ] } },
          { "name": "shake", "trigger": "Push", "from": "standby", "next": "standby", "length": 0.1 }
        ]
        """;

    private readonly Runtime run = new(new RunOptions { Stepped = true, Strict = true });
    private readonly Node gift = new("gift");
    private readonly Node glow = new("glow");
    private readonly Widget lid = new Node("lid").Add<Widget>();
    private readonly Ear ear;
    private readonly Animator animator;

    public AnimatorTests()
    {
        foreach (var part in new[] { lid.Node, glow }) part.SetParent(gift, keepWorld: false);
        // Hidden first, so that the animator does not start before its States are set.
        gift.Active = false;
        ear = gift.Add<Ear>();
        animator = gift.Add<Animator>();
        animator.States = [.. JsonDocument.Parse(Gift).RootElement.EnumerateArray().Select(AnimatorState.Read)];
    }

    public void Dispose() => run.Dispose();

    private sealed class Ear : Script
    {
        public List<int> Heard { get; } = [];

        /// <summary>
        /// Events find this method by the name in their "call" and pass their "value"; no code here
        /// calls it, so a new name must go into the template too.
        /// </summary>
        private void Hear(int what) => Heard.Add(what);
    }

    /// <summary>
    /// At 1.25 seconds open has ended and standby is at 0.25: glow has size 2 and 7 and 1 were
    /// heard. By 2 seconds standby has begun at 1, 1.5 and 2, which gives 7111. Push counts only
    /// from standby, so it is lost during open. A state leaves alone what it has no keys for: close
    /// keeps the lid at 20, and without a next it stays the current state.
    /// </summary>
    [Theory]
    [InlineData("", 0, "open", 0, 1, false, "")]
    [InlineData("", 0.4f, "open", 16, 1, false, "")]
    [InlineData("", 0.5f, "open", 20, 1, true, "7")]
    [InlineData("", 1.25f, "standby", 40, 2, true, "71")]
    [InlineData("", 2, "standby", 40, 1, true, "7111")]
    [InlineData("Unknown Push", 0.25f, "open", 10, 1, false, "")]
    [InlineData("1.25 Push", 0, "shake", 40, 2, true, "71")]
    [InlineData("1.25 Push", 0.35f, "standby", 40, 2, true, "711")]
    [InlineData("0.5 FadeOut", 9, "close", 20, 1, true, "7")]
    public void States_follow_one_another_and_triggers(string steps, float seconds, string state, float lidY, float glowSize, bool glows, string heard)
    {
        gift.Active = true;
        foreach (var step in steps.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            // A number is time to let pass, any other word a trigger to fire.
            if (char.IsDigit(step[0])) run.Step(float.Parse(step));
            else animator.Fire(step);
        }

        run.Step(seconds);

        Assert.Equal(state, animator.State);
        Assert.Equal(lidY, lid.Node.Y, 0.01f);
        Assert.Equal(glowSize, glow.Scale.X, 0.01f);
        Assert.Equal(glows, glow.Active);
        Assert.Equal(heard, string.Concat(ear.Heard));
    }

    [Fact]
    public void What_a_trigger_has_faded_is_back_at_the_next_activation()
    {
        gift.Active = true;
        run.Step(1);
        animator.Fire("FadeOut");
        run.Step(0.5f);
        Assert.Equal(0.5f, lid.Alpha, 0.001f);
        run.Step(0.5f);
        // This state gives no length and ends with its last key, at 1 second.
        Assert.True(animator.IsOver);

        gift.Active = false;
        gift.Active = true;

        Assert.Equal("open", animator.State);
        // The state open has no key for alpha, so the activation itself must bring back the value
        // from before the fade. No frame has run since.
        Assert.Equal(1, lid.Alpha);
        Assert.Equal(0, lid.Node.Y);
        Assert.False(glow.Active);
    }

    [Fact]
    public void At_speed_0_others_move_its_objects()
    {
        animator.Speed = 0;
        gift.Active = true;
        lid.Node.Y = 300;
        run.Step(1);
        Assert.Equal(300, lid.Node.Y);

        animator.Speed = 1;
        // The second at speed 0 did not count: a quarter of the way to 40 is 10.
        run.Step(0.25f);
        Assert.Equal(10, lid.Node.Y, 0.01f);
    }

    /// <summary>
    /// Unknown names are refused rather than skipped, in states as in keys; a value of the wrong
    /// type is reported with its path.
    /// </summary>
    [Theory]
    [InlineData("""{ "name": "open", "lenght": 1 }""", "lenght")]
    [InlineData("""{ "keys": { "lid": [ { "t": 0, "hight": 1 } ] } }""", "hight")]
    [InlineData("""{ "keys": { "lid": [ { "t": "0" } ] } }""", "$.keys.lid[0].t")]
    public void A_slip_in_a_template_is_named(string json, string slip)
    {
        var error = Assert.Throws<FormatException>(() => AnimatorState.Read(JsonDocument.Parse(json).RootElement));
        Assert.Contains(slip, error.Message);
    }
}
