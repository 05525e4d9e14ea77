/*
 * Puts a test game into a named place of its interface and lists what can be clicked there. Enter
 * builds a well-stocked player, letters and two neighbours, opens the main screen, then runs the
 * way stored under the room's name, or taps an activity when no way has that name. The ways drive
 * the game by taps, by opening sheets directly or through static proxies, with steps between so
 * that the next node exists. Things takes no game and reads the current scene, so Enter has to
 * come first.
 */
using myspace;
using Orvane.Engine;
using Orvane.Game.Tests;

namespace Orvane;

/// <summary>Leads somebody who has a little of everything into each room and window where there is something to tap.</summary>
internal static class EveryRoom
{
    /// <summary>
    /// Its way does nothing, so Enter stays on the main screen.
    /// </summary>
    public const string Home = "home";

    private const string Name = "小兰";
    private const string Neighbour = "邻居";
    private const string Knight = "SKBoy001";

    /// <summary>
    /// Each way starts from the main screen. It may end on a tap that has not settled, because
    /// Enter steps the game afterwards. Keys may hold a comma, since Enter looks up the whole name
    /// before it splits one.
    /// </summary>
    [SameInEveryRun]
    private static readonly Dictionary<string, Action<TestGame>> ways = new()
    {
        [Home] = static _ => { },
        ["letters"] = static game => game.Tap("BTN_Message"),
        ["letters, at their end"] = static game =>
        {
            game.Tap("BTN_Message");
            game.Step(1);
            // Needs the step before it, and at least one letter, because the index throws on an
            // empty list. Enter writes nine.
            var list = Scene.All<MessageItem>()[0].Node.Above<ScrollView>()!;
            list.MoveRelative(new System.Numerics.Vector3(0, 5000, 0));
            list.Fit();
        },
        ["friends"] = static game => game.Tap("BTN_Rank"),
        ["a friend"] = static game => Tap(game, "BTN_Rank", () => Scene.All<WidgetFriendRankUnlimitedItem>().Single(static row => row.Name.Text == Neighbour).BTN_PlayerPop),
        ["who would be a friend"] = static game => Tap(game, "BTN_Rank", static () => Scene.Find("BTN_request")!),
        ["gate"] = static game => game.Tap("GoToGate"),
        ["stall, a knight"] = static game =>
        {
            Tap(game, "GoToGate", static () => Scene.Find("BTN_Swap")!);
            game.Step(1);
            // Tap ends without a step, so the stall gets one of its own before anything in it is
            // tapped.
            game.Tap("item6");
        },
        ["stall"] = static game => Tap(game, "GoToGate", static () => Scene.Find("BTN_Swap")!),
        ["goddess"] = static game => game.Tap("GoToGoddess"),
        ["goddess, another dress"] = static game => Tap(game, "GoToGoddess", static () => Scene.Find("NextBtn")!),
        ["goddess awakens"] = static game => Tap(game, "GoToGoddess", static () => Scene.Find("Awake_BTN")!),
        ["knights"] = static game => game.Tap("GoToKnight"),
        ["knight"] = static game => OpenKnight(game),
        ["knight, another dress"] = static game => Dress(game, 1),
        ["knight, a dress for sale"] = static game => Dress(game, 2),
        ["knight awakens"] = static game =>
        {
            OpenKnight(game);
            // No step is needed here, since OpenKnight ends with one.
            game.Tap("Awake_BTN");
        },
        ["shop, crystals"] = static _ => ShopUI.GoTo(ShopUI.PageName.Pay),
        ["shop, packs"] = static _ => ShopUI.GoTo(ShopUI.PageName.Discount),
        ["shop, goods"] = static _ => ShopUI.GoTo(ShopUI.PageName.Item),
        ["shop, a thing"] = static _ => Sheets.Open<ShopItemPop>(new ShopItemVO(Goods(isProp: false), ShowMoney: false)),
        ["shop, props"] = static _ => Sheets.Open<MultyShopItemPop>(new ShopItemVO(Goods(isProp: true), ShowMoney: false)),
        ["shop, a pack"] = static _ => Sheets.Open<SalePop>(Shop.Rule_discount.Find(static row => row.Cost_type == (int)ShopItem.Cost.Diamond && SaleTimes.IsOnSale(row, GameManager.ServerTime))),
        ["stamina"] = static game => game.Tap("AddEnergy"),
        ["a new name"] = static game =>
        {
            Sheets.Open<ChangeNamePop>();
            game.Step(1);
            Scene.Find<ChangeNamePop>()!.Input_Name.Value = "小竹";
        },
        ["packet"] = static game => game.Tap("BTN_Packet"),
        ["festival"] = static game => game.Tap("BTN_Intergral"),
        ["presents"] = static game => game.Tap("Btn_Gift"),
        ["album"] = static game => game.Tap("BookOfLight"),
        ["tasks"] = static _ => GM.facade.Send(Notices.OpenModule, MVCConst.TASK),
        ["date"] = static game => game.Tap("GoToDate"),
        ["date, six cards"] = static game => Tap(game, "GoToDate", static () => Scene.Find("BTN_GoldFinger")!),
        ["date, a shop"] = static game =>
        {
            game.Tap("GoToDate");
            game.Step(1);
            Sheets.Open<DateShopPop>(new DateShopVO(GM.facade.RetrieveProxy<GiftProxy>(GiftProxy.NAME)!.GetEventByCode("SJ301")!, "Gift3011;Gift3012;Gift3013", static _ => { }));
        },
        ["tower"] = static game => game.Tap("BTN_PKTask"),
        ["tower, a floor"] = static game => Tap(game, "BTN_PKTask", static () => Scene.Find("level1")!),
        ["a question"] = static _ => Questions.AskToPay("?", 20, static () => NetManager.Send(new BuyPowerRQ { Type = BuyPowerRQ.TenPoints })),
        ["map"] = static _ => PageManager.GoTo(Pages.Adventure),
        ["map, stars"] = static game => OnMap(game, "getStarAwardBtn"),
        ["map, a level"] = static game => OnMap(game, "level26"),
        ["map, a story"] = static game => OnMap(game, "level31"),
        ["map, the last words of a story"] = static game =>
        {
            OnMap(game, "level31");
            var lines = StoryProxy.getCurStory("0", 31)!;
            // Cuts the list in place down to its first line, so that the first line is also the
            // last: of five lines, four go. This happens before Enter steps the game. An empty
            // list would throw.
            lines.RemoveRange(1, lines.Count - 1);
        },
        ["battle"] = static game => Fight(game),
        ["battle, pause"] = static game =>
        {
            Fight(game);
            game.Tap("stop");
        },
        ["battle, no moves left"] = static game =>
        {
            Fight(game).Steps.leftStep = 0;
            // The moves are not played out: they are set to zero and the end is called by hand.
            // The method is named in a string, so the compiler won't notice if it is renamed.
            Scene.Find<PkView>()!.Node.CallByName("EndOfBattle", false);
        },
        ["battle, lost"] = static game =>
        {
            Fight(game).Steps.leftStep = 0;
            Scene.Find<PkView>()!.Node.CallByName("EndOfBattle", false);
            game.Step(1);
            // The button belongs to what the end of the battle opens, hence the step before it.
            game.Tap("closeBtn");
        },
    };

