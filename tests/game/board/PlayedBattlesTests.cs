/*
 * Plays battles on the rules alone, without a scene, many at a time on parallel threads. PlayAll
 * builds a battle for each run, lets a BoardPlayer play it to its end and has Check look at the
 * board whenever it rests; exceptions become faults that are reported together. The number of the
 * run seeds the battle as well as the player, so a run can be repeated exactly. Two tests stand
 * apart: one compares a watched battle with an unwatched one, the other looks for a victory in
 * each level.
 */
namespace Orvane.Game.Tests.Board;

/// <summary>Thousands of battles by random hands. A fault says which level and seed to play again.</summary>
public sealed class PlayedBattlesTests
{
    /// <summary>
    /// Read once at the first use, even if several threads ask together, and then shared by every
    /// battle.
    /// </summary>
    private static readonly Lazy<BattleTables> tables = new(BoardPlayer.ReadTables);

    public static BattleTables Tables => tables.Value;

    [Fact]
    public void Every_level_can_be_played_at_random_without_a_fault()
    {
        // Forty runs for each level, every one with its own seed.
        PlayAll(Tables.LevelCount * 40, CanBeWon, run =>
        {
            // The levels take turns: run 0 plays level 1, and after the last level it begins with
            // 1 again.
            var level = (run % Tables.LevelCount) + 1;
            return new Battle(Tables, level, BoardPlayer.Party(Tables, level), run, new UnseenBattle());
        });
    }

    /// <summary>Boards that nobody would draw: every piece, skill, enemy and rule meets every other.</summary>
    [Fact]
    public void Whatever_is_thrown_together_can_be_played()
    {
        string[] skills = ["", "510", "5111", "512=2", "513", "514=3;2", "515", "517=2"];
        string[] extras = ["", "521", "522=1", "523", "526=2", "530=1", "520=3;2", "529=2=1", "531=2", "525=3;2", "528"];
        string[] foeSkills = ["", "3051;2;10", "3103;3;20", "3041;2;10", "shihua;2;10", "3121;1;20", "3205;1;30", "0;1;10"];
        string[] rules = ["100=3", "102=2", "101=3;1", "104=22;33;44;55"];
        string[] specials = ["", "16", "11;12", "3122"];
        // No check for CanBeWon here, since nothing ensures that a board thrown together can be
        // won.
        PlayAll(3000, null, run =>
        {
            // One source for everything that is drawn below. Arguments are evaluated from left to
            // right, so moving one changes the board that belongs to a seed.
            var dice = new Random(run);
            string One(string[] of) => of[dice.Next(of.Length)];
            // Eight rows of eight signs, parted by slashes. The share is a percentage: 100 fills
            // every cell, 0 leaves nothing but dots.
            string Throw(int share, string signs) => string.Join('/', Enumerable.Range(0, 8).Select(_ =>
                string.Concat(Enumerable.Range(0, 8).Select(_ => dice.Next(100) < share ? signs[dice.Next(signs.Length)] : '.'))));
            return new TestBoard(
                Throw(100, "1111222233334444555abfgklpqEvSTA"), Throw(dice.Next(20), "iJwsmF+#"), Throw(dice.Next(20), "rRnN"), Throw(dice.Next(30), "tu2"),
                Throw(2, "o"), string.Join(' ', Enumerable.Range(0, dice.Next(9)).Select(_ => $"{"-|"[dice.Next(2)]}{dice.Next(8)}{dice.Next(8)}")),
                goals: One(["m6:2", "teshu:6", "xialuo:1", "fuwen:1"]), moves: 12, skill: One(skills), extra: One(extras), foes: One(["900 600:2 5000", "10 10 10 10 9000"]), foeSkill: One(foeSkills),
                specials: One(specials), rule: One(rules), colours: "25,25,25,25,0", seed: run, begins: false, isTower: run % 7 == 3).Battle;
        });
    }

    /// <summary>Watched, frame by frame, or at once: the same links give the same board.</summary>
    [Fact]
    public void Time_and_spectators_change_nothing()
    {
        Parallel.For(0, Tables.LevelCount * 10, run =>
        {
            var level = (run % Tables.LevelCount) + 1;
            // Both battles get the same level, party and seed, and differ in nothing but who
            // watches.
            Battle Make(IBattleShow show) => new(Tables, level, BoardPlayer.Party(Tables, level), run, show);
            var (unseen, seen) = (Make(new UnseenBattle()), Make(new Spectator()));
            foreach (var battle in (Battle[])[unseen, seen])
            {
                battle.Begin();
                battle.Enemies.resetEnemy();
            }

            for (var turn = 0; turn < 15; turn++)
            {
                // The unseen battle jumps from event to event, the seen one advances in steps of a
                // frame until nothing is left. Both must be at rest before they are compared.
                while (unseen.Clock.Next()) { }
                while (!seen.Clock.IsIdle) seen.Clock.Advance(1 / 59.94);
                Assert.True(Picture(unseen) == Picture(seen), $"level {level}, seed {run}, turn {turn}\n{Picture(unseen)}\n{Picture(seen)}");
                // A board still closed at rest means that the battle is over.
                if (!unseen.Board.canClickHandler) return;

                var player = new BoardPlayer(unseen, new Random(turn));
                var path = player.Best();
                // No link is left to play, so this run ends here.
                if (path.Count == 0) return;

                player.Link(path);
                // The link is chosen once, on the unseen board, and repeated on the other. A
                // second choice could differ and would prove nothing.
                new BoardPlayer(seen, new Random(0)).Link(path);
            }
        });
    }

