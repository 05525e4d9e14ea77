/*
 * Plays friendship and ranking requests through callers in a world built anew for each test, as
 * xUnit makes a fresh instance for it. Friends sends one request and returns the list in the
 * answer, while Push takes the next frame the world sent by itself and checks its kind. Since Push
 * reads frames in the order they come, a test has to fetch a push at the point where it expects
 * it. Time moves when a test changes world.Now or calls Pass.
 */
namespace Orvane.World.Tests;

public sealed class SocialTests : IDisposable
{
    private readonly TestWorld world = new();

    public void Dispose() => world.Dispose();

    [Fact]
    public void Two_players_become_friends_give_presents_and_part()
    {
        var lan = world.Player("小兰");
        var qing = world.Player("青禾");
        var (lanId, qingId) = (lan.Player.PlayerId, qing.Player.PlayerId);
        // Both ask something first, because a connection gets its pushes after its first question.
        Friends(lan, FriendRQ.Friends);
        Friends(qing, FriendRQ.Friends);

        Assert.Equal(qingId, Assert.Single(Friends(lan, FriendRQ.Search, text: "青禾")).PlayerId);
        Friends(lan, FriendRQ.Ask, qingId);
        // A second request while the first still waits is refused with 33.
        Assert.Equal(33, lan.Ask(new FriendRQ { Type = FriendRQ.Ask, PlayerId = qingId }).ErrorCode);
        Assert.Equal(lanId, Push(qing, Commands.FRIEND_APPLY).PlayerId);

        // Only the one who asked is told: the other one knows.
        Friends(qing, FriendRQ.Answer, lanId, agree: true);
        Assert.Equal("", qing.PushCodes);
        Assert.Equal(qingId, Push(lan, Commands.FRIEND_AGREE).PlayerId);

        Friends(lan, FriendRQ.SendGift, qingId);
        Assert.False(lan.Ask(new FriendRQ { Type = FriendRQ.SendGift, PlayerId = qingId }).Success);
        Assert.Equal($"{qingId}|", lan.Ask<string>(new FriendRQ { Type = FriendRQ.GiftsToday }));
        var present = Push(qing, Commands.FRIEND_GIFT_RECEIVE).GiftId;
        // For TakeGift the PlayerId field carries the number of the present, not of a player. The
        // number comes with the push, so the push must be read before.
        Friends(qing, FriendRQ.TakeGift, present);
        Assert.False(qing.Ask(new FriendRQ { Type = FriendRQ.TakeGift, PlayerId = present }).Success);
        // The giver earns 10 coins and the taker 5. The taker's 61 stamina is one above the 60
        // where growth stops for a new player, so a present may pass that mark.
        Assert.Equal((10, 5, 61), (lan.Player.FriendCoin, qing.Player.FriendCoin, qing.Player.Power));

        Friends(qing, FriendRQ.Remove, lanId);
        // News of a parting has no friend in its body; InfoCode names the one who left.
        Assert.Equal(qingId, SerializerExtension.Deserialize<Response>(lan.Read().Body)!.InfoCode);
        Assert.Empty(Friends(lan, FriendRQ.Friends));
    }

    [Fact]
    public void A_no_holds_for_a_day_and_what_a_former_friend_had_sent_goes_with_her()
    {
        var lan = world.Player("小兰");
        var qing = world.Player("青禾");
        var (lanId, qingId) = (lan.Player.PlayerId, qing.Player.PlayerId);
        Friends(lan, FriendRQ.Ask, qingId);
        // Leaving out agree sends false, which is a no. The next request then gets the same 33 as
        // one that still waits.
        Friends(qing, FriendRQ.Answer, lanId);
        Assert.Equal(33, lan.Ask(new FriendRQ { Type = FriendRQ.Ask, PlayerId = qingId }).ErrorCode);

        // Exactly one day is enough to lift the refusal.
        world.Now += TimeSpan.FromDays(1);
        Friends(lan, FriendRQ.Ask, qingId);
        Friends(qing, FriendRQ.Answer, lanId, agree: true);
        Friends(lan, FriendRQ.SendGift, qingId);
        Assert.Contains(Friends(qing, FriendRQ.Gifts), one => one.PlayerId == lanId);
        // The present was seen but not taken. Parting by its sender must remove it from the other
        // one's list too.
        Friends(lan, FriendRQ.Remove, qingId);
        Assert.DoesNotContain(Friends(qing, FriendRQ.Gifts), one => one.PlayerId == lanId);
    }

