/*
 * Sends single requests for a well-provided player and checks the reply, the pushes before it and
 * the counters. Two tables hold the cases: requests that must work, with their exact effect, and
 * requests that must be refused, with their error code. Counters takes a copy of the player's
 * numbers and Difference turns two copies into a short text. After each case of the tables the
 * player connects again, so that what the client was told is also compared with what the world
 * holds. Separate tests cover an empty purse and a talk with a knight.
 */
namespace Orvane.World.Tests;

/// <summary>What each request changes, what the client hears in which order, and what is refused.</summary>
public sealed class RequestTests : IDisposable
{
    private readonly TestWorld world = new();

    public void Dispose() => world.Dispose();

    /// <summary>Request, the pushes before its reply, and what it does to the counters.</summary>
    public static TheoryData<string, Func<Client, Request>, string, string> Changes => new()
    {
        { "goddess level", _ => new LevelUpRQ(), "102", "Gold-100 PlayerLevel+1 Attack+10 MaxPower+1" },
        { "goddess awakening", _ => new BreakRQ(), "102", "Gold-500 DawnStone-1 BreakCount+1 Attack+20" },
        { "knight level", player => new KnightLevelUpRQ { KnightId = player.Knights![0].Id }, "102", "Gold-100 WaterStone-1" },
        { "knight awakening", player => new KnightAwakeUpRQ { KnightId = player.Knights![0].Id }, "102", "Gold-500 DawnStone-1" },
        { "skin for brands", _ => new KnightSkinExchangeRQ { SkinCode = "SKBoy00102" }, "102", "Brand-20" },
        { "ten stamina", _ => new BuyPowerRQ { Type = BuyPowerRQ.TenPoints }, "102", "Money-50 Power+10" },
        { "full stamina", _ => new BuyPowerRQ { Type = BuyPowerRQ.FillUp }, "102", "Money-100 Power+20" },
        { "a prop, as the client's own control asks", _ => new LevelItemBuyRQ { Type = LevelItems.Hammer, Num = 0 }, "102", "Money-20 ItemHammer+1" },
        { "goods of the shop", _ => new BuyItemRQ { Id = 105, Num = 3 }, "102", "Money-75 ItemWand+3" },
        { "a pack", _ => new SalesRQ { SalesCode = "TH0010" }, "102", "Money-50 Gold+1000" },
        { "a new name", _ => new ChangeNameRQ { Name = "青禾" }, "", "" },
        { "the knight in front", _ => new KnightIndexShowRQ { KnightCode = "SKBoy002", Show = KnightIndexShowRQ.OnMainScreen }, "", "" },
        { "the tutorial's step", _ => new GuideRQ { Step = 40 }, "", "" },
        { "a date's refill when nothing is missing", _ => new AppointmentRQ { Type = AppointmentRQ.Refill }, "102 110", "" },
    };

    /// <summary>
    /// The request is made by a function because a knight's Id is known only once the player
    /// exists. The expected changes must be written in the order that Difference gives them.
    /// </summary>
    [Theory]
    [MemberData(nameof(Changes))]
    public void A_request_changes_what_it_should(string what, Func<Client, Request> request, string pushes, string changes)
    {
        var caller = Rich();
        // Counters copies the numbers, so later changes to the player do not reach this copy.
        var before = Counters(caller.Player);

        var reply = caller.Ask(request(caller.Player));

        // The case's name and the world's message go into the failure, since all rows share this
        // one assertion.
        Assert.True(reply.Success, $"{what}: {reply.ErrorMsg}");
        // The push codes are compared as one text, so number and order both count: "102 110"
        // differs from "110 102".
        Assert.Equal(pushes, caller.PushCodes);
        Assert.Equal(changes, Difference(before, Counters(caller.Player)));
        // The first comparison covers what the client learned on this line. This copy is taken
        // before the new connection, and the player sent on entering must agree with it, so a
        // change that was announced but not kept, or kept but not announced, is found.
        var told = Counters(caller.Player);
        caller.Connect();
        Assert.Equal("", Difference(told, Counters(caller.Enter().Player)));
    }

