using Orvane.Engine;

namespace Orvane.Game.Tests.Ui;

public sealed class TipTests
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Notices_cover_neither_each_other_nor_the_question_they_belong_to(bool isOpening)
    {
        using var game = new TestGame().EnterMain();
        Questions.Ask("月门", "花150颗光耀水晶补满体力？", static () => { });
        if (!isOpening) game.RunUntil(static () => Scene.Find<ConfirmPop>() is { interactive: true });
        for (var i = 0; i < 4; i++)
        {
            GM.facade.Send(Notices.ShowBubble, $"光耀水晶不足{i}");
            game.Step(0.2f);
        }

        var question = Scene.Find<ConfirmPop>()!.Node.AllBelow<Label>().FindAll(static label => label.Text.Length > 0).ConvertAll(Span);
        for (var time = 0f; time < 1.2f; time += 0.2f, game.Step(0.2f))
        {
            var notices = Scene.All<Bubble>().Select(static bubble => Span(bubble.Node.Below<Label>()!)).OrderBy(static span => span.From).ToList();
            Assert.Equal(4, notices.Count);
            Assert.All(notices.Zip(notices.Skip(1)), static pair => Assert.True(pair.First.To <= pair.Second.From, $"{pair}"));
            Assert.All(notices, notice => Assert.DoesNotContain(question, text => text.From < notice.To && notice.From < text.To));
        }
    }

    [Fact]
    public void A_reward_that_is_held_explains_itself_and_a_tap_goes_on()
    {
        using var game = new TestGame().EnterMain();
        Sheets.Open<myspace.AlertItemsPane>("gold:300");
        game.RunUntil(static () => Scene.Find<myspace.AlertItemsPane>() is { interactive: true });
        Hand.Down("awardItem");
        game.Step(0.8f);
        Assert.Equal(PressedTip.GetTip(PressedTip.TipType.奥林币), Scene.Find<TipItem>()?.TX_Content.Text);
        Assert.True(Panel.Of(Scene.Find<TipItem>()!.Node)!.Order > Panel.Of(Scene.Find("awardItem")!)!.Order);
        Hand.Up();
        game.Step(0.5f);
        Assert.Null(Scene.Find<TipItem>());

        game.Tap("awardItem");
        game.Step(0.5f);
        Assert.Null(Scene.Find<myspace.AlertItemsPane>());
    }

    [Fact]
    public void A_tip_goes_with_the_room_that_is_left_while_a_thing_is_held()
    {
        using var game = new TestGame().EnterMain();
        game.Tap("BTN_Intergral");
        game.Step(1.5f);
        Hand.Down("item3");
        game.Step(0.5f);
        Assert.NotNull(Scene.Find<TipItem>());
        Hand.Press(Key.Escape);
        game.Step(1.5f);
        Assert.Null(Scene.Find<TipItem>());
    }

    [Fact]
    public void A_page_that_was_left_while_an_icon_was_held_comes_back_without_its_tip()
    {
        using var game = new TestGame(knights: "SKBoy001").EnterMain();
        PageManager.GoTo(Pages.Date);
        game.Step(3);
        Hand.Down("Bottle");
        game.Step(0.5f);
        Assert.NotNull(Scene.Find<TipItem>());
        Hand.Press(Key.Escape);
        game.Step(1.5f);
        Hand.Up();
        PageManager.GoTo(Pages.Date);
        game.Step(3);
        Assert.Null(Scene.Find<TipItem>());
    }

    [Fact]
    public void Everything_that_can_be_a_reward_explains_itself()
    {
        using var game = new TestGame().EnterMain();
        var presents = GM.facade.RetrieveProxy<GiftProxy>(GiftProxy.NAME)!.GetGifts().Select(static gift => gift.Gift_code!);
        Assert.All(Config.Map.Item.Keys.Concat(presents).Append("SMap001"), static code => Assert.NotEmpty(ItemTip.GetTip(code)));
    }

    /// <summary>How high up a text begins and ends.</summary>
    private static (float From, float To) Span(Label label)
    {
        var (middle, half) = (label.Node.WorldPosition.Y, label.Height / 2f);
        return (middle - half, middle + half);
    }
}
