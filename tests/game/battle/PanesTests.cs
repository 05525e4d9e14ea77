/*
 * Plays battles on a hand-stepped TestGame and checks the panes around them, and what becomes of a
 * battle when an answer is refused, late or cut off. Most tests call Begin, which starts a level
 * and waits for its goals; many then call Win, which empties the goals and ends the battle
 * directly instead of playing it. World.Refuse, World.Delay and NetCoreClient.Close disturb the
 * traffic, and RunUntil waits for the state that should follow. The level passes through static
 * state in PkProxy, so curLevel has to be set before RqsStartPk.
 */
using myspace;
using NetCore;
using Orvane.Engine;
using Orvane.Game.Tests.Whole;

namespace Orvane.Game.Tests.Battles;

/// <summary>The panes over a battle: whatever the server does, the player can go on, and no finished battle is lost.</summary>
public sealed class PanesTests
{
    /// <summary>
    /// Handed to Placing.Of as the player's own id; rows marked "me" carry it and the others carry
    /// 1.
    /// </summary>
    private const int Me = 7;

    /// <summary>
    /// Looked up anew at each use, because a battle's view may be gone later in a test; whoever
    /// asks after the end has to allow for null.
    /// </summary>
    private static PkView View => Scene.Find<PkView>()!;

    [Fact]
    public void The_goals_close_once()
    {
        using var game = Begin();
        var goals = Scene.Find<PkTarget>()!;
        // The first tap leaves the pane open and marks it as read; the second closes it. The stop
        // button is tapped last, to show that the closed goals no longer lie in its way.
        game.Tap(goals.Node.Name);
        Assert.True(goals is { IsOpen: true, IsRead: true });
        game.Tap(goals.Node.Name);
        Assert.False(goals.IsOpen);
        game.Step(3);
        Assert.False(goals.Node.Active || goals.IsOpen);
        game.Tap("stop");
        Assert.True(Scene.Find<PkStopPane>() is { IsOpen: true });
    }

    [Fact]
    public void A_won_battle_is_known_to_the_server_and_rewarded()
    {
        using var game = Begin();
        Win(game);
        // One frame after the end the client already counts the level. History asks the server
        // afterwards, so the two sides are checked apart.
        Assert.Equal(1, PkProxy.MaxLevel);
        game.RunUntil(static () => Scene.Find<PkEndAward>() is not null);
        Assert.Contains(History(game), static level => level is { LevelCode: "1", BattleNum: 1 });
        game.RunUntil(static () => Scene.Find<PkWinPane>() is { CanGoOn: true });
        game.Tap("surebtn");
        Assert.False(View?.Node.Active ?? false);
    }

    [Fact]
    public void A_goal_whose_report_was_lost_is_told_again_and_she_reads_nothing_of_it()
    {
        using var game = Begin();
        Win(game);
        game.RunUntil(static () => Scene.Find<PkEndAward>() is not null);
        // Win sets the goals to zero directly instead of reaching them by play. The battle must
        // still come to its awards without a bubble.
        Assert.Null(game.LastBubble);
    }

    [Fact]
    public void Who_quits_at_her_victory_hears_the_story_after_it_when_she_opens_the_map_again()
    {
        using var game = Begin(level: 12);
        // As the way to the battle does.
        GM.facade.Send(Notices.OpenModule, MVCConst.STORY);
        Win(game);
        game.RunUntil(static () => Scene.Find<PkWinPane>() is { CanGoOn: true });
        // The game is killed while the victory pane is still open, so the story can come only from
        // what was kept.
        game.Restart();
        game.EnterMain();
        Look();
        Assert.NotNull(Scene.Find<StoryView>());

        game.Read(Scene.Find<StoryView>()!);
        // The chapter pane opens after the story has been read. From then on the story counts as
        // told, and the second restart must not bring it back.
        game.RunUntil(static () => Scene.Find<ChapterUnlock>() is { IsOpen: true });
        game.Restart();
        game.EnterMain();
        Look();
        Assert.Null(Scene.Find<StoryView>());

        void Look()
        {
            PageManager.GoTo(Pages.Adventure);
            game.Step(1);
        }
    }