    [Fact]
    public void A_neighbour_thinks_for_a_moment_and_agrees()
    {
        var caller = world.Player();
        var stranger = Friends(caller, FriendRQ.Recommended)[0].PlayerId;
        Friends(caller, FriendRQ.Ask, stranger);

        // The answer is due after three seconds: at two there is no friend yet, at three the push
        // and the list both show one.
        world.Pass(TimeSpan.FromSeconds(2));
        Assert.Empty(Friends(caller, FriendRQ.Friends));
        world.Pass(TimeSpan.FromSeconds(1));

        Assert.Equal(stranger, Push(caller, Commands.FRIEND_AGREE).PlayerId);
        Assert.Equal(stranger, Assert.Single(Friends(caller, FriendRQ.Friends)).PlayerId);
    }

    [Fact]
    public void Rankings_hold_everybody_once()
    {
        var caller = world.Player("小兰", static player => player.MaxBattleLevel = 5);
        world.Player("青禾", static player => player.MaxBattleLevel = 9);

        var all = caller.Ask<List<SortRP>>(new SortRQ { Type = SortRQ.WholeServer })!;
        // Two of the fourteen are made above; the other twelve come with the world.
        Assert.Equal(14, all.DistinctBy(row => row.PlayerId).Count());
        Assert.True(all.FindIndex(row => row.PlayerName == "青禾") < all.FindIndex(row => row.PlayerName == "小兰"));

        var level = caller.Ask<List<SortRP>>(new SortRQ { Type = SortRQ.OneLevel, LevelCode = "5" })!;
        // The row of Type 1 is the caller's own and stands outside the ranking, where she appears
        // once more as Type 2. That is why one is taken off the count: five rows would be ranked 1
        // to 4.
        Assert.Equal("小兰", Assert.Single(level, row => row.Type == 1).PlayerName);
        Assert.Equal(1, level.Count(row => row.Type == 2 && row.PlayerName == "小兰"));
        Assert.Equal(Enumerable.Range(1, level.Count - 1), level.Where(row => row.Type == 2).Select(row => row.Sort));
    }

    [Fact]
    public void Whoever_has_all_stars_of_sixty_levels_stands_above_neighbours_who_hurried_on()
    {
        // 180 is three stars for each of 60 levels, the most that the range checked below allows.
        var caller = world.Player("小兰", static player => (player.MaxBattleLevel, player.BattleLevelStar) = (60, 180));
        var all = caller.Ask<List<SortRP>>(new SortRQ { Type = SortRQ.WholeServer })!;
        Assert.Equal("小兰", all[0].PlayerName);
        // Somebody beyond level 100 must be there, or her first place would not show that stars
        // can outweigh levels.
        Assert.Contains(all, static row => row.MaxBattleLevel > 100);
        Assert.All(all, static row => Assert.InRange(row.Star, row.MaxBattleLevel, 3 * row.MaxBattleLevel));
    }

    private static List<FriendRP> Friends(Caller caller, int type, int player = 0, bool agree = false, string? text = null) =>
        caller.Ask<List<FriendRP>>(new FriendRQ { Type = type, PlayerId = player, Agree = agree, FindString = text })!;

    /// <summary>
    /// The frame holds a Response whose Body is itself serialized, so it is unpacked twice.
    /// ActionCode 0 and the command are checked before the body is read as a friend.
    /// </summary>
    private static FriendRP Push(Caller caller, short command)
    {
        var push = SerializerExtension.Deserialize<Response>(caller.Read().Body)!;
        Assert.Equal((0, command), (push.ActionCode, push.CommandName));
        return SerializerExtension.Deserialize<FriendRP>(push.Body)!;
    }
}
