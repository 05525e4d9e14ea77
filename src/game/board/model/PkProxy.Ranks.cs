using Orvane.Engine;

namespace Orvane;

/// <summary>What the map leaves for the end of a battle.</summary>
public sealed partial class PkProxy
{
    /// <summary>The present level's best of all players, in the server's order.</summary>
    public static List<SortRP> serverRankDatas { get => state.Value.ServerRanks; set => state.Value.ServerRanks = value; }

    /// <summary>The present level's best of the player's friends and herself, best first.</summary>
    public static List<SortRP> friendRankDatas { get => state.Value.FriendRanks; set => state.Value.FriendRanks = value; }

    /// <summary>The window that sells stamina is open.</summary>
    public static bool hasPowerSupply => Scene.Find<myspace.PowerSupplyPane>() is { IsOpen: true };
}
