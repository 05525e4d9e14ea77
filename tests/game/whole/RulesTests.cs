/*
 * Changes the rules of a running world through RestartWorld and checks what a connected player
 * then pays, wins and sees. The client's own copy of the rules is UUPack.RuleData, and Buy
 * compares the price found there with the money that really goes. After a restart a test calls
 * Title.Follow before it relies on the new rules. In the battle tests the client first notices
 * that its rules are old, and the battle is brought to its end before that.
 */
using myspace;
using Orvane.Engine;
using Orvane.Game.Tests.Startup;

namespace Orvane.Game.Tests.Whole;

/// <summary>Everybody pays what she reads, whatever the world plays by.</summary>
public sealed class RulesTests
{
    private const string Key = "star_key";

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Whoever_is_there_while_a_friend_changes_prices_reads_the_new_ones(bool isAtTitle)
    {
        using var game = new TestGame(isGuest: true, player: static player => player.Money = 5000).EnterMain();
        // Buying before the change as well proves that the old price was paid and gives the base
        // for the new one.
        var old = Buy(game);
        if (isAtTitle)
        {
            Session.Current.Leave();
            game.RunUntil(static () => Title.IsOpen);
        }

        game.RestartWorld((rules, _) => KeyIn(rules).Price = old + 100);
        // She has left her session, so she must connect by hand, and only after the restart, to
        // the port the world has then.
        if (isAtTitle) Session.Current.Connect("127.0.0.1", game.World.GamePort);
        Title.Follow(game);
        Assert.Equal(old + 100, Buy(game));
    }

    [Fact]
    public void A_battle_is_ended_first_and_old_prices_are_not_paid_in_it()
    {
        using var game = new TestGame(isGuest: true, player: static player => player.Money = 5000, knights: "SKBoy001").EnterMain();
        PkProxy.curLevel = 1;
        PkProxy.RqsStartPk();
        game.RunUntil(static () => Scene.Find<PkTarget>() is { IsOpen: true });
        var battle = Scene.Find<PkView>()!.battle!;
        var old = KeyIn(UUPack.RuleData!).Price;
        game.RestartWorld((rules, _) =>
        {
            KeyIn(rules).Price = old + 100;
            // She wins what she has begun.
            rules.Conf_road_levels![0].Finish_condition += ";guoshi:9";
        });
        game.RunUntil(static () => Session.Current.HasOldRules);
        game.Step(3);
        // The purchase must be turned down: money still at 5000 rules out the old price as well as
        // the new one.
        game.Ask<string>(new BuyItemRQ { Id = KeyIn(UUPack.RuleData!).Id, Num = 1 });
        Assert.Equal((Session.AfterBattle, 5000), (game.LastBubble, game.Player.Money));

        // Meets every goal by hand. The keys are copied first because the loop writes to the
        // dictionary they come from.
        foreach (var goal in battle.Target.targetDic.Keys.ToArray()) battle.Target.targetDic[goal] = 0;
        Scene.Find<PkTarget>()!.closePane();
        Scene.Find<PkView>()!.Node.CallByName("EndOfBattle", true);
        game.RunUntil(static () => Scene.Find<PkWinPane>() is { CanGoOn: true });
        game.Tap("surebtn");
        Title.Follow(game);
        // The level counts although the new rules add a goal to it, and only then is the new price
        // paid.
        Assert.Equal((1, old + 100), (game.Player.MaxBattleLevel, Buy(game)));
    }

    [Fact]
    public void A_level_that_is_taken_away_while_she_plays_it_is_won_all_the_same()
    {
        var last = 0;
        using var game = new TestGame(isGuest: true, player: player =>
        {
            // The number of levels is needed while the player is still being set up, so the rules
            // are loaded here first. Having won last - 1 levels, she has the final one before her.
            UUPack.LoadRule(JsonProxy.GetJson());
            last = PkProxy.Tables.LevelCount;
            player.MaxBattleLevel = last - 1;
        }, knights: "SKBoy001").EnterMain();
        PkProxy.curLevel = last;
        PkProxy.RqsStartPk();
        game.RunUntil(static () => Scene.Find<PkTarget>() is { IsOpen: true });
        game.RestartWorld((rules, boards) =>
        {
            // Level n stands at index n - 1. The level has to go from all four places, including
            // the map part that ended with it, which now ends one level earlier.
            rules.Conf_road_levels!.RemoveAt(last - 1);
            rules.Conf_activity_levels!.RemoveAll(row => row.Level_code == last);
            rules.Conf_world_map_categorys!.Find(part => part.End_level == last)!.End_level--;
            boards.EquMap!.Remove(last);
        });
        game.RunUntil(static () => Session.Current.HasOldRules);

        Scene.Find<PkTarget>()!.closePane();
        Scene.Find<PkView>()!.Node.CallByName("EndOfBattle", true);
        game.RunUntil(static () => Scene.Find<PkWinPane>() is { CanGoOn: true });
        game.Step(1);
        Assert.DoesNotContain("没有算数", game.LastBubble ?? "", StringComparison.Ordinal);
        game.Tap("surebtn");
        Title.Follow(game);
        Assert.Equal(last, game.Player.MaxBattleLevel);
        PageManager.GoTo(AdventureMediator.NAME);
        game.Step(4);
        // The map must still open and show the level that has become the last.
        Assert.NotNull(Scene.Find($"level{last - 1}"));
    }

    [Fact]
    public void A_tower_whose_levels_are_gone_is_built_anew()
    {
        using var game = new TestGame(isGuest: true, player: static player => player.MaxBattleLevel = 60).EnterMain();
        // Cutting from the last level of her tower on makes sure that the tower she has names a
        // level that is gone.
        var gone = Levels().Last();
        game.RestartWorld((rules, _) =>
        {
            // With 100 levels and gone at 58, this removes 43 rows from index 57 on, which are
            // levels 58 to 100.
            rules.Conf_road_levels!.RemoveRange(gone - 1, rules.Conf_road_levels.Count - gone + 1);
            rules.Conf_activity_levels!.RemoveAll(row => row.Level_code >= gone);
        });
        Title.Follow(game);
        Assert.All(Levels(), level => Assert.InRange(level, 1, gone - 1));

        IEnumerable<int> Levels() => game.Ask<ActivityLevelRP>(new ActivityBattleRQ { Type = ActivityBattleRQ.Load })!.Level!.Split(',').Select(int.Parse);
    }

    /// <summary>Buys a key for the price that she reads.</summary>
    private static int Buy(TestGame game)
    {
        var (row, money) = (KeyIn(UUPack.RuleData!), game.Player.Money);
        game.Ask<string>(new BuyItemRQ { Id = row.Id, Num = 1 });
        game.RunUntil(() => game.Player.Money != money);
        Assert.Equal(row.Price, money - game.Player.Money);
        return row.Price;
    }

    /// <summary>
    /// The cost type matters as much as the code, because Buy measures the price in Money alone.
    /// </summary>
    private static RuleConf_items KeyIn(RuleModelVO rules) => rules.Conf_itemss!.Find(static row => row is { Code: Key, Cost_type: 2 })!;
}
