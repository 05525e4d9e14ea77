using myspace;
using Orvane.Engine;

namespace Orvane.Game.Tests.Whole;

/// <summary>Something changes in the world while a room is open. The screen then shows it, without being opened anew.</summary>
public sealed class OpenRoomsTests
{
    private const string Name = "小兰";
    private const string Neighbour = "邻居";

    // The client is told full seconds only, so the day turns a little later there than in the world.
    private static readonly DateTime lateEvening = new(2026, 5, 4, 23, 59, 0, 500);

    /// <param name="Enter">Leads into the room.</param>
    /// <param name="Change">What happens meanwhile.</param>
    /// <param name="Shows">Whether the player can see it there: not before, but soon after.</param>
    private sealed record Room(Action<TestGame> Enter, Action<TestGame> Change, Func<TestGame, bool> Shows)
    {
        public Action<Client>? Player { get; init; }

        public DateTime? Date { get; init; }
    }

    private static readonly Dictionary<string, Room> rooms = new()
    {
        ["album: the answer to a wish was lost"] = new(
            static game => Tap(game, "BookOfLight", "GoToFirst"),
            static game =>
            {
                while (game.World.Read(game.Player.PlayerId).Knights!.Count < 2) game.World.Play(Name, new SkRQ { Type = SkRQ.ForCrystals });
                Reconnect(game);
            },
            static _ => Scene.All<BOL_KnightItem>().Count(static card => card.Met.Active) == 2)
        { Player = static player => player.Money = 100_000 },

        ["album: somebody was met since the last look"] = new(
            static game => Tap(game, "BookOfLight", "GoToFirst", "closeBtn"),
            static game =>
            {
                while (game.Player.Knights!.Count < 2) game.Ask<SkRP>(new SkRQ { Type = SkRQ.ForCrystals });
                Tap(game, "BookOfLight", "GoToFirst");
            },
            static _ => Scene.All<BOL_KnightItem>().Count(static card => card.Met.Active) == 2)
        { Player = static player => player.Money = 100_000 },

        ["tasks: something was done"] = new(
            OpenTasks,
            static game =>
            {
                game.World.Play(Name, new AppointmentRQ { Type = AppointmentRQ.Board });
                game.World.Play(Name, new AppointmentRQ { Type = AppointmentRQ.Move, MoveType = AppointmentRQ.ByRoll });
            },
            static _ => Scene.All<TaskItem>().Exists(static row => row.Node.Child<Label>("numLabel")!.Text.StartsWith("1/", StringComparison.Ordinal)))
        { Player = static player => player.Tasks = [new() { Id = 1, TaskCode = "Task002", TaskCon = ":0", CreateTime = $"{new RunOptions().Date:yyyy-MM-dd HH:mm:ss}" }] },

        ["tasks: the line breaks after midnight"] = new(
            OpenTasks,
            static game =>
            {
                game.Step(90);
                Reconnect(game);
            },
            static game => game.Player.Tasks!.TrueForAll(static task => task.CreateTime!.StartsWith("2026-05-05", StringComparison.Ordinal))
                && game.Player.Tasks!.Select(static task => task.Id).SequenceEqual(Scene.All<TaskItem>().Where(static row => row.info is not null).Select(static row => row.info!.Id)))
        { Date = lateEvening },

        ["album: the answer to a new name was lost"] = new(
            static game =>
            {
                Sheets.Open<ChangeNamePop>();
                game.Step(1);
                Scene.Find<ChangeNamePop>()!.Input_Name.Value = "小竹";
                Scene.Find<ChangeNamePop>()!.CheckValidation();
            },
            static game => Reconnect(game, () => game.World.Play(Name, new ChangeNameRQ { Name = "小竹" })),
            static _ => !Scene.Find<ChangeNamePop>()!.BTN_confirm.IsEnabled),

        ["map: the answer to a claim was lost"] = new(
            OpenStarRewards,
            static game => Reconnect(game, () => game.World.Play(Name, new LevelCateRewardRQ { Type = LevelCateRewardRQ.Claim, CateId = 1, Star = 12 })),
            static _ => HasClaimedStars())
        { Player = static player => player.MaxBattleLevel = 4 },

        ["map: stars were rewarded elsewhere"] = new(
            OpenStarRewards,
            static game =>
            {
                game.World.Play(Name, new LevelCateRewardRQ { Type = LevelCateRewardRQ.Claim, CateId = 1, Star = 12 });
                game.Tap("awardBtn");
            },
            static _ => HasClaimedStars())
        { Player = static player => player.MaxBattleLevel = 4 },

        ["map: the line breaks before the best of a level are told"] = new(
            static game =>
            {
                PageManager.GoTo(Pages.Adventure);
                game.Step(3);
                game.World.Delay(5);
                Tap(game, "level1");
                game.RunUntil(static () => Scene.Find<EnterPkPane>() is { IsOpen: true });
            },
            static game =>
            {
                game.World.Delay(0);
                NetCore.NetCoreClient.Close();
            },
            static _ => Scene.Find<EnterPkPane>()!.Node.AllBelow<RankItem>().Count > 0)
        { Player = static player => player.MaxBattleLevel = 4 },

        ["activities: the first payment brings no crystals"] = new(
            static game => OpenActivity(game, "first_pay"),
            static game => Pay(game, new Purchase(6, "TH_TH0009", "风筝线轴", [])),
            static _ => IsWaiting("first_pay") && Scene.Find<FirstPayPane>()!.Node.Child<Label>("getAwardBtn/Label")!.Text == "领取"),

        ["activities: the answer to a claim was lost"] = new(
            static game => OpenActivity(game, "continue_login"),
            static game =>
            {
                game.World.Play(Name, new ActivityRQ { Type = ActivityRQ.LoginDay });
                Reconnect(game);
            },
            static _ => !IsWaiting("continue_login") && Scene.All<SevenDayScrollItem>().Exists(static row => row.Node.Child<Sprite>("getAwardBtn")!.sprite == "已领取")),

        ["activities: a gift was taken elsewhere"] = new(
            static game => OpenActivity(game, "new_version"),
            static game =>
            {
                Assert.True(IsWaiting("new_version"));
                game.World.Play(Name, new ActivityRQ { Type = ActivityRQ.UpdateReward });
                game.Tap("getAwardBtn");
            },
            static game => game.LastBubble == "已经领取过了" && !Scene.Find("new_version")!.Get<ListBtn>()!.redPot),

        ["packet: it was opened elsewhere"] = new(
            static game => Tap(game, "BTN_Packet"),
            static game =>
            {
                game.World.Play(Name, new ActivityRQ { Type = ActivityRQ.OpenRedPacket });
                game.Tap("dian");
            },
            static _ => Scene.Find("flushTimeLabel")!.Get<Label>()!.Text.StartsWith("03:59", StringComparison.Ordinal)),

        ["activities: midnight"] = new(
            static game =>
            {
                game.World.Play(Name, new ActivityRQ { Type = ActivityRQ.SignIn, Args = "3" });
                OpenActivity(game, "month_signin");
            },
            static game => game.Step(60),
            static _ => IsWaiting("month_signin") && Scene.All<SignItem>()[4].state == SignItem.State.Today)
        { Date = lateEvening },

        ["activities: the month turns"] = new(
            static game => OpenActivity(game, "month_signin"),
            static game => game.Step(60),
            static _ => Scene.All<SignItem>()[0] is { state: SignItem.State.Today } first && Panel.Of(first.Node)!.Shows(first.Node.ToWorld(System.Numerics.Vector2.Zero)))
        { Date = lateEvening.AddDays(27) },

        ["activities: nobody answered at first"] = new(
            static game =>
            {
                game.World.Refuse<ActivityRQ>("等一下");
                ActivityProxy.checkHasActivityAward();
                Tap(game, "BTN_Activity");
            },
            static game =>
            {
                game.World.Refuse<ActivityRQ>(null);
                Hand.Press(Key.Escape);
                game.Step(1);
                Tap(game, "BTN_Activity");
            },
            static _ => Scene.Find<FirstPayPane>() is not null && IsWaiting("month_signin")),

        ["shop: midnight"] = new(
            static game =>
            {
                Pay(game, new Purchase(1, "TH_TH0007", "灯油一壶", []));
                ShopUI.GoTo(ShopUI.PageName.Discount);
                game.Step(2);
            },
            static game => game.Step(60),
            static _ => Scene.All<ShopItem>()[0].Node.Child<Label>("TX_Limit")!.Text.EndsWith("(0/1)", StringComparison.Ordinal))
        { Date = lateEvening },

        ["shop: a payment is delivered late"] = new(
            static game =>
            {
                ShopUI.GoTo(ShopUI.PageName.Discount);
                game.Step(1);
            },
            static game =>
            {
                var world = ServerSettings.Current;
                ServerSettings.Current = world with { Account = "http://127.0.0.1:9" };
                Pay(game, new Purchase(1, "TH_TH0007", "灯油一壶", []));
                ServerSettings.Current = world;
                game.Step(30);
            },
            static _ => Scene.All<ShopItem>()[0].Node.Child<Label>("TX_Limit")!.Text.EndsWith("(1/1)", StringComparison.Ordinal)),

        ["letters: one comes"] = new(
            static game => Tap(game, "BTN_Message"),
            static game => game.World.Write(Name, "钟", "走得很准。"),
            static _ => Scene.All<MessageItem>().Exists(static row => row.TX_Title.Text == "钟")),

        ["letters: one comes while the line is broken"] = new(
            static game => Tap(game, "BTN_Message"),
            static game => Reconnect(game, () => game.World.Write(Name, "钟", "走得很准。")),
            static _ => Scene.All<MessageItem>().Exists(static row => row.TX_Title.Text == "钟")),

        ["home: a letter comes while the line is broken"] = new(
            static game =>
            {
                Tap(game, "BTN_Message");
                Hand.Press(Key.Escape);
                game.Step(1);
            },
            static game => Reconnect(game, () => game.World.Write(Name, "钟", "走得很准。")),
            static _ => HasDot("BTN_Message")),

        ["home: a gift comes while the line is broken"] = new(
            OpenFriends,
            static game => Reconnect(game, () => game.World.Play(Neighbour, new FriendRQ { Type = FriendRQ.SendGift, PlayerId = game.Player.PlayerId })),
            static _ => HasDot("BTN_Rank")),

        ["home: midnight brings other tasks"] = new(
            static _ => { },
            static game => game.Step(60),
            static game => game.Player.Tasks!.TrueForAll(static task => task.CreateTime!.StartsWith("2026-05-05", StringComparison.Ordinal)))
        { Date = lateEvening },

        ["home: she can walk far again when the line is back"] = new(
            static game =>
            {
                Tap(game, "GoToDate");
                game.World.Play(Name, new AppointmentRQ { Type = AppointmentRQ.Move, MoveType = AppointmentRQ.ByRoll });
                game.Step(1);
                Hand.Press(Key.Escape);
                game.Step(2);
            },
            static game => Reconnect(game, () => game.World.Play(Name, new AppointmentRQ { Type = AppointmentRQ.Refill })),
            static _ => Scene.Find("GoToDate")!.Child("Interactive/Tip")!.Active)
        { Player = static player => player.Money = 1000 },

        ["date: he has rested while the line was broken"] = new(
            static game =>
            {
                Tap(game, "GoToDate");
                game.World.Play(Name, new AppointmentRQ { Type = AppointmentRQ.Move, MoveType = AppointmentRQ.ByRoll });
                game.Step(1);
            },
            static game => Reconnect(game, () => game.World.Play(Name, new AppointmentRQ { Type = AppointmentRQ.Refill })),
            static _ => Scene.Find("TX_Energy")!.Get<Label>()!.Text == "10" && DotNotificationManager.Instance!.IsNodeExist([DotNotificationManager.Date, DotNotificationManager.DateEnergy]))
        { Player = static player => player.Money = 1000 },

        ["date: another lake comes while she counts his steps"] = new(
            static game => Tap(game, "GoToDate", "BTN_GoldFinger", "1"),
            static game => Reconnect(game, static () => Clock.SetNow(Clock.Now.AddDays(1))),
            static game => game.Player.Money == 1000 && Scene.Find<ConfirmPop>() is null && Scene.Find<GoldFingerPop>() is null && Sheets.Front is DatePage)
        { Player = static player => (player.Money, player.MagicDice) = (1000, 0) },

        ["friends: somebody asks"] = new(
            static game => Tap(game, "BTN_Rank", "BTN_request"),
            static game => game.World.Play(AddNeighbour(game), new FriendRQ { Type = FriendRQ.Ask, PlayerId = game.Player.PlayerId }),
            static _ => Scene.All<FriendRequestItem>().Exists(static row => row.PlayerName.Text == Neighbour)),

        ["friends: a gift comes"] = new(
            OpenFriends,
            static game => game.World.Play(Neighbour, new FriendRQ { Type = FriendRQ.SendGift, PlayerId = game.Player.PlayerId }),
            static _ => GiftButton.Picture == GM.asset.getTexture("Receive", "rank")),

        ["friends: one goes, and his gift with him"] = new(
            static game =>
            {
                OpenFriends(game);
                game.World.Play(Neighbour, new FriendRQ { Type = FriendRQ.SendGift, PlayerId = game.Player.PlayerId });
                Sheets.Open<PlayerPop>(new PlayerPopVO(RankUI.Proxy.cachedFriendRPs[0].PlayerId, Neighbour, null, 0, 1));
                game.Step(1);
            },
            static game => game.World.Play(Neighbour, new FriendRQ { Type = FriendRQ.Remove, PlayerId = game.Player.PlayerId }),
            static _ => Scene.Find("BTN_AddFriend") is not null && !HasDot("BTN_Rank")),

        ["friends: midnight"] = new(
            static game =>
            {
                OpenFriends(game);
                Input.Click(GiftButton.Node);
                game.Step(1);
            },
            static game => game.Step(60),
            static _ => GiftButton.Picture == GM.asset.getTexture("Send", "rank"))
        { Date = lateEvening },

        ["knights: the answer to a step up was lost"] = new(
            static game =>
            {
                Tap(game, "GoToKnight");
                KnightOverviewUI_V2.OpenKnight(KnightTables.Knights.GetKnightByCode("SKBoy001")!);
                game.Step(1);
            },
            static game => Reconnect(game, () => game.World.Play(Name, new KnightLevelUpRQ { KnightId = game.Player.Knights![0].Id })),
            static _ => Scene.Find("LV_TX")!.Get<Label>()!.Text == "2")
        { Player = static player => (player.Gold, player.WaterStone) = (1000, 10) },

        ["knights: the answer to a purchase was lost"] = new(
            static game =>
            {
                Tap(game, "GoToKnight");
                KnightOverviewUI_V2.OpenKnight(KnightTables.Knights.GetKnightByCode("SKBoy001")!);
                game.Step(1);
                Tap(game, "NextBtn", "UnLockSkin_BTN");
            },
            static game => Reconnect(game, () => game.World.Play(Name, new KnightSkinExchangeRQ { SkinCode = "SKBoy00102" })),
            static _ => Scene.Find<KnightSwapPop>() is null && Scene.Find("UseSkin_BTN") is not null)
        { Player = static player => player.Brand = 100 },

        ["gate: the answer to a wish was lost"] = new(
            static game => Tap(game, "GoToGate"),
            static game => Reconnect(game, () => game.World.Play(Name, new SkRQ { Type = SkRQ.ForStarKey })),
            static _ => Scene.Find("keys")!.Child<Label>("count")!.Text == "1")
        { Player = static player => player.StarKey = 2 },

        ["gate: midnight brings other goods"] = new(
            static game => Tap(game, "GoToGate", "BTN_Swap"),
            static game => game.Step(60),
            static game => GameManager.ServerTime.Day == 5
                && game.World.Read(game.Player.PlayerId).ExchangeItems!.SequenceEqual(Scene.All<SwapItem>().Where(static item => item.rule is not null).Select(static item => item.rule!.Id)))
        { Date = lateEvening },
    };

