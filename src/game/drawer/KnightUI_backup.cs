using Orvane.Engine;

namespace Orvane;

/// <summary>The plainest of the knights' rooms: it asks in the game's question box, and has room for his stories.</summary>
public sealed class KnightUI_backup : KnightUI_backup1
{
    private const int Stories = 4;

    public Grid grid_stories { get; set; } = null!;

    protected override void InitialAction()
    {
        base.InitialAction();
        for (var i = 0; i < Stories; i++)
        {
            var story = Node.Copy(GM.asset.loadCommPrefab(nameof(StoryItem)));
            grid_stories.AddChild(story);
            story.Get<StoryItem>()!.SetEnalbe(false, -1);
        }

        grid_stories.Reposition();
    }

    protected override void LevelUp()
    {
        var step = NextLevel.Read();
        Confirm("升级", $"等级：{step.LV}→{step.LV + 1}", $"女神等级至少为 {step.LV + 1}\n", NextLevel, step.CanPay && step.LV < Players.Client.PlayerLevel);
    }

    protected override void OpenAwakening(RiseOffer offer)
    {
        var step = offer.Read();
        Confirm("觉醒", $"觉醒等级：{step.LV.EXP_DecryptAwakeLevel2Content_Knight()}→{(step.LV + 1).EXP_DecryptAwakeLevel2Content_Knight()}", "", offer, step.CanPay);
    }

    private void Confirm(string title, string change, string condition, RiseOffer offer, bool mayRise)
    {
        var step = offer.Read();
        Questions.Ask(title, $"{change}\n攻击力：{step.CurATK}→{step.NextATK}\n{condition}{step.Needs}", () => Ask(offer.Ask()), mayConfirm: mayRise);
    }
}
