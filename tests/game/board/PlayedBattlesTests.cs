namespace Orvane.Game.Tests.Board;

/// <summary>Thousands of battles by random hands. A fault says which level and seed to play again.</summary>
public sealed class PlayedBattlesTests
{
    private static readonly Lazy<BattleTables> tables = new(BoardPlayer.ReadTables);

    public static BattleTables Tables => tables.Value;

    [Fact]
    public void Every_level_can_be_played_at_random_without_a_fault()
    {
        var faults = new System.Collections.Concurrent.ConcurrentBag<string>();
        Parallel.For(0, Tables.LevelCount * 40, run =>
        {
            var (level, seed) = ((run % Tables.LevelCount) + 1, run);
            var battle = new Battle(Tables, level, BoardPlayer.Party(Tables, level), seed);
            var player = new BoardPlayer(battle, new Random(seed)) { Rested = () => Check(battle) };
            try
            {
                player.Play(isGood: run % 3 == 0);
            }
            catch (Exception fault)
            {
                faults.Add($"level {level}, seed {seed}: {fault.Message} {fault.StackTrace?.Split('\n')[0]}");
            }
        });
        Assert.True(faults.IsEmpty, $"{faults.Count} faults\n{string.Join('\n', faults.Order().Take(12))}");
    }

    /// <summary>What holds whenever the board has come to rest.</summary>
    private static void Check(Battle battle)
    {
        var board = battle.Board;
        if (!battle.IsWon && !battle.Steps.fail && !board.canClickHandler) throw new InvalidOperationException("The board stays closed.");

        var specials = 0;
        foreach (var cell in LevelManager.Cells)
        {
            if (board.map[cell] is { } element)
            {
                if (element.Cell != cell) throw new InvalidOperationException($"An element in {cell} believes to be in {element.Cell}.");
                if (element.state is EquState.Linked or EquState.Gone) throw new InvalidOperationException($"{element.equId} in {cell} is still {element.state}.");
                if (battle.Rules.curSpecialTargetTypeDic.Contains(element.targetType)) specials++;
            }
            else if (board.rectHDic[cell] is null && IsReached(board, cell))
            {
                throw new InvalidOperationException($"Nothing has fallen into {cell}.");
            }

            foreach (var layer in (ReadOnlySpan<HinderItem?[]>)[board.rectHDic, board.maskHDic, board.groundHDic])
                if (layer[cell] is { } obstacle && obstacle.Cell != cell) throw new InvalidOperationException($"An obstacle in {cell} believes to be in {obstacle.Cell}.");
        }

        if (specials != board.curSpecailNum) throw new InvalidOperationException($"{specials} specials lie there, {board.curSpecailNum} are counted.");
    }

    /// <summary>Straight from above, with nothing in between.</summary>
    private static bool IsReached(LevelManager board, int cell)
    {
        for (; LevelManager.Row(cell) >= 0; cell -= 10)
            if (board.rectHDic[cell] is not null || board.maskHDic[cell] is not null || board.hinderDic[cell] is not null || board.map[cell] is { info.IsFixed: true }) return false;

        return true;
    }
}
