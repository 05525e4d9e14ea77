/*
 * Plays chosen battle levels and films what one board piece does in each. Walk goes through the
 * pieces in one session, Look shows those of Grow alone, and Lessons shows what is told when three
 * levels open. A typical scene begins a level, overwrites cells so that a link of one colour lies
 * ready, draws it, films it and rests before the next scene. All of them share Battle and Board,
 * which are read from the running game, so a level must have been begun before either is touched.
 */
using myspace;
using Orvane.Engine;

namespace Orvane.Tour;

/// <summary>
/// What the rarer pieces of the board do: Mumu eats, a monster jumps, crystals wake, lamps and balls change their colours, water falls, boxes
/// burst, a link changes its colour, a small statue is found, flowers grow and are cut, hourglasses give moves, and runes shine.
/// </summary>
internal static class PiecesRoad
{
    /// <summary>Has won 72 levels.</summary>
    public static Guest Gardener { get; } = new(static player => (player.MaxBattleLevel, player.GuideStep) = (72, 310));

    /// <summary>
    /// Looked up at each use and never kept, so a scene cannot go on working with the battle of an
    /// earlier level. Without a PkView in the scene the read throws.
    /// </summary>
    private static Battle Battle => Scene.Find<PkView>()!.battle!;

    private static LevelManager Board => Battle.Board;

    public static void Walk(Traveller traveller)
    {
        Roads.Enter(traveller);

        // Over one ball to the left, over others to the right, and to the cake.
        BattleRoad.Begin(traveller, 8);
        int[] way = [Cell(4, 3), Cell(5, 2), Cell(5, 3), Cell(4, 4), Cell(5, 5)];
        Board.Become(Board.map[way[0]]!, "3180");
        // The end of a range is exclusive, so way[1..4] recolours the three cells between the
        // first and the last.
        foreach (var cell in way[1..4]) Board.Become(Board.map[cell]!, "2");
        Board.Become(Board.map[way[4]]!, "3186");
        Link(traveller, way);
        traveller.Film("mumu", 8, 0.15f);
        BattleRoad.Rest(traveller);

        BattleRoad.Begin(traveller, 38);
        // The cell is remembered before the link is drawn, because the wait below watches this
        // same cell until it is empty.
        var monster = LevelManager.Cells.ToArray().First(static cell => Board.rectHDic[cell] is { isJumpMonster: true });
        // The fixed seed gives the same random numbers on each run, so the choice of link changes
        // only with the board or the player's rules.
        Link(traveller, new BoardPlayer(Battle, new Random(5)).Best());
        traveller.Until("the monster jumps", () => Board.rectHDic[monster] is null, 30);
        traveller.Film("monster", 7, 0.15f);
        BattleRoad.Rest(traveller);

        BattleRoad.Begin(traveller, 30);
        var crystal = LevelManager.Cells.ToArray().Select(static cell => Board.map[cell]).First(static element => element is { isFuSu: true })!;
        // The row comes from the side with more room and ends on the crystal. With posx 5 the
        // offsets are -3, -2, -1, 0; with posx 2 they are 3, 2, 1, 0.
        var start = crystal.posx > 3 ? -1 : 1;
        int[] row = [crystal.Cell + (3 * start), crystal.Cell + (2 * start), crystal.Cell + start, crystal.Cell];
        foreach (var cell in row[..3]) Board.Become(Board.map[cell]!, $"{crystal.baseColor}");
        crystal.universalUseTime = 4;
        Link(traveller, row);
        traveller.Film("crystal", 8, 0.2f);
        BattleRoad.Rest(traveller);

        BattleRoad.Begin(traveller, 37);
        Link(traveller, new BoardPlayer(Battle, new Random(5)).Best());
        traveller.Until("other colours", () => !Board.linkItem.equColorChangeFlag, 30);
        traveller.Film("colours", 5, 0.15f);
        BattleRoad.Rest(traveller);

        // Props take off a colour, and lay the balls out anew.
        Battle.Props.useMagicPropSec(4);
        traveller.Film("wand", 5, 0.25f);
        BattleRoad.Rest(traveller);
        // No level is begun between the props, so the shuffle works on the board that the wand has
        // left.
        Battle.Props.useresetPropSec();
        traveller.Film("shuffle", 4, 0.1f);
        BattleRoad.Rest(traveller);

        BattleRoad.Begin(traveller, 25);
        var lamp = LevelManager.Cells.ToArray().First(static cell => Board.map[cell] is { isFruit: true });
        // As with the crystal, the link runs towards the wider side: a lamp in column 5 takes
        // offsets -1 and -2, one in column 2 takes 1 and 2. The lamp itself is not recoloured.
        var side = LevelManager.Column(lamp) > 3 ? -1 : 1;
        int[] lit = [lamp, lamp + side, lamp + (2 * side)];
        foreach (var cell in lit[1..]) Board.Become(Board.map[cell]!, $"{Board.map[lamp]!.baseColor}");
        Link(traveller, lit);
        traveller.Film("lamp", 5, 0.2f);
        BattleRoad.Rest(traveller);

        // Water reaches the bottom.
        BattleRoad.Begin(traveller, 16);
        var water = LevelManager.Cells.ToArray().Last(static cell => Board.map[cell] is { info.IsCollected: true });
        // Clears the column under the water, one row (10 in the key) at a time, and stops at the
        // first cell without a piece.
        for (var cell = water + 10; Board.map[cell] is { } below; cell += 10) Board.Vanish(below);
        // No link is drawn here, so the hold is set and the fall started by hand.
        Battle.Hold(Holds.Link);
        Board.move();
        traveller.Film("water", 9, 0.15f);
        BattleRoad.Rest(traveller);

        // Two links beside a box.
        BattleRoad.Begin(traveller, 15);
        // Both rounds refill and link the same three cells in one battle, so the second strikes
        // what the first has left of the box.
        foreach (var name in (ReadOnlySpan<string>)["box", "splinters"])
        {
            traveller.Stop($"{name}-before");
            LinkOf(traveller, "4", Cell(5, 4), Cell(5, 5), Cell(5, 6));
            traveller.Film(name, 6, 0.15f);
            BattleRoad.Rest(traveller);
        }

        BattleRoad.Begin(traveller, 44);
        traveller.Stop("universal");
        foreach (var cell in (ReadOnlySpan<int>)[Cell(3, 4), Cell(3, 5)]) Board.Become(Board.map[cell]!, "2");
        foreach (var cell in (ReadOnlySpan<int>)[Cell(3, 1), Cell(3, 2)]) Board.Become(Board.map[cell]!, "1");
        // Drawn without Link, which would let go at once: the picture of the joined colours has to
        // be taken while the link is still held.
        traveller.Draw([.. new[] { Cell(3, 1), Cell(3, 2), Cell(3, 3) }.Select(BattleRoad.Pixel)]);
        traveller.Wait(0.4f);
        traveller.Stop("any-colour");
        traveller.LetGo();
        BattleRoad.Rest(traveller);

        BattleRoad.Begin(traveller, 34);
        LinkOf(traveller, "1", Cell(4, 3), Cell(4, 4), Cell(4, 5));
        traveller.Film("small-statue", 10, 0.2f);
        BattleRoad.Rest(traveller);

        BattleRoad.Begin(traveller, 59);
        traveller.Stop("greeting");
        Grow(traveller);
    }

