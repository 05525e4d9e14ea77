/*
 * Switches a story entry between its open and locked looks and lets a tap open a pop-up. SetEnalbe
 * sets isLocked together with the colours, text and sprites, and ShowStory reads that flag at each
 * tap, so a locked entry ignores it.
 */
using Orvane.Engine;

namespace Orvane;

/// <summary>An entry of a knight's stories, open or still locked.</summary>
public sealed class StoryItem : Script
{
    private static readonly Color onPaper = Color.Parse("#6E5482");
    private static readonly Color onNight = Color.Parse("#D9CCFF");

    [Child("TX_Title")] private Label title = null!;
    [Child("IMG_BG")] private Sprite back = null!;
    [Child("IMG_LB")] private Sprite leftCorner = null!;
    [Child("IMG_RB")] private Sprite rightCorner = null!;
    [Child("IMG_State")] private Sprite state = null!;

    public bool isLocked { get; private set; }

    public string? storyData { get; private set; }

    public void SetEnalbe(bool enable, int storyID)
    {
        storyData = null;
        isLocked = !enable;
        title.Color = enable ? onPaper : onNight;
        title.Text = enable ? "测试测试" : "敬请期待";
        (back.sprite, leftCorner.sprite, rightCorner.sprite) = enable ? ("剧情底", "剧情花纹1", "剧情花纹2") : ("未开启剧情", "剧情锁花纹1", "剧情锁花纹2");
        state.Node.Active = isLocked;
        // The mark's sprite is set just for a locked entry, because its node is hidden on an open
        // one.
        if (isLocked) state.sprite = "锁";
    }

    public void ShowStory()
    {
        if (!isLocked) GM.facade.Send(Notices.Pop, new PoshVO(101, PopBlockerType.BlackBlocker));
    }

    protected override void Created() => ViewUtil.AddClickListener(Node, _ => ShowStory());
}
