namespace Orvane;

/// <summary>A lesson may prescribe the player's link and keep skill balls for later. This one leaves everything free.</summary>
public class BattleGuide
{
    /// <summary>The cells that the next link has to follow; none: any link will do.</summary>
    public virtual IReadOnlyList<int>? Way => null;

    /// <summary>No skill balls yet.</summary>
    public virtual bool ForbidsSkillBalls => false;

    /// <summary>Where the next skill ball is to lie; 0: anywhere.</summary>
    public virtual int SkillBallCell => 0;

    /// <param name="linked">Elements that are linked already.</param>
    public virtual bool MayJoin(int cell, int linked) => Way is not { } way || (linked < way.Count && way[linked] == cell);

    /// <summary>Whether a link of so many elements may be played.</summary>
    public virtual bool IsWhole(int linked) => Way is not { } way || way.Count == linked;
}
