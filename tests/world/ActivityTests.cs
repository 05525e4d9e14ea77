/*
 * Tries the offers that hang on the calendar: monthly signing, a new player's festival, the login
 * reward, gift codes and the news. The tests move world.Now forwards and backwards and ask again
 * over a Caller. world.Uptime is a second clock, pushed on between quick requests so that they do
 * not look too fast. xUnit gives each test its own instance and so its own world.
 */
using System.Text.Json;

namespace Orvane.World.Tests;

public sealed class ActivityTests : IDisposable
{
    /// <summary>
    /// Both codes give the same gold and differ only in their last day, so the date alone decides
    /// between them.
    /// </summary>
    private readonly TestWorld world = new(new WorldSettings
    {
        GiftCodes = new Dictionary<string, string> { ["NOW"] = "gold:1", ["THEN"] = "gold:1" },
        GiftCodeEnds = new Dictionary<string, DateTime> { ["NOW"] = new(2020, 3, 2), ["THEN"] = new(2020, 3, 1) },
    });

    public void Dispose() => world.Dispose();

    [Fact]
    public void A_month_gives_each_day_once_and_loses_none()
    {
        world.Now = new DateTime(2020, 3, 1);
        var caller = world.Player("小兰", static player => player.Money = 10_000);
        var taken = new List<int>();
        for (var day = 1; day <= 31; day++)
        {
            // Now in the last second of a day, now in the first of the next.
            world.Now = day % 2 == 1 ? new DateTime(2020, 3, day, 23, 59, 59) : new DateTime(2020, 3, day);
            world.Uptime += 10; // nobody asks that fast
            // A week away; those days are signed later.
            if (day is < 10 or >= 17) Sign(day);
            // The days from 10 to 16 were passed over. This one request on the 20th must settle
            // all seven, which is why the list is empty at the end and taken holds 31 - 7 = 24.
            if (day == 20) Assert.True(caller.Ask(new ActivityRQ { Type = ActivityRQ.SignIn, Args = "-1" }).Success);
        }

        // Must be asked while it is still March; afterwards the state speaks of April.
        Assert.Empty(State().CanSignDays!);
        world.Now = new DateTime(2020, 4, 1);
        Assert.Equal(24, taken.Count);
        // The first of April; a flight to the west leads back to the evening before.
        Assert.Equal((1, 0), (State().FreeDay, State().CanSignDays!.Count));
        Assert.True(Take(1));
        // Back to three in the afternoon of 31 March, a day already signed, so nothing is free and
        // Take(31) is refused.
        world.Now -= TimeSpan.FromHours(9);
        Assert.Equal((0, 0), (State().FreeDay, State().CanSignDays!.Count));
        Assert.False(Take(31));
        world.Now += TimeSpan.FromHours(9);
        // The first of April comes a second time, but its signing was not forgotten on the way.
        Assert.False(Take(1));

        ActivityMonthSignInfoVO State() => caller.Ask<ActivityInfoRP>(new ActivityRQ { Type = ActivityRQ.State })!.MonthSigns!;

        // Days go over the line counted from 0, so the first is "0" and "-1" is free to mean the
        // missed ones.
        bool Take(int day) => caller.Ask(new ActivityRQ { Type = ActivityRQ.SignIn, Args = $"{day - 1}" }).Success;

        // The day must be on offer before it is taken, and a second try must fail.
        void Sign(int day)
        {
            Assert.Equal(day, State().FreeDay);
            Assert.True(Take(day));
            Assert.False(Take(day));
            taken.Add(day);
        }
    }