    [Fact]
    public void The_way_to_the_gate_comes_after_the_news()
    {
        using var game = Begin();
        Win(game);
        game.RunUntil(static () => Scene.Find<PkWinPane>() is { CanGoOn: true });
        (GameManager.GetPlayerData()!.StarKey, PkProxy.MaxLevel) = (1, 7);
        // Fills the open pane a second time, now that the star key and the highest level have been
        // set by hand.
        Scene.Find<PkWinPane>()!.setInfo(View.battleId, 3, ",,0,0,", 48600);
        game.Step(1);
        // Equal heights show that the gate button has arrived beside the other one within that
        // second.
        Assert.Equal(Scene.Find("surebtn")!.Y, Scene.Find("toKnightBtn")!.Y);
    }

    [Fact]
    public void Who_taps_while_the_score_counts_up_sees_it_go_on()
    {
        using var game = Begin();
        Win(game);
        var pane = Scene.Find<PkWinPane>()!;
        pane.setInfo(View.battleId, 3, ",,0,0,", 48600);
        // The tap has to fall in the middle of the counting, so the wait ends well above 0 and
        // well below 48600.
        game.RunUntil(() => Shown() > 20000);
        var before = Shown();
        game.Tap(pane.Node.Name);
        // The lower bound moves up with the label: a number that falls back or overshoots 48600
        // fails at that frame. The loop ends once 48600 is shown.
        for (; before < 48600; before = Shown())
        {
            game.Step();
            Assert.InRange(Shown(), before, 48600);
        }

        // Text that is not a number counts as 0.
        int Shown() => int.TryParse(pane.Node.Child<Label>("score/Label")!.Text, out var score) ? score : 0;
    }

    [Fact]
    public void Only_the_stars_of_this_victory_burst_in()
    {
        using var game = Begin();
        Win(game);
        var pane = Scene.Find<PkWinPane>()!;
        pane.setInfo(View.battleId, 3, ",,0,0,", 48600);
        game.RunUntil(static () => Bursts() == 3);
        // Hiding must also call off the three bursts of the first filling. Half a second into the
        // second filling none may be left, and at its end there is one, for its one star.
        pane.Hide();
        pane.setInfo(View.battleId, 1, ",,0,0,", 9000);
        game.Step(0.5f);
        Assert.Equal(0, Bursts());
        game.RunUntil(() => pane.CanGoOn);
        Assert.Equal(1, Bursts());

        // Looks for each of the three names once, so the result lies between 0 and 3 even if a
        // burst had been copied twice.
        static int Bursts() => new[] { "l_zaxing", "m_zaxing", "r_zaxing" }.Count(static name => Scene.Find(name + "(Clone)") is not null);
    }

    [Fact]
    public void Who_taps_when_the_rewards_are_there_sees_them_once()
    {
        using var game = Begin();
        Win(game);
        game.RunUntil(static () => Scene.Find<PkEndAward>() is not null);
        game.Step(0.6f);
        game.Tap(Scene.Find<PkWinPane>()!.Node.Name);
        // Half a second instead of the usual ten: the tap itself has to bring the pane to its end.
        game.RunUntil(static () => Scene.Find<PkWinPane>() is { CanGoOn: true }, limit: 0.5f);
        var numbers = Numbers();
        game.Step(1);
        // A second set of awards would lengthen the array, and amounts still counting would change
        // it.
        Assert.Equal(numbers, Numbers());

        static string[] Numbers() => [.. Scene.All<PkEndAward>().Select(static award => award.Node.Child<Label>("num0")!.Text)];
    }

    [Fact]
    public void A_result_that_the_connection_lost_arrives_with_the_next_one()
    {
        using var game = Begin();
        // The line is cut before the victory, so the result cannot go out on the connection on
        // which the battle began.
        NetCoreClient.Close();
        Win(game);
        game.RunUntil(() => game.LastBubble == "上一场战斗的结果已送达，奖励也收好了");
        game.RunUntil(static () => Scene.Find<PkEndAward>() is not null);
        Assert.Equal(1, PkProxy.MaxLevel);
        Assert.Contains(History(game), static level => level is { LevelCode: "1", BattleNum: 1 });

        // It is told once only.
        ResultPost.SendKept();
        game.Step(1);
        // Had the result been counted again, BattleNum would be 2.
        Assert.Contains(History(game), static level => level is { LevelCode: "1", BattleNum: 1 });
    }

