/*
 * Checks when letters reach a player, by giving a world a letter table of the test's own and
 * reading her mail as days pass. Each test calls Write first, since that creates the world which
 * the other helpers and Dispose use. Sleep moves the clock, restarts the world and enters again,
 * so what was already sent has to survive the restart. Titles then gives the letters in order of
 * arrival.
 */
namespace Orvane.World.Tests;

/// <summary>Letters that people write by themselves, in a world that knows only these.</summary>
public sealed class LetterTests : IDisposable
{
    /// <summary>
    /// The content shared by the test's letters, by which Titles and the reward check tell them
    /// from other mail.
    /// </summary>
    private const string Words = "……";

    private readonly DirectoryInfo assets = Directory.CreateTempSubdirectory("orvane-assets-");
    private TestWorld world = null!;

    public void Dispose()
    {
        world.Dispose();
        assets.Delete(recursive: true);
    }

    [Fact]
    public void Two_letters_come_a_day_and_the_rest_in_its_turn()
    {
        // A cause may be the title of another letter: 汤 waits three days after 灯, which comes on
        // the first day. That leaves the third day without post, and 汤 arrives on the fourth.
        Write(("灯", "day", 1), ("伞", "knight", 0), ("钟", "knight", 0), ("鱼", "SKBoy001", 1), ("汤", "灯", 3));
        var caller = world.Player("小兰", static player => player.Knights![0].IntimacyExp = 100, "SKBoy001");
        Assert.Equal(["灯", "伞"], Titles(caller));

        // Nobody writes twice, even when the world was closed in between.
        Sleep(caller, days: 1);
        Assert.Equal(["灯", "伞", "钟", "鱼"], Titles(caller));
        Sleep(caller, days: 1);
        Assert.Equal(4, Titles(caller).Length);
        Sleep(caller, days: 1);
        Assert.Equal(["灯", "伞", "钟", "鱼", "汤"], Titles(caller));
    }

    [Fact]
    public void What_is_written_about_a_victory_comes_at_once_and_older_post_after_it()
    {
        // Two of the day letters use up the first day's allowance on entering. The three victories
        // still bring theirs at once, and 糖 waits for the next day.
        Write(("饼", "day", 1), ("盐", "day", 1), ("糖", "day", 1), ("灯", "level", 1), ("伞", "level", 2), ("钟", "level", 3));
        var caller = world.Player();
        for (var level = 1; level <= 3; level++) PlayedBattle.Win(caller, world, level);
        Assert.Equal(["饼", "盐", "灯", "伞", "钟"], Titles(caller));
        Sleep(caller, days: 1);
        Assert.Equal(["饼", "盐", "灯", "伞", "钟", "糖"], Titles(caller));
    }

    [Fact]
    public void Who_had_won_before_there_were_letters_finds_no_heap_of_them()
    {
        // With four levels won beforehand, the letter of the latest victory comes first and the
        // remaining place goes to the oldest. The other two follow a day later, again two at a
        // time.
        Write(("灯", "level", 1), ("伞", "level", 2), ("钟", "level", 3), ("鱼", "level", 4));
        var caller = world.Player("小兰", static player => player.MaxBattleLevel = 4);
        Assert.Equal(["鱼", "灯"], Titles(caller));
        Sleep(caller, days: 1);
        Assert.Equal(["鱼", "灯", "伞", "钟"], Titles(caller));
    }

    [Fact]
    public void Who_was_away_is_greeted_each_time_before_other_post()
    {
        // The greeting takes one of the two places of its day, so 盐 and 糖 are left over. Six days
        // away are too few for another, seven bring 猫 a second time.
        Write(("饼", "day", 2), ("盐", "day", 2), ("糖", "day", 2), ("猫", "back", 7));
        var caller = world.Player();
        Sleep(caller, days: 8);
        Assert.Equal(["猫", "饼"], Titles(caller));
        Sleep(caller, days: 6);
        Assert.Equal(["猫", "饼", "盐", "糖"], Titles(caller));
        Sleep(caller, days: 7);
        Assert.Equal(["猫", "饼", "盐", "糖", "猫"], Titles(caller));
    }

    [Fact]
    public void Who_was_away_is_greeted_once_even_if_the_day_has_its_post_already()
    {
        // Four day letters fill both places on the first day and again on the eighth, so the
        // greeting finds no room among them. It has to come once all the same, and the restart and
        // three further days must not repeat it.
        Write(("饼", "day", 1), ("盐", "day", 1), ("糖", "day", 1), ("鱼", "day", 1), ("猫", "back", 7));
        var caller = world.Player();
        world.Now = world.Now.AddDays(7);
        // The game stood open all the time.
        caller.Do(new GuideRQ { Step = 2 });
        Sleep(caller, days: 0);
        for (var day = 0; day < 3; day++)
        {
            world.Now = world.Now.AddDays(1);
            caller.Do(new GuideRQ { Step = 2 });
        }

        Assert.Equal(["饼", "盐", "糖", "鱼", "猫"], Titles(caller));
    }

    [Fact]
    public void What_lies_in_a_letter_is_there_once()
    {
        Write(("灯", "level", 1));
        var caller = world.Player();
        PlayedBattle.Win(caller, world, 1);
        Assert.Contains(caller.Pushes, static push => push.CommandName == Commands.NEW_MESSAGE);
        // The gold is read after the victory, so that the battle's own reward does not count as
        // the letter's.
        var (letter, gold) = (caller.Ask<List<MessageRP>>(new MessageRQ { Type = MessageRQ.All })!.Single(), caller.Player.Gold);

        caller.Do(new MessageRQ { Type = MessageRQ.TakeReward, Id = letter.MessageId });
        Assert.False(caller.Ask(new MessageRQ { Type = MessageRQ.TakeReward, Id = letter.MessageId }).Success);
        // A restart and nine days give the world the chance to pay again. The sum must stay at one
        // reward of 10, and the letter may no longer show one.
        Sleep(caller, days: 9);
        Assert.Equal(gold + 10, caller.Player.Gold);
        Assert.DoesNotContain(caller.Ask<List<MessageRP>>(new MessageRQ { Type = MessageRQ.All })!, static mail => mail is { Content: Words, Reward.Length: > 0 });
    }

    /// <summary>
    /// The reply lists the newest mail first, so it is turned round to read in order of arrival.
    /// </summary>
    private static string[] Titles(Caller caller) => [.. caller.Ask<List<MessageRP>>(new MessageRQ { Type = MessageRQ.All })!.Where(static mail => mail.Content == Words).Select(static mail => mail.Title!).Reverse()];

    private void Write(params (string Title, string Cause, int Number)[] letters)
    {
        // Every letter carries 10 gold, which the reward test counts on.
        var rows = letters.Select(static letter => new RuleConf_letter { Title = letter.Title, Content = Words, Cause = letter.Cause, Number = letter.Number, Reward = "gold:10" }).ToList();
        File.WriteAllText(Path.Combine(assets.CreateSubdirectory("config").FullName, "Letters.txt"), ConfigText.Pack(rows));
        world = new TestWorld(assets: assets.FullName);
    }

    /// <summary>
    /// With zero days this is a restart alone. The restart breaks the old line, so the caller has
    /// to connect before she enters.
    /// </summary>
    private void Sleep(Caller caller, int days)
    {
        world.Now = world.Now.AddDays(days);
        world.Restart();
        caller.Connect();
        caller.Enter();
    }
}
