namespace Orvane.World;

/// <summary>The challenge tower: three levels a day, with knights that it lends.</summary>
internal sealed class ChallengeTower : Rule<ActivityBattleRQ>
{
    private const int Floors = 3;
    private const int OpensAt = 30;
    private const int Price = 4;
    private const int AllStars = 9;
    private static readonly TimeSpan dawn = TimeSpan.FromHours(6);

    protected override Answer Play(ActivityBattleRQ request, Turn turn)
    {
        Turn.Require(turn.Player.MaxBattleLevel >= OpensAt, Refused.NotReached);
        var tower = turn.Me.Tower;
        switch (request.Type)
        {
            case ActivityBattleRQ.Load: return Load(turn, tower);
            case ActivityBattleRQ.Start: return Start(request, turn, tower);
            case ActivityBattleRQ.Result: return Finish(request, turn, tower);
            case ActivityBattleRQ.Ranks: return Answer.Of(Ranking.OfTower(turn));
            case ActivityBattleRQ.BuyMoves:
                Turn.Require(tower.Battle is { Reward: null }, Refused.WrongData);
                turn.Player.Take(Goods.Crystals, BuyMoves.Price);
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
        if (tower.Day != day || tower.Levels.Count < Floors) Deal(turn, tower, day);

        return Answer.Of(new ActivityLevelRP
        {
            Level = string.Join(',', tower.Levels),
            Knights = tower.Squad,
            StartLevel = tower.Next,
            AllOk = tower.IsCleared ? 1 : 0,
            Marks = tower.Marks,
            Stars = tower.Stars,
        });
    }

    private static void Deal(Turn turn, Tower tower, DateTime day)
    {
        var levels = turn.Tables.All.Conf_activity_levels!.Select(static row => row.Level_code).Where(level => level <= turn.Player.MaxBattleLevel).Distinct().ToArray();
        turn.Dice.Shuffle(levels);
        (tower.Day, tower.Levels, tower.Next, tower.IsCleared, tower.ClearAward, tower.StarAward) = (day, [.. levels.Take(Floors).Order()], 0, false, false, false);
        (tower.Marks, tower.Stars) = ([0, 0, 0], [0, 0, 0]);

        // The client seats exactly one knight of each element but light.
        tower.Squad = [.. Enumerable.Range(2, 4).Select(element =>
        {
            var row = turn.Dice.Pick(turn.Tables.All.Conf_activity_knights!.FindAll(row => row.Diagrams_type == element), static row => row.Rate);
            var knight = Wardrobe.Make(turn.Tables, row.Knight_code!, turn.Settings.TowerKnightLevel, turn.Settings.TowerKnightAwakening);
            knight.Id = element;
            return knight;
        })];
    }

    private static Answer Start(ActivityBattleRQ request, Turn turn, Tower tower)
    {
        var floor = int.TryParse(request.BattleCode, out var level) ? tower.Levels.IndexOf(level) : -1;
        Turn.Require(floor >= 0 && (tower.IsCleared || floor == tower.Next), Refused.WrongData);
        if (!Battles.IsUntouched(tower.Battle, level))
        {
            Passing.SpendStamina(turn, Price);
            DailyTasks.Count(turn, "power_cost", Price);
            tower.Battle = Battles.Open(level);
        }

        return Reply(ActivityBattleRQ.Start, Battles.Token(turn, tower.Battle!), tower);
    }

    private static Answer Finish(ActivityBattleRQ request, Turn turn, Tower tower)
    {
        var battle = tower.Battle;
        Turn.Require(battle?.Code == request.BattleCode, Refused.WrongData);
        battle!.Reward ??= Reward(turn, tower, battle, Battles.Judge(turn, battle, request.BattleData));
        return Reply(ActivityBattleRQ.Result, battle.Reward, tower);
    }

    private static string Reward(Turn turn, Tower tower, Battle battle, BattleReport report)
    {
        var reward = Amount.List(Battles.Drop(turn, battle.Level, report, isFirstPass: false));
        // The ladder may have changed since the battle began.
        var floor = tower.Levels.IndexOf(battle.Level);
        if (floor >= 0)
        {
            tower.Marks[floor] = Math.Max(tower.Marks[floor], report.Score);
            tower.Stars[floor] = Math.Max(tower.Stars[floor], report.Stars);
            if (!tower.IsCleared) tower.Next = report.HasPassed ? Math.Min(floor + 1, Floors) : 0;
            tower.IsCleared |= tower.Next == Floors;
            if (tower is { IsCleared: true, ClearAward: false })
            {
                tower.ClearAward = true;
                reward.Add(new Amount(Goods.Brand, 10));
            }

            if (!tower.StarAward && tower.Stars.Sum() == AllStars)
            {
                tower.StarAward = true;
                reward.Add(new Amount(Goods.Crystals, 100));
            }
        }

        var text = Amount.Text(reward);
        turn.Give(text);
        Battles.CountDeeds(turn, report);
        return text;
    }

    private static Answer Reply(int type, string result, Tower tower) => Answer.Of(new ActivityLevelBattleRP { Type = type, Result = result, StartLevel = tower.Next });
}
