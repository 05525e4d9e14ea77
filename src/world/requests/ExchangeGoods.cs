namespace Orvane.World;

/// <summary>The goods that the gate's exchange offers for the day, one for each kind of slot.</summary>
internal static class ExchangeGoods
{
    private const int Slots = 6;
    private const int AllRates = 10_000;

    public static ExchangeRefreshRP Of(Client player) => new() { ExchangeRefresh = player.ExchangeRefresh, ExchangeItems = player.ExchangeItems };

    public static void Deal(Turn turn)
    {
        turn.Me.Self.ExchangeDay = turn.Now.Date;
        turn.Player.ExchangeRefresh = 1;
        turn.Player.ExchangeItems = [.. Enumerable.Range(1, Slots).Select(slot => Draw(turn, slot)).OfType<int>()];
    }

    private static int? Draw(Turn turn, int slot)
    {
        var drawn = turn.Dice.Next(AllRates);
        var sum = 0;
        foreach (var row in turn.Tables.All.Conf_exchanges!.Where(row => row.Flag == 1 && row.Type == slot))
            if ((sum += row.Rate) > drawn) return row.Id;

        return null;
    }
}

/// <summary>Asks for the goods on offer.</summary>
internal sealed class RefreshExchange : Rule<ExchangeRefreshRQ>
{
    protected override Answer Play(ExchangeRefreshRQ request, Turn turn) => Answer.Of(ExchangeGoods.Of(turn.Player));
}
