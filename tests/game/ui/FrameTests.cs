using Orvane.Engine;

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
