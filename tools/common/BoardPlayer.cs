using Orvane.Protocol;
using Orvane.World;

namespace Orvane;

/// <summary>Plays battles without seeing them, by the same presses as a player: at random, or like a person, so that levels can be weighed.</summary>
internal sealed class BoardPlayer(Battle battle, Random random)
{
    private const int MostTurns = 400;
    private const int MostSteps = 100_000;

    // So many places a person looks at before she decides, and of the links she sees one of the best will do.
    private const int Looks = 20;
    private const int GoodEnough = 3;
    private const double NearlyAsGood = 0.7;

    private readonly LinkWorth worth = new(battle);
    private readonly List<int> path = [];
    private readonly List<int> best = [];
    private readonly List<(double Worth, int[] Cells)> seen = [];
    private bool seesWeeding;

    /// <summary>The rules and boards of the game.</summary>
    public static BattleTables ReadTables()
    {
        var folder = Path.Combine(Content.FindAssets()!, "config");
        return new BattleTables(Read<RuleModelVO>("GameRule.txt"), Read<MapInfoVO>("GameMap.txt"));

        T Read<T>(string name) where T : class => ConfigText.Unpack<T>(File.ReadAllText(Path.Combine(folder, name)));
    }

    /// <summary>The five whom a player would have by then, as strong as she has made them: one more element every few levels.</summary>
    public static Fighter?[] Party(BattleTables tables, int level)
    {
        string[] skins = ["GG001", "SKBoy002", "SKBoy003", "SKBoy001", "SKBoy004"];
        int[] joins = [1, 13, 24, 6, 40];
        // Beyond the first book each level of strength costs more than the levels of the road bring.
        var attack = 130 + (int)((2.6 * Math.Min(level, 60)) + (1.1 * Math.Max(0, level - 60)));
        var party = new Fighter?[5];
        for (var slot = 0; slot < 5; slot++)
            if (level >= joins[slot]) party[slot] = Fighter.Of(tables, skins[slot], level > 20 ? 1 : 0, attack);

        return party;
    }

    /// <summary>Moves that were left when the goals were met.</summary>
    public int MovesLeft { get; private set; }

    public int Longest { get; private set; }

    /// <summary>How often a prop is used in place of a link, from 0 to 1.</summary>
    public double PropShare { get; init; }

    /// <summary>Plays on as soon as the board can be touched, whatever else still happens.</summary>
    public bool IsHasty { get; init; }

    /// <summary>After each turn, when everything has come to rest.</summary>
    public Action? Rested { get; init; }

    /// <summary>Plays to the end.</summary>
    /// <param name="isGood">Takes one of the best links it sees, instead of any.</param>
    /// <returns>Whether it won.</returns>
    public bool Play(bool isGood)
    {
        battle.Begin();
        battle.Enemies.resetEnemy();
        Rest();
        for (var turn = 0; turn < MostTurns && !battle.IsWon && !battle.Steps.fail; turn++)
        {
            if (PropShare > 0 && random.NextDouble() < PropShare)
            {
                UseAnyProp();
                Rest();
                continue;
            }

            // Nothing to link, and five shuffles have not helped.
            if (!Choose(isGood)) break;

            MovesLeft = battle.Steps.leftStep - 1;
            Longest = Math.Max(Longest, best.Count);
            Link(best);
            Rest();
        }

        return battle.IsWon;
    }

    public void Link(IReadOnlyList<int> cells)
    {
        var board = battle.Board;
        if (!board.linkItem.Press(cells[0])) throw new InvalidOperationException($"The board can't be touched: {State()}");

        for (var i = 1; i < cells.Count; i++)
            if (!board.linkItem.Drag(cells[i])) throw new InvalidOperationException($"The link breaks at {i} of {string.Join(' ', cells)}.");

        if (!board.linkItem.Release()) throw new InvalidOperationException("The link was not played.");
    }

    private void UseAnyProp()
    {
        var kind = random.Next(LevelItems.Reset, LevelItems.Wand + 1);
        var cells = LevelManager.Cells.ToArray().Where(cell => battle.Props.IsTarget(kind, cell)).ToArray();
        if (kind == LevelItems.Reset) battle.Props.useresetPropSec();
        else if (cells.Length == 0) return;
        else if (kind == LevelItems.Hammer) battle.Props.useHamerPropSec(cells[random.Next(cells.Length)]);
        else battle.Props.useMagicPropSec(battle.Board.map[cells[random.Next(cells.Length)]]!.baseColor);
    }

    /// <summary>One of the best links there are.</summary>
    public IReadOnlyList<int> Best()
    {
        Choose(isGood: true);
        return best;
    }

