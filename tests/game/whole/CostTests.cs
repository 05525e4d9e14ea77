using System.Numerics;
using Orvane.Engine;

namespace Orvane.Game.Tests.Whole;

/// <summary>Whatever takes something from her says so to her finger. Else it would count when it has only just come under it.</summary>
public sealed class CostTests : IDisposable
{
    private TestGame? game;
    private ISheet? front;

    public void Dispose() => game?.Dispose();

    [Fact]
    public void Whatever_costs_something_is_marked()
    {
        var known = new HashSet<string>();
        foreach (var room in EveryRoom.Names)
        {
            Enter(room);
            var free = EveryRoom.Things().Where(thing => thing.Get<Collider>() is { Costs: false, LeadsAway: false } && known.Add(thing.Path.TrimEnd("0123456789".ToCharArray())));
            foreach (var (path, place) in free.Select(static thing => (thing.Path, Hand.MiddleOf(thing))).ToList())
            {
                if (Sheets.Front != front || Input.Over(place)?.Path != path) Enter(room);
                Assert.Equal((path, ""), (path, Tap(place)));
            }
        }
    }

    private void Enter(string room)
    {
        game?.Dispose();
        game = EveryRoom.Enter(room);
        front = Sheets.Front;
    }

    /// <returns>What it has taken.</returns>
    private string Tap(Vector2 place)
    {
        var before = new Belongings(game!);
        Hand.Down(place);
        game!.Step();
        Hand.Up();
        game.Step(0.3f);
        var lost = new Belongings(game).LostSince(before);
        if (Sheets.Front == front) return lost;

        // What has opened is closed again.
        Hand.Press(Key.Escape);
        game.Step(0.5f);
        return lost;
    }
}
