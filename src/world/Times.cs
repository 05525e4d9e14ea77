namespace Orvane.World;

/// <summary>Times as they travel.</summary>
internal static class Times
{
    public const string Form = "yyyy-MM-dd HH:mm:ss";

    /// <summary>Stands where something has not happened yet.</summary>
    public static readonly DateTime Never = new(2000, 1, 1);

    public static string Text(this DateTime time) => time.ToString(Form);

    public static DateTime Read(string? text) => DateTime.TryParseExact(text, Form, null, default, out var time) ? time : Never;
}
