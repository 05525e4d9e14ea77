/*
 * Plays the giving of presents through the running game: taps and drags go in, and counts, names,
 * points and the portrait are read back from the scene. Open brings up the window from the home
 * page. HearThanks taps the knight's words away and finds out which present they belong to. A test
 * first enters the main scene with its own stock of presents, and its later steps build on what
 * the earlier ones left there.
 */
using Orvane.Engine;

namespace Orvane.Game.Tests.Romance;

/// <summary>Presents, from the button on the home page to his thanks.</summary>
public sealed class GiftPopTests
{
    private const string Knight = "SKBoy001";
    private const string Favourite = "Gift3013";

    private static bool HasNews => Scene.Find("Btn_Gift")!.Child("Tip")!.ActiveInTree;

    [Fact]
    public void A_present_is_chosen_counted_given_and_thanked_for()
    {
        // Gift3012 gets no Num, and two items are expected below: a present she has none of is not
        // laid out.
        using var game = new TestGame(player: static player => player.Gifts = [new() { Code = "Gift3011", Num = 2 }, new() { Code = "Gift3012" }, new() { Code = Favourite, Num = 1 }], knights: Knight).EnterMain();
        Assert.True(HasNews);
        Open(game);
        var items = Scene.All<GiftItem>();
        Assert.Equal(["x2", "x1"], items.Select(static item => item.TX_Num.Text));
        Assert.False(Scene.Find("BTN_confirm")!.Get<Button>()!.IsEnabled);

        Input.Click(items[0].Node);
        // Four taps run into the stock of two, so the count stops at 2. Then sub takes it to 1,
        // and one more add back to 2.
        for (var taps = 0; taps < 4; taps++) game.Tap("add");
        Assert.Equal(2, items[0].giveNum);
        game.Tap("sub");
        Assert.Equal(1, items[0].giveNum);
        game.Tap("add");

        var points = game.Player.Knights![0].IntimacyExp;
        game.Tap("BTN_confirm");
        Assert.Equal("Gift", HearThanks(game));
        // Two of Gift3011 were given, so a single one brings 8 points.
        Assert.Equal(points + 16, game.Player.Knights![0].IntimacyExp);
        Assert.False(HasNews);

        // His favourite has words of its own, and is the last one she has.
        Open(game);
        Input.Click(Scene.All<GiftItem>()[0].Node);
        game.Tap("BTN_confirm");
        Assert.Equal(Favourite, HearThanks(game));
        Assert.Null(Scene.Find("Btn_Gift"));
    }

    // She may live with one and date another: the present goes to the latter.
    [Fact]
    public void Who_gets_the_present_stands_there_and_is_named_until_he_has_thanked()
    {
        using var game = new TestGame(player: static player => player.Gifts = [new() { Code = Favourite, Num = 2 }], knights: [Knight, "SKBoy002"]).EnterMain();
        var home = Scene.Find<MainUI>()!;
        // Noted before anything changes, so that equal data later means that the home page has its
        // own portrait back.
        var own = home.portrait.Rig_Portrait.Data;
        home.SetIndexKnight("SKBoy002");
        game.Step(1);
        Assert.Equal((own, "汀舟"), (home.portrait.Rig_Portrait.Data, home.TX_knightName.Text));

        Open(game);
        ExpectGuest();
        game.Tap("BTN_cancle");
        game.Step(1);
        Assert.Equal((own, "汀舟"), (home.portrait.Rig_Portrait.Data, home.TX_knightName.Text));

        Open(game);
        Input.Click(Scene.All<GiftItem>()[0].Node);
        game.Tap("BTN_confirm");
        // The window is gone but the thanks are still to come. A portrait that went back together
        // with the window would fail here.
        game.RunUntil(static () => Scene.Find<GiftPop>() is null);
        ExpectGuest();
        HearThanks(game);
        Assert.Equal((own, "汀舟"), (home.portrait.Rig_Portrait.Data, home.TX_knightName.Text));

        void ExpectGuest()
        {
            Assert.NotEqual(own, home.portrait.Rig_Portrait.Data);
            Assert.Equal("椒生", home.TX_knightName.Text);
        }
    }

    [Fact]
    public void Many_presents_are_dragged_and_what_is_chosen_stays_chosen_while_she_has_it()
    {
        string[] codes = ["Gift3011", "Gift3012", "Gift3013", "Gift3021", "Gift3022", "Gift3023"];
        using var game = new TestGame(player: player => player.Gifts = [.. codes.Select(static code => new GiftProperty { Code = code, Num = 3 })], knights: Knight).EnterMain();
        Open(game);
        var (first, last) = (Scene.All<GiftItem>()[0], Scene.All<GiftItem>()[^1]);
        var middle = Hand.MiddleOf(Scene.Find<GiftPop>()!.Node);
        var place = Hand.MiddleOf(first.Node);
        Assert.False(Scene.Find("BTN_pre")!.Get<Button>()!.IsEnabled);
        Hand.Down(place with { X = place.X + 300 });
        // The hand moves from 300 to 20 right of the first item in 15 moves with a step after
        // each, so the row can follow it.
        for (var way = 0; way <= 280; way += 20)
        {
            Hand.Move(place with { X = place.X + 300 - way });
            game.Step();
        }

        Hand.Up();
        game.Step(2);
        Assert.Equal(middle.X + 210, Hand.MiddleOf(last.Node).X, 1f);
        Assert.False(Scene.Find("BTN_next")!.Get<Button>()!.IsEnabled);
        game.Tap("BTN_pre");
        game.Step(1);
        // One press moves the row by 140, from 210 to 350 right of the middle.
        Assert.Equal(middle.X + 350, Hand.MiddleOf(last.Node).X, 1f);

        Input.Click(Scene.All<GiftItem>()[^2].Node);
        game.Tap("add");
        // The chosen present is fifth of six and now becomes fourth of five. It must keep its
        // count of 2, so the choice can't hang on the position.
        game.Player.Gifts!.RemoveAt(0);
        Sheets.Redraw();
        game.Step(1);
        Assert.Equal([("x3", 0), ("x3", 0), ("x3", 0), ("x3", 2), ("x3", 0)], Scene.All<GiftItem>().Select(static item => (item.TX_Num.Text, item.giveNum)));
        // This time the chosen present itself goes, and nothing is left to confirm.
        game.Player.Gifts.RemoveAt(3);
        Sheets.Redraw();
        Assert.False(Scene.Find("BTN_confirm")!.Get<Button>()!.IsEnabled);
    }

    private static void Open(TestGame game)
    {
        game.Tap("Btn_Gift");
        game.RunUntil(static () => Scene.Find<GiftPop>() is { interactive: true });
    }

    /// <returns>The present that he thanks for.</returns>
    private static string HearThanks(TestGame game)
    {
        game.RunUntil(static () => Scene.Find<DialogueBubble>() is { Text.Length: > 0 });
        game.Step(2);
        // Read before the taps, which make the bubble go away. It has to be the whole line,
        // because the lookup below compares it with Content.
        var said = Scene.Find<DialogueBubble>()!.Text;
        for (var end = Clock.ExactTime + 20; Scene.Find<DialogueBubble>() is not null; game.Step(0.5f))
        {
            Assert.True(Clock.ExactTime < end, "He never comes to the end.");
            game.Tap("portrait");
        }

        game.Step(1);
        // The second piece of the Id, between underscores, tells the kind of thanks: "Gift" for
        // the common words, or the code of the favourite.
        return UUPack.RuleData!.Conf_daily_dialogues!.Find(line => line.Content == said)!.Id!.Split('_')[1];
    }
}
