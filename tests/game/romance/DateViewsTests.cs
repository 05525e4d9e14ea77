/*
 * Checks three small rules of the date page by their edges: where a diary line breaks, how
 * strongly points burst, and how the bottle's light is drawn.
 */
using Orvane.Engine;
using Degree = Orvane.QMDParticleSystem.Degree;

namespace Orvane.Game.Tests.Romance;

/// <summary>What the small things of the date page work out for themselves.</summary>
public sealed class DateViewsTests
{
    /// <summary>
    /// The second text has pauses after 4 and 8 of its 16 characters and is parted at the later
    /// one, in the middle. A pause only at the end, or none, leaves one line.
    /// </summary>
    [Theory]
    [InlineData("影子先靠在了一起。", "影子先靠在了一起。")]
    [InlineData("一把伞，两个人，外侧的肩都湿了。", "一把伞，两个人，\n外侧的肩都湿了。")]
    [InlineData("最后一块点心，让了三个来回。", "最后一块点心，\n让了三个来回。")]
    [InlineData("没有停顿的一句话一直写到了第二行", "没有停顿的一句话一直写到了第二行")]
    public void A_long_line_of_the_diary_is_parted_at_a_pause(string text, string written) => Assert.Equal(written, DateBubble.InTwoLines(text));

    /// <summary>
    /// The steps begin at 3, 6 and 11; a negative number counts as the weakest.
    /// </summary>
    [Theory]
    [InlineData(-1, Degree.D_1)]
    [InlineData(2, Degree.D_1)]
    [InlineData(3, Degree.D_2)]
    [InlineData(5, Degree.D_2)]
    [InlineData(6, Degree.D_3)]
    [InlineData(10, Degree.D_3)]
    [InlineData(11, Degree.D_4)]
    public void More_points_burst_more_strongly(int points, Degree degree) => Assert.Equal(degree, QMDParticleSystem.GetDegreePercent(points));

    /// <summary>
    /// Shares are held between 0 and 1. The surface is widest at one half and nothing at either
    /// end, yet a full bottle still glows.
    /// </summary>
    [Theory]
    [InlineData(-1, 0, 0, false)]
    [InlineData(0.5f, 0.5f, 1, true)]
    [InlineData(2, 1, 0, true)]
    public void The_surface_of_the_light_is_as_wide_as_the_bottle_there(float told, float shown, float width, bool glows)
    {
        using var run = new Runtime(new RunOptions { Stepped = true });
        Types.Register(typeof(GM).Assembly);
        var bottle = Assets.Template("prefabs/module/date/Bottle")!.Copy().Get<DateBottle>()!;
        bottle.SetPercent(told, imediately: true);
        Assert.Equal((shown, shown), (bottle.curPercent, bottle.BG.FillAmount));
        Assert.Equal(width, bottle.level.Node.Scale.X, 0.001f);
        Assert.Equal(glows, bottle.particle.Active);
    }
}
