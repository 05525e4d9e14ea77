/*
 * Plays one long first day against a real world: registering, the first screen, five levels, the
 * first knight, a date, mail, a purchase and rewards. Then it restarts the world, enters again and
 * compares the player's counters with those from before. The steps build on each other, since
 * earlier ones bring what later ones spend, so their order matters.
 */
namespace Orvane.World.Tests;

public sealed class FirstDayTests : IDisposable
{
    private readonly TestWorld world = new();

    public void Dispose() => world.Dispose();

    [Fact]
    public void A_whole_first_day_is_there_the_next_morning()
    {
        var password = Digest.MD5("secret").ToLowerInvariant();
        // The sign is the MD5 of name, password digest and the world's salt, in this order, and
        // serves for registering and signing on alike.
        var sign = Digest.MD5("wanderer" + password + world.Keys.AccountSalt);
        Assert.Equal("1", world.Get($"/Register.aspx?username=wanderer&pwd={password}&email=&sign={sign}"));
        var opened = world.Get($"/Login.aspx?username=wanderer&pwd={password}&sign={sign}&opendev=qv").Split(',');
        using var caller = new Caller(() => world.Host.GamePort, opened[1], opened[2]).Enter("小兰");
        var player = caller.Player;

        // What the main screen asks for as soon as it opens.
        Assert.Empty(caller.Ask<List<HistoryBattleLevelRP>>(new BattleRQ { Type = BattleRQ.History })!);
        Assert.Empty(caller.Ask<List<string>>(new LevelCateRewardRQ { Type = LevelCateRewardRQ.Claimed })!);
        Assert.Equal("1", caller.Ask<string>(new ActivityRQ { Type = ActivityRQ.UpdateState }));
        Assert.Contains("continue_login", caller.Ask<List<string>>(new ActivityRQ { Type = ActivityRQ.Running })!);
        Assert.Equal(0, caller.Ask<ActivityInfoRP>(new ActivityRQ { Type = ActivityRQ.State })!.ContinueLoginGets!.TodayGetReward);
        Assert.Single(caller.Ask<List<FriendRP>>(new FriendRQ { Type = FriendRQ.Requests })!);
        Assert.Empty(caller.Ask<List<FriendRP>>(new FriendRQ { Type = FriendRQ.Gifts })!);
        Assert.Empty(caller.Ask<List<MessageRP>>(new MessageRQ { Type = MessageRQ.All })!);
        Assert.Equal(32, caller.Ask<KnightAppointmentRP>(new AppointmentRQ { Type = AppointmentRQ.Board })!.Map!.Count);

        for (var level = 1; level <= 5; level++) Assert.StartsWith("gold:", PlayedBattle.Win(caller, world, level));
        // Level 5 brings the star key that the draw below spends.
        Assert.Equal((5, 1), (player.MaxBattleLevel, player.StarKey));

        caller.Do(new LevelUpRQ());
        Assert.Equal(2, player.PlayerLevel);

        var knight = caller.Ask<SkRP>(new SkRQ { Type = SkRQ.ForStarKey })!.Knight!;
        // The first knight is shown and made the main one without being asked for.
        Assert.Equal(("SKBoy001", 1, 1), (knight.Code, knight.IndexShow, knight.IsMain));
        Assert.Equal(2, caller.Ask<KnightLevelRP>(new KnightLevelUpRQ { KnightId = knight.Id })!.KnightLevel);

        // He starts on box 0, so one roll ends between 1 and 6.
        Assert.InRange(caller.Ask<KnightAppointmentMoveRP>(new AppointmentRQ { Type = AppointmentRQ.Move, MoveType = AppointmentRQ.ByRoll })!.CurPosition, 1, 6);
        // The remainder is taken before the sum, so this holds when the points are a multiple of
        // ten: 20 gives 0 + 10, while 25 would give 15.
        Assert.Equal(10, caller.Ask<GetIntimacyRP>(new GetIntimacyRQ())!.Knight!.IntimacyExp % 10 + 10);

        // The coins in this mail go towards the draw for friend coins further down.
        world.Host.Write("小兰", "伞", "还有盐。", "friend_coin:150");
        var mail = Assert.Single(caller.Ask<List<MessageRP>>(new MessageRQ { Type = MessageRQ.All })!);
        caller.Do(new MessageRQ { Type = MessageRQ.TakeReward, Id = mail.MessageId });
        caller.Do(new BuyItemRQ { Id = 104, Num = 2 });
        // Two were just bought, so three were there before.
        Assert.Equal(5, player.ItemHammer);
        caller.Ask<ActivityRewardRP>(new ActivityRQ { Type = ActivityRQ.LoginDay });
        caller.Ask<ActivityRewardRP>(new ActivityRQ { Type = ActivityRQ.GiftCode, Args = "MINGWANJIXU" });
        caller.Ask<SkRP>(new SkRQ { Type = SkRQ.ForFriendCoins });

        world.Restart();
        caller.Connect();
        // Has to be kept before entering, which loads the player from the restarted world.
        var before = caller.Player;
        caller.Enter();

        // Goes through the int members of PlayerChangedRP and finds the member of the same name in
        // Client, so a counter added to both is compared without a change here. The name stands in
        // the pair to show which counter differs.
        foreach (var counter in typeof(PlayerChangedRP).GetProperties().Where(member => member.PropertyType == typeof(int)).Select(member => typeof(Client).GetProperty(member.Name)!))
            Assert.Equal((counter.Name, counter.GetValue(before)), (counter.Name, counter.GetValue(caller.Player)));
        Assert.Equal(2, caller.Player.Knights![0].KnightLevel);
        // The reward was taken before the restart, so a refusal shows that the claim was kept too.
        Assert.False(caller.Ask(new ActivityRQ { Type = ActivityRQ.LoginDay }).Success);
        Assert.Equal(5, caller.Ask<List<HistoryBattleLevelRP>>(new BattleRQ { Type = BattleRQ.History })!.Count);
    }
}
