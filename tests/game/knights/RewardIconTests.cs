/*
 * Puts the reward row into the real scene and checks what it lays out and when it calls back. Each
 * test takes a fresh copy from the private helper, hands it codes and counts as two
 * comma-separated lists, then shows it and steps the game. The callbacks passed to Show and Hide
 * tell when each has finished.
 */
using Orvane.Engine;

namespace Orvane.Game.Tests.Knights;

/// <summary>Rewards that are presented.</summary>
public sealed class RewardIconTests
{
    [Theory]
    [InlineData("gold", "500", 0)]
    [InlineData("gold,dawn_stone", "500,2", -100, 100)]
    [InlineData("gold,dawn_stone,brand", "500,2,4", -210, 0, 210)]
    public void A_row_shows_each_reward_once_and_says_when(string codes, string counts, params int[] places)
    {
        using var game = new TestGame().EnterMain();
        var row = Show();
        row.SetItems(codes, counts);
        var calls = 0;
        row.Show(skip: false, () => calls++);
        game.Step(2.5f);

        Assert.Equal(1, calls);
        // Only rewards whose label is active count, so unused places in the row don't disturb the
        // comparison.
        Assert.Equal(places, row.items.Where(static item => item.Node.Child("ItemDes")!.ActiveInTree).Select(static item => (int)item.Node.X));
        Assert.EndsWith("X500", row.items[0].Node.Child<Label>("ItemDes")!.Text);
        // A lone reward gets a background as wide as its text plus 80, while several share a fixed
        // 200.
        Assert.Equal(places.Length > 1 ? 200 : row.items[0].Node.Child<Label>("ItemDes")!.Width + 80, row.items[0].Node.Child<Sprite>("ItemBG")!.Width);

        row.Hide(() => calls++);
        game.Step(1.5f);
        Assert.Equal(2, calls);
        Assert.DoesNotContain(row.items, static item => item.Node.Child("ItemIMG")!.Active);
    }

    [Fact]
    public void Skipped_it_is_there_at_once()
    {
        using var game = new TestGame().EnterMain();
        var row = Show();
        row.SetItems("money", "20");
        var isShown = false;
        row.Show(skip: true, () => isShown = true);
        game.Step(5 * Runtime.FrameLength);
        Assert.True(isShown);
    }

    [Fact]
    public void Of_nothing_nothing_is_shown()
    {
        using var game = new TestGame().EnterMain();
        var row = Show();
        row.SetItems("", "");
        var isOver = false;
        row.Show(skip: false, () => isOver = true);
        // No step comes before this, so an empty row must call back from within Show itself.
        Assert.True(isOver);
        Assert.DoesNotContain(row.items, static item => item.Node.Child("ItemIMG")!.Active);
    }

    private static WarpGateItemsManager Show()
    {
        var row = Assets.Template("prefabs/parts/WarpGateItems")!.Copy();
        row.SetParent(Scene.Find("UI"), keepWorld: false);
        return row.Get<WarpGateItemsManager>()!;
    }
}
