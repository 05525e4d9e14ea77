using Orvane.Engine;

namespace Orvane;

/// <summary>Something that costs money.</summary>
/// <param name="Price">Whole yuan. The server takes its own price and refuses any other.</param>
/// <param name="Id">What the server knows it by.</param>
/// <param name="Goods">What it brings. The player is told of them once they are paid; of none, when she sees it by herself.</param>
public sealed record Purchase(int Price, string Id, string Name, IReadOnlyList<NeedVO> Goods);

/// <summary>
/// Purchases with money. The way of one: <see cref="Pay"/> (for a pack, after <see cref="Packs.Pay"/> has asked whether it can still
/// be had), <see cref="PlatformSDK"/> with the store, here <see cref="LocalStore"/>, and back to <see cref="End"/>.
/// One goes on at a time, and only the answer to its own order ends it. A store that never answers blocks nobody for ever; what it
/// says later still counts.
/// </summary>
public static class Payments
{
    /// <summary>Seconds.</summary>
    internal const float Patience = 120;

    private const float CardRefreshDelay = 5;

    private static readonly PerRun<Counter> counter = new(() => new Counter());

    private sealed record Payment(Purchase Purchase, string Order, Action<bool>? Ended);

    private sealed class Counter
    {
        public Payment? Last;
        public double BusyUntil;
    }

    public static bool IsBusy => counter.Value.Last is not null && Clock.Uptime < counter.Value.BusyUntil;

    /// <summary>Begins a payment, unless one goes on.</summary>
    /// <param name="ended">Hears whether it was paid.</param>
    public static void Pay(Purchase purchase, Action<bool>? ended = null)
    {
        if (IsBusy || !GameManager.HasCharacter || GameManager.IsLogout) return;

        var payment = new Payment(purchase, PlatformSDK.NewOrder(), ended);
        (counter.Value.Last, counter.Value.BusyUntil) = (payment, Clock.Uptime + Patience);
        PlatformSDK.Pay(purchase.Price.ToString(), purchase.Id, purchase.Name, payment.Order);
    }

    /// <summary>Another one may begin, whatever has become of the last.</summary>
    public static void StopWaiting() => counter.Value.BusyUntil = 0;

    /// <summary>A store has answered.</summary>
    /// <param name="order">Whose answer it is. Stores that do not tell mean the last one.</param>
    public static void End(bool isPaid, string? order = null)
    {
        var payment = counter.Value.Last;
        var isLast = order is null || order == payment?.Order;
        if (isLast)
        {
            counter.Value.Last = null;
            payment?.Ended?.Invoke(isPaid);
            GM.facade.Send(Notices.BuyDone, isPaid);
            if (isPaid && payment is not null) NetManager.bubbleBuyDone(payment.Purchase.Goods);
        }

        if (!isPaid) return;

        // Nobody has counted what a late answer brings.
        if ((payment is null || !isLast) && GM.facade.RetrieveProxy<ShopProxy>(ShopProxy.NAME) is { } shop) shop.salesRecord = null;
        GM.sound.Play(Purse.Sound);
        AskWhatItBrought();
        // The server may hear of the payment a little later than the client.
        NetManager.Instance.StartRoutine(Config.Coroutine.DelayCoroutine(AskWhatItBrought, CardRefreshDelay));
    }

    private static void AskWhatItBrought()
    {
        new UpdateMonthCardRQ().Send();
        ActivityProxy.checkHasPayAward();
    }
}
