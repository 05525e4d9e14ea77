/*
 * Turns a friend list or the server's ranking into numbered rows and works out which of them fall
 * inside the view. Fill sorts the players and hands them to Show, which writes them into slots
 * made beforehand by Rows; a slot's index fixes both its rank and its place. The view's edges then
 * decide which slots GetShouldShowVOs offers. Gift states are not stored in the slots but looked
 * up in RankProxy at each reading.
 */
using System.Numerics;

namespace Orvane;

/// <summary>A player in a ranking.</summary>
public abstract class WidgetRankUnlimitedGridVO : BaseUnlimitedItemVO
{
    public string PlayerName { get; protected set; } = "";

    public string? PlayerFace { get; protected set; }

    public int PlayerID { get; protected set; }

    public int Star { get; protected set; }

    public int MaxLevel { get; protected set; }

    public int Rank => ID + 1;

    public bool IsMe => PlayerID == GM.playerId;
}

/// <summary>A friend, and what today's gifts allow.</summary>
public sealed class WidgetFriendRankUnlimitedGridVO : WidgetRankUnlimitedGridVO
{
    /// <summary>
    /// The sent list holds numbers as text, so the ID goes through the same RankProxy.Text before
    /// it is compared. Each reading asks the proxy anew, so a change there shows without another
    /// SetData.
    /// </summary>
    public bool canSendGift => !RankUI.Proxy.cachedTodaySend.Contains(RankProxy.Text(PlayerID));

    public bool canReceiveGift => Gift is not null;

    /// <summary>The gift that waits from this friend.</summary>
    public FriendRP? Gift => RankUI.Proxy.cachedToMyGiftRPs.Find(gift => gift.PlayerId == PlayerID);

    public override void SetData(object data)
    {
        var friend = (FriendRP)data;
        (PlayerName, PlayerFace, PlayerID, Star, MaxLevel) = (friend.PlayerName ?? "", friend.PlayerFace, friend.PlayerId, friend.Star, friend.MaxBattleLevel);
    }
}

/// <summary>Somebody of the whole server.</summary>
public sealed class WidgetGlobalRankUnlimitedGridVO : WidgetRankUnlimitedGridVO
{
    public override void SetData(object data)
    {
        var row = (SortRP)data;
        (PlayerName, PlayerFace, PlayerID, Star, MaxLevel) = (row.PlayerName ?? "", row.PlayerFace, row.PlayerId, row.Star, row.MaxBattleLevel);
    }
}

/// <summary>A ranking of up to 200 players, shown with a handful of rows.</summary>
public abstract class WidgetRankUnlimitedGrid : WidgetUnlimitedGrid
{
    private const int width = 628;
    private const int height = 105;
    private const int MaxIitemNum = 200;

    /// <summary>
    /// Slots from this index on may still hold players of an earlier, longer list, so everything
    /// that walks the slots has to stop here. PlayerRank would otherwise find a stale row.
    /// </summary>
    private int itemNum;

    /// <summary>The player's own place; −1: she is not among them.</summary>
    public int PlayerRank => itemVOs.Take(itemNum).Cast<WidgetRankUnlimitedGridVO>().FirstOrDefault(static row => row.IsMe)?.Rank ?? -1;

    protected override string moduleName => "rank";

    public void SV_ToTop() => SV_Items.ResetPosition();

    protected void Show<T>(IEnumerable<T> sorted) where T : class
    {
        itemNum = 0;
        // Slots are overwritten in place while their ID and rect stay, so the n-th player sorted
        // gets rank n. Take keeps the index within the slots that Rows made.
        foreach (var row in sorted.Take(MaxIitemNum)) itemVOs[itemNum++].SetData(row);
        Clear();
        Display();
        SV_Items.UpdatePosition();
    }

    protected override bool IsLong(int shown) => itemNum * height > ViewHeight;

    protected override void OnDrag() => Display();

    protected override ExceedingState GetExceedingState(Vector4 rect) =>
        rect.Y - height > topY ? ExceedingState.Top : rect.Y < bottomY ? ExceedingState.Bottom : ExceedingState.Unexceeding;

    protected override List<BaseUnlimitedItemVO> GetShouldShowVOs()
    {
        var first = Math.Clamp((int)(-topY / height), 0, itemNum);
        // The extra row covers a view that starts in the middle of one. With topY -250 and a view
        // of 630, first is 2 and count 7: rows 2 to 8 reach -945, past the lower edge at -880,
        // where six would end at -840. Near the end itemNum - first cuts the count, down to an
        // empty range.
        var count = Math.Min((int)MathF.Ceiling(ViewHeight / height) + 1, itemNum - first);
        return itemVOs.GetRange(first, count);
    }

    protected static List<BaseUnlimitedItemVO> Rows<T>() where T : BaseUnlimitedItemVO, new() =>
        [.. Enumerable.Range(0, MaxIitemNum).Select(static i => new T { ID = i, rect = new Vector4(0, -height * i, width, -height) })];
}

public sealed class WidgetFriendRankUnlimitedGrid : WidgetRankUnlimitedGrid
{
    protected override string prefabName => "FriendRankItem";

    /// <summary>The friends and the player herself, most stars first. Of equals the same one leads for both, as in the world's ranking.</summary>
    public void Fill(List<FriendRP> friends)
    {
        var player = GameManager.GetPlayerData()!;
        var me = new FriendRP { PlayerId = player.PlayerId, PlayerName = player.PlayerName, PlayerFace = ThirdPlatformManager.GetThirdPlatFormHeadIMGURL(), Star = player.BattleLevelStar };
        // Her own entry is dropped from the list before the fresh one is added, so she stands in
        // it once. Player 5 with 20 stars, then 7 and 3 with 12 each, come out as 5, 3, 7.
        Show(friends.Where(friend => friend.PlayerId != me.PlayerId).Append(me).OrderByDescending(static friend => friend.Star).ThenBy(static friend => friend.PlayerId));
    }

    protected override List<BaseUnlimitedItemVO> InitialVOs() => Rows<WidgetFriendRankUnlimitedGridVO>();
}

public sealed class WidgetGlobalRankUnlimitedGrid : WidgetRankUnlimitedGrid
{
    protected override string prefabName => "GlobalRankItem";

    /// <summary>
    /// The sort is stable: players with equal stars keep the order in which the list came.
    /// </summary>
    public void Fill(List<SortRP> ranking) => Show(ranking.OrderByDescending(static row => row.Star));

    protected override List<BaseUnlimitedItemVO> InitialVOs() => Rows<WidgetGlobalRankUnlimitedGridVO>();
}
