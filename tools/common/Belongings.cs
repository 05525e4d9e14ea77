/*
 * Takes stock of what a player owns in a test game, so that two moments can be compared. The
 * constructor reads her stored state and asks the game for the date board, letters and friends;
 * LostSince then sets a later stock against an earlier one and names what shrank, as in "gold 500
 * -> 300".
 */
using Orvane.Game.Tests;

namespace Orvane;

/// <summary>All that a tap can take from her, as the world has it.</summary>
internal sealed class Belongings
{
    /// <summary>
    /// Each stock is filled with the same names, so LostSince can look up any of them in the
    /// earlier one.
    /// </summary>
    private readonly Dictionary<string, int> counts;

    public Belongings(TestGame game)
    {
        var she = game.World.Read(game.Player.PlayerId);
        counts = new()
        {
            ["crystals"] = she.Money,
            ["gold"] = she.Gold,
            ["tickets"] = she.Brand,
            ["dawn stones"] = she.DawnStone,
            ["stones"] = she.FireStone + she.SoilStone + she.WindStone + she.WaterStone,
            ["coins"] = she.FriendCoin,
            ["keys"] = she.StarKey,
            ["dice"] = she.MagicDice,
            ["props"] = she.ItemReset + she.ItemHammer + she.ItemWand,
            ["stamina"] = she.Power,
            ["presents"] = she.Gifts!.Sum(static gift => gift.Num),
            ["steps of a date"] = game.Ask<KnightAppointmentRP>(new AppointmentRQ { Type = AppointmentRQ.Board })!.Power,
            ["letters"] = game.Ask<List<MessageRP>>(new MessageRQ { Type = MessageRQ.All })!.Count,
            // Whoever asks and is heard becomes one.
            ["friends, present or future"] = Players(FriendRQ.Friends) + Players(FriendRQ.Requests),
        };

        // Accepting a request moves a player from one list to the other, which leaves the sum of
        // both unchanged.
        int Players(int kind) => game.Ask<List<FriendRP>>(new FriendRQ { Type = kind })!.Count;
    }

    /// <summary>What has become less since then; empty when nothing has.</summary>
    public string LostSince(Belongings before) =>
        string.Join(", ", counts.Where(thing => thing.Value < before.counts[thing.Key]).Select(thing => $"{thing.Key} {before.counts[thing.Key]} -> {thing.Value}"));

    public override string ToString() => string.Join(", ", counts.Select(static thing => $"{thing.Value} {thing.Key}"));
}
