/*
 * Finds the rule for a request by the request's type, in a table built once from one instance of
 * each rule.
 */
namespace Orvane.World;

/// <summary>Which rule answers which request. Signing on and making a character stand before all rules.</summary>
internal static class Rules
{
    /// <summary>
    /// The instances serve all players, so a rule must not keep anything about one request in its
    /// fields. Two rules for the same request type would make ToDictionary throw when the table is
    /// built.
    /// </summary>
    private static readonly Dictionary<Type, IRule> all = new IRule[]
    {
        new LevelUp(), new Break(), new SelectSkills(), new DressGoddess(),
        new RaiseKnight(), new AwakenKnight(), new ShowKnight(), new DressKnight(), new BuySkin(),
        new Mood(), new EndTalk(), new TakeHeart(), new GivePresents(), new Dates(),
        new Draw(), new TakeOffer(), new ExchangeLimits(), new RefreshExchange(),
        new Mail(), new Friends(), new Ranking(), new TellNotice(), new KeepGuide(), new Rename(),
        new PlayLevel(), new BuyStamina(), new BuyMoves(), new BuyProp(), new UseProp(), new StarRewards(), new ClaimTask(), new ChallengeTower(),
        new BuyPack(), new CheckPack(), new PacksBought(), new BuyItem(), new CardReward(), new CardExpiry(), new Activities(),
    }.ToDictionary(static rule => rule.Request);

    /// <summary>
    /// Looks for the exact type, so a request derived from a listed one is refused as well.
    /// </summary>
    public static IRule For(Request request) => all.TryGetValue(request.GetType(), out var rule) ? rule : throw new Refusal(Refused.WrongData);
}
