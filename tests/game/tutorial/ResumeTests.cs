/*
 * Checks how a saved guide step is turned back into a place in the lessons, which buttons of the
 * main page are open there, and which cells a lesson lets her link. The first two tests enter a
 * whole game with a saved step, while the last builds a TutorStep directly.
 */
using myspace;
using Orvane.Engine;

namespace Orvane.Game.Tests.Tutorial;

/// <summary>Where the lessons go on after a new start, and which links the board takes meanwhile.</summary>
public sealed class ResumeTests
{
    [Theory]
    [InlineData(0, 0, 1, 10, "")]
    [InlineData(39, 0, 1, 10, "")]
    [InlineData(40, 1, 2, 40, "")]
    [InlineData(100, 2, 3, 70, "")]
    [InlineData(150, 4, 5, 150, "GoToGoddess")]
    [InlineData(220, 5, 8, 220, "GoToGoddess GoToKnight GoToGate")]
    [InlineData(250, 7, 11, 245, "GoToGoddess GoToKnight GoToGate")]
    [InlineData(315, 21, 15, 310, "GoToGoddess GoToKnight GoToGate GoToDate")]
    [InlineData(330, 60, 17, 330, "GoToGoddess GoToKnight GoToGate GoToDate")]
    // The victory reached the world, the step did not.
    [InlineData(120, 4, 5, 150, "GoToGoddess")]
    public void The_lessons_go_on_with_the_stage_that_was_left(int saved, int passedLevel, int stage, int rewritten, string open)
    {
        using var game = new TestGame(guideStep: saved, player: player => player.MaxBattleLevel = passedLevel).EnterMain();

        // The step is rewritten to one where its stage begins: 0 and 39 both give 10, and 250
        // gives 245. In the last case 120 alone would be too low, but the won level 4 moves her on
        // to stage 5 and 150.
        Assert.Equal((stage, rewritten), (TutorManager.Instance!.Place.Stage, game.Player.GuideStep));
        var buttons = new[] { "GoToGoddess", "GoToKnight", "GoToGate", "GoToDate" };
        Assert.Equal(open, string.Join(' ', buttons.Where(static name => Scene.Find(name)!.Get<BoxCollider>()!.On)));
        Assert.True(Scene.Find("GoToShop")!.Get<BoxCollider>()!.On);
    }

    [Fact]
    public void Whoever_has_a_knight_can_visit_him()
    {
        // Without a knight the button is shut at 150 and open at 220 in the cases above; here the
        // knight has to be enough.
        using var game = new TestGame(guideStep: 190, player: static player => player.MaxBattleLevel = 5, knights: "SKBoy001").EnterMain();
        Assert.True(Scene.Find("GoToKnight")!.Get<BoxCollider>()!.On);
    }

    [Theory]
    [InlineData(10, 1, "12 13 14", true)]
    [InlineData(10, 2, "", true)]
    [InlineData(130, 4, "20 30 40 50 51 41 31 21", false)]
    [InlineData(180, 5, "12 22 32", false)]
    [InlineData(245, 8, "", false)]
    [InlineData(0, 1, "", false)]
    public void The_board_takes_the_link_of_the_lesson_and_no_other(int step, int level, string way, bool forbidsSkillBalls)
    {
        using var run = new Runtime(new RunOptions { Stepped = true });
        // The step is static, so it is set before the lesson is built.
        TutorStep.guideStep = step;
        var lesson = new TutorStep(level);
        var cells = way.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(TutorStep.Cell).ToArray();

        Assert.Equal(forbidsSkillBalls, lesson.ForbidsSkillBalls);
        Assert.Equal(step == 180 ? TutorStep.Cell("12") : 0, lesson.SkillBallCell);
        var elsewhere = TutorStep.Cell("77");
        // A lesson without a way leaves the board free: any cell may join, and a link of any
        // length is whole.
        Assert.Equal(cells.Length == 0, lesson.MayJoin(elsewhere, 0));
        Assert.Equal(cells.Length == 0, lesson.IsWhole(2));
        // The second argument is the number of cells already linked. For "12 13 14", cell 13 may
        // join at 1, and the link is whole at 3 but not before.
        for (var linked = 0; linked < cells.Length; linked++) Assert.True(lesson.MayJoin(cells[linked], linked) && !lesson.IsWhole(linked));
        Assert.Equal(cells.Length == 0, lesson.MayJoin(elsewhere, cells.Length));
        Assert.True(lesson.IsWhole(cells.Length));
    }
}