    /// <summary>Lets everything happen that is planned.</summary>
    public void Rest()
    {
        for (var step = 0; !(IsHasty && battle.Board.canClickHandler) && battle.Clock.Next(); step++)
            if (step > MostSteps) throw new InvalidOperationException($"The battle never comes to rest: {State()}");

        Rested?.Invoke();
    }

    public string State()
    {
        return $"level {battle.Rules.Level}, moves {battle.Steps.leftStep}, held by {battle.Held}, falls {battle.Board.moveItem.tweenNum}, acted {battle.enemySkillExcute}";
    }

    /// <summary>Looks for a link, and keeps it in best.</summary>
    private bool Choose(bool isGood)
    {
        best.Clear();
        if (isGood) LookRound();
        else TakeAny();

        if (best.Count == 0 && battle.Board.checkMapFlush.autoCheckCanLink()) best.AddRange(battle.Board.checkMapFlush.Found);
        return best.Count > 0;
    }

    private void TakeAny()
    {
        const int MostTries = 200;
        for (var i = 0; i < MostTries && best.Count == 0; i++)
        {
            Walk(AnyCell(), random.Next(3, 20), isAimed: false);
            if (path.Count >= 3) best.AddRange(path);
        }
    }

    private void LookRound()
    {
        worth.Look();
        seen.Clear();
        seesWeeding = false;
        for (var look = 0; look < Looks; look++)
        {
            // The eye goes to what is wanted as often as anywhere else.
            var isAimed = look % 2 == 0 && worth.Interesting.Count > 0;
            Walk(isAimed ? worth.Interesting[random.Next(worth.Interesting.Count)] : AnyCell(), 64, isAimed: true);
            Keep();
        }

        for (var direction = -1; worth.Eater > 0 && direction < 8; direction++)
        {
            Walk(direction < 0 ? worth.Eater : LevelManager.Step(worth.Eater, direction), 64, isAimed: true);
            Keep();
        }

        // Whoever has seen no link that takes a flower looks round the flowers once more.
        for (var look = 0; look < Looks && worth.Garden.Count > 0 && !seesWeeding; look++)
        {
            Walk(worth.Garden[random.Next(worth.Garden.Count)], 64, isAimed: true);
            Keep();
        }

        if (seen.Count == 0) return;

        seen.Sort(static (a, b) => b.Worth.CompareTo(a.Worth));
        var choice = seen.Take(GoodEnough).Count(link => link.Worth >= seen[0].Worth * NearlyAsGood);
        best.AddRange(seen[random.Next(Math.Max(1, choice))].Cells);
    }

    private void Keep()
    {
        if (path.Count < 3) return;

        var length = worth.BestLength(path);
        path.RemoveRange(length, path.Count - length);
        var value = worth.Of(path);
        seesWeeding |= worth.IsWeeding;
        // The same link by another way is no other link.
        if (!seen.Exists(link => Math.Abs(link.Worth - value) < 0.01)) seen.Add((value, [.. path]));
    }

    private int AnyCell() => LevelManager.Key(random.Next(8), random.Next(8));

    private void Walk(int cell, int longest, bool isAimed)
    {
        path.Clear();
        var board = battle.Board;
        if (!board.canLinkMask(cell) || !LinkEnd.MayStart(board.map[cell]!)) return;

        path.Add(cell);
        var end = LinkEnd.Of(board.map[cell]!);
        while (path.Count < longest)
        {
            var (next, fewest) = (0, double.MaxValue);
            var start = random.Next(8);
            for (var i = 0; i < 8; i++)
            {
                var direction = (start + i) % 8;
                var other = LevelManager.Step(cell, direction);
                if (!MayGo(board, cell, direction, end)) continue;

                var ways = Cost(board, other, end.With(board.map[other]!), isAimed);
                if (ways < fewest) (next, fewest) = (other, ways);
            }

            if (next == 0) return;

            path.Add(next);
            end = end.With(board.map[next]!);
            cell = next;
        }
    }

    /// <summary>Where few ways lead on one goes first, so that less is left behind; and 穆穆 goes where the cakes are.</summary>
    private double Cost(LevelManager board, int cell, LinkEnd then, bool isAimed)
    {
        if (isAimed && worth.Eater > 0 && then.HasEater) return cell == worth.Eater ? -1 : worth.ToCake(cell);

        var ways = 0;
        for (var direction = 0; direction < 8; direction++) ways += MayGo(board, cell, direction, then) ? 1 : 0;
        return isAimed ? ways - worth.Pull(cell) : ways;
    }

    private bool MayGo(LevelManager board, int cell, int direction, LinkEnd end)
    {
        var other = LevelManager.Step(cell, direction);
        return !path.Contains(other) && board.canLinkMask(other) && board.IsOpen(cell, direction) && end.MayFollow(board.map[other]!);
    }
}
