using System.Text.Json;
using Orvane.Engine;

namespace Orvane;

/// <summary>
/// The store of a game that takes no money: a yes is as good as paid. What has been said yes to stands on the disk until the server
/// has answered. Lost with the connection, or with the program, it is reported again; the server delivers each order once.
/// </summary>
internal static class LocalStore
{
    private const string Kept = "payments";
    private const float TimeBetweenTries = 30;

    private static string Key => $"{GameManager.GetPlayerData()?.PlayerId}{Kept}";

    private sealed record Order(string Number, string GoodsId, string Amount, string ServerNo, string Name);

    /// <summary>Asks the player whether she would pay.</summary>
    public static void Ask(string number, string amount, string goodsId, string name, string serverNo) => Questions.Ask(
        "付款",
        $"{name}\n{amount} 元\n这里不收真钱，花多少都行。\n点确定，就算付过了。",
        () =>
        {
            LoadingManager.Show(Notices.BuyDone, static _ => { }, patience: Payments.Patience);
            var order = new Order(number, goodsId, amount, serverNo, name);
            Keep([.. Read(), order]);
            Report(order, isLate: false);
        },
        () =>
        {
            GM.facade.Send(Notices.ShowBubble, "没有付款");
            Payments.End(false, number);
        });

    /// <summary>Called after each logon.</summary>
    public static void ReportKept()
    {
        Payments.StopWaiting();
        foreach (var order in Read()) Report(order, isLate: true);
    }

    private static void Report(Order order, bool isLate)
    {
        var text = JsonSerializer.Serialize(new
        {
            token = UUPack.T_Token,
            userCode = UUPack.T_UserCode,
            serverNo = order.ServerNo,
            goodsId = order.GoodsId,
            order = order.Number,
            amount = order.Amount,
        });
        var owner = Key;
        WWWPost.Send($"{ServerSettings.Current.Account}/pay/order", text, answer => Answered(order, owner, PlatformSDK.IsPaid(answer), isLate), () => Unheard(order, owner, isLate));
    }

    private static void Answered(Order order, string owner, bool isPaid, bool isLate)
    {
        // Whoever has asked twice hears it once. What another player has paid, she hears herself when she is back.
        var orders = Read();
        if (owner != Key || orders.RemoveAll(one => one.Number == order.Number) == 0) return;

        Keep(orders);
        if (!isPaid) GM.facade.Send(Notices.ShowBubble, "价格变了，或者刚刚卖完。这次没有收钱。");
        else if (isLate) GM.facade.Send(Notices.ShowBubble, $"刚才付过的{order.Name}已经送到");
        Payments.End(isPaid, order.Number);
    }

    private static void Unheard(Order order, string owner, bool isLate)
    {
        if (owner != Key) return;

        if (!isLate)
        {
            GM.facade.Send(Notices.ShowBubble, "付款已经记下，连上以后就会送到");
            Payments.End(false, order.Number);
        }

        // However many orders wait, one next try is planned for all of them.
        Timer.invoke(ReportKept, TimeBetweenTries);
    }

    private static List<Order> Read()
    {
        try
        {
            return ViewUtil.getCacheByStr(Key) is { Length: > 0 } text ? JsonSerializer.Deserialize<List<Order>>(text) ?? [] : [];
        }
        catch (JsonException)
        {
            Log.Warning("The kept payments can't be read.");
            return [];
        }
    }

    private static void Keep(List<Order> orders) => ViewUtil.setCacheByStr(Key, orders.Count == 0 ? "" : JsonSerializer.Serialize(orders));
}
