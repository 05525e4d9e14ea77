using System.Globalization;
using System.Text;

namespace Orvane.World;

/// <summary>What a player may be called.</summary>
internal static class Names
{
    private const int Longest = 7;
    private const string Forbidden = "$|,;:[]"; // the client reads commands in these
    private const string Unseen = "\u115F\u1160\u2800\u3164\uFFA0"; // letters without a picture

    public static string Check(Realm realm, string? typed)
    {
        var name = (typed ?? "").Trim();
        if (name.Length is 0 or > Longest || name.Contains("  ", StringComparison.Ordinal) || !name.EnumerateRunes().All(CanBeSeen) || !realm.IsFree(name))
            throw new Refusal(Refused.BadName);

        return name;
    }

    /// <summary>Nobody may hide behind a name that looks like another one, or like none.</summary>
    private static bool CanBeSeen(Rune sign) => sign.Value == ' ' || (!(Forbidden + Unseen).Contains($"{sign}", StringComparison.Ordinal) && Rune.GetUnicodeCategory(sign) is not
        (UnicodeCategory.Control or UnicodeCategory.Format or UnicodeCategory.SpaceSeparator or UnicodeCategory.LineSeparator or UnicodeCategory.ParagraphSeparator
        or UnicodeCategory.NonSpacingMark or UnicodeCategory.EnclosingMark or UnicodeCategory.PrivateUse or UnicodeCategory.OtherNotAssigned or UnicodeCategory.Surrogate));
}