    /// <summary>
    /// Activities come from the proxy's ids, so a new one is listed without a way of its own. Enter
    /// relies on the comma and space in the prefix to get the id back.
    /// </summary>
    public static IReadOnlyCollection<string> Names => [.. ways.Keys.Concat(ActivityProxy.ActIds.Select(static activity => "activities, " + activity))];

    /// <summary>
    /// Looked up anew on each use, so it needs a game whose shop proxy is already registered.
    /// </summary>
    private static ShopDataVO Shop => GM.facade.RetrieveProxy<ShopProxy>(ShopProxy.NAME)!.Shop;

    /// <summary>A new game with her in that room, everything in it at rest.</summary>
    public static TestGame Enter(string room)
    {
        var game = new TestGame(Name, player: Prepare, knights: ["GG00102", Knight, Knight + "02", "SKBoy002", "SKBoy005"]);
        // Letters 0, 3 and 6 carry gold, the other six do not.
        for (var i = 0; i < 9; i++) game.World.Write(Name, $"信{i}", "走得很准。\n一点也不慢。", i % 3 == 0 ? "gold:10" : "");
        game.World.AddPlayer(Neighbour);
        game.World.AddPlayer(Neighbour + "二");
        foreach (var other in new[] { Neighbour, Neighbour + "二" }) game.World.Play(other, new FriendRQ { Type = FriendRQ.Ask, PlayerId = game.Player.PlayerId });
        // Only the first neighbour is accepted. This counts on ids being handed out in sequence,
        // so that whoever is added right after the player has the player's id plus one. The second
        // request stays open for the room that shows who would be a friend.
        game.World.Play(Name, new FriendRQ { Type = FriendRQ.Answer, PlayerId = game.World.Read(game.Player.PlayerId).PlayerId + 1, Agree = true });
        game.EnterMain();
        foreach (var mail in game.Ask<List<MessageRP>>(new MessageRQ { Type = MessageRQ.All })!.Where(static mail => mail.RewardFlag != 0))
            game.Ask<string>(new MessageRQ { Type = MessageRQ.MarkRead, Id = mail.MessageId });

        if (ways.TryGetValue(room, out var enter))
        {
            enter(game);
        }
        else
        {
            game.Tap("BTN_Activity");
            game.Step(1);
            // "activities, X" gives "X", the name of the node to click. A misspelt room without a
            // comma and space throws here instead of passing for another room.
            Input.Click(Scene.Find(room.Split(", ")[1])!);
        }

        game.Step(3);
        return game;
    }