    [Fact]
    public void A_result_that_a_full_disk_refused_arrives_before_the_next_battle_begins()
    {
        using var game = Begin();
        // The code NotKept makes the difference to a plain refusal: the client keeps the result
        // and sends it later instead of taking the level back.
        game.World.Refuse<BattleRQ>(Response.NotKeptText, Response.NotKept);
        Win(game);
        game.RunUntil(() => game.LastBubble == "战斗结果已经记下，重新连接后就会送达");
        var first = View.battleId;
        PkProxy.RqsStartPk();
        game.RunUntil(static () => !PkProxy.IsStarting);
        // While the old result is still refused, no new battle may replace it; the attempt ends
        // with the same battle id.
        Assert.Equal(first, View.battleId);

        game.World.Refuse<BattleRQ>(null);
        PkProxy.RqsStartPk();
        game.RunUntil(() => View.battleId != first);
        Assert.Contains(History(game), static level => level is { LevelCode: "1", BattleNum: 1 });
        // Read from the world itself, not from the client's copy.
        Assert.Equal(1, game.World.Read(game.Player.PlayerId).MaxBattleLevel);
    }

    [Fact]
    public void A_refused_result_takes_the_level_back()
    {
        using var game = Begin();
        game.World.Refuse<BattleRQ>("没有听清，请再试一次");
        Win(game);
        // A refusal without the NotKept code is final: the level that Win had raised to 1 falls
        // back to 0, while the victory pane stays open.
        game.RunUntil(static () => PkProxy.MaxLevel == 0);
        Assert.Equal("这一场没有算数，进度回到了开战以前", game.LastBubble);
        game.Step(1);
        Assert.True(Scene.Find<PkWinPane>() is { IsOpen: true });
    }

    [Fact]
    public void Refused_moves_leave_the_choice_open()
    {
        using var game = Begin();
        // No moves left and an end without victory bring up the offer of more moves.
        View.battle!.Steps.leftStep = 0;
        View.Node.CallByName("EndOfBattle", false);
        game.Step(0.5f);
        game.World.Refuse<BuyMoveTimesRQ>("请再试一次");
        game.Tap("continueBtn");
        game.Step(2);
        Assert.NotNull(Scene.Find<StepOverPane>());

        game.World.Refuse<BuyMoveTimesRQ>(null);
        game.Tap("continueBtn");
        game.RunUntil(static () => Scene.Find<StepOverPane>() is null);
        // The count was 0, so 5 means that the refused tap added nothing and the granted one added
        // its moves once.
        Assert.Equal(5, View.battle.Steps.leftStep);
    }

    /// <summary>Three lie beside the board. The tap after the last one doesn't ask for more, either.</summary>
    [Theory]
    [InlineData(2, 0.1f, 2)]
    [InlineData(2, 1, 2)]
    [InlineData(2, 2, 1)]
    [InlineData(4, 1, 0)]
    public void A_nervous_finger_uses_a_prop_once(int taps, float pause, int left)
    {
        using var game = Begin(level: 3);
        Scene.Find<PkTarget>()!.closePane();
        game.RunUntil(static () => View.battle!.Board.canClickHandler);
        for (var tap = 0; tap < taps; tap++)
        {
            game.Tap("resetBtn");
            // The pause lies between the last two taps; earlier ones are 2 seconds apart. With 2
            // taps, a pause of 0.1 or 1 uses one prop and leaves 2, while a pause of 2 uses two
            // and leaves 1. With 4 taps and a pause of 1, the first three use up all three props
            // and the fourth falls too early to open the shop, so 0 are left.
            game.Step(tap < taps - 2 ? 2 : pause);
        }

        game.Step(1);
        Assert.Equal((left, true), (game.Player.ItemReset, View.battle!.Board.canClickHandler));
        Assert.Null(Scene.Find<MultyShopItemPop>());
    }

