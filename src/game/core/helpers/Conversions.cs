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
