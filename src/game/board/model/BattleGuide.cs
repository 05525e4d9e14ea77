namespace Orvane;

/// <summary>A lesson may prescribe the player's link and keep skill balls for later. This one leaves everything free.</summary>
public class BattleGuide
{
    /// <summary>No skill balls yet.</summary>
    public virtual bool ForbidsSkillBalls => false;

    /// <summary>Where the next skill ball is to lie; 0: anywhere.</summary>
    public virtual int SkillBallCell => 0;

    /// <param name="linked">Elements that are linked already.</param>
    public virtual bool MayJoin(int cell, int linked) => true;

    /// <summary>Whether a link of so many elements may be played.</summary>
    public virtual bool IsWhole(int linked) => true;
}
