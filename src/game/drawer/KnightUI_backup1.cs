namespace Orvane;

/// <summary>Several knights, and which of them is meant.</summary>
public sealed record KnightUIDateVO(List<RuleConf_knight> Knights, int Index);

/// <summary>A knight's room in which one walks from knight to knight, not from skin to skin.</summary>
public class KnightUI_backup1 : KnightUI
{
    private List<RuleConf_knight> knights = [];

    /// <summary>Where the way back leads; none: to the list of all knights.</summary>
    public IPage? Hall { get; set; }

    public void SetKnights(KnightUIDateVO whom)
    {
        knights = whom.Knights.FindAll(static row => Players.GetKnightSkinRuleByCode(row.Knight_code!) is not null);
        Fill(knights.ConvertAll(static row => Players.GetKnightSkinRuleByCode(row.Knight_code!)!), knights.IndexOf(whom.Knights[whom.Index]));
    }

    public override void Display()
    {
        if (knights.Count == 0) return;

        knight = knights[Index];
        base.Display();
    }

    protected override void Leave()
    {
        if (Hall is null)
        {
            base.Leave();
            return;
        }

        Close();
        Hall.Open();
    }
}