    [Fact]
    public void The_festival_of_a_new_player_ends_and_what_she_has_not_taken_comes_by_post()
    {
        // Enough stamina for a hundred battles in a row.
        var caller = world.Player("小兰", static player => player.Power = 1000);
        for (var battle = 0; battle < 100; battle++)
        {
            PlayedBattle.Win(caller, world, 1);
            world.Uptime++; // nobody plays that fast
        }

        Assert.True(caller.Ask(new ActivityRQ { Type = ActivityRQ.PointsReward, Args = "500" }).Success);
        // Twenty-seven mornings after the first day make the 28th, the last on which the festival
        // runs. One more ends it.
        for (var day = 2; day <= 28; day++) NextDay();
        Assert.Contains("newyear", Running());
        // Taking the reward for 500 has spent no points. The one for 1000 is left untaken on
        // purpose.
        Assert.Equal(1000, caller.Ask(new ActivityRQ { Type = ActivityRQ.Points }).InfoCode);

        // Remembered so that the letter that comes with the end can be told from older ones by its
        // MessageId.
        var letters = Letters();
        NextDay();
        Assert.DoesNotContain("newyear", Running());
        foreach (var offer in new[] { new ActivityRQ { Type = ActivityRQ.OpenRedPacket }, new ActivityRQ { Type = ActivityRQ.PointsReward, Args = "1000" } })
            Assert.Equal("活动已结束", caller.Ask(offer).ErrorMsg);
        // Single demands exactly one new letter.
        Assert.Equal("money:40", Letters().ExceptBy(letters.Select(static letter => letter.MessageId), static letter => letter.MessageId).Single().Reward);
        Assert.Equal(0, caller.Ask(new ActivityRQ { Type = ActivityRQ.Points }).InfoCode);

        void NextDay()
        {
            world.Now += TimeSpan.FromDays(1);
            caller.Connect();
            caller.Enter();
        }

        List<string> Running() => caller.Ask<List<string>>(new ActivityRQ { Type = ActivityRQ.Running })!;

        List<MessageRP> Letters() => caller.Ask<List<MessageRP>>(new MessageRQ { Type = MessageRQ.All })!;
    }

    [Fact]
    public void A_flight_to_the_west_brings_no_second_login_reward()
    {
        world.Now = new DateTime(2020, 3, 5, 1, 0, 0);
        var caller = world.Player();
        Assert.True(caller.Ask(new ActivityRQ { Type = ActivityRQ.LoginDay }).Success);
        // From one in the morning of the 5th back to five in the afternoon of the 4th: another
        // date, but no new reward.
        world.Now -= TimeSpan.FromHours(8);
        Assert.False(caller.Ask(new ActivityRQ { Type = ActivityRQ.LoginDay }).Success);
    }

    [Theory]
    [InlineData("NOW", 0)]
    [InlineData(" now", 0)]
    [InlineData("THEN", 24)]
    [InlineData("NEVER", 32)]
    public void Codes_hold_to_the_end_of_their_last_day(string code, int error)
    {
        var caller = world.Player();
        Assert.Equal(error, caller.Ask(new ActivityRQ { Type = ActivityRQ.GiftCode, Args = code }).ErrorCode);
        // A code that was taken counts as used in capitals too, so " now" and " NOW" are one code.
        // The other numbers are 24 for a code past its last day and 32 for an unknown one.
        if (error == 0) Assert.Equal(20, caller.Ask(new ActivityRQ { Type = ActivityRQ.GiftCode, Args = code.ToUpperInvariant() }).ErrorCode);
    }

    [Fact]
    public void Each_morning_the_news_begin_with_another_one()
    {
        var first = new HashSet<string>();
        for (var day = 0; day < 8; day++, world.Now += TimeSpan.FromDays(1))
        {
            var titles = JsonDocument.Parse(world.Get("/notice/gamelist?server_code=test")).RootElement.GetProperty("datas").EnumerateArray().Select(static one => one.GetProperty("title").GetString()!).ToArray();
            Assert.Equal(5, titles.Distinct().Count());
            first.Add(titles[0]);
        }

        // Eight different first titles from lists of five: turning one fixed list round could give
        // five at most, so the choice itself must change.
        Assert.Equal(8, first.Count);
    }
}
