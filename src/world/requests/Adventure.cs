/*
 * Runs adventure battles and sells what helps in them. PlayLevel opens a battle into
 * Adventure.Battle, and BuyMoves and UseProp work on that same battle until the result comes. A
 * null Reward marks it as still open; Finish fills it in, and from then on it is the answer to
 * repeated results. The best marks and stars of a level are kept in Adventure.Levels, from which
 * StarRewards reckons what a chapter has earned.
 */
namespace Orvane.World;

/// <summary>An adventure battle, from its start to its result.</summary>
internal sealed class PlayLevel : Rule<BattleRQ>
{
    /// <summary>
    /// Festival points for a battle passed; Points.Add drops them when no festival is on.
    /// </summary>
    private const int PointsAWin = 10;

    protected override Answer Play(BattleRQ request, Turn turn)
    {
        switch (request.Type)
        {
            case BattleRQ.Start: return Start(request, turn);
            case BattleRQ.Result: return Finish(request, turn);
            case BattleRQ.History:
                return Answer.Of(turn.Me.Adventure.Levels
                    .Select(static level => new HistoryBattleLevelRP { LevelCode = $"{level.Key}", BattleNum = level.Value.Times, MaxMark = level.Value.Mark, MaxStar = level.Value.Star }).ToList());
            case BattleRQ.GoalReached:
                Battles.NoteGoal(turn, Battles.Current(turn.Me.Adventure.Battle, request.BattleCode), request.BattleData);
                return Answer.None;
            default: throw new Refusal(Refused.WrongData);
        }
    }

    private static Answer Start(BattleRQ request, Turn turn)
    {
        // Levels open one by one: with 12 as the highest passed, 1 to 13 can be started and 14 is
        // refused. Text that is no number is refused too.
        Turn.Require(int.TryParse(request.BattleCode, out var level) && level >= 1 && level <= turn.Player.MaxBattleLevel + 1, Refused.WrongData);
        var adventure = turn.Me.Adventure;
        // When the battle at hand counts as unheard, it is kept and its token sent again, so the
        // stamina is not spent twice for one start.
        if (!Battles.IsUnheard(adventure.Battle, level, request.BattleData))
        {
            var price = int.Parse(Battles.Level(turn, level).Cost_strength!);
            Passing.SpendStamina(turn, price);
            DailyTasks.Count(turn, "power_cost", price);
            adventure.Battle = Battles.Open(turn, level);
        }

        return Answer.Of(new BattleRP { Type = BattleRQ.Start, Result = Battles.Token(turn, adventure.Battle) });
    }

    private static Answer Finish(BattleRQ request, Turn turn)
    {
        var battle = turn.Me.Adventure.Battle;
        if (battle is null || battle.Code != request.BattleCode) throw new Refusal(Refused.WrongData);

        // The first result is judged and paid. The same result sent again finds the reward in
        // place and gets the same text without a second payment.
        if (battle.Reward is null)
        {
            battle.Reward = Reward(turn, battle, Battles.Judge(turn, battle, request.BattleData));
            // The client has raised its own level already.
            turn.MustTellCounters = true;
        }

        return Answer.Of(new BattleRP { Type = BattleRQ.Result, Result = battle.Reward });
    }

    private static string Reward(Turn turn, Battle battle, BattleReport report)
    {
        var (player, levels) = (turn.Player, turn.Me.Adventure.Levels);
        // A level played for the first time gets its entry at once, even if the battle is lost.
        if (!levels.TryGetValue(battle.Level, out var best)) best = levels[battle.Level] = new Best();

        // Must come before MaxBattleLevel is raised below, or a first pass would look like a
        // repeat.
        var reward = Battles.Drop(turn, battle.Level, report, isFirstPass: battle.Level > player.MaxBattleLevel);
        // Times and Mark count lost battles as well; stars and progress need a pass.
        best.Times++;
        best.Mark = Math.Max(best.Mark, report.Score);
        if (report.HasPassed)
        {
            best.Star = Math.Max(best.Star, report.Stars);
            // Summed anew over all levels, after this one's best is set. Three stars followed by a
            // pass with one star leave the sum as it was.
            player.BattleLevelStar = levels.Values.Sum(static level => level.Star);
            player.MaxBattleLevel = Math.Max(player.MaxBattleLevel, battle.Level);
            Points.Add(turn, PointsAWin);
        }

        turn.Give(reward);
        Battles.CountDeeds(turn, report);
        return reward;
    }
}

/// <summary>Buys stamina.</summary>
internal sealed class BuyStamina : Rule<BuyPowerRQ>
{
    protected override Answer Play(BuyPowerRQ request, Turn turn)
    {
        var player = turn.Player;
        // Zero or less when the player is full or above; the fill-up is then refused, which also
        // keeps its price from being negative.
        var missing = player.MaxPower - player.Power;
        switch (request.Type)
        {
            case BuyPowerRQ.TenPoints:
                player.Take(Goods.Crystals, Costs.TenStamina);
                player.Give(Goods.Stamina, 10);
                break;
            case BuyPowerRQ.FillUp:
                Turn.Require(missing > 0, Refused.AtLimit);
                // Priced by the point: at 90 of 120 the player pays for 30.
                player.Take(Goods.Crystals, missing * Costs.PointOfStamina);
                player.Power = player.MaxPower;
                break;
            default: throw new Refusal(Refused.WrongData);
        }

        return Answer.Done;
    }
}

