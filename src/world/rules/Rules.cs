namespace Orvane.World;

/// <summary>Which rule answers which request. Signing on and making a character stand before all rules.</summary>
internal static class Rules
{
    private static readonly Dictionary<Type, IRule> all = new IRule[]
    {
        new Friends(),
        new Mail(),
        new Dates(),
        new Presents(),
        new RefreshExchange(),
    }.ToDictionary(static rule => rule.Request);

    public static IRule For(Request request) => all.TryGetValue(request.GetType(), out var rule) ? rule : throw new Refusal(Refused.WrongData);
}
