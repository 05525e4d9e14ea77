/*
 * Plays the tower requests of one player, whose state lives in turn.Me.Tower: the ladder of the
 * day, the lent squad, the battle and, in Earlier, the ladder that an open battle was begun on if
 * a newer one has been dealt since. Load deals a ladder when the day has turned, Start checks the
 * floor and opens a battle, and Finish judges that battle, pays for it and moves the climb. Start
 * looks floors up on the current ladder, so Load must have dealt one first.
 */
namespace Orvane.World;

/// <summary>The challenge tower: three levels a day, with knights that it lends.</summary>
internal sealed class ChallengeTower : Rule<ActivityBattleRQ>
{
    /// <summary>
    /// Subtracted from the clock before the date is taken, so the hours from midnight up to
    /// TowerHour still belong to the day before.
    /// </summary>
    private static readonly TimeSpan dawn = TimeSpan.FromHours(Limits.TowerHour);

    protected override Answer Play(ActivityBattleRQ request, Turn turn)
    {
        Turn.Require(turn.Player.MaxBattleLevel >= Limits.LevelBeforeTower, Refused.NotReached);
        var tower = turn.Me.Tower;
        switch (request.Type)
        {
            case ActivityBattleRQ.Load: return Load(turn, tower);
            case ActivityBattleRQ.Start: return Start(request, turn, tower);
            case ActivityBattleRQ.Result: return Finish(request, turn, tower);
            case ActivityBattleRQ.Ranks: return Answer.Of(Ranking.OfTower(turn));
            case ActivityBattleRQ.BuyMoves:
                // The open battle is demanded before crystals are taken, so a refused purchase
                // costs nothing.
                Turn.Require(tower.Battle is { Reward: null }, Refused.WrongData);
                turn.Player.Take(Goods.Crystals, Costs.FiveMoves);
                tower.Battle!.StepsBought++;
                return Answer.Done;
            case ActivityBattleRQ.UseItem:
                Props.Use(turn, Battles.Current(tower.Battle, request.BattleCode), int.TryParse(request.BattleData, out var type) ? type : 0);
                return Answer.Done;
            case ActivityBattleRQ.GoalReached:
                Battles.NoteGoal(turn, Battles.Current(tower.Battle, request.BattleCode), request.BattleData);
                return Answer.None;
            default: throw new Refusal(Refused.WrongData);
        }
    }

    // A new ladder is dealt only here: whoever still climbs the old one past dawn may finish it.
    private static Answer Load(Turn turn, Tower tower)
    {
        var day = (turn.Now - dawn).Date;
        // The operator may have taken one of its levels away.
        var isWhole = tower.Ladder.Levels is { Count: Limits.TowerFloors } levels && levels[^1] <= turn.Tables.All.Conf_road_levels!.Count;
        // Deal sorts the levels, so the last is the highest and one comparison covers them all. A
        // ladder that is not whole is replaced even on the same day.
        if (tower.Ladder.Day != day || !isWhole) Deal(turn, tower, day);

        var ladder = tower.Ladder;
        return Answer.Of(new ActivityLevelRP
        {
            Level = string.Join(',', ladder.Levels),
            Knights = tower.Squad,
            StartLevel = ladder.Next,
            AllOk = ladder.IsCleared ? 1 : 0,
            Marks = ladder.Marks,
            Stars = ladder.Stars,
        });
    }

    /// <summary>
    /// Earlier must be settled before Ladder is overwritten. If a second deal comes during the same
    /// battle, the ?? keeps the ladder on which that battle began, not the one dealt in between.
    /// </summary>
    private static void Deal(Turn turn, Tower tower, DateTime day)
    {
        // A battle that is still open counts for the ladder it was begun on.
        tower.Earlier = tower.Battle is { Reward: null } ? tower.Earlier ?? tower.Ladder : null;

        // Distinct keeps a level that several rows name from filling two floors or having a better
        // chance.
        var levels = turn.Tables.All.Conf_activity_levels!.Select(static row => row.Level_code).Where(level => level <= turn.Player.MaxBattleLevel).Distinct().ToArray();
        turn.Dice.Shuffle(levels);
        // Take chooses from the shuffled levels and only then does Order sort them, so the climb
        // gets harder and Load can rely on the last being the highest.
        tower.Ladder = new Ladder { Day = day, Levels = [.. levels.Take(Limits.TowerFloors).Order()] };
        tower.Squad = Lend(turn.Tables, turn.Settings, turn.Dice);
    }

