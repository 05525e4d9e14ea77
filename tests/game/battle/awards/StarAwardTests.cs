/*
 * Checks how far the line of the star awards is filled, and that an award is paid once however
 * quickly it is clicked.
 */
using myspace;
using Orvane.Engine;

namespace Orvane.Game.Tests.Adventure;

public sealed class StarAwardTests
{
    /// <summary>
    /// The marks 12, 24 and 36 lie at 0.33, 0.64 and 1, with even steps between them: 6 stars are
    /// half of 0.33, and 30 lie midway between 0.64 and 1, at 0.82.
    /// </summary>
    [Theory]
    [InlineData(0, 0)]
    [InlineData(6, 0.165)]
    [InlineData(12, 0.33)]
    [InlineData(24, 0.64)]
    [InlineData(30, 0.82)]
    [InlineData(36, 1)]
    public void The_line_reaches_each_mark_with_its_stars(int stars, double filled) => Assert.Equal(filled, StarAwardPane.Fill([12, 24, 36], stars), 3);

    [Fact]
    public void Two_quick_taps_claim_once()
    {
        using var game = Map.Open(passed: 4);
        var icon = Scene.Find<StarAwardIcon>()!;
        Assert.True(icon.Node.Child("redPot")!.Active);

        var gold = game.Player.Gold;
        game.Tap("getStarAwardBtn");
        game.Step(1);
        var claim = Scene.Find("awardBtn")!;
        // No frame passes between the clicks, so the second comes before any answer to the first.
        Input.Click(claim);
        Input.Click(claim);
        game.Step(1);

        Assert.Null(game.LastBubble);
        Assert.Equal(gold + 300, game.Player.Gold);
        Assert.False(icon.Node.Child("redPot")!.Active);

        // Closing the reward leaves the pane open: its tap lies outside of both.
        Hand.Down(new System.Numerics.Vector2(360, 1200));
        game.Step();
        Hand.Up();
        game.Step(1);
        Assert.Null(Scene.Find<AlertItemsPane>());
        Assert.NotNull(Scene.Find<StarAwardPane>());
    }
}
