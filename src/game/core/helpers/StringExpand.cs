using System.Globalization;
using Orvane.Engine;

namespace Orvane;

/// <summary>One entry of a need string: what is asked for and how much of it.</summary>
public sealed class NeedVO(string filedNmae, string value)
{
    /// <summary>The property of the player or the knight that it is compared with.</summary>
    public string FiledNmae { get; } = string.Concat(StringExpand.RawNamePreProcess(filedNmae).Split('_').Select(StringExpand.EXP_ToTitleCase));

    public string Value { get; } = value;

    public string rawName { get; } = filedNmae;
}

/// <summary>Reads the texts in which the rule tables write costs, needs and items.</summary>
public static class StringExpand
{
    /// <summary>"gold:100;fire_stone:5": entries of a name and a value. Empty entries are passed over.</summary>
    public static List<NeedVO> EXP_DecryptNeed2NeedVOs(this string rawNeed)
    {
        var needs = new List<NeedVO>();
        foreach (var entry in rawNeed.Split(';', StringSplitOptions.RemoveEmptyEntries))
        {
            var parts = entry.Split(':');
            if (parts.Length > 1) needs.Add(new NeedVO(parts[0], parts[1]));
            else Log.Warning($"The need \"{entry}\" says no amount.");
        }

        return needs;
    }

    public static string EXP_DecryptNeed2Content(this string rawNeed) => rawNeed;

    /// <summary>What the player calls an item; none for an unknown code.</summary>
    public static string? EXP_DecryptNeed2ItemName(this string itemCode)
    {
        if (Config.Map.Item.TryGetValue(itemCode, out var name)) return name;
        if (Gifts()?.FirstOrDefault(gift => gift.Gift_code == itemCode) is { } row) return row.Gift_name;

        Log.Error("又加了新的道具" + itemCode);
        return null;
    }

    public static string EXP_ItemCode2PropertyName(this string itemCode) => string.Concat(itemCode.Split('_').Select(EXP_ToTitleCase));

    public static string EXP_ToTitleCase(this string word)
    {
        var lower = word.ToLowerInvariant();
        return lower.Length == 0 ? lower : char.ToUpperInvariant(lower[0]) + lower[1..];
    }

    public static string RawNamePreProcess(string rawName) => Config.Map.ReplaceMap.GetValueOrDefault(rawName, rawName);

    /// <summary>Reads a time as the server writes it, whatever the device's language.</summary>
    public static DateTime EXP_DecryptString2DateTime(this string text) => DateTime.Parse(text);

    /// <summary>The items from one place to another, both included.</summary>
    public static string[] EXP_GetChildArray(this string[] parentArray, int from, int to)
    {
        if (from < 0 || to < from || to >= parentArray.Length) throw new ArgumentException("Args Error");

        return parentArray[from..(to + 1)];
    }

    /// <summary>The beginning of a text that is too long. Characters that make up one letter stay together.</summary>
    public static string EXP_Cut(this string text, int longest)
    {
        if (text.Length <= longest) return text;

        var end = 0;
        while (end + StringInfo.GetNextTextElementLength(text, end) is var next && next <= longest) end = next;
        return text[..end];
    }

    /// <summary>Counts each of the characters.</summary>
    public static bool EXP_Has(this string rawNeed, char[] chars, out int[] counts)
    {
        counts = new int[chars.Length];
        foreach (var letter in rawNeed)
            if (Array.IndexOf(chars, letter) is var at and >= 0) counts[at]++;

        return Array.Exists(counts, count => count > 0);
    }

    /// <summary>"a:10|b:20|": sizes of files. What stands behind the last bar is no entry.</summary>
    public static Dictionary<string, long> getSizeDic(this string text)
    {
        var sizes = new Dictionary<string, long>();
        foreach (var entry in text.Split('|')[..^1])
        {
            var parts = entry.Split(':');
            if (parts.Length > 1 && long.TryParse(parts[1], out var size)) sizes[parts[0]] = size;
        }

        return sizes;
    }

    private static IEnumerable<RuleConf_gift>? Gifts() => ApplicationFacade.Instance.RetrieveProxy("GiftProxy")?.Data as IEnumerable<RuleConf_gift>;
}
