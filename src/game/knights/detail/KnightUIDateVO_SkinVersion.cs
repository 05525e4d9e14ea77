namespace Orvane;

/// <summary>Whom the knight's room shows.</summary>
public sealed class KnightUIDateVO_SkinVersion
{
    public List<RuleConf_knight_skin> Skins { get; init; } = [];

    public required RuleConf_knight Knight { get; init; }
}