    /// <param name="check">Asked in addition to what holds on any board.</param>
    private static void PlayAll(int number, Action<Battle>? check, Func<int, Battle> make)
    {
        // Many threads add to it at once, which a plain list would not bear.
        var faults = new System.Collections.Concurrent.ConcurrentBag<string>();
        Parallel.For(0, number, run =>
        {
            var battle = make(run);
            var rested = () => Check(battle);
            // Added behind the general check, so the special one sees only boards that have passed
            // it.
            if (check is not null) rested += () => check(battle);
            // Props, haste and good play follow the remainders by 4, 5 and 3. These share no
            // divisor, so within 60 runs every combination occurs; run 57 has all three.
            var player = new BoardPlayer(battle, new Random(run)) { Rested = rested, PropShare = run % 4 == 1 ? 0.3 : 0, IsHasty = run % 5 == 2 };
            try
            {
                player.Play(isGood: run % 3 == 0);
            }
            catch (Exception fault)
            {
                // Caught here so that one fault doesn't end the other runs. The first line of the
                // stack is enough to tell which check or rule it was.
                faults.Add($"level {battle.Rules.Level}, seed {run}: {fault.Message} {fault.StackTrace?.Split('\n')[0]}");
            }
        });
        // The threads finish in any order, so the faults are sorted, and twelve are enough to
        // read.
        Assert.True(faults.IsEmpty, $"{faults.Count} faults\n{string.Join('\n', faults.Order().Take(12))}");
    }

    [Fact]
    public void Every_level_can_be_won()
    {
        // A level counts as winnable as soon as one of the seeds 0 to 24 leads to a victory.
        const int Tries = 25;
        var unwon = new System.Collections.Concurrent.ConcurrentBag<int>();
        // The upper bound is exclusive, hence the one added.
        Parallel.For(1, Tables.LevelCount + 1, level =>
        {
            // Leaves only this level's run; the other levels are still tried.
            for (var seed = 0; seed < Tries; seed++)
                if (new BoardPlayer(new Battle(Tables, level, BoardPlayer.Party(Tables, level), seed, new UnseenBattle()), new Random(seed)).Play(isGood: true)) return;

            unwon.Add(level);
        });
        Assert.True(unwon.IsEmpty, $"Nobody wins {string.Join(' ', unwon.Order())}");
    }

    /// <summary>What holds whenever the board has come to rest.</summary>
    private static void Check(Battle battle)
    {
        var board = battle.Board;
        // Only a won or a lost battle may keep the board closed at rest.
        if (!battle.IsWon && !battle.Steps.fail && !board.canClickHandler) throw new InvalidOperationException("The board stays closed.");
        if (battle.complete != battle.IsWon) throw new InvalidOperationException("The goals are met, and the battle goes on.");
        if (board.moveItem.tweenNum != 0) throw new InvalidOperationException($"{board.moveItem.tweenNum} falls have not ended.");
        if (board.linkItem.linkEqus.Count + board.linkItem.explosionIcons.Count + board.extra_exploAgain_EquInfo.Count + board.extra_timesEquInfoDic.Count > 0)
            throw new InvalidOperationException("Something of the last link is left.");

        foreach (var cell in LevelManager.Cells)
        {
            if (board.map[cell] is { } element)
            {
                if (element.Cell != cell) throw new InvalidOperationException($"An element in {cell} believes to be in {element.Cell}.");
                // Both states belong to a link being carried out and must not outlast it.
                if (element.state is EquState.Linked or EquState.Gone) throw new InvalidOperationException($"{element.equId} in {cell} is still {element.state}.");
                if (element.universalUseTime < 1 || element.equNum < 1) throw new InvalidOperationException($"{element.equId} in {cell} has no life left.");
                // A skill is carried only until it has gone off; one that stays would go off again
                // with a later link.
                if (element.skill is not null || element.effPos.Count > 0) throw new InvalidOperationException($"{element.equId} in {cell} keeps a skill.");
            }
            else if (board.rectHDic[cell] is null && IsReached(board, cell))
            {
                // An empty cell is a fault only where the way from above is free. Beneath
                // something that holds the fall up it may stay empty.
                throw new InvalidOperationException($"Nothing has fallen into {cell}.");
            }

            // A block that rides needs a carrier under it, and any other block needs an empty
            // cell. Where there is no block, no element may be a carrier.
            if (board.rectHDic[cell] is { } block ? block.info.Rides != board.map[cell] is { state: EquState.Carrier } || (!block.info.Rides && board.map[cell] is not null) : board.map[cell] is { state: EquState.Carrier })
                throw new InvalidOperationException($"Block and element in {cell} don't belong together.");

            foreach (var layer in (ReadOnlySpan<HinderItem?[]>)[board.rectHDic, board.maskHDic, board.groundHDic, board.bottomHDic])
            {
                if (layer[cell] is not { } obstacle) continue;

                // Each piece knows its own cell as well, so a move has to change both the layer
                // and the piece.
                if (obstacle.Cell != cell) throw new InvalidOperationException($"An obstacle in {cell} believes to be in {obstacle.Cell}.");
                if (obstacle.dead) throw new InvalidOperationException($"{obstacle.info.Code} in {cell} should be gone.");
            }
        }

        // Counted afresh from the board, to find any place where the running number was not kept
        // up.
        var specials = battle.Rules.curSpecialTargetTypeDic.Sum(kind => PiecesOf(battle, kind));
        if (specials != board.curSpecailNum) throw new InvalidOperationException($"{specials} specials lie there, {board.curSpecailNum} are counted.");
    }