    /// <summary>The pieces of the second book alone.</summary>
    public static void Look(Traveller traveller)
    {
        Roads.Enter(traveller);
        Grow(traveller);
    }

    /// <summary>What is told about them when a player meets them first.</summary>
    public static void Lessons(Traveller traveller)
    {
        Roads.Return(traveller);
        foreach (var (level, name) in new[] { (73, "flower"), (85, "hourglass"), (101, "rune") })
        {
            BattleRoad.Begin(traveller, level);
            traveller.Stop($"{name}-lesson");
            traveller.TapAt(BattleRoad.Pixel(Cell(0, 0)));
            traveller.Wait(0.5f);
            traveller.Stop($"{name}-learnt");
            // The next lesson comes after the victory.
            TutorManager.SendNotification_TutorGo($"PkWin{level}");
        }
    }

    /// <summary>
    /// Needs a traveller who is already past the title, since it begins levels directly; Walk and
    /// Look enter the game first. The two flower links share one battle, so the second meets the
    /// flower that grew after the first.
    /// </summary>
    private static void Grow(Traveller traveller)
    {
        // A link far from all flowers, and one that touches two.
        BattleRoad.Begin(traveller, 73);
        traveller.Stop("flowers");
        LinkOf(traveller, "1", Cell(5, 3), Cell(5, 4), Cell(5, 5));
        traveller.Until("a new flower", () => !Board.linkItem.flowerGrowFlag, 30);
        traveller.Film("flower-grows", 10, 0.05f);
        BattleRoad.Rest(traveller);
        traveller.Stop("flower-grown");
        LinkOf(traveller, "4", Cell(0, 2), Cell(0, 3), Cell(0, 4));
        traveller.Film("flower-cut", 8, 0.12f);
        BattleRoad.Rest(traveller);
        traveller.Stop("flowers-left");

        BattleRoad.Begin(traveller, 85);
        traveller.Stop("hourglasses");
        LinkOf(traveller, "2", Cell(3, 2), Cell(3, 3), Cell(3, 4));
        traveller.Film("hourglass-freed", 14, 0.12f);
        BattleRoad.Rest(traveller);
        traveller.Stop("moves-found");

        // What stood above the link comes to lie on the runes of its colours.
        BattleRoad.Begin(traveller, 101);
        traveller.Stop("runes");
        LinkOf(traveller, "1", Cell(5, 2), Cell(5, 3), Cell(5, 4), Cell(5, 5));
        traveller.Until("runes that shine", () => Board.groundHDic[Cell(4, 2)] is null, 30);
        traveller.Film("rune-lit", 14, 0.12f);
        BattleRoad.Rest(traveller);
        traveller.Stop("runes-left");
    }

    /// <summary>
    /// Replaces the pieces in the cells before linking them, so the link does not depend on what
    /// the level deals. The cells must hold pieces already, and their order is the order of the
    /// stroke.
    /// </summary>
    private static void LinkOf(Traveller traveller, string color, params int[] cells)
    {
        foreach (var cell in cells) Board.Become(Board.map[cell]!, color);
        Link(traveller, cells);
    }

    private static int Cell(int row, int column) => LevelManager.Key(row, column);

    /// <summary>
    /// Returns without resting the board; callers film, wait or rest afterwards.
    /// </summary>
    private static void Link(Traveller traveller, IReadOnlyList<int> cells)
    {
        traveller.Draw([.. cells.Select(BattleRoad.Pixel)]);
        traveller.LetGo();
    }
}
