/*
 * Walks through level-up windows, alternative knight rooms and a hall with curtains, which the
 * tests open from templates or through Sheets. Enter prepares a player with two knights, ample
 * means and chosen levels for knights and goddess; OpenRoom goes through the overview into the
 * first knight's room, and Put places a page that has to be opened separately. The tests then tap
 * as a player would, wait until a window is interactive or a level has changed, and compare the
 * page with the player's data.
 */
using Orvane.Engine;

namespace Orvane.Game.Tests.Drawer;

/// <summary>Rooms and windows of the knights that no button opens.</summary>
public sealed class RoomsTests
{
    [Fact]
    public void A_window_for_levels_stays_until_the_last_one()
    {
        // Two levels are left below 30, and the goddess is already at 30, so her level stops
        // neither of them.
        using var game = Enter(level: 28, goddess: 30);
        OpenRoom(game);
        // The window is given the room's own NextLevel to call, so the room must be open before
        // it.
        Sheets.Open<KnightLVUPConfirmPop>(Scene.Find<KnightUI>()!.NextLevel);
        foreach (var level in new[] { 29, 30 })
        {
            // After each level the window has to become interactive again before the next tap.
            game.RunUntil(static () => Scene.Find<KnightLVUPConfirmPop>() is { interactive: true });
            game.Tap("BTN_confirm");
            game.RunUntil(() => game.Player.Knights![0].KnightLevel == level);
            game.Step(0.5f);
        }

        game.RunUntil(static () => Scene.Find<KnightLVUPConfirmPop>() is null);
        // Reaching level 30 closes the window and leaves the tip about the highest level.
        Assert.Equal(Config.Readonly.KnightMaxLVTip, game.LastBubble);
    }

    [Fact]
    public void That_window_raises_no_knight_above_the_goddess()
    {
        // Knight and goddess stand at the same level, the first case that must be refused: a tip
        // appears and the level stays 10.
        using var game = Enter(level: 10, goddess: 10);
        OpenRoom(game);
        Sheets.Open<KnightLVUPConfirmPop>(Scene.Find<KnightUI>()!.NextLevel);
        game.RunUntil(static () => Scene.Find<KnightLVUPConfirmPop>() is { interactive: true });
        game.Tap("BTN_confirm");
        game.Step(0.5f);
        Assert.Equal((Config.Readonly.KnightLVCannotMuchThanGodnessLVTip, 10), (game.LastBubble, game.Player.Knights![0].KnightLevel));
    }

    [Theory]
    [InlineData("BTN_confirm", "ConfirmPopConfirm")]
    [InlineData("BTN_cancle", "ConfirmPopCancle")]
    public void The_goddess_window_tells_a_lesson_what_she_chose(string button, string message)
    {
        using var game = Enter(level: 10, goddess: 10);
        var heard = new List<string>();
        GM.facade.View.RegisterObserver(Notices.TutorGo.Name, notice => heard.Add((string)notice.Body!), this);
        game.Tap("GoToGoddess");
        game.Step(1);
        Sheets.Open<GoddessLVUPConfirmPop>(Scene.Find<GoddessUI>()!.NextLevel);
        game.RunUntil(static () => Scene.Find<GoddessLVUPConfirmPop>() is { interactive: true });
        game.Tap(button);
        // The last notice is compared, since earlier ones may have been heard on the way to the
        // window.
        Assert.Equal(message, heard[^1]);
    }

    // The plainer room asks first.
    [Theory]
    [InlineData(nameof(KnightUI_backup1), false)]
    [InlineData(nameof(KnightUI_backup), true)]
    public void In_other_rooms_one_walks_from_knight_to_knight(string script, bool asks)
    {
        using var game = Enter(level: 5, goddess: 10);
        game.Tap("GoToKnight");
        game.Step(1);
        // The template's path comes from the script's name: KnightUI_backup1 becomes
        // prefabs/module/knight/KnightPage_backup1.
        var room = Put<KnightUI_backup1>(script.Replace("KnightUI", "prefabs/module/knight/KnightPage", StringComparison.Ordinal));
        // The room starts at index 0 of the player's knights, so NextBtn leads to Knights[1],
        // whose level is checked below.
        room.SetKnights(new KnightUIDateVO([.. game.Player.Knights!.Select(static knight => KnightTables.Knights.GetKnightByCode(knight.Code)!)], 0));
        room.Open();
        game.Step(1);
        Assert.Equal("汀舟", Name());
        game.Tap("NextBtn");
        Assert.Equal("椒生", Name());
        game.Tap("LVUP_BTN");
        game.Step(0.5f);
        // Without this tap the asking room would wait for an answer and level 6 would not come.
        if (asks) game.Tap("BTN_confirm");
        game.RunUntil(() => game.Player.Knights![1].KnightLevel == 6);

        string Name() => room.Node.Child<Label>("TopPart/LeftPart/Name_TX")!.Text;
    }