    /// <summary>
    /// These rows need no function, as they name fixed numbers. 100001 is the Id of the first
    /// player in a new world and so the caller herself. The code tells the reason: a present she
    /// lacks gives 14, while a negative count of presents gives 3.
    /// </summary>
    public static TheoryData<string, Request, int> Refusals => new()
    {
        { "no such knight", new KnightLevelUpRQ { KnightId = 999 }, 3 },
        { "a skin she does not own", new SetPlayerSkinRQ { SkinCode = "GG00102" }, 3 },
        { "a picture as a dress", new SetPlayerSkinRQ { SkinCode = "SMap001" }, 3 },
        { "another knight's skin", new SetKnightSkinRQ { KnightCode = "SKBoy001", SkinCode = "SKBoy002" }, 3 },
        { "a skin that is not for sale", new KnightSkinExchangeRQ { SkinCode = "SKBoy004" }, 3 },
        { "a skin twice", new KnightSkinExchangeRQ { SkinCode = "SKBoy001" }, 3 },
        { "nothing for nothing", new BuyItemRQ { Id = 104, Num = 0 }, 3 },
        { "less than nothing", new BuyItemRQ { Id = 104, Num = -5 }, 3 },
        { "more than a purse can hold", new BuyItemRQ { Id = 104, Num = int.MaxValue }, 3 },
        { "money's goods for crystals", new BuyItemRQ { Id = 107, Num = 1 }, 3 },
        { "a daily pack for crystals", new SalesRQ { SalesCode = "TH0007" }, 3 },
        { "props by the million", new LevelItemBuyRQ { Type = LevelItems.Wand, Num = 1_000_000 }, 3 },
        { "presents she does not have", new GiftRQ { Gifts = [new GiftProperty { Code = "Gift001", Num = 1 }] }, 14 },
        { "negative presents", new GiftRQ { Gifts = [new GiftProperty { Code = "Gift002", Num = -1 }] }, 3 },
        { "coins as a present", new GiftRQ { Gifts = [new GiftProperty { Code = "gold", Num = 1 }] }, 3 },
        { "an offer of another day", new ExchangeRQ { Id = 77 }, 23 },
        { "a level far ahead", new BattleRQ { Type = BattleRQ.Start, BattleCode = "3" }, 3 },
        { "no level", new BattleRQ { Type = BattleRQ.Start, BattleCode = "0" }, 3 },
        { "a result without a battle", new BattleRQ { Type = BattleRQ.Result }, 3 },
        { "steps without a battle", new BuyMoveTimesRQ(), 3 },
        { "a prop without a battle", new LevelItemUseRQ { Type = LevelItems.Hammer, BattleCode = "" }, 3 },
        { "stars she has not won", new LevelCateRewardRQ { Type = LevelCateRewardRQ.Claim, CateId = 1, Star = 3 }, 21 },
        { "a task that is not hers", new TaskRQ { Type = TaskRQ.Claim, Id = 4711 }, 20 },
        { "somebody else's mail", new MessageRQ { Type = MessageRQ.TakeReward, Id = 4711 }, 20 },
        { "a card she does not have", new GetMonthCardRewardRQ { Type = GetMonthCardRewardRQ.MonthCard }, 21 },
        { "a reward for no payment", new ActivityRQ { Type = ActivityRQ.FirstPayment }, 21 },
        { "tomorrow's sign-in", new ActivityRQ { Type = ActivityRQ.SignIn, Args = "2" }, 3 },
        { "a code that is none", new ActivityRQ { Type = ActivityRQ.GiftCode, Args = "请输入激活码" }, 32 },
        { "points she does not have", new ActivityRQ { Type = ActivityRQ.PointsReward, Args = "500" }, 21 },
        { "seven steps", new AppointmentRQ { Type = AppointmentRQ.Move, MoveType = AppointmentRQ.ByCrystals, To = 7 }, 3 },
        { "a present that no shop offered", new AppointmentRQ { Type = AppointmentRQ.GiveGift, Gift = "Gift001" }, 3 },
        { "the tower before its time", new ActivityBattleRQ { Type = ActivityBattleRQ.Load }, 21 },
        { "a name with a comma", new ChangeNameRQ { Name = "a,b" }, 30 },
        { "a neighbour's name", new ChangeNameRQ { Name = "小满" }, 30 },
        { "a neighbour's name with something unseen behind it", new ChangeNameRQ { Name = "灯影\u200B" }, 30 },
        { "a neighbour's name and a mark on it", new ChangeNameRQ { Name = "灯影\uFE0F" }, 30 },
        { "a name of nothing", new ChangeNameRQ { Name = "\u3164" }, 30 },
        { "a name from right to left", new ChangeNameRQ { Name = "\u202E影灯" }, 30 },
        { "a name of two lines", new ChangeNameRQ { Name = "青\u2028禾" }, 30 },
        { "a friend who is nobody", new FriendRQ { Type = FriendRQ.Ask, PlayerId = 5 }, 31 },
        { "herself as a friend", new FriendRQ { Type = FriendRQ.Ask, PlayerId = 100001 }, 33 },
        { "somebody else's present", new FriendRQ { Type = FriendRQ.TakeGift, PlayerId = 4711 }, 20 },
        { "a present for a stranger", new FriendRQ { Type = FriendRQ.SendGift, PlayerId = 1001 }, 31 },
        { "somebody else's knight in front", new KnightIndexShowRQ { KnightCode = "SKBoy005", Show = KnightIndexShowRQ.OnMainScreen }, 3 },
        { "steps backwards", new AppointmentRQ { Type = AppointmentRQ.Move, MoveType = AppointmentRQ.ByCrystals, To = -3 }, 3 },
        { "a step of the tutorial that is none", new GuideRQ { Step = int.MaxValue }, 3 },
        { "a type that is none", new BattleRQ { Type = 99 }, 3 },
    };