    /// <summary>All that can be tapped there, by its path.</summary>
    public static List<Node> Things() =>
        [.. Scene.All<Collider>().Select(static area => area.Node).Distinct().Where(static node => node.Get<IClickable>() is not null && Input.Over(Hand.MiddleOf(node)) == node)];

    /// <summary>
    /// Handed to TestGame to fill the player. MaxBattleLevel 30 lies between the two levels tapped
    /// on the map, 26 and 31, so change them together.
    /// </summary>
    private static void Prepare(Client player)
    {
        (player.Power, player.Money, player.Gold, player.Brand, player.DawnStone, player.FriendCoin, player.StarKey, player.MagicDice) = (50, 90_000, 900_000, 900, 900, 9000, 90, 90);
        (player.FireStone, player.SoilStone, player.WindStone, player.WaterStone) = (900, 900, 900, 900);
        (player.ItemReset, player.ItemHammer, player.ItemWand, player.MaxBattleLevel, player.PlayerLevel) = (9, 9, 9, 30, 20);
        player.Gifts = [new GiftProperty { Code = "Gift3011", Num = 9 }, new GiftProperty { Code = "Gift3021", Num = 9 }];
        var today = $"{Clock.Now:yyyy-MM-dd HH:mm:ss}";
        player.Tasks = [new() { Id = 1, TaskCode = "Task001", TaskCon = ":0", Finished = 1, CreateTime = today }, new() { Id = 2, TaskCode = "Task003", TaskCon = ":0", Finished = 1, CreateTime = today }];
        // The free wish of the day has been made.
        player.LastSkFreeTime = today;
        // Reaches only knights that are already in the list when this runs.
        foreach (var knight in player.Knights!) (knight.KnightLevel, knight.IntimacyExp) = (5, 100);
    }

    /// <summary>
    /// The second node is passed as a function because it may not exist until the first tap has had
    /// two steps to take effect. The second tap is left unsettled, so a caller that goes on must
    /// step first.
    /// </summary>
    private static void Tap(TestGame game, string first, Func<Node> second)
    {
        game.Tap(first);
        game.Step(2);
        game.Tap(second());
    }

    private static void OnMap(TestGame game, string name)
    {
        PageManager.GoTo(Pages.Adventure);
        game.Step(3);
        game.Tap(name);
    }

    private static void OpenKnight(TestGame game)
    {
        game.Tap("GoToKnight");
        game.Step(1);
        // Opened by code and not by a tap on the list, so the order of the knights there does not
        // matter.
        KnightOverviewUI_V2.OpenKnight(KnightTables.Knights.GetKnightByCode(Knight)!);
        game.Step(1);
    }

    /// <summary>
    /// Counts taps on the next button from the dress shown first: 1 gives the second, 2 the third.
    /// </summary>
    private static void Dress(TestGame game, int steps)
    {
        OpenKnight(game);
        for (var step = 0; step < steps; step++)
        {
            game.Tap("NextBtn");
            game.Step(1);
        }
    }

    /// <summary>
    /// The first row priced in diamonds that is not the month card. A code starting with "item"
    /// counts as a prop, and the comparison with isProp turns the test round for other goods.
    /// Without a match the result is null despite the return type.
    /// </summary>
    private static RuleConf_items Goods(bool isProp) =>
        Shop.Rule_item.Find(row => row.Cost_type == (int)ShopItem.Cost.Diamond && row.Code != MonthCard.Code && row.Code!.StartsWith("item", StringComparison.Ordinal) == isProp)!;

    private static Battle Fight(TestGame game)
    {
        // Set before the request, which takes no argument and so cannot be told the level.
        PkProxy.curLevel = 3;
        PkProxy.RqsStartPk();
        game.RunUntil(static () => Scene.Find<PkTarget>() is { IsOpen: true });
        Scene.Find<PkTarget>()!.closePane();
        // The goals are closed first, then the game runs until the board takes clicks, so callers
        // get a battle that can be played at once. PkView must already exist here, or the
        // condition itself throws.
        game.RunUntil(static () => Scene.Find<PkView>()!.battle!.Board.canClickHandler);
        return Scene.Find<PkView>()!.battle!;
    }
}
