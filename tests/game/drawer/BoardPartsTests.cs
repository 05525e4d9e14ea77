/*
 * Tries abilities of the battle board directly: looks of balls and obstacles, a knight's strike,
 * the drawing of digits, messages and the purchase of a prop. The tests share one fixture that
 * enters the main page with fixed money and no hammer, and each opens a level before it looks for
 * its parts. They then call a method of the part, step past its movement, and compare what is
 * shown with the state behind it.
 */
using System.Numerics;
using myspace;
using Orvane.Game.Tests.Whole;
using Orvane.Engine;

namespace Orvane.Game.Tests.Drawer;

/// <summary>What the board can do and no level asks for.</summary>
public sealed class BoardPartsTests : IDisposable
{
    /// <summary>
    /// The prop test rests on these numbers: 30 pays for one hammer at 20 and leaves 10, too little
    /// for another.
    /// </summary>
    private readonly TestGame game = new TestGame(player: static player => (player.Money, player.ItemHammer) = (30, 0)).EnterMain();

    public void Dispose() => game.Dispose();

    [Fact]
    public void A_ball_counts_promises_slides_and_shrinks()
    {
        var board = game.OpenLevel(13).Board;
        var look = (EquLook)board.map[LevelManager.Key(3, 3)]!.Look!;
        look.setEquNum(3);
        // The promise is added to the label alone: 3 and 2 show as "5" while equNum stays 3. A
        // count of 1 afterwards hides the badge.
        look.addTempEquNum(2);
        Assert.Equal((3, "5", true), (look.element!.equNum, look.count.Text, look.badge.Node.Active));
        look.setEquNum(1);
        Assert.False(look.badge.Node.Active);

        var place = look.Node.Position;
        // Moving in starts transparent and 45 to the left and above, and ends at the old place;
        // moving out ends transparent at X -800.
        look.cornorCenterMove(moveIn: true);
        Assert.Equal((0, place + new Vector3(-45, 45, 0)), (look.picture.Alpha, look.Node.Position));
        game.Step(0.6f);
        Assert.Equal((1, place), (look.picture.Alpha, look.Node.Position));
        look.cornorCenterMove(moveIn: false);
        game.Step(0.6f);
        Assert.Equal((0, -800), (look.picture.Alpha, look.Node.X));
        look.zoomIn();
        game.Step(0.4f);
        Assert.Equal(0, look.Node.Scale.X);
    }

    [Fact]
    public void An_obstacle_is_whole_again_and_shows_crystals()
    {
        var board = game.OpenLevel(15).Board;
        var box = board.rectHDic.First(static block => block?.info.Code == "3061")!;
        var look = (HinderLook)box.Look!;
        box.setAttck(1);
        look.Damage();
        Assert.Equal("wood1", look.picture.sprite);
        look.springReset();
        Assert.Equal((0, "wood1"), (box.getAttack, look.picture.sprite));

        // The query is lazy: crystalOn runs when string.Concat reads it. Reading seen a second
        // time would switch the pictures further. The sixth call returns to picture 1 after 5.
        var seen = Enumerable.Range(0, 6).Select(_ =>
        {
            look.crystalOn();
            return look.picture.sprite![^1];
        });
        Assert.Equal("123451", string.Concat(seen));
    }

    [Fact]
    public void A_knight_strikes_once_more_and_rests()
    {
        game.OpenLevel(13);
        var hero = Scene.Find("hero1")!.Get<HeroLook>()!;
        var figure = hero.Node.Below<Skeleton>()!;
        hero.Strike();
        game.Step(0.5f);
        hero.StartRoutine(hero.IEbackToStandBy());
        // The wait counts from the start of the routine, not from Strike: Attack2 still plays 0.1
        // before its length has passed, and standby has followed 0.2 after it.
        var length = figure.Data!.Find("Attack2")!.Length;
        game.Step(length - 0.1f);
        Assert.Equal("Attack2", figure.AnimationName);
        game.Step(0.3f);
        Assert.Equal("standby", figure.AnimationName);
    }

    [Fact]
    public void Digits_begin_at_the_left_and_a_message_rises()
    {
        game.OpenLevel(13);
        var digits = new[] { "step/num0", "step/num1", "superSkill/num0" }.Select(static path => Scene.Find<TopInfo>()!.Node.Child<Sprite>(path)!).ToArray();
        // The second digit stands at 10 plus the width of the first minus 2, which is 8 plus that
        // width. The third sprite has no digit and is hidden.
        UIManager.setNumpicLeft(digits, "17", "n", 10, 2);
        Assert.Equal(("n1", "n7", 10, 8 + digits[0].Width, false), (digits[0].sprite, digits[1].sprite, digits[0].Node.X, digits[1].Node.X, digits[2].Node.Active));

        UIManager.showAlert("一");
        UIManager.showAlert("二");
        game.Step(0.6f);
        // Hidden boxes are searched as well, so the first message has to be gone and not merely
        // invisible.
        Assert.Equal("二", Assert.Single(Scene.Find("pop")!.AllBelow<AlertBox>(hidden: true)).Node.Child<Label>("txt")!.Text);
    }

    [Fact]
    public void A_prop_is_bought_at_once_or_not_at_all()
    {
        game.OpenLevel(13);
        var button = Node.Copy(Assets.Template("prefabs/module/pk/buyPropBtn"));
        button.SetParent(Scene.Find("myInfo"), keepWorld: false);
        button.Position = new Vector3(0, 300, 0);
        game.Step(1);
        Assert.Equal("锤子 20", button.Child<Label>("Label")!.Text);
        // Two taps without a step between them must buy one hammer.
        game.Tap(button.Name);
        game.Tap(button.Name);
        game.Step(3);
        Assert.Equal((1, 10), (game.Player.ItemHammer, game.Player.Money));
        game.Tap(button.Name);
        game.Step(1);
        Assert.Equal((1, 10), (game.Player.ItemHammer, game.Player.Money));
    }
}