    /// <summary>
    /// Each row runs in a world of its own, so a refused request cannot disturb the next row.
    /// </summary>
    [Theory]
    [MemberData(nameof(Refusals))]
    public void What_the_client_could_not_ask_for_is_refused_and_changes_nothing(string what, Request request, int code)
    {
        var caller = Rich();
        // Else every step round the lake would be refused.
        caller.Ask<KnightAppointmentRP>(new AppointmentRQ { Type = AppointmentRQ.Board });
        // Taken after the board is opened, so that whatever opening it changes is not charged to
        // the refused request.
        var before = Counters(caller.Player);

        var reply = caller.Ask(request);

        // The case's name stands on both sides so that a failure shows which row it was. The empty
        // text at the end demands that no push came before the refusal.
        Assert.Equal((what, false, code, ""), (what, reply.Success, reply.ErrorCode, caller.PushCodes));
        caller.Connect();
        // The comparison uses the player as the world sends her anew, which would also show a
        // change that it had made without telling the client.
        Assert.Equal("", Difference(before, Counters(caller.Enter().Player)));
        // The right error code is not enough: the request must also leave no line in the log that
        // speaks of a failure.
        Assert.DoesNotContain(world.Log, line => line.Contains("failed", StringComparison.Ordinal));
    }

    [Fact]
    public void An_empty_purse_buys_nothing_and_says_why()
    {
        // Gold is the one thing she has here: 1000 covers the 100 for a knight's level and the 500
        // for his awakening. Both must therefore fail for want of a stone.
        var caller = world.Player("小兰", static player => (player.Money, player.Gold, player.WaterStone, player.Power, player.Brand) = (0, 1000, 0, 0, 0), "SKBoy001");
        var knight = caller.Player.Knights![0].Id;
        // Each kind of shortage has its code: 10 for crystals, 12 for a knight's stones, 13 for
        // stamina, 14 for the star key and 15 for brands. The requests share one player, so each
        // must leave her as poor as she was for the next.
        foreach (var (request, code) in new (Request, int)[]
        {
            (new BuyItemRQ { Id = 104, Num = 1 }, 10), (new BuyPowerRQ { Type = BuyPowerRQ.FillUp }, 10), (new SkRQ { Type = SkRQ.ForStarKey }, 14), (new KnightLevelUpRQ { KnightId = knight }, 12),
            (new BattleRQ { Type = BattleRQ.Start, BattleCode = "1" }, 13), (new KnightSkinExchangeRQ { SkinCode = "GG00102" }, 15), (new KnightAwakeUpRQ { KnightId = knight }, 12),
        })
        {
            Assert.Equal(code, caller.Ask(request).ErrorCode);
        }

        // Code 12 stands for either stone, so the text has to say which: here it names the water
        // stone.
        Assert.Equal("水之石不足", caller.Ask(new KnightLevelUpRQ { KnightId = knight }).ErrorMsg);

        // The gold of the awakening was there, the stone was not: neither is gone.
        caller.Connect();
        // The gold is read after entering again, so it is the world's own count and not one the
        // client kept.
        Assert.Equal(1000, caller.Enter().Player.Gold);
    }

