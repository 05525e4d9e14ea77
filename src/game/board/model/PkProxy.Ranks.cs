using Orvane.Engine;

namespace Orvane;

/// <summary>What the map leaves for the end of a battle.</summary>
public sealed partial class PkProxy
{
    private static readonly PerRun<Ranks> ranks = new(() => new Ranks());

    private sealed class Ranks
    {
        public List<SortRP> Server = [];
        public List<SortRP> Friends = [];
    }

    /// <summary>The present level's best of all players, in the server's order.</summary>
    public static List<SortRP> serverRankDatas { get => ranks.Value.Server; set => ranks.Value.Server = value; }

    /// <summary>The present level's best of the player's friends and herself, best first.</summary>
    public static List<SortRP> friendRankDatas { get => ranks.Value.Friends; set => ranks.Value.Friends = value; }

    /// <summary>The window that sells stamina is open.</summary>
    public static bool hasPowerSupply => Scene.Find<myspace.PowerSupplyPane>() is { IsOpen: true };
}
