using System.Text.Json.Serialization;

namespace Orvane.World;

/// <summary>What the channel reports when the player has said yes. Every value is text.</summary>
internal sealed record PaymentOrder(string? Token, string? UserCode, string? ServerNo, string? GoodsId, string? Order, string? Amount);

[JsonSourceGenerationOptions(PropertyNamingPolicy = JsonKnownNamingPolicy.CamelCase)]
[JsonSerializable(typeof(PaymentOrder))]
internal sealed partial class PaymentForm : JsonSerializerContext;

/// <summary>Credits a payment. An order pays once, however often it is reported.</summary>
internal static class Payment
{
    private const string PackPrefix = "TH_";
    private const int LongestOrder = 40;

    /// <returns>Whether it was credited, now or before.</returns>
    public static bool Credit(Turn turn, PaymentOrder order)
    {
        var orders = turn.Me.Progress.Orders;
        if (order.Order is not { Length: > 0 and <= LongestOrder } number || order.GoodsId is not { } goods) return false;
        if (orders.TryGetValue(number, out var old)) return old;

        if (Find(turn, goods) is not var (price, deliver) || order.Amount != $"{price}") return false;

        orders[number] = true;
        deliver();
        turn.Me.Progress.Paid += price;
        return true;
    }

    /// <summary>The price in the tables, and what is handed over; none for what can't be had.</summary>
    private static (int Price, Action Deliver)? Find(Turn turn, string goods)
    {
        if (goods == "vip_month") return (Costs.MonthCard, () => Cards.Extend(turn, GetMonthCardRewardRQ.MonthCard, Costs.MonthCardDays));
        if (goods == "vip_week") return (Costs.WeekCard, () => Cards.Extend(turn, GetMonthCardRewardRQ.WeekCard, Costs.WeekCardDays));
        if (goods.StartsWith(PackPrefix, StringComparison.Ordinal))
        {
            var pack = turn.Tables.All.Conf_saless!.Find(row => row.Code == goods[PackPrefix.Length..] && row.Cost_type == Shop.ForMoney);
            return pack is not null && SaleTimes.IsOnSale(pack, turn.Now, Shop.Grace) && Shop.IsBelowLimit(turn, pack) ? (pack.Price, () => Shop.GivePack(turn, pack)) : null;
        }

        if (!int.TryParse(goods, out var id)) return null;
        if (turn.Tables.All.Conf_pays!.Find(row => row.Id == id) is { } crystals) return (crystals.Price, () => turn.Player.Give(Goods.Crystals, crystals.Base_num + crystals.Give_num));
        if (turn.Tables.All.Conf_itemss!.Find(row => row.Id == id && row.Cost_type == Shop.ForMoney) is not { } item) return null;

        return item.Code == "vip_month" ? Find(turn, item.Code) is var (_, extend) ? (item.Price, extend) : null : (item.Price, () => turn.Give(item.Code!, item.Num));
    }
}