    [Fact]
    public void A_talk_ends_with_the_answer_he_likes_better()
    {
        // The provisions matter here as well, since the six steps below are paid for with
        // crystals.
        var caller = Rich();
        caller.Ask<KnightAppointmentRP>(new AppointmentRQ { Type = AppointmentRQ.Board });
        // From the start it is six steps to the first box where he wants to talk.
        var move = caller.Ask<KnightAppointmentMoveRP>(new AppointmentRQ { Type = AppointmentRQ.Move, MoveType = AppointmentRQ.ByCrystals, To = 6 })!;
        // The order of the pushes is checked before the next line relies on it: the talk is taken
        // from the second, 103.
        Assert.Equal(("Fetter", "102 103"), (move.EventCode, caller.PushCodes));
        var talk = SerializerExtension.Deserialize<List<KnightDialogueVO>>(caller.Pushes[1].Body)![0];

        // Each call answers the same talk anew, with nothing but the choice changed.
        DialogueRP Answer(int choice) => caller.Ask<DialogueRP>(new DialogueRQ { KnightCode = "SKBoy001", DialogueId = talk.Id, SelectType = choice })!;

        // ToArray sends the four requests one after another in this order. The lesser answer comes
        // first and twice, which must not close the way to the better one.
        var gains = new[] { DialogueRQ.AnswerB, DialogueRQ.AnswerB, DialogueRQ.AnswerA, DialogueRQ.AnswerA }.Select(choice => Answer(choice).IntimacyExp).ToArray();
        // The lesser answer brings 4 both times and the better one 10. The last request repeats
        // the better answer and gets the same 10 in reply.
        Assert.Equal([4, 4, 10, 10], gains);
    }

    /// <summary>
    /// Enough for every request that should succeed, and with room left where something is filled
    /// up: stamina stands at 40, so a full refill adds 20. SKBoy001 comes first and is the knight
    /// that the rows reach by index. Changing these sums can change the expected texts.
    /// </summary>
    private Caller Rich() => world.Player(
        "小兰",
        static player => (player.Money, player.Gold, player.Brand, player.DawnStone, player.Power) = (10_000, 10_000, 100, 10, 40),
        "SKBoy001", "SKBoy002");

    /// <summary>
    /// The int properties of PlayerChangedRP decide what is counted, so a new one joins the
    /// comparison by itself. Client must have an int property of the same name, or the lookup
    /// fails.
    /// </summary>
    private static Dictionary<string, int> Counters(Client player) => typeof(PlayerChangedRP).GetProperties()
        .Where(member => member.PropertyType == typeof(int))
        .ToDictionary(member => member.Name, member => (int)typeof(Client).GetProperty(member.Name)!.GetValue(player)!);

    /// <summary>
    /// Names without a place of their own in Order share 99 and keep the order of their properties,
    /// because OrderBy is stable. Unchanged counters are left out. Gold from 10000 to 9900 with
    /// PlayerLevel from 1 to 2 reads "Gold-100 PlayerLevel+1", and two equal copies give an empty
    /// text.
    /// </summary>
    private static string Difference(Dictionary<string, int> before, Dictionary<string, int> after) =>
        string.Join(' ', before.Keys.OrderBy(Order).Where(name => after[name] != before[name]).Select(name => $"{name}{after[name] - before[name]:+0;-0}"));

    // Prices first, as one says it.
    private static int Order(string name) => Array.IndexOf(["Money", "Gold", "WaterStone", "Brand", "DawnStone", "BreakCount", "PlayerLevel"], name) is >= 0 and var place ? place : 99;
}
