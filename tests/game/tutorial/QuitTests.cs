namespace Orvane.Game.Tests.Tutorial;

/// <summary>The program is closed in the middle of the first days, wherever they are.</summary>
public sealed class QuitTests
{
    private const int FirstDate = 13;

    private static (int Stage, int Step) Place => TutorManager.Instance!.Place;

    [Fact]
    public void Whoever_quits_at_any_step_can_go_on_and_owns_what_she_had()
    {
        // Each new start costs her the stamina of a battle.
        using var game = new TestGame(guideStep: 0, player: static player => player.Power = 5000).EnterMain();
        var quits = new HashSet<(int, int)>();
        while (Place is { Stage: <= FirstDate } place)
        {
            if (quits.Add(place)) Quit(game);
            else game.Follow(new Newcomer(), () => Place != place);
        }

        Assert.InRange(quits.Count, 70, int.MaxValue);
        // She had left before he could be chosen.
        Assert.Equal("SKBoy001", GM.facade.RetrieveProxy<PlayerProxy>(PlayerProxy.NAME)!.GetIndexKnight()?.Code);
    }

    // What comes after a stage has reached its goal is not shown to those who have left.
    [Theory]
    [InlineData(110, 3, 4, 12)]
    [InlineData(150, 4, 5, 5)]
    [InlineData(170, 4, 6, 10)]
    [InlineData(170, 4, 6, 11)]
    [InlineData(190, 5, 7, 5)]
    [InlineData(190, 5, 7, 6)]
    [InlineData(220, 5, 8, 6)]
    [InlineData(220, 5, 8, 7)]
    [InlineData(280, 9, 12, 5)]
    public void Whoever_quits_after_the_goal_can_go_on(int guideStep, int level, int stage, int step)
    {
        using var game = new TestGame(guideStep: guideStep, player: player => (player.MaxBattleLevel, player.StarKey) = (level, 1), knights: stage > 7 ? ["SKBoy001"] : []).EnterMain();
        game.Follow(new Newcomer(), () => Place == (stage, step));
        Quit(game);

        Assert.Equal(stage + 1, Place.Stage);
        game.Follow(new Newcomer(), () => Place.Step > 2 || Place.Stage > stage + 1);
    }

    private static void Quit(TestGame game)
    {
        var (place, owned) = (Place, Belongings(game.Player));
        game.Restart();
        game.EnterMain();

        var left = Belongings(game.Player);
        Assert.True(left.Zip(owned).All(static pair => pair.First >= pair.Second), $"{place}: {string.Join(' ', owned)} became {string.Join(' ', left)}");
    }

    private static int[] Belongings(Client player) =>
        [player.MaxBattleLevel, player.Gold, player.Money, player.Power, player.StarKey, player.PlayerLevel, player.Knights?.Count ?? 0, player.Knights?.Sum(static knight => knight.KnightLevel) ?? 0];
}