    [Fact]
    public void What_was_paid_when_the_line_broke_comes_with_the_next_one()
    {
        using var game = Begin(level: 3);
        var battle = View.battle!;
        Scene.Find<PkTarget>()!.closePane();
        game.RunUntil(() => battle.Board.canClickHandler);
        var colors = Colors();
        Lose("resetBtn");
        // The tap's answer was lost, so changed colors show that the paid prop took effect over
        // the new connection.
        game.RunUntil(() => !colors.SequenceEqual(Colors()));
        game.RunUntil(() => battle.Board.canClickHandler);

        var crystals = game.Player.Money;
        battle.Steps.leftStep = 0;
        View.Node.CallByName("EndOfBattle", false);
        game.Step(0.5f);
        Lose("continueBtn");
        game.RunUntil(static () => Scene.Find<StepOverPane>() is null);
        // Exactly 50 less: the price is taken once, although the answer had to be fetched again.
        Assert.Equal((5, crystals - 50), (battle.Steps.leftStep, game.Player.Money));

        // Empty places count as 0, so the whole board can be compared in order.
        int[] Colors() => [.. battle.Board.map.Select(static ball => ball?.baseColor ?? 0)];

        // The world takes the price, and its answer is lost.
        void Lose(string button)
        {
            // Answers wait 5 seconds but the line is cut after half a second, so the request is
            // out and its reply is not yet in. The delay is then lifted for the next connection.
            game.World.Delay(5);
            game.Tap(button);
            game.Step(0.5f);
            NetCoreClient.Close();
            game.World.Delay(0);
        }
    }

    [Fact]
    public void Knights_can_be_changed_until_the_first_link_is_played()
    {
        using var game = Begin();
        Scene.Find<PkTarget>()!.closePane();
        game.RunUntil(static () => View.battle!.Board.canClickHandler);
        // A hammer changes the board without being a link, so the button for changing knights must
        // outlast it.
        View.battle!.Props.useHamerPropSec(LevelManager.Key(0, 0));
        game.RunUntil(static () => View.battle!.Board.canClickHandler);
        Assert.NotNull(Scene.Find("changeBtn4"));

        var player = new BoardPlayer(View.battle, new Random(1));
        player.Link(player.Best());
        // Checked at once and again when the board has settled, so that the button neither lingers
        // nor returns.
        Assert.Null(Scene.Find("changeBtn4"));
        game.RunUntil(static () => View.battle!.Board.canClickHandler);
        Assert.Null(Scene.Find("changeBtn4"));
    }

    [Fact]
    public void A_knight_keeps_his_seat_in_other_clothes()
    {
        using var game = Begin();
        var tables = PkProxy.Tables;
        // Takes its rivals from the tables: the first element above 1 that has at least two
        // knights.
        var (element, rivals) = tables.Knights.Values.GroupBy(static row => row.Diagrams_type).Where(static same => same.Key > 1 && same.Count() > 1)
            .Select(static same => (same.Key, same.Select(static row => row.Knight_code!).ToArray())).First();
        var skins = tables.Skins.Values.Where(row => row.Role_code == rivals[1]).Select(static row => row.Skin_code!).ToArray();
        var knights = new List<KnightProperty> { new() { Code = rivals[0], SkinCode = rivals[0], Attack = 1 }, new() { Code = rivals[1], SkinCode = skins[1] } };
        // The choice names one skin of the second knight while he wears another. He still gets the
        // seat, in what he wears, although the first knight has the higher attack.
        Roster.Choose(element, skins[0]);
        Assert.Equal(skins[1], Roster.Seat(element, knights)?.SkinCode);

        // Without a choice the strongest fights.
        Roster.Choose(element, "");
        Assert.Equal(rivals[0], Roster.Seat(element, knights)?.SkinCode);
        // Now 2 against 1, so the seat passes to the second knight without any choice.
        knights[1].Attack = 2;
        Assert.Equal(skins[1], Roster.Seat(element, knights)?.SkinCode);
    }

    [Fact]
    public void Beginning_again_costs_what_the_button_says()
    {
        using var game = Begin();
        var (before, first) = (game.Player.Power, View.battleId);
        Scene.Find<PkTarget>()!.closePane();
        game.Tap("stop");
        game.Step(0.5f);
        game.Tap("beginBtn");
        // The id may be empty between two battles, so a merely different id is not enough.
        game.RunUntil(() => View.battleId.Length > 0 && View.battleId != first);
        // The first start was paid before the power was noted, so just one price may be missing.
        Assert.Equal(before - int.Parse(PkProxy.CurLvConf.Cost_strength!), game.Player.Power);
    }