    public static TheoryData<string> Rooms => [.. rooms.Keys];

    [Theory]
    [MemberData(nameof(Rooms))]
    public void An_open_room_shows_what_the_world_has(string name)
    {
        var room = rooms[name];
        using var game = new TestGame(Name, room.Date, player: room.Player, knights: "SKBoy001").EnterMain();
        room.Enter(game);
        Assert.False(room.Shows(game));
        room.Change(game);
        game.RunUntil(() => room.Shows(game));
    }

    private static void Tap(TestGame game, params ReadOnlySpan<string> buttons)
    {
        foreach (var button in buttons)
        {
            game.Tap(button);
            game.Step(1);
        }
    }

    private static void OpenTasks(TestGame game)
    {
        GM.facade.Send(Notices.OpenModule, MVCConst.TASK);
        game.RunUntil(static () => Scene.Find<TaskView>() is { IsOpen: true });
        game.Step(0.5f);
    }

    private static void OpenStarRewards(TestGame game)
    {
        PageManager.GoTo(Pages.Adventure);
        game.Step(3);
        Tap(game, "getStarAwardBtn");
    }

    private static bool HasClaimedStars() => Scene.All<StarAwardItem>()[0].Node.Child<Sprite>("awardBtn")!.sprite == "已领取" && !Scene.Find<StarAwardIcon>()!.Node.Child("redPot")!.Active;

