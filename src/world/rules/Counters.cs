/*
 * Turns a player's numbers and her gift list into the bytes of one PlayerChangedRP message.
 */
namespace Orvane.World;

/// <summary>The counters of a player as the client copies them.</summary>
internal static class Counters
{
    /// <summary>
    /// The bytes hold the values as they are at the call, so it belongs after the last change to
    /// the player. A counter that is not listed here does not reach the client by this message.
    /// </summary>
    public static byte[] Of(Client player) => SerializerExtension.Serialize(new PlayerChangedRP
    {
        Gold = player.Gold,
        FireStone = player.FireStone,
        SoilStone = player.SoilStone,
        WindStone = player.WindStone,
        WaterStone = player.WaterStone,
        Money = player.Money,
        PlayerLevel = player.PlayerLevel,
        Attack = player.Attack,
        BreakCount = player.BreakCount,
        StarKey = player.StarKey,
        MaxBattleLevel = player.MaxBattleLevel,
        Power = player.Power,
        MaxPower = player.MaxPower,
        Brand = player.Brand,
        ItemReset = player.ItemReset,
        ItemHammer = player.ItemHammer,
        ItemWand = player.ItemWand,
        DawnStone = player.DawnStone,
        FriendCoin = player.FriendCoin,
        MagicDice = player.MagicDice,
        Gifts = player.Gifts,
    });
}
