using Orvane.Engine;

namespace Orvane;

/// <summary>A row for one of the goddess's skills.</summary>
public sealed class GoddessSkillItem : Script
{
    private static readonly Color UNLOCKCOLOR = Color.White;
    private static readonly Color LOCKCOLOR = new(0.7f, 0.7f, 0.7f);

    [Child("TX_SkillDes")] private Label TX_SkillDes = null!;
    [Child("IMG_Lock")] private Node IMG_Lock = null!;
    [Child("IMG_Unlock")] private BoxCollider BoxCol_Unlock = null!;
    [Child("IMG_Skill")] private Sprite IMG_Skill = null!;

    /// <param name="description">None: it is still locked.</param>
    public void SetSkill(string? description)
    {
        var isLocked = description is null;
        IMG_Lock.Active = isLocked;
        IMG_Skill.Color = isLocked ? LOCKCOLOR : UNLOCKCOLOR;
        TX_SkillDes.Text = description ?? "????";
        TX_SkillDes.Align = isLocked ? Align.Center : Align.Left;
        SetUnlockBtnState(false);
    }

    /// <summary>The button beside a locked skill is there when she can have it.</summary>
    public void SetUnlockBtnState(bool canUnlock) => BoxCol_Unlock.Node.Active = BoxCol_Unlock.On = canUnlock;
}
