using Orvane.Protocol;
using Orvane.World;

namespace Orvane;

/// <summary>Plays battles without seeing them, by the same presses as a player: at random, or so well that levels can be weighed.</summary>
internal sealed class BoardPlayer(Battle battle, Random random)
{
    private const int MostTurns = 400;
    private const int MostSteps = 100_000;
    private const int Tries = 24;

    private readonly List<int> path = [];
    private readonly List<int> best = [];

    /// <summary>The rules and boards of the game.</summary>
    public static BattleTables ReadTables()
    {
        var folder = Path.Combine(Content.FindAssets()!, "config");
        return new BattleTables(Read<RuleModelVO>("GameRule.txt"), Read<MapInfoVO>("GameMap.txt"));

        T Read<T>(string name) where T : class => ConfigText.Unpack<T>(File.ReadAllText(Path.Combine(folder, name)));
    }

    /// <summary>The five whom a player would have by then: one more element every few levels.</summary>
    public static Fighter?[] Party(BattleTables tables, int level)
    {
        string[] skins = ["GG001", "SKBoy002", "SKBoy003", "SKBoy001", "SKBoy004"];
        int[] joins = [1, 3, 11, 6, 16];
        var growth = (int)(0.42 * level);
        var awakening = level > 40 ? 2 : level > 20 ? 1 : 0;
        var party = new Fighter?[5];
        for (var slot = 0; slot < 5; slot++)
            if (level >= joins[slot]) party[slot] = Fighter.Of(tables, skins[slot], awakening, (slot == 0 ? 100 : 90) + (10 * growth) + (40 * awakening));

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
        var board = battle.Board;
        return $"level {battle.Rules.Level}, moves {battle.Steps.leftStep}, complete {battle.complete}, falls {board.moveItem.tweenNum}, done {board.moveComplete}, "
            + $"enemy skill {board.inEnemySkillTime}, shuffle {board.inUpdateMapTime}, prop {board.inUsePropTime}, enemy done {battle.enemyDealDone}, acted {battle.enemySkillExcute}";
    }

    /// <summary>Looks for a link, and keeps it in best.</summary>
    private bool Choose(bool isGood)
    {
        best.Clear();
        var bestWorth = 0.0;
        for (var attempt = 0; attempt < (isGood ? Tries : 200); attempt++)
        {
            Walk(isGood ? 64 : random.Next(3, 20));
            if (path.Count < 3) continue;

            var worth = isGood ? Worth() : 1;
            if (worth <= bestWorth) continue;

            bestWorth = worth;
            best.Clear();
            best.AddRange(path);
            if (!isGood) break;
        }

        if (best.Count == 0 && battle.Board.checkMapFlush.autoCheckCanLink()) best.AddRange(battle.Board.checkMapFlush.Found);
        return best.Count > 0;
    }

    private void Walk(int longest)
    {
        path.Clear();
        var board = battle.Board;
        var cell = LevelManager.Key(random.Next(8), random.Next(8));
        if (!board.canLinkMask(cell) || !LinkEnd.MayStart(board.map[cell]!)) return;

        path.Add(cell);
        var end = LinkEnd.Of(board.map[cell]!);
        while (path.Count < longest)
        {
            var (next, fewest) = (0, 9);
            var start = random.Next(8);
            for (var i = 0; i < 8; i++)
            {
                var direction = (start + i) % 8;
                var other = LevelManager.Step(cell, direction);
                if (!MayGo(board, cell, direction, end)) continue;

                // Where few ways lead on one goes first, so that less is left behind.
                var ways = 0;
                var then = end.With(board.map[other]!);
                for (var d = 0; d < 8; d++) ways += MayGo(board, other, d, then) ? 1 : 0;
                if (ways >= fewest) continue;

                (next, fewest) = (other, ways);
            }

            if (next == 0) return;

            path.Add(next);
            end = end.With(board.map[next]!);
            cell = next;
        }
    }

    private bool MayGo(LevelManager board, int cell, int direction, LinkEnd end)
    {
        var other = LevelManager.Step(cell, direction);
        return !path.Contains(other) && board.canLinkMask(other) && board.IsOpen(cell, direction) && end.MayFollow(board.map[other]!);
    }

    /// <summary>Long links, and what the goals ask for.</summary>
    private double Worth()
    {
        var board = battle.Board;
        var worth = (double)path.Count;
        foreach (var cell in path)
        {
            if (IsWanted(board.map[cell]!.targetType)) worth += 3;
            for (var direction = 0; direction < 4; direction++)
            {
                var side = LevelManager.Step(cell, direction);
                if (IsWanted(board.rectHDic[side]?.info.Target) || IsWanted(board.maskHDic[side]?.info.Target)) worth += 2;
            }

            if (board.groundHDic[cell] is not null) worth += 1;
            if (board.map[cell]!.isSuper) worth += 2;
            // What is to be brought down comes down when the cells under it are taken.
            for (var above = cell - 10; above > 20; above -= 10)
                if (board.map[above] is { info.IsCollected: true }) worth += 2;
        }

        return worth + (random.NextDouble() * 2);
    }

    private bool IsWanted(string? kind) => kind is { Length: > 0 } && battle.Target.targetDic.GetValueOrDefault(kind) > 0;
}