/// <summary>Buys five more moves.</summary>
internal sealed class BuyMoves : Rule<BuyMoveTimesRQ>
{
    protected override Answer Play(BuyMoveTimesRQ request, Turn turn)
    {
        // A battle must be there and not yet have its result, since moves bought later could not
        // help.
        Turn.Require(turn.Me.Adventure.Battle is { Reward: null }, Refused.WrongData);
        turn.Player.Take(Goods.Crystals, Costs.FiveMoves);
        // Counts purchases, not moves: two purchases make 2.
        turn.Me.Adventure.Battle!.StepsBought++;
        return Answer.Done;
    }
}

/// <summary>Buys props that help in a battle.</summary>
internal sealed class BuyProp : Rule<LevelItemBuyRQ>
{
    protected override Answer Play(LevelItemBuyRQ request, Turn turn)
    {
        // The client's own control asks for none and means one.
        var count = request.Num == 0 ? 1 : request.Num;
        // The lower bound matters as well: a negative count would turn the price around.
        Turn.Require(count is >= 1 and <= Limits.BoughtAtOnce, Refused.WrongData);
        var code = Props.CodeOf(request.Type);
        // The prop must be on sale for crystals; a row with the same code but another kind of
        // price does not do.
        var row = turn.Tables.All.Conf_itemss!.Find(row => row.Code == code && row.Cost_type == Shop.ForCrystals) ?? throw new Refusal(Refused.WrongData);
        // Price and Num belong to one lot: two lots of 3 at 20 crystals cost 40 and bring 6. The
        // cast comes before the multiplication, so large values do not overflow an int.
        turn.Player.Take(Goods.Crystals, (long)row.Price * count);
        turn.Player.Give(code, (long)row.Num * count);
        return Answer.Done;
    }
}

/// <summary>Uses a prop. The reply carries it out.</summary>
internal sealed class UseProp : Rule<LevelItemUseRQ>
{
    protected override Answer Play(LevelItemUseRQ request, Turn turn)
    {
        Props.Use(turn, Battles.Current(turn.Me.Adventure.Battle, request.BattleCode), request.Type);
        return Answer.Done;
    }
}

/// <summary>Props that help in a battle, and how often each can be used in one.</summary>
internal static class Props
{
    /// <summary>
    /// Serves as the check of the type too, as an unknown one is refused here before anything is
    /// taken.
    /// </summary>
    public static string CodeOf(int type) => type switch
    {
        LevelItems.Reset => "item_reset",
        LevelItems.Hammer => "item_hammer",
        LevelItems.Wand => "item_wand",
        _ => throw new Refusal(Refused.WrongData),
    };

    public static void Use(Turn turn, Battle battle, int type)
    {
        var code = CodeOf(type);
        var used = battle.PropsUsed.GetValueOrDefault(type);
        // Limits hold for one battle. CodeOf has let through three types, so the last case is the
        // wand: its 100th use passes with 99 counted, and the next is refused.
        Turn.Require(used < (type switch { LevelItems.Reset => 500, LevelItems.Hammer => 300, _ => 100 }), Refused.AtLimit);
        turn.Player.Take(code, 1);
        battle.PropsUsed[type] = used + 1;
        // The task's name is made from the prop's code, such as item_hammer_cost.
        DailyTasks.Count(turn, $"{code}_cost", 1);
    }
}

/// <summary>The rewards for the stars of a chapter.</summary>
internal sealed class StarRewards : Rule<LevelCateRewardRQ>
{
    protected override Answer Play(LevelCateRewardRQ request, Turn turn)
    {
        var claimed = turn.Me.Adventure.Claimed;
        if (request.Type == LevelCateRewardRQ.Claimed) return Answer.Of(claimed);

        Turn.Require(request.Type == LevelCateRewardRQ.Claim, Refused.WrongData);
        var row = turn.Tables.All.Conf_world_map_category_rewards!.Find(row => row.Cate_id == request.CateId && row.Star == request.Star) ?? throw new Refusal(Refused.WrongData);
        // Chapter and stars together make the receipt, such as "3,10", so each threshold of a
        // chapter is claimed by itself.
        var name = $"{row.Cate_id},{row.Star}";
        Turn.Require(!claimed.Contains(name), Refused.AlreadyTaken);
        // Stars adds up the best stars of the levels from the chapter's first to its last, both
        // included. Stars are not used up by a claim.
        Turn.Require(Stars(turn.Me.Adventure, turn.Tables, row.Cate_id) >= row.Star, Refused.NotReached);
        claimed.Add(name);
        turn.Give(row.Reward);
        return Answer.Done;
    }

    /// <summary>What a player has won in a chapter.</summary>
    public static int Stars(Adventure adventure, Tables tables, int chapter) => adventure.Levels
        .Where(level => tables.All.Conf_world_map_categorys!.Exists(part => part.Cate_id == chapter && level.Key >= part.Start_level && level.Key <= part.End_level))
        .Sum(static level => level.Value.Star);
}
