namespace Orvane;

/// <summary>The month card as the shop sells it, and how long cards run.</summary>
public static class MonthCard
{
    public const string Code = "vip_month";

    /// <summary>Server and client may differ by so much. A card of thirty days never has thirty-one.</summary>
    private static readonly TimeSpan tolerance = TimeSpan.FromMinutes(1);

    public static int DaysLeft => DaysUntil(GameManager.GetPlayerData()?.MonthCardExpiredTime);

    public static bool IsRunning => DaysLeft > 0;

    /// <summary>A begun day counts; 0 when no card runs.</summary>
    public static int DaysUntil(string? expiry) => DateTime.TryParse(expiry, out var end)
        ? Math.Max(0, (int)Math.Ceiling((end - GameManager.ServerTime - tolerance).TotalDays))
        : 0;
}
