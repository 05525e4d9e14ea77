/*
 * Turns the world's clock by hand and checks what grows, falls due or begins anew with the day.
 * Pass moves the time and waits until the world has done what was due; adding to world.Now alone
 * leaves it to the next request or logon to notice. A day's tasks and rewards are looked at after
 * a new Connect and Enter, which load the player afresh. Times are counted from noon on 2 March
 * 2020, where TestWorld starts unless a test sets another.
 */
namespace Orvane.World.Tests;

/// <summary>What happens by itself.</summary>
public sealed class TimeTests : IDisposable
{
    private readonly TestWorld world = new();

    public void Dispose() => world.Dispose();

    [Fact]
    public void Stamina_grows_from_the_moment_it_is_missing()
    {
        // 63 is above the limit of 60, so nothing grows in the twenty minutes that follow. The
        // battle then takes 5, which leaves 58 and starts the countdown at 12:20.
        var caller = world.Player("小兰", static player => player.Power = 63);
        world.Pass(TimeSpan.FromMinutes(20));
        new PlayedBattle(caller, world, 1).Start();
        Assert.Contains("104", caller.PushCodes, StringComparison.Ordinal); // the countdown starts now, not twenty minutes ago
        Assert.Equal(58, caller.Player.Power);

        // Whoever asks hears of what has grown by then, and never by the push that means a purchase.
        caller.Do(new GuideRQ { Step = 1 });
        // One point takes eight minutes. At 12:27:59 nothing may come; a second later it is 59,
        // stamped 12:28:00.
        world.Now += TimeSpan.FromMinutes(8) - TimeSpan.FromSeconds(1);
        caller.Do(new GuideRQ { Step = 2 });
        Assert.Equal("", caller.PushCodes);
        world.Now += TimeSpan.FromSeconds(1);
        caller.Do(new GuideRQ { Step = 3 });
        Assert.Equal("104", caller.PushCodes);
        Assert.Equal((59, "2020-03-02 12:28:00"), Stamina());

        // Two days would be 360 points, but growth stops at 60. It also has to count the time over
        // a restart.
        world.Now += TimeSpan.FromDays(2);
        world.Restart();
        caller.Connect();
        Assert.Equal(60, caller.Enter().Player.Power);

        (int, string?) Stamina() => SerializerExtension.Deserialize<PowerRecyleRP>(caller.Pushes[0].Body) is { } power ? (power.Power, power.LastRecyleTime) : default;
    }

    [Fact]
    public void A_level_of_the_goddess_makes_room_for_one_more_stamina()
    {
        var caller = world.Player("小兰", static player => player.Gold = 100);
        // An hour at the limit is worth seven points. None of them may be credited when the limit
        // rises to 61.
        world.Pass(TimeSpan.FromHours(1));
        caller.Do(new LevelUpRQ());
        Assert.Equal((60, 61), (caller.Player.Power, caller.Player.MaxPower));

        // It grows from now on, not since she was last hungry.
        world.Now += TimeSpan.FromMinutes(8) - TimeSpan.FromSeconds(1);
        Assert.Equal(60, caller.Enter().Player.Power);
        world.Now += TimeSpan.FromSeconds(1);
        Assert.Equal(61, caller.Enter().Player.Power);
    }

    [Fact]
    public void News_reach_a_player_who_does_nothing()
    {
        var caller = world.Player("小兰", static player => player.Power = 0);
        caller.Do(new GuideRQ { Step = 1 }); // the first question lets the pushes through
        // Two points are due after sixteen minutes, so the push must come without another request.
        world.Pass(TimeSpan.FromMinutes(17));
        Assert.Equal(Commands.POWER_RECYLE, SerializerExtension.Deserialize<Response>(caller.Read().Body)!.CommandName);

        // Midnight: the exchange's goods, and a neighbour who would like to be a friend.
        world.Pass(TimeSpan.FromHours(12));
        caller.Do(new GuideRQ { Step = 2 });
        // Pushes may come in any order, so their codes are sorted before they are compared.
        Assert.Equal("104 105 106", string.Join(' ', caller.Pushes.Select(push => push.CommandName).Order()));
    }

    [Fact]
    public void Nobody_is_asked_to_do_what_is_still_closed_to_her()
    {
        var caller = world.Player("小兰");
        // The tasks change from day to day, so one list would prove little; twenty days show
        // twenty of them.
        for (var day = 0; day < 20; day++)
        {
            Assert.DoesNotContain(caller.Player.Tasks!, static task => task.TaskCon is "appointment_move:0" or "knight_intimacy_up:0");
            world.Now += TimeSpan.FromDays(1);
            caller.Connect();
            caller.Enter();
        }
    }

