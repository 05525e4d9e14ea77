/*
 * Turns a purchase into the call that the current store understands, and the store's answer into
 * one of two outcomes. The first Pay gathers server and player, handles the game's own stores
 * itself, and for the others packs the facts into one body text. The second Pay lays them out in
 * the store's argument order and sends them through Call. Answers arrive later in the callback
 * methods, which end in EngineMsgCallback and report to Payments.
 */
using Orvane.Engine;

namespace Orvane;

/// <summary>Payments: each store wants the same facts in an order of its own. The goods come from the game server alone.</summary>
public sealed partial class PlatformSDK
{
    private const string GameCode = "QV";
    private const string Finished = "MSG_ACTION_FINISH";
    private const string Failed = "MSG_ACTION_ERROR";

    /// <summary>A number for the next payment, made of the time.</summary>
    public static string NewOrder()
    {
        var time = Clock.Now.ToString("yyyyMMddHHmmssfff");
        // The time gives 17 digits, down to the millisecond; xiao7 and zhanqi get them bare, the
        // others get 19 characters with the code in front.
        return platform is PlatformName.xiao7 or PlatformName.zhanqi ? time : GameCode + time;
    }

    /// <param name="amount">Whole yuan.</param>
    public static void Pay(string amount, string goodsId, string goodsName, string orderNum)
    {
        var (serverNo, serverName) = Server;
        var userCode = UUPack.T_UserCode ?? "";
        if (PlatformName.isTavroSDK)
        {
            // With no channel nobody takes the call, so LocalStore handles the purchase; only this
            // branch passes on the order number.
            if (Channel is null) LocalStore.Ask(orderNum, amount, goodsId, goodsName, serverNo);
            else Call("startPayActivityWithoutLogin", userCode, GameCode, amount, serverNo, goodsName, goodsId);
            return;
        }

        // Stores with a short body get the order number as an argument of its own in the second
        // Pay. The rest carry it inside: server 3, user U7, goods 12 and order QV1 give
        // QV|3|U7|12|QV1, with underscores for nubia.
        var body = platform switch
        {
            PlatformName.dangle or PlatformName.ut or PlatformName.tongbu or PlatformName.xiaomi or PlatformName.vivo or PlatformName.zhanqi =>
                string.Join('|', GameCode, serverNo, userCode, goodsId),
            PlatformName.nubia => string.Join('_', GameCode, serverNo, userCode, goodsId, orderNum),
            PlatformName.s360 => string.Join(',', serverNo, GameCode, goodsId),
            _ => string.Join('|', GameCode, serverNo, userCode, goodsId, orderNum),
        };
        Pay(GameCode, amount, goodsName, body, orderNum, serverNo, serverName, userCode, token, goodsId, ViewUtil.getLoginCacheByStr(Config.ReadOnly_userNameCache));
    }

    public static void Pay(string gameCode, string amount, string productName, string body, string orderNum, string serverNum, string serverName,
        string userCode, string platformToken, string goodsId, string userName)
    {
        // Only the matching arm runs, so amount is parsed just for stores that use Times: 6
        // becomes 600 with factor 100, and an amount that is not a whole number throws. Null means
        // that nothing can be bought, as when lenovo has no code for the product.
        string[]? arguments = platform switch
        {
            PlatformName.amigo => [productName, body, amount, userCode],
            PlatformName.pptv => [serverName, serverNum, userCode, productName, amount, body, goodsId],
            PlatformName.tt => [amount, productName, userCode, serverNum, body],
            PlatformName.oppo => [Times(100), productName, body],
            PlatformName.nubia => [amount, productName, goodsId, body],
            PlatformName.guopan => [productName, amount, goodsId, orderNum, userCode, userCode, serverNum, serverName, body],
            PlatformName.xiao7 => [orderNum, amount, body, serverName, productName],
            PlatformName.anzhi => ["10"],
            PlatformName.s360 => [gameCode, Times(100), productName, body, orderNum, serverName, userCode, "Lumora", goodsId],
            PlatformName.coolpad => [Times(100), productName, goodsId, body],
            PlatformName.pengyouwan => [productName, amount, body],
            PlatformName.ut => [amount, productName, body, orderNum, serverNum, userCode],
            PlatformName.lenovo => LenovoShopCode.GetShopCode(productName) is { } code ? [code, amount, body] : null,
            PlatformName.tongbu => [amount, orderNum, body],
            PlatformName.yeshen => [Times(100), productName, body, orderNum, serverName, userCode],
            PlatformName.meitu => [Times(10), orderNum, body, serverNum],
            PlatformName.meizu => [orderNum, body, amount, goodsId, productName],
            PlatformName.baidu => [uid, Times(100), productName, body],
            PlatformName.xiaomi => [amount, productName, body, orderNum, serverName, userCode],
            PlatformName.gfan => [Times(10), productName, body, orderNum, serverName, userCode],
            PlatformName.dangle => [amount, orderNum, productName, body, serverNum, serverName, userCode, userCode],
            PlatformName.vivo or PlatformName.aligames => [gameCode, amount, productName, body, orderNum, serverName, userCode, platformToken],
            PlatformName.huawei => [gameCode, amount + ".00", productName, body, orderNum, serverName, userCode, platformToken],
            PlatformName.yyb => [Times(10), body, "1"],
            PlatformName.zhanqi => [userCode, Times(100), productName, body, orderNum, userName],
            _ => null,
        };
        if (arguments is not null && Channel is not null)
        {
            Call("pay", arguments);
            return;
        }

        // Nothing went out, so no callback will come; the payment has to be ended here, by its
        // order number.
        GM.facade.Send(Notices.ShowBubble, "这里买不到，没有付款");
        Payments.End(false, orderNum);

        string Times(int factor) => (int.Parse(amount) * factor).ToString();
    }

    /// <summary>Stores have words of their own for what is paid.</summary>
    internal static bool IsPaid(string message) => message == Finished || message.Contains("finish", StringComparison.Ordinal);

    // ---- calls from the store

    public void paycallback(string message) => payBackAndroid(Finished);

    public void paycallbackerror(string message) => payBackAndroid(Failed);

    public void paycallbackcancel(string message) => EngineMsgCallback(Failed);

    /// <summary>
    /// The search for "finish" is case-sensitive and misses the capitals of Finished, so IsPaid
    /// also compares the whole word. A message such as pay_finish counts as paid, an unknown one as
    /// failed.
    /// </summary>
    public void payBackAndroid(string message) => EngineMsgCallback(IsPaid(message) ? Finished : Failed);

    public void EngineMsgCallback(string message)
    {
        // Words other than the two constants are ignored here, so a store's own wording must come
        // in through payBackAndroid.
        if (message is Finished or Failed) Payments.End(message == Finished);
    }
}
