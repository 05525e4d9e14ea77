/*
 * Works out from stored times how much stamina and date energy have grown, and tells the client
 * when either changes by growth. CatchUp does this for both, deals new exchange goods when the
 * date has changed, and lets Visits catch up. Both kinds share Grow, which needs a value, its
 * limit and the time from which growth counts. That time means nothing while the value is full, so
 * whatever takes a full value below its limit must set it to now.
 */
namespace Orvane.World;

/// <summary>What happens by itself as time passes. It is made up for when somebody looks, so nothing is lost while the world is closed.</summary>
internal static class Passing
{
    public static void CatchUp(Turn turn)
    {
        GrowStamina(turn);
        GrowDateEnergy(turn);
        if (turn.Me.SeenNotes.ExchangeDay != turn.Now.Date)
        {
            ExchangeGoods.Deal(turn);
            turn.Push(Commands.EXCHANGE_REFRESH, ExchangeGoods.Of(turn.Player));
        }

        Visits.CatchUp(turn);
    }

    /// <summary>Takes stamina. The clock of its growth stands still while it is full, and starts here.</summary>
    public static void SpendStamina(Turn turn, int count)
    {
        var player = turn.Player;
        // Has to be asked before Take lowers the number.
        var wasFull = player.Power >= player.MaxPower;
        player.Take(Goods.Stamina, count);
        // If she was not full, the clock is already running, and setting it anew would lose the
        // part of a step that has passed. If she had more than the limit and still is not below
        // it, nothing grows yet.
        if (!wasFull || player.Power >= player.MaxPower) return;

        player.LastPowerRecyleTime = turn.Now.Text();
        TellStamina(turn);
    }

    /// <summary>Each level of the goddess makes room for one more. It begins to grow now, where nothing was missing before.</summary>
    public static void WidenStamina(Turn turn)
    {
        var player = turn.Player;
        // Level 1 has just the MostPower of the settings, level 10 has 9 more.
        var most = turn.Settings.MostPower + player.PlayerLevel - 1;
        if (most == player.MaxPower) return;

        // Measured against the old limit, so this comes before MaxPower is changed.
        var wasFull = player.Power >= player.MaxPower;
        player.MaxPower = most;
        if (!wasFull) return;

        player.LastPowerRecyleTime = turn.Now.Text();
        TellStamina(turn);
    }

    public static void SpendDateEnergy(Turn turn)
    {
        var board = turn.Me.Board;
        Turn.Require(board.Energy > 0, Refused.NoStamina);
        // Compares the number before the taking: only the step down from a full board starts the
        // clock.
        if (board.Energy-- < Limits.DateEnergy) return;

        board.EnergyTime = turn.Now;
        TellDateEnergy(turn);
    }

    public static void TellDateEnergy(Turn turn) => turn.Push(Commands.APPOINTMENT_POWER_RECYLE, new PowerRecyleRP
    {
        LastRecyleTime = turn.Me.Board.EnergyTime.Text(),
        Power = turn.Me.Board.Energy,
        MaxPower = Limits.DateEnergy,
    });

    private static void TellStamina(Turn turn) => turn.Push(Commands.POWER_RECYLE, new PowerRecyleRP
    {
        LastRecyleTime = turn.Player.LastPowerRecyleTime,
        Power = turn.Player.Power,
        MaxPower = turn.Player.MaxPower,
    });

    private static void GrowStamina(Turn turn)
    {
        var player = turn.Player;
        var (grown, since) = Grow(player.Power, player.MaxPower, Times.Read(player.LastPowerRecyleTime), turn.Settings.PowerGrowth, turn.Now);
        // The stored time stays as it is, so a step that has begun goes on counting.
        if (grown == player.Power) return;

        (player.Power, player.LastPowerRecyleTime) = (grown, since.Text());
        TellStamina(turn);
    }

    private static void GrowDateEnergy(Turn turn)
    {
        var seen = turn.Me.SeenBoard;
        var (grown, since) = Grow(seen.Energy, Limits.DateEnergy, seen.EnergyTime, turn.Settings.DateEnergyGrowth, turn.Now);
        if (grown == seen.Energy) return;

        (turn.Me.Board.Energy, turn.Me.Board.EnergyTime) = (grown, since);
        TellDateEnergy(turn);
    }

    /// <summary>
    /// Moves the time on by the steps used, not to now, so the rest counts towards the next. With
    /// 57 of 60, a step of 5 minutes and 12 minutes gone, 2 steps make 59, and 2 minutes remain. A
    /// time ahead of now gives a negative number of steps and changes nothing.
    /// </summary>
    private static (int Value, DateTime Since) Grow(int value, int most, DateTime since, TimeSpan step, DateTime now)
    {
        var steps = (now - since) / step;
        if (value >= most || steps < 1) return (value, since);

        // The limit is applied before the cast, so a very long absence still fits into an int.
        var grown = (int)Math.Min(Math.Floor(steps), most - value);
        return (value + grown, since + (grown * step));
    }
}
