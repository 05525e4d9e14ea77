/*
 * Extends the knight's room with a magnifier, a skill text that scrolls and a row of stories, and
 * puts its questions in the common question box. InitialAction makes the story items once, and
 * Display centres on the first of them. Raising the level and awakening both run through Confirm,
 * which builds the text from an offer and asks for the rise only after the player agrees.
 */
using Orvane.Engine;

namespace Orvane;

/// <summary>The plainest of the knights' rooms: it asks in the game's question box, and has room for his stories.</summary>
public sealed class KnightUI_backup : KnightUI_backup1
{
    private const int Stories = 4;
    private const string SkillPicture = "5152";
    private const string subDesColor = "[0000ff]";

    [Child("BottomPart/sheet/sv_skill_Des")] private ScrollView sv_skill_Des = null!;
    [Child("BottomPart/sheet/sv_skill_Des/Skill_TX")] private Label Skill_TX = null!;

    [Child("glass")] private Magnifier_Knight magnifier = null!;
    [Child("skill/Skill_IMG")] private Sprite Skill_IMG = null!;
    [Child("stories/sv_stories/grid_stories")] private Grid grid_stories = null!;
    [Child("stories/sv_stories/grid_stories")] private UITopOnChild COC_stories = null!;

    public override void Open()
    {
        // The base comes first in Open and in Close; the magnifier then moves its parts in or out.
        base.Open();
        magnifier.OnOpend();
    }

    public override void Close()
    {
        base.Close();
        magnifier.OnClose();
    }

    public override void Display()
    {
        base.Display();
        SetSkillIMG(SkillPicture);
        COC_stories.CenterOn(grid_stories.ChildAt(0), callback: true);
    }

    public void SetSkillIMG(string spriteName) => Skill_IMG.EXP_SetSprite(spriteName);

    /// <param name="sub">What he does besides; he may still have to learn it.</param>
    public void SetSkillDes(string main, string sub)
    {
        // With "Strike" and "Heal" the label gets "Strike[0000ff]（Heal）[-]", where the tags colour
        // only the addition. An empty sub leaves out brackets and tags alike.
        Skill_TX.Text = sub.Length > 0 ? $"{main}{subDesColor}（{sub}）[-]" : main;
        sv_skill_Des.ResetPosition();
    }

    protected override void SetSkillDes(string skinCode, int awakening)
    {
        var rule = KnightTables.Awakenings.GetAwakeRule(skinCode, awakening);
        // Below its first line stands what he does besides.
        SetSkillDes((rule?.Skill_desc ?? "").Split('\n')[0], rule?.Att_skill_desc ?? "");
    }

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
        // The player's level must be above the knight's present one: for 5→6 it has to be 6 or
        // more, which is the number named in the condition. The question opens even if this fails,
        // but then can't be confirmed.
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
        // The offer's Ask runs inside the callback, so nothing is requested while the box is
        // merely open.
        Questions.Ask(title, $"{change}\n攻击力：{step.CurATK}→{step.NextATK}\n{condition}{step.Needs}", () => Ask(offer.Ask()), mayConfirm: mayRise);
    }
}
