namespace Orvane.World;

/// <summary>What a player may be called.</summary>
internal static class Names
{
    private const int Longest = 7;
    private const string Forbidden = "$|,;:[]"; // the client reads commands in these

    public static string Check(Realm realm, string? typed)
    {
        var name = (typed ?? "").Trim();
        if (name.Length is 0 or > Longest || name.Any(static c => Forbidden.Contains(c) || char.IsControl(c)) || !realm.IsFree(name))
            throw new Refusal(Refused.BadName);

        return name;
    }
}