    [Fact]
    public void A_tap_on_the_knight_moves_his_stories_aside_and_back()
    {
        using var game = Enter(level: 5, goddess: 10);
        var room = Put<KnightUI_backup>("prefabs/module/knight/KnightPage_backup");
        room.SetKnights(new KnightUIDateVO([KnightTables.Knights.GetKnightByCode("SKBoy001")!], 0));
        room.Open();
        game.Step(1);
        var (stories, he) = (room.Node.Child("stories")!, room.Node.Child("Portrait")!);
        // The positions are read before the tap of each round. The third round therefore taps once
        // more and leaves the stories aside, which gives the reopening below something to undo.
        foreach (var isAside in new[] { false, true, false })
        {
            Assert.Equal((isAside ? 300 : 0, isAside ? 60 : 0), (stories.X, he.X));
            game.Tap("glass");
            game.Step(1);
        }

        room.Close();
        game.Step(1);
        room.Open();
        game.Step(1);
        Assert.Equal((0, 0), (stories.X, he.X));
        var list = stories.Child("sv_stories")!;
        var (before, finger) = (list.Y, Hand.MiddleOf(list.Below<StoryItem>()!.Node));
        Hand.Down(finger);
        game.Step();
        // The finger goes up by 60 while held, and the list has to follow by more than 10 before
        // the release.
        Hand.Move(finger + new System.Numerics.Vector2(0, 60));
        game.Step(0.2f);
        Assert.True(list.Y > before + 10);
        Hand.Up();
    }

    /// <summary>
    /// Six curtains hang in any case and one is added for each knight, so 3 knights give 9. The
    /// added ones are told apart by their sprite.
    /// </summary>
    [Theory]
    [InlineData(0, 6)]
    [InlineData(3, 9)]
    public void A_curtain_opens_for_each_knight(int knights, int curtains)
    {
        using var game = Enter(level: 5, goddess: 10);
        var hall = Put<KnightOverviewUI>("prefabs/module/knightoverview/KnightOverviewPage_backup");
        hall.Open();
        game.Step(1);
        var row = hall.Node.Child<Curtains>("curtain_R")!;
        row.SetCurtainNum(knights);
        var sprites = row.Node.AllBelow<Sprite>().ConvertAll(static curtain => curtain.sprite);
        Assert.Equal((curtains, knights), (sprites.Count, sprites.Count(static name => name == "帘幕")));
    }

    [Fact]
    public void A_card_between_the_curtains_leads_into_a_room_and_back()
    {
        using var game = Enter(level: 5, goddess: 10);
        var hall = Put<KnightOverviewUI>("prefabs/module/knightoverview/KnightOverviewPage_backup");
        hall.Open();
        game.Step(1);
        var cards = hall.Node.Child("sv_knights/grid_knights")!.Children;
        Assert.Equal([true, false, false], cards.Select(static card => card.Child("UnLockPart")!.Active));

        // The second card is locked and its tap must open nothing; the tap on the first then shows
        // that cards do react.
        game.Tap(cards[1].Get<KnightChangeItem>()!.Face);
        game.Step(1);
        Assert.Null(Scene.Find<KnightUI_backup1>());
        game.Tap(cards[0].Get<KnightChangeItem>()!.Face);
        game.RunUntil(static () => Scene.Find<KnightUI_backup1>() is { Interactive: true });
        game.Step(1);
        Assert.Equal("汀舟", Scene.Find<KnightUI_backup1>()!.Node.Child<Label>("TopPart/LeftPart/Name_TX")!.Text);
        // The hall is hidden rather than closed for good: the way back makes the same object
        // interactive again and removes the room.
        Assert.False(hall.Node.ActiveInTree);

        game.Tap("Back_BTN");
        game.Step(1);
        Assert.True(hall.Interactive);
        Assert.Null(Scene.Find<KnightUI_backup1>());
    }

    /// <summary>
    /// The goddess's level is the PlayerLevel. The delegate changes the levels of the knights, so
    /// they must already be in the player when it runs. The large amounts keep costs from deciding
    /// a test.
    /// </summary>
    private static TestGame Enter(int level, int goddess) => new TestGame(
        player: player =>
        {
            (player.Gold, player.WaterStone, player.FireStone, player.PlayerLevel) = (90000, 900, 900, goddess);
            foreach (var knight in player.Knights!) knight.KnightLevel = level;
        },
        knights: ["SKBoy001", "SKBoy002"]).EnterMain();

    private static void OpenRoom(TestGame game)
    {
        game.Tap("GoToKnight");
        game.Step(1);
        // The overview is opened first, as OpenKnight is called on the page's type and not on an
        // instance.
        KnightOverviewUI_V2.OpenKnight(KnightTables.Knights.GetKnightByCode("SKBoy001")!);
        game.Step(1);
    }

    private static T Put<T>(string template) where T : Script
    {
        var page = Assets.Template(template)!.Copy();
        page.SetParent(Scene.Find("UI"), keepWorld: false);
        return page.Get<T>()!;
    }
}