    [Fact]
    public void What_she_has_done_and_not_claimed_comes_by_post()
    {
        var caller = world.Player();
        var tasks = caller.Player.Tasks!;
        PlayedBattle.Win(caller, world, 1);
        caller.Do(new LevelItemBuyRQ { Type = LevelItems.Hammer });
        // Winning, buying and using the hammer finish some of the day's tasks. None is claimed,
        // which is what the letter is for.
        new PlayedBattle(caller, world, 1).Start().Use(LevelItems.Hammer);
        var done = Enter().FindAll(static task => task.Finished == 1);
        Assert.NotEmpty(done);

        world.Now += TimeSpan.FromDays(1);
        // The first logon of the new day must replace the old tasks. Entering once more must not
        // bring a second letter, which Assert.Single would notice.
        Assert.Empty(Enter().IntersectBy(tasks.Select(static task => task.Id), static task => task.Id));
        Enter();

        var letter = Assert.Single(caller.Ask<List<MessageRP>>(new MessageRQ { Type = MessageRQ.All })!, static mail => mail.Title == "忘在桌上的");
        // Each finished task is worth 5 money and 100 gold, so two would make "money:10;gold:200".
        Assert.Equal($"money:{5 * done.Count};gold:{100 * done.Count}", letter.Reward);

        List<TaskProperty> Enter()
        {
            caller.Connect();
            return caller.Enter().Player.Tasks!;
        }
    }

    [Fact]
    public void Each_day_brings_its_own()
    {
        var caller = world.Player("小兰", static player => player.Money = 1000, "SKBoy001");
        var tasks = caller.Player.Tasks!.Select(task => task.Id).ToArray();
        var days = new List<string>();
        for (var day = 0; day < 8; day++)
        {
            var login = caller.Ask(new ActivityRQ { Type = ActivityRQ.LoginDay });
            // The same day's reward can't be taken twice: the second request gets 20.
            Assert.Equal(20, caller.Ask(new ActivityRQ { Type = ActivityRQ.LoginDay }).ErrorCode);
            // Days of the month are counted from zero here: 2 March is "1".
            var sign = caller.Ask<ActivityRewardRP>(new ActivityRQ { Type = ActivityRQ.SignIn, Args = $"{world.Now.Day - 1}" })!;
            Assert.Equal(0, sign.MonthSignInfo!.FreeDay);
            // An exclamation mark stands for a refused login reward. The rewards end after seven
            // days while the count of days goes on, hence "8!".
            days.Add($"{caller.Player.ContinueLoginDays}{(login.Success ? "" : "!")}");
            world.Now += TimeSpan.FromDays(1);
            caller.Connect();
            caller.Enter();
        }

        Assert.Equal("1 2 3 4 5 6 7 8!", string.Join(' ', days));
        Assert.Empty(tasks.Intersect(caller.Player.Tasks!.Select(task => task.Id)));
        Assert.Contains(caller.Player.Skins!, skin => skin.SkinCode == "SMap002"); // the third day's picture
        Assert.Contains(caller.Player.Knights!, knight => knight.Code == "SKBoy002"); // the seventh login's knight

        // The first day of the month was missed.
        var money = caller.Player.Money;
        // The loop signed the 2nd to the 9th, so the 1st alone was missed. With "-1" in place of a
        // day, no day is left open and 10 money is paid.
        Assert.Equal([], caller.Ask<ActivityRewardRP>(new ActivityRQ { Type = ActivityRQ.SignIn, Args = "-1" })!.MonthSignInfo!.CanSignDays!);
        Assert.Equal(money - 10, caller.Player.Money);
    }

    [Fact]
    public void A_clock_that_was_ahead_makes_nobody_wait_for_years()
    {
        // The clock is read at each use, so the running world is in 2030 at once. The requests
        // that follow each leave something dated there.
        world.Now = new DateTime(2030, 1, 1);
        var caller = world.Player("小兰", knights: "SKBoy001");
        caller.Ask<SkRP>(new SkRQ { Type = SkRQ.ForCrystals });
        caller.Ask<GetIntimacyRP>(new GetIntimacyRQ());
        caller.Ask<ActivityRewardRP>(new ActivityRQ { Type = ActivityRQ.LoginDay });
        caller.Ask<ActivityRewardRP>(new ActivityRQ { Type = ActivityRQ.SignIn, Args = "0" });
        caller.Ask<List<FriendRP>>(new FriendRQ { Type = FriendRQ.Ask, PlayerId = 1005 });
        new PlayedBattle(caller, world, 1).Start();

        world.Now = new DateTime(2020, 3, 2);
        // This logon happens under the corrected clock, before the two days pass. What was dated
        // 2030 must then be due by 4 March 2020, or she would wait almost ten years.
        caller.Connect();
        caller.Enter();
        world.Now += TimeSpan.FromDays(2);

        Assert.Equal(1, caller.Ask<SkRP>(new SkRQ { Type = SkRQ.ForCrystals })!.IsFree);
        Assert.True(caller.Ask(new GetIntimacyRQ()).Success);
        caller.Ask<ActivityRewardRP>(new ActivityRQ { Type = ActivityRQ.LoginDay });
        // "3" is 4 March, counted from zero.
        caller.Ask<ActivityRewardRP>(new ActivityRQ { Type = ActivityRQ.SignIn, Args = "3" });
        // The neighbour was asked in 2030, and the answer must have come by now.
        Assert.Contains(caller.Ask<List<FriendRP>>(new FriendRQ { Type = FriendRQ.Friends })!, static friend => friend.PlayerId == 1005);
        caller.Connect();
        Assert.Equal(60, caller.Enter().Player.Power);
    }
}
