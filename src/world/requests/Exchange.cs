namespace Orvane.World;

/// <summary>The goods that the gate's exchange offers for the day, one for each kind of slot. Knights and skins that she has are not among them.</summary>
internal static class ExchangeGoods
{
    public const int Slots = 6;
    public const int AllRates = 10_000;

    public static ExchangeRefreshRP Of(Client player) => new() { ExchangeRefresh = player.ExchangeRefresh, ExchangeItems = player.ExchangeItems };

    public static void Deal(Turn turn)
    {
        turn.Me.Notes.ExchangeDay = turn.Now.Date;
        turn.Player.ExchangeRefresh = 1;
        turn.Player.ExchangeItems = [.. Enumerable.Range(1, Slots).Select(slot => Draw(turn, slot)).OfType<int>()];
    }

    /// <summary>Who has come to her some other way is no longer for sale. Who was taken from here stays marked as sold.</summary>
    public static void Withdraw(Turn turn, string knight)
    {
        var offer = turn.Tables.All.Conf_exchanges!.Find(row => row.Goods_code == knight && turn.Player.ExchangeItems!.Contains(row.Id));
        if (offer is null || turn.Today.Exchanged.ContainsKey(offer.Type)) return;

        turn.Player.ExchangeItems!.Remove(offer.Id);
        turn.Push(Commands.EXCHANGE_REFRESH, Of(turn.Player));
    }

    private static int? Draw(Turn turn, int slot)
    {
        var goods = turn.Tables.All.Conf_exchanges!.FindAll(row => row.Flag == 1 && row.Type == slot && !Wardrobe.Owns(turn, row.Goods_code!));
        return goods.Count == 0 ? null : turn.Dice.Pick(goods, static row => row.Rate).Id;
    }
}

/// <summary>Asks for the goods on offer.</summary>
internal sealed class RefreshExchange : Rule<ExchangeRefreshRQ>
{
    protected override Answer Play(ExchangeRefreshRQ request, Turn turn) => Answer.Of(ExchangeGoods.Of(turn.Player));
}

/// <summary>Tells what was exchanged today.</summary>
internal sealed class ExchangeLimits : Rule<ExchangeLimitRQ>
{
    protected override Answer Play(ExchangeLimitRQ request, Turn turn) =>
        Answer.Of(turn.Today.Exchanged.Select(static slot => new ExchangeLimitRP { Type = slot.Key, Num = slot.Value }).ToList());
}

/// <summary>Takes an offer.</summary>
internal sealed class TakeOffer : Rule<ExchangeRQ>
{
    protected override Answer Play(ExchangeRQ request, Turn turn)
    {
        Turn.Require(turn.Player.ExchangeItems!.Contains(request.Id), Refused.SoldOut);
        var row = turn.Tables.All.Conf_exchanges!.First(row => row.Id == request.Id);
        Turn.Require(!Wardrobe.Owns(turn, row.Goods_code!), Refused.SoldOut);
        var taken = turn.Today.Exchanged.GetValueOrDefault(row.Type);
        Turn.Require(row.Limit_times == 0 || taken < row.Limit_times, Refused.AtLimit);
        turn.Player.Take(Goods.Brand, row.Need);
        turn.Today.Exchanged[row.Type] = taken + 1;

        if (!turn.Tables.IsSkin(row.Goods_code))
        {
            turn.Player.Give(row.Goods_code!, row.Goods_num);
            return Answer.Of(new ExchangeRP { ItemCode = row.Goods_code, ItemCount = row.Goods_num });
        }

        var gain = Wardrobe.Add(turn, row.Goods_code!);
        return Answer.Of(new ExchangeRP { Knight = gain.Knight, Skin = gain.Knight is null ? gain.Skin : null });
    }
}
