using Orvane.Engine;

namespace Orvane;

/// <summary>Friends, those who would like to be, and today's gifts, as last heard.</summary>
public sealed class RankProxy() : Proxy(NAME)
{
    public const string NAME = "RankProxy";

    public List<FriendRP> cachedFriendRPs { get; set; } = [];

    public List<FriendRP> cachedRequests { get; set; } = [];

    /// <summary>Numbers of the players who have got today's gift.</summary>
    public List<string> cachedTodaySend { get; set; } = [];

    /// <summary>Numbers of the players whose gift was taken today.</summary>
    public List<string> cachedTodayReceive { get; set; } = [];

    /// <summary>Gifts that wait: who sent them, and their own numbers.</summary>
    public List<FriendRP> cachedToMyGiftRPs { get; set; } = [];

    internal static string[] RequestDot(int playerId) => [DotNotificationManager.Rank, DotNotificationManager.FriendRequest, Text(playerId)];

    internal static string[] GiftDot(int playerId) => [DotNotificationManager.Rank, DotNotificationManager.FriendGift, Text(playerId)];

    internal static string Text(int playerId) => playerId.ToString();

    /// <summary>Who is no friend any more leaves no gift behind that could be taken.</summary>
    internal void DropGiftsOf(int playerId)
    {
        cachedToMyGiftRPs.RemoveAll(gift => gift.PlayerId == playerId);
        DotNotificationManager.Instance?.RemoveLeafNode(GiftDot(playerId));
    }

    /// <summary>"sent|taken", both lists of numbers between commas. A half that is missing is empty.</summary>
    internal void ReadLedger(string? ledger)
    {
        var halves = (ledger ?? "").Split('|');
        cachedTodaySend = Numbers(halves[0]);
        cachedTodayReceive = halves.Length > 1 ? Numbers(halves[1]) : [];

        static List<string> Numbers(string half) => [.. half.Split(',', StringSplitOptions.RemoveEmptyEntries)];
    }
}
