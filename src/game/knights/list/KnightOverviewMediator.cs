/*
 * Splits the knights of an element into met and unmet, sorts the met ones and hands both lists to
 * the page. A ShowKnight notice leads here, and so does the page itself when it opens.
 */
using Orvane.Engine;
using Element = Orvane.KnightProxy.Diagrams_type;

namespace Orvane;

/// <summary>What the list of knights shows: those whom the player has met, the best first, then the others.</summary>
public sealed class KnightUISetKnightsVO
{
    public List<KnightProperty> UnlockedKnights { get; init; } = [];

    public List<RuleConf_knight> LockedKnights { get; init; } = [];

    public int Count => UnlockedKnights.Count + LockedKnights.Count;
}

/// <summary>Builds the list for an element, and remembers which one was shown last.</summary>
public sealed class KnightOverviewMediator : Mediator
{
    /// <summary>
    /// Subtracting a from b puts the higher value first. Quality decides, then awakening, then
    /// level: quality 2 at level 1 stands before quality 1 at level 50.
    /// </summary>
    [SameInEveryRun] private static readonly MultilevelComparer<KnightProperty> bestFirst = new(
        static (a, b) => QualityOf(b) - QualityOf(a),
        static (a, b) => b.AwakenLevel - a.AwakenLevel,
        static (a, b) => b.KnightLevel - a.KnightLevel);

    public KnightOverviewMediator() : base(Pages.KnightOverview) => On(Notices.ShowKnight, element => ShowKnight((Element)element));

    public Element CurrentType { get; private set; } = Element.All;

    public void ShowKnight(Element targetType)
    {
        var owned = GM.facade.RetrieveProxy<PlayerProxy>(PlayerProxy.NAME)!.GetKnights();
        // An element without rows gives an empty list instead of null, as both filters below read
        // it.
        var rows = targetType == Element.All ? KnightTables.Knights.AllKnights : KnightTables.Knights.GetKnightsByType((int)targetType) ?? [];
        // Must be set before SetKnights, which ends by redrawing the lanterns, and they read this
        // value.
        CurrentType = targetType;
        ((KnightOverviewUI_V2)ViewComponent!).SetKnights(new KnightUISetKnightsVO
        {
            UnlockedKnights = [.. owned.Where(knight => targetType == Element.All || rows.Exists(row => row.Knight_code == knight.Code)).Order(bestFirst)],
            LockedKnights = rows.FindAll(row => !owned.Exists(knight => knight.Code == row.Knight_code)),
        });
    }

    /// <summary>
    /// Uses the default skin when none is worn; a skin that is not found counts as 0.
    /// </summary>
    private static int QualityOf(KnightProperty knight) =>
        KnightTables.Skins.GetSkinByCode(knight.SkinCode is { Length: > 0 } worn ? worn : SkinProxy.GetDefalutSkin(knight.Code!))?.Quality ?? 0;
}