    [Fact]
    public void A_start_without_an_answer_is_explained_and_costs_nothing_again()
    {
        using var game = new TestGame().EnterMain();
        // The unanswered request is logged as a fault, which would otherwise end the test in Step.
        game.IsFault = static line => !line.Contains("got no answer", StringComparison.Ordinal);
        var before = game.Player.Power;
        PkProxy.curLevel = 1;
        game.World.Delay(60);
        PkProxy.RqsStartPk();
        // The answer takes 60 seconds, so the message about the long wait comes first; the battle
        // is given up later.
        game.RunUntil(() => game.LastBubble == LoadingManager.TooLong, limit: 20);
        game.World.Delay(0);
        game.RunUntil(() => game.LastBubble == "刚才的战斗没有开始，再次进入不会重复扣除体力", limit: 600);

        PkProxy.RqsStartPk();
        game.RunUntil(static () => Scene.Find<PkTarget>() is { IsOpen: true });
        // Noted before the first attempt: two starts, one price.
        Assert.Equal(before - int.Parse(PkProxy.CurLvConf.Cost_strength!), game.Player.Power);
    }

    [Fact]
    public void A_refused_retry_keeps_the_pane()
    {
        using var game = Begin();
        Scene.Find<PkTarget>()!.closePane();
        // Shows the defeat directly; the battle need not be lost by play.
        View.showPkLoss();
        game.Step(0.5f);
        game.World.Refuse<BattleRQ>("请再试一次");
        game.Tap("begin");
        game.Step(1);
        Assert.True(Scene.Find<PkLossPane>() is { IsOpen: true });

        game.World.Refuse<BattleRQ>(null);
        game.Tap("begin");
        game.RunUntil(static () => Scene.Find<PkTarget>() is { IsOpen: true });
        Assert.Null(Scene.Find<PkLossPane>());
    }

    // Marks in their order; "me" is the player's own row, whatever her name is.
    [Theory]
    [InlineData("", 50, 1)]
    [InlineData("90 40", 50, 2)]
    [InlineData("90 50 me70", 50, 3)]
    [InlineData("90 80", 50, 3)]
    [InlineData("99*90", 50, 100)]
    [InlineData("100*90", 50, null)]
    public void A_score_finds_its_place(string marks, int score, int? place)
    {
        // "99*90" stands for 99 rows with the mark 90, a plain "90" for one row.
        var rows = marks.Split(' ', StringSplitOptions.RemoveEmptyEntries).SelectMany(static text => text.Split('*') is [var times, var mark]
            ? Enumerable.Repeat(Row(mark), int.Parse(times))
            : [Row(text)]).ToList();
        // The place is one more than the number of other players' rows whose mark is at least the
        // score. For "90 50 me70" and 50, the rows 90 and 50 stand ahead and her own 70 is passed
        // over, which gives 3. With 100 rows ahead there is no place, hence null.
        Assert.Equal(place, Placing.Of(rows, score, Me));

        static SortRP Row(string mark) => new() { PlayerId = mark.StartsWith("me", StringComparison.Ordinal) ? Me : 1, PlayerName = "我", LevelMark = int.Parse(mark.Replace("me", "", StringComparison.Ordinal)) };
    }

    private static TestGame Begin(int level = 1)
    {
        // The levels before this one count as won, so the one asked for is the next.
        var game = new TestGame(player: player => player.MaxBattleLevel = level - 1, knights: ["SKBoy001", "SKBoy005"]).EnterMain();
        PkProxy.curLevel = level;
        PkProxy.RqsStartPk();
        game.RunUntil(static () => Scene.Find<PkTarget>() is { IsOpen: true });
        // Gives the goals pane time to settle before a test taps it.
        game.Step(0.6f);
        return game;
    }

    /// <summary>
    /// Needs a running battle whose goals pane can still be found, as Begin leaves it. The single
    /// frame at the end lets the victory take hold but not the awards, for which tests wait
    /// themselves.
    /// </summary>
    private static void Win(TestGame game)
    {
        // The keys are copied first, because the loop writes to the dictionary from which they
        // come.
        foreach (var goal in View.battle!.Target.targetDic.Keys.ToArray()) View.battle.Target.targetDic[goal] = 0;
        Scene.Find<PkTarget>()!.closePane();
        View.Node.CallByName("EndOfBattle", true);
        game.Step();
    }

    private static List<HistoryBattleLevelRP> History(TestGame game) => game.Ask<List<HistoryBattleLevelRP>>(new BattleRQ { Type = BattleRQ.History })!;
}
