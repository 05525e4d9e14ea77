/*
 * Splits one answer into a friends list and an all-players list, shares both with PkProxy, and
 * hands the chosen one to the base strip to draw.
 */
using Orvane;

namespace myspace;

/// <summary>The best of a level: among all players, or among friends.</summary>
public sealed class RankScroll : RankStrip
{
    private List<SortRP> serverDatas = [];
    private List<SortRP> friendDatas = [];

    protected override int OffsetY => -261;

    public override void Clear()
    {
        Take([], []);
        base.Clear();
    }

    public void setRankDatas(List<SortRP> list)
    {
        // Rows of type 2 keep the order they came in; the others are sorted here, highest
        // LevelMark first.
        Take([.. list.Where(static row => row.Type == 2)], [.. list.Where(static row => row.Type != 2).OrderByDescending(static row => row.LevelMark)]);
        setRankType(isFriend: true);
    }

    public void setRankType(bool isFriend) => Show(isFriend ? friendDatas : serverDatas);

    private void Take(List<SortRP> server, List<SortRP> friends)
    {
        PkProxy.serverRankDatas = serverDatas = server;
        PkProxy.friendRankDatas = friendDatas = friends;
    }
}