    private static void OpenActivity(TestGame game, string activity)
    {
        Tap(game, "BTN_Activity");
        Input.Click(Scene.Find(activity)!);
        game.Step(0.5f);
    }

    /// <summary>Both the sign on the board and the button on the home page say so.</summary>
    private static bool IsWaiting(string activity) => Scene.Find(activity)!.Get<ListBtn>()!.redPot && Scene.Find<MainUI>()!.BTN_Activity.Node.Child("Tip")!.Active;

    private static bool HasDot(string button) => Scene.Find(button)!.Child("Tip")!.Active;

    private static void Pay(TestGame game, Purchase purchase)
    {
        Payments.Pay(purchase);
        game.RunUntil(static () => Scene.Find<ConfirmPop>() is { interactive: true });
        Scene.Find<ConfirmPop>()!.BTN_confirm.onClick.Call();
        game.RunUntil(static () => !Payments.IsBusy);
    }

    private static PictureWidget GiftButton => Scene.All<WidgetFriendRankUnlimitedItem>().Single(static row => row.Name.Text == Neighbour).BTN_Gift;

    private static string AddNeighbour(TestGame game)
    {
        game.World.AddPlayer(Neighbour);
        return Neighbour;
    }

    private static void OpenFriends(TestGame game)
    {
        game.World.Play(AddNeighbour(game), new FriendRQ { Type = FriendRQ.Ask, PlayerId = game.Player.PlayerId });
        Tap(game, "BTN_Rank", "BTN_request");
        // Others may have knocked before.
        while (Scene.All<FriendRequestItem>() is [var row, ..])
        {
            Input.Click((row.PlayerName.Text == Neighbour ? row.BTN_Agree : row.BTN_Ignore).Node);
            game.Step(1);
        }

        Hand.Press(Key.Escape);
        game.Step(1);
    }

    /// <summary>The line breaks, and she is signed on again where she is.</summary>
    /// <param name="meanwhile">What the world can't tell her.</param>
    private static void Reconnect(TestGame game, Action? meanwhile = null)
    {
        NetCore.NetCoreClient.End();
        Session.Current.Lost();
        meanwhile?.Invoke();
        game.RunUntil(static () => Session.Current.State == SessionState.Playing);
    }
}
