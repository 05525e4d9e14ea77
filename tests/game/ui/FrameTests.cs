using System.Numerics;
using myspace;
using Orvane.Engine;
using Orvane.Game.Tests.Whole;

namespace Orvane.Game.Tests.Ui;

/// <summary>The frame of the main scene, played like an impatient player would.</summary>
public sealed class FrameTests
{
    private static readonly string[] names = [Pages.Main, Pages.KnightOverview, Pages.Goddess, Pages.Gate, Pages.Shop, Pages.Date, Pages.Adventure];

    [Fact]
    public void No_order_of_doings_leaves_the_player_stuck()
    {
        using var game = new TestGame().EnterMain();
        var random = new Random(11);
        var pops = new List<PoshVO>();
        for (var step = 0; step < 10_000; step++)
        {
            switch (random.Next(9))
            {
                case 0: PageManager.GoTo(names[random.Next(names.Length)]); break;
                case 1: Open(pops, random); break;
                case 2 when pops.Count > 0: GM.facade.Send(Notices.Push, pops[random.Next(pops.Count)]); break;
                case 3: Hand.Press(Key.Escape); break;
                case 4: GM.facade.Send(random.Next(2) == 0 ? Notices.OpenBars : Notices.CloseBars); break;
                case 5 when PageManager.Instance is { } frame: (frame.reading ? (Action)frame.CloseBOL : frame.OpenBOL)(); break;
                case 6: LoadingManager.Show("never", static _ => { }, new NoticeRQ(), patience: random.Next(1, 4)); break;
                case 7: TapAnything(random); break;
                default: game.Step(random.Next(1, 5) * Runtime.FrameLength); break;
            }

            if (step % 500 == 499) ExpectFreedom(game, pops, step);
        }
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    [InlineData(4)]
    [InlineData(5)]
    [InlineData(6)]
    [InlineData(7)]
    [InlineData(8)]
    public void Taps_and_the_back_key_alone_always_leave_a_way_home(int seed)
    {
        const int Deeds = 1250;
        const int Look = 125;
        using var game = new TestGame(seed: seed, player: static player => (player.Power, player.Money, player.MaxBattleLevel) = (1000, 5000, 30), knights: ["SKBoy001", "SKBoy002"]).EnterMain();
        var random = new Random(seed);
        for (var deed = 1; deed <= Deeds; deed++)
        {
            if (random.Next(6) == 0) PressBack(game, deed);
            else TapAnywhere(random);
            game.Step(random.Next(1, 6) * Runtime.FrameLength);
            if (deed % Look == 0) ExpectWayHome(game, deed);
        }
    }

    // The share that every change can afford; the bench's "taps" plays the rest.
    [Theory]
    [InlineData(3)]
    [InlineData(4)]
    [InlineData(5)]
    public void A_restless_player_on_a_bad_line_always_finds_home(int seed)
    {
        using var player = new RestlessPlayer(seed);
        player.Play(200);
    }

    [Theory]
    [InlineData(Pages.Main)]
    [InlineData(Pages.KnightOverview)]
    [InlineData(Pages.Shop)]
    public void Of_two_windows_over_a_page_the_back_key_closes_the_upper_one(string page)
    {
        using var game = new TestGame().EnterMain();
        PageManager.GoTo(page);
        game.Step(1);
        var below = Sheets.Front;
        Sheets.Open<myspace.PowerSupplyPane>();
        Questions.Tell("?", "?");
        game.Step(1);
        foreach (var left in new[] { typeof(myspace.PowerSupplyPane), below!.GetType() })
        {
            Hand.Press(Key.Escape);
            game.Step(1);
            Assert.IsType(left, Sheets.Front);
        }
    }

    [Fact]
    public void One_press_of_the_back_key_acts_once()
    {
        using var game = new TestGame().EnterMain();
        Hand.Press(Key.Escape);
        game.RunUntil(static () => Scene.Find<ConfirmPop>() is { } pop && pop.GetInteractive());
        Hand.Press(Key.Escape);
        game.Step(1);
        Assert.False(Scene.Find<ConfirmPop>() is { Node.ActiveInTree: true });
        Assert.True(Scene.Find<MainUI>()!.Interactive);
        Assert.False(game.Run.IsQuitting);
    }

    [Fact]
    public void A_tap_beside_a_question_is_a_no_and_what_can_only_be_read_stays()
    {
        using var game = new TestGame().EnterMain();
        var refused = 0;
        Questions.Ask("?", "?", static () => { }, () => refused++);
        TapBeside();
        Assert.Equal(1, refused);
        Assert.IsType<MainUI>(Sheets.Front);

        Sheets.Open<AlertPane>(new AlertVO { cancelCallBack = () => refused++ });
        TapBeside();
        Assert.Equal(2, refused);
        Assert.IsType<MainUI>(Sheets.Front);

        ShopUI.ShowMultyItemPop(4);
        TapBeside();
        Assert.IsType<MainUI>(Sheets.Front);

        Sheets.Open<GoddessAwakeConfirmPop>(new RiseOffer(static () => new RiseVO(0, 100, 140, null) { CanPay = true }, static () => throw new InvalidOperationException()));
        TapBeside();
        Assert.IsType<MainUI>(Sheets.Front);

        Sheets.Open<GiftPop>(new GiftPopVO(() => refused++, null, null));
        TapBeside();
        Assert.Equal(3, refused);
        Assert.IsType<MainUI>(Sheets.Front);

        Questions.Tell("?", "?");
        TapBeside();
        Assert.IsType<ConfirmPop>(Sheets.Front);

        void TapBeside()
        {
            game.Step(1);
            Hand.Down(new Vector2(Screen.Width / 2f, Screen.Height - 20));
            game.Step();
            Hand.Up();
            game.Step(1);
        }
    }

    /// <summary>The second press is not for the page that comes to light.</summary>
    [Theory]
    [InlineData(MVCConst.ACTIVITY)]
    [InlineData(MVCConst.TASK)]
    [InlineData(nameof(MessagePop))]
    [InlineData(Pages.Shop)]
    public void The_back_key_pressed_twice_leaves_one_room(string room)
    {
        using var game = new TestGame().EnterMain();
        if (room == Pages.Shop) PageManager.GoTo(room);
        else if (room == nameof(MessagePop)) Sheets.Open<MessagePop>();
        else GM.facade.Send(Notices.OpenModule, room);
        game.RunUntil(static () => Sheets.Front is not MainUI);
        game.Step(1.5f);
        for (var press = 0; press < 2; press++)
        {
            Hand.Press(Key.Escape);
            game.Step(0.15f);
        }

        game.Step(1);
        Assert.IsType<MainUI>(Sheets.Front);
    }

    [Theory]
    [InlineData(101, 101, 102)]
    [InlineData(102, 101, 102)]
    [InlineData(300, 299, 300)]
    [InlineData(298, 297, 298)]
    public void A_blocker_lies_right_under_its_window(int asked, int blocker, int window)
    {
        using var game = new TestGame().EnterMain();
        GM.facade.Send(Notices.Pop, Question(asked, []));
        game.Step(0.5f);
        Assert.Equal(blocker, Scene.Find<BlackBlocker>()!.Get<Panel>()!.Depth);
        Assert.Equal(window, Scene.Find<ConfirmPop>()!.Get<Panel>()!.Depth);
    }

    // Nobody leaves the game by accident here.
    private static void TapAnywhere(Random random)
    {
        var pixel = new Vector2(random.Next(Screen.Width), random.Next(Screen.Height));
        if (Scene.Find<ConfirmPop>() is { IsOpen: true, TX_title.Text: "退出" } && Input.Over(pixel)?.Name == "BTN_confirm") return;
        if (Input.Over(pixel)?.Name == "BTN_Quit") return;

        Tap(pixel);
    }

    private static void Tap(Vector2 pixel)
    {
        Hand.Down(pixel);
        Hand.Up();
    }

    private static void PressBack(TestGame game, int deed)
    {
        var (front, open) = (Sheets.Front, Scene.All<BasePopWindow>().Where(static window => window.IsOpen).ToList());
        Hand.Press(Key.Escape);
        game.Step();
        foreach (var window in open)
            Assert.True(window == front || window.IsOpen, $"Deed {deed}: the back key closed {window}, and {front} lay in front of it.");
    }

    /// <summary>Whoever only goes back, gives up and reads on comes home.</summary>
    private static void ExpectWayHome(TestGame game, int deed)
    {
        var way = new List<string>();
        for (var tries = 0; tries < 60; tries++)
        {
            game.Step(1);
            var front = Sheets.Front;
            way.Add(front?.GetType().Name ?? "-");
            switch (front)
            {
                case MainUI: return;
                case myspace.StoryView story: game.Read(story); break;
                default:
                    if (WayBack.Next() is { } point) Tap(point);
                    else Hand.Press(Key.Escape);
                    break;
            }
        }

        Assert.Fail($"After deed {deed} there is no way home: {string.Join(' ', way)}");
    }

    private static PoshVO Question(int depth, List<PoshVO> pops)
    {
        var request = new PoshVO(depth, PopBlockerType.BlackBlocker, "ConfirmPop");
        request.Extra = new ConfirmVO
        {
            Title = "?",
            Content = "?",
            PopStyle = ConfirmVO.PopStyle_Type.Single,
            ConfirmAction = () =>
            {
                GM.facade.Send(Notices.Push, request);
                pops.Remove(request);
            },
        };
        return request;
    }

    private static void Open(List<PoshVO> pops, Random random)
    {
        var request = Question(101 + random.Next(8), pops);
        if (pops.Exists(one => (one.Depth + 1) / 2 == (request.Depth + 1) / 2)) return;

        pops.Add(request);
        GM.facade.Send(Notices.Pop, request);
    }

    private static void TapAnything(Random random)
    {
        var buttons = Scene.Find("UI")!.AllBelow<Button>();
        Hand.Down(buttons[random.Next(buttons.Count)].Node);
        Hand.Up();
    }

    /// <summary>With all pop-ups answered, the home button leads home, and a tap there does something.</summary>
    private static void ExpectFreedom(TestGame game, List<PoshVO> pops, int step)
    {
        game.Step(1);
        for (var tries = 0; tries < 40 && Scene.Find<ConfirmPop>() is { Node.ActiveInTree: true } pop; tries++)
        {
            (pop.BTN_cancle.Node.Active ? pop.BTN_cancle : pop.BTN_confirm).Click();
            pops.Clear();
            game.Step(0.5f);
        }

        game.Step(5);
        Assert.False(LoadingManager.Instance!.IsWaiting, $"A wait goes on after step {step}.");
        foreach (var name in new[] { "BlackBlocker(Clone)", "TransparentBlocker(Clone)", "ReconnectPop(Clone)" })
            Assert.True(Scene.Find(name) is not { ActiveInTree: true }, $"After step {step}, {name} is left.");

        PageManager.Instance!.TryCloseBook();
        GM.facade.Send(Notices.OpenBars);
        game.Step(1);
        game.Tap("GoToKnight");
        game.Tap("GoToMain");
        game.Step(1);
        Assert.True(Scene.Find<MainUI>()!.Interactive, $"After step {step} the home page is dead.");
    }
}
