/*
 * Checks drawing knights and trading brands at the gate by asking for draws and exchanges as a
 * player and comparing replies with her purse and collection. The long test keeps a second
 * collection, built from the replies alone, and at its end compares it with what the world hands
 * over after a new connection. The other two move the world's clock to cross the limits of the
 * free draw and of the day's offers. xUnit makes a new instance for each test, so purses and
 * clocks are not shared.
 */
namespace Orvane.World.Tests;

public sealed class GateTests : IDisposable
{
    private readonly TestWorld world = new(isKept: false);

    public void Dispose() => world.Dispose();

    [Fact]
    public void Five_hundred_draws_leave_client_and_world_with_the_same_knights()
    {
        // 500 draws shared among three types make 167, 167 and 166, so provisions for 200 of each
        // cannot run out.
        var caller = world.Player("小兰", static player => (player.FriendCoin, player.StarKey, player.Money) = (150 * 200, 200, 300 * 200));
        var knights = new Dictionary<string, KnightProperty>();
        var certain = new List<int>();
        for (var i = 0; i < 500; i++)
        {
            var draw = caller.Ask<SkRP>(new SkRQ { Type = (i % 3) + 1 })!;
            Assert.Equal(draw.ItemCode?.Split(',').Length, draw.ItemCount?.Split(',').Length);
            // The knight count here is the one before this draw. Until four are held, a draw that
            // is not certain may bring a new knight or plain items, but no skin, new or met again.
            Assert.True(draw.Knight is not null || draw.Skin is not null || draw.ItemCode is not null, "Nothing was drawn.");
            if (i == 0) Assert.Equal("SKBoy001", draw.Knight!.Code);
            if (draw.LastSkTimes == 0) certain.Add(i);
            // Missing elements come first.
            else if (knights.Count < 4 && draw.Knight is null) Assert.Null(draw.Skin?.SkinCode ?? draw.MeetSkinCode);

            // As the client takes it.
            if (draw.Knight is { } knight)
            {
                Assert.Equal(knight.Code, Assert.Single(knight.Skins!).SkinCode);
                Assert.Single(knight.Dialogues!);
                // Add throws on a code already present, so a knight given as new a second time
                // fails the test.
                knights.Add(knight.Code!, knight);
            }
            else if (draw.Skin is { } skin)
            {
                // A skin's code begins with its knight's eight characters: SKBoy00102 belongs to
                // SKBoy001. The lookup throws if his skin comes before he does.
                knights[skin.SkinCode![..8]].Skins!.Add(skin);
            }
            else if (draw.MeetSkinCode is { } again)
            {
                Assert.Equal(("dawn_stone,brand", "1,5"), (draw.ItemCode, draw.ItemCount));
                var met = knights[again[..8]];
                met.MeetTimes++;
                Assert.Equal((met.Id, met.MeetTimes), (draw.MeetKnightId, draw.MeetTimes));
                // The increment changes the kept skin as well, so the next meeting is counted from
                // here and the final comparison sees it.
                Assert.Equal(++met.Skins!.Find(one => one.SkinCode == again)!.MeetTimes, draw.MeetSkinTimes);
            }
        }

        // Every seventh draw is certain to be good, and light knights never come.
        Assert.Equal(Enumerable.Range(0, 71).Select(i => (i * 7) + 6), certain);
        Assert.Equal(["SKBoy001", "SKBoy002", "SKBoy003", "SKBoy004"], knights.Keys.Order());
        caller.Connect();
        // The kept knights are sorted by Id but the world's are not, so the world has to send them
        // in that order itself.
        Assert.Equal(knights.Values.OrderBy(knight => knight.Id).Select(Describe), caller.Enter().Player.Knights!.Select(Describe));

        static string Describe(KnightProperty knight) => $"{knight.Id} {knight.Code} {knight.MeetTimes}: {string.Join(' ', knight.Skins!.Select(skin => $"{skin.SkinCode}*{skin.MeetTimes}"))}";
    }

    [Fact]
    public void A_draw_for_crystals_is_free_every_other_day()
    {
        var caller = world.Player("小兰", static player => player.Money = 300);
        // The free draw leaves all 300 crystals. The second costs them and leaves the time of the
        // free one unchanged, so paying does not put off the next free draw.
        Assert.Equal((1, "2020-03-02 12:00:00", 300), Draw());
        Assert.Equal((0, "2020-03-02 12:00:00", 0), Draw());
        Assert.Equal(10, caller.Ask(new SkRQ { Type = SkRQ.ForCrystals }).ErrorCode);

        // One second short of 48 hours is still refused. With an empty purse, the draw at exactly
        // 48 hours can succeed only by being free.
        world.Now += TimeSpan.FromHours(48) - TimeSpan.FromSeconds(1);
        Assert.False(caller.Ask(new SkRQ { Type = SkRQ.ForCrystals }).Success);
        world.Now += TimeSpan.FromSeconds(1);
        Assert.Equal(1, Draw().IsFree);

        (int IsFree, string? Time, int Money) Draw()
        {
            var draw = caller.Ask<SkRP>(new SkRQ { Type = SkRQ.ForCrystals })!;
            return (draw.IsFree, draw.LastSkFreeTime, caller.Player.Money);
        }
    }

    [Fact]
    public void The_exchange_gives_items_so_often_and_a_knight_with_all_he_needs()
    {
        var caller = world.Player("小兰", static player => player.Brand = 100);
        Assert.Equal([1, 2, 3, 4, 5, 6], caller.Player.ExchangeItems!);

        // The pattern with var matches whatever comes, and serves to name the reply inside the
        // expression.
        Assert.Equal(("water_stone", 2), caller.Ask<ExchangeRP>(new ExchangeRQ { Id = 2 }) is var item ? (item!.ItemCode, item.ItemCount) : default);
        caller.Ask<ExchangeRP>(new ExchangeRQ { Id = 2 });
        Assert.Equal(22, caller.Ask(new ExchangeRQ { Id = 2 }).ErrorCode);
        Assert.Equal((2, 2), Assert.Single(caller.Ask<List<ExchangeLimitRP>>(new ExchangeLimitRQ())!) is var limit ? (limit.Type, limit.Num) : default);

        var knight = caller.Ask<ExchangeRP>(new ExchangeRQ { Id = 6 })!;
        Assert.Equal((null, "SKBoy004", 1), (knight.ItemCode, knight.Knight!.Code, knight.Knight.IndexShow));
        // He can't be had twice, today or on any other day.
        Assert.Equal(23, caller.Ask(new ExchangeRQ { Id = 6 }).ErrorCode);
        Assert.Equal(100 - 5 - 5 - 30, caller.Player.Brand);

        // The clock starts at noon, so twelve hours reach midnight: the day's counts are empty
        // again, while offer 6 stays away because its knight is owned.
        world.Pass(TimeSpan.FromHours(12));
        Assert.Empty(caller.Ask<List<ExchangeLimitRP>>(new ExchangeLimitRQ())!);
        Assert.Equal([1, 2, 3, 4, 5], caller.Ask<ExchangeRefreshRP>(new ExchangeRefreshRQ())!.ExchangeItems!);
    }
}