    /// <summary>What the refill doesn't bring must still lie there; but a lamp may change its light again and again.</summary>
    private static void CanBeWon(Battle battle)
    {
        foreach (var (kind, left) in battle.Target.targetDic)
        {
            // These kinds come with the refill, so they need not lie on the board yet.
            if (kind.Contains('m') || battle.Rules.curSpecialTargetTypeDic.Contains(kind)) continue;

            var there = PiecesOf(battle, kind);
            // With 5 guoshi left a single one is enough, and with none left none is needed; of the
            // other kinds all that are left must be there.
            if (there < (kind == "guoshi" ? Math.Min(left, 1) : left)) throw new InvalidOperationException($"{left} {kind} are asked for, {there} are there.");
        }
    }

    private static int PiecesOf(Battle battle, string kind)
    {
        var board = battle.Board;
        // One cell can count more than once, if its element and an obstacle over or under it are
        // of the same kind.
        return LevelManager.Cells.ToArray().Sum(cell => (board.map[cell]?.targetType == kind ? 1 : 0)
            + new[] { board.rectHDic, board.maskHDic, board.groundHDic, board.bottomHDic }.Count(layer => layer[cell]?.info.Target == kind));
    }

    /// <summary>Straight from above, with nothing in between.</summary>
    private static bool IsReached(LevelManager board, int cell)
    {
        // Neighbouring rows are 10 apart, so this climbs straight up. It starts with the cell
        // itself, where an obstacle closes the way just as well.
        for (; LevelManager.Row(cell) >= 0; cell -= 10)
            if (board.rectHDic[cell] is not null || board.maskHDic[cell] is not null || board.hinderDic[cell] is not null || board.map[cell] is { info.IsFixed: true }) return false;

        return true;
    }

    private static string Picture(Battle battle)
    {
        var board = battle.Board;
        // Elements with their number, and the obstacles of two layers, for each cell. Score, enemy
        // health and goals follow, so a difference there is found even on equal boards.
        var pieces = LevelManager.Cells.ToArray().Select(cell => $"{board.map[cell]?.equId}x{board.map[cell]?.equNum}{board.rectHDic[cell]?.info.Code}{board.maskHDic[cell]?.info.Code}");
        return $"{string.Join(' ', pieces)} {battle.Score.scoreInfo} {battle.Enemies.curHp} {string.Join(' ', battle.Target.targetDic)}";
    }

    /// <summary>Shows everything somewhere, has dice and a clock of its own, and takes its time.</summary>
    private sealed class Spectator : UnseenBattle
    {
        /// <summary>
        /// Its own dice, so that showing something never uses up a number the battle would have
        /// drawn.
        /// </summary>
        private readonly Random dice = new(1);
        /// <summary>
        /// Runs apart from the battle's clock: what waits here must not hold the battle up.
        /// </summary>
        private readonly BattleClock film = new();

        public override void Place(EquItem element) => element.Look = element.ToString();

        public override void Place(HinderItem obstacle) => obstacle.Look = obstacle.info.Sprites[dice.Next(obstacle.info.Sprites.Length)];

        /// <summary>
        /// The look vanishes some time after the fall is over, when the rules may have gone on.
        /// They must not depend on it.
        /// </summary>
        public override void Fall(EquItem element, double seconds, bool isSide) => film.After(seconds + dice.NextDouble(), () => element.Look = null);

        public override void Leave(EquItem element, double after, int hero) => film.After(after, () => element.Look = null);

        /// <summary>
        /// The film moves only when the score or the enemy is shown, so its events come at times
        /// unrelated to the battle's own.
        /// </summary>
        public override void Score(double seconds) => film.Advance(dice.NextDouble());

        public override void EnemySettled() => film.Advance(1);
    }
}