    /// <summary>The client seats exactly one knight of each element but light.</summary>
    internal static List<KnightProperty> Lend(Tables tables, WorldSettings settings, Random dice) => [.. Enumerable.Range(2, 4).Select(element =>
    {
        // The elements are 2, 3, 4 and 5. The element also becomes the knight's Id, which keeps
        // the four Ids distinct.
        var row = dice.Pick(tables.All.Conf_activity_knights!.FindAll(row => row.Diagrams_type == element), static row => row.Rate);
        var knight = Wardrobe.Make(tables, row.Knight_code!, settings.TowerKnightLevel, settings.TowerKnightAwakening);
        knight.Id = element;
        return knight;
    })];

    private static Answer Start(ActivityBattleRQ request, Turn turn, Tower tower)
    {
        var ladder = tower.Ladder;
        var floor = int.TryParse(request.BattleCode, out var level) ? ladder.Levels.IndexOf(level) : -1;
        // An unreadable or foreign level gives floor -1 and is refused. Until the ladder is
        // cleared only the floor at Next is open; afterwards each floor may be replayed.
        Turn.Require(floor >= 0 && (ladder.IsCleared || floor == ladder.Next), Refused.WrongData);
        // When neither condition holds, the battle at hand is handed out again without spending
        // stamina twice. A battle of an earlier ladder is not reused here, and opening a new one
        // clears Earlier, so its result counts for the current ladder.
        if (tower.Earlier is not null || !Battles.IsUnheard(tower.Battle, level, request.BattleData))
        {
            Passing.SpendStamina(turn, Costs.TowerBattleInStamina);
            DailyTasks.Count(turn, "power_cost", Costs.TowerBattleInStamina);
            (tower.Battle, tower.Earlier) = (Battles.Open(turn, level), null);
        }

        return Reply(ActivityBattleRQ.Start, Battles.Token(turn, tower.Battle), ladder);
    }

    private static Answer Finish(ActivityBattleRQ request, Turn turn, Tower tower)
    {
        var battle = tower.Battle;
        if (battle is null || battle.Code != request.BattleCode) throw new Refusal(Refused.WrongData);

        var ladder = tower.Earlier ?? tower.Ladder;
        // The stored reward makes a repeated result harmless: the same text goes back, and nothing
        // is judged or paid again.
        battle.Reward ??= Reward(turn, ladder, battle, Battles.Judge(turn, battle, request.BattleData));
        return Reply(ActivityBattleRQ.Result, battle.Reward, ladder);
    }

    private static string Reward(Turn turn, Ladder ladder, Battle battle, BattleReport report)
    {
        var reward = Amount.List(Battles.Drop(turn, battle.Level, report, isFirstPass: false));
        var floor = ladder.Levels.IndexOf(battle.Level);
        ladder.Marks[floor] = Math.Max(ladder.Marks[floor], report.Score);
        ladder.Stars[floor] = Math.Max(ladder.Stars[floor], report.Stars);
        // Passing floor 1 sets Next to 2, while failing there sends the climb back to 0. Once
        // cleared, Next stays put, so a lost replay takes nothing away.
        if (!ladder.IsCleared) ladder.Next = report.HasPassed ? floor + 1 : 0;
        ladder.IsCleared |= ladder.Next == Limits.TowerFloors;
        if (ladder is { IsCleared: true, ClearAward: false })
        {
            ladder.ClearAward = true;
            reward.Add(new Amount(Goods.Brand, Costs.BrandForTower));
        }

        // Stars keep their best value per floor, so this award can still be earned by replays
        // after the ladder was cleared.
        if (!ladder.StarAward && ladder.Stars.Sum() == Limits.TowerStars)
        {
            ladder.StarAward = true;
            reward.Add(new Amount(Goods.Crystals, Costs.CrystalsForTowerStars));
        }

        // Built after both awards were added, since this one text is given to the player, kept in
        // the battle and sent to the client.
        var text = Amount.Text(reward);
        turn.Give(text);
        Battles.CountDeeds(turn, report);
        return text;
    }

    private static Answer Reply(int type, string result, Ladder ladder) => Answer.Of(new ActivityLevelBattleRP { Type = type, Result = result, StartLevel = ladder.Next });
}
