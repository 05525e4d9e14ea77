/*
 * Shows one step of a chapter's star rewards and lets the player claim it. setInfo picks one of
 * three states and fills up to two reward cells. A tap sends a request while the step is claimable
 * and otherwise just a hint. Claimed then records the step in the icon above, opens the reward
 * window and changes the button; the request's other callback lets the icon ask anew, and its
 * answer comes back through Draw.
 */
using System.Numerics;
using Orvane;
using Orvane.Engine;

namespace myspace;

/// <summary>One step of the star rewards. It is claimed once.</summary>
public sealed class StarAwardItem : Script
{
    private const int SecondCell = 164;

    private enum Step { Claimed = 1, Claimable = 2, NotReached = 3 }

    /// <summary>
    /// Until setInfo has run, a tap therefore sends no request.
    /// </summary>
    private Step awardType = Step.Claimed;
    private string awardStr = "";
    private int partIndex;
    private int needStar;

    [Child("titleLabel")] private Label titleLabel = null!;
    [Child("awardBtn")] private Sprite awardBtn = null!;
    [Child("awardItem1")] private Node awardItem1 = null!;

    public void setInfo(int partIndex, string awardStr, int needStar, int haveStarNum, bool hasGetItemAward)
    {
        (this.partIndex, this.awardStr, this.needStar) = (partIndex, awardStr, needStar);
        titleLabel.Text = $"收集满{needStar}颗星星就来领取奖励吧";
        // A claim outranks the stars. Unclaimed, 4 stars of 5 are NotReached and 5 of 5 are
        // Claimable.
        Draw(hasGetItemAward ? Step.Claimed : haveStarNum < needStar ? Step.NotReached : Step.Claimable);

        var rewards = awardStr.EXP_DecryptNeed2NeedVOs();
        if (rewards.Count > 0) Fill(awardItem1, rewards[0], rewards[0].Value);
        if (rewards.Count < 2) return;

        // A copy of the first cell, whose picture and count are then overwritten. Each call adds
        // such a cell, so setInfo is for one call per item.
        var second = awardItem1.Copy();
        second.SetParent(Node, keepWorld: false);
        second.Position = awardItem1.Position + new Vector3(SecondCell, 0, 0);
        Fill(second, rewards[1], "x" + rewards[1].Value);
    }

    public void rqsGetAward(Node? go)
    {
        if (awardType != Step.Claimable)
        {
            GM.facade.Send(Notices.ShowBubble, awardType == Step.Claimed ? "已经领取过奖励了" : "尚未达到满星，加油哦！");
            return;
        }

        Sheets.Ask(Node.Above<StarAwardPane>()!, new LevelCateRewardRQ { Type = LevelCateRewardRQ.Claim, CateId = partIndex, Star = needStar }, Claimed,
            () => Node.Above<StarAwardIcon>()?.AskClaimed());
    }

    /// <summary>It may have turned out to be claimed.</summary>
    public void Draw()
    {
        if (Node.Above<StarAwardIcon>()?.HasClaimed(needStar) == true) Draw(Step.Claimed);
    }

    protected override void Created() => ViewUtil.AddClickListener(awardBtn.Node, rqsGetAward);

    private static void Fill(Node cell, NeedVO reward, string count)
    {
        cell.Child<PictureWidget>("icon")!.Picture = GM.asset.getTexture(reward.rawName, "actitem");
        cell.Child<Label>("Label")!.Text = count;
    }

    private void Claimed()
    {
        Node.Above<StarAwardIcon>()?.getStarAwardSec(partIndex, needStar);
        Sheets.Open<AlertItemsPane>(awardStr);
        Draw(Step.Claimed);
    }

    private void Draw(Step step)
    {
        awardType = step;
        awardBtn.sprite = step switch { Step.Claimed => "已领取", Step.Claimable => "按钮_领取", _ => "领取按钮灰" };
        // Needed after the name is set, because a Sprite keeps its size when its name changes.
        awardBtn.MakePixelPerfect();
    }
}
