namespace Orvane;

/// <summary>Numbers as the screens write them.</summary>
public static class IntExpand
{
    private const int HighestAwakening = 3;
    private const string ChineseDigits = "零一二三四五六七八九十";

    public static string EXP_DecryptAwakeLevel2Content_Knight(this int awakeLevel) => Decrypt(awakeLevel);

    public static string EXP_DecryptAwakeLevel2Content_Goddess(this int awakeLevel) => Decrypt(awakeLevel);

    public static string EXP_Int2ChineseInt(this int num) => num is >= 0 and <= 10 ? ChineseDigits[num].ToString() : "？";

    public static bool EXP_Int2Bool(this int value) => value != 0;

    // "@1" is drawn as a lit star, "@2" as a dark one.
    private static string Decrypt(int awakeLevel)
    {
        if (awakeLevel is < 0 or > HighestAwakening) throw new ArgumentOutOfRangeException(nameof(awakeLevel), "超出范围的觉醒等级");

        return string.Concat(Enumerable.Repeat("@1", awakeLevel).Concat(Enumerable.Repeat("@2", HighestAwakening - awakeLevel)));
    }
}

public static class BoolExpand
{
    public static int EXP_Bool2Int(this bool value) => value ? 1 : 0;
}

public static class DateTimeExpand
{
    public static string EXP_DecryptDateTime2String(this DateTime date) =>
        $"{date.Year}-{date.Month}-{date.Day} {date.Hour}:{date.Minute}:{date.Second}";
}

/// <summary>What is left of a time, as countdowns show it.</summary>
public static class TimeSpanExpand
{
    /// <summary>"mm:ss", for what lasts less than an hour.</summary>
    public static string ToMinutes(this TimeSpan left) => left.ToString(@"mm\:ss");

    /// <summary>"hh:mm:ss". Hours may be more than a day has.</summary>
    public static string ToHours(this TimeSpan left) => $"{(int)left.TotalHours:00}:{left.Minutes:00}:{left.Seconds:00}";

    /// <summary>Days, hours, minutes and seconds. Parts that are 0 before the first other one are left out.</summary>
    public static string ToWords(this TimeSpan left) => string.Concat(
        left.TotalDays >= 1 ? $"{left.Days}天" : "",
        left.TotalHours >= 1 ? $"{left.Hours}时" : "",
        left.TotalMinutes >= 1 ? $"{left.Minutes}分" : "",
        $"{left.Seconds}秒");
}

public static class SizeExpand
{
    /// <summary>Bytes as megabytes, with two decimals.</summary>
    public static string ToMegabytes(this long bytes) => (bytes / (1024f * 1024)).ToString("F2");
}
