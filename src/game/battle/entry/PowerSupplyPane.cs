using System.Globalization;
using Orvane;
using Orvane.Engine;

namespace myspace;

/// <summary>Sells stamina for crystals, and counts down to the next free point. The server brings the new values by itself.</summary>
public sealed class PowerSupplyPane : BasePopWindow
{
    private const int Depth = 101;
    private const int TenPointsPrice = 50;
    private const int PointPrice = 5;
    private const float Top = 358;
    private const float Bottom = -180;

    private bool isBuying;

    [Child("timeTxt")] private Label timeTxt = null!;
    [Child("fullBtn/moneyTxt")] private Label moneyTxt = null!;
    [Child("title")] private Label titleTxt = null!;
    [Child("tenBtn")] private Node tenBtn = null!;
    [Child("fullBtn")] private Node fullBtn = null!;
    [Child("closeBtn")] private Node closeBtn = null!;

    private static DateTime lastPowerRecycleTime => GameManager.GetPlayerData()?.LastPowerRecyleTime is { Length: > 0 } text ? text.EXP_DecryptString2DateTime() : DateTime.MinValue;

    /// <summary>Crystals for all that is missing; 0 when nothing is.</summary>
    private static int RefillPrice => GameManager.GetPlayerData() is { } player ? Math.Max(0, PointPrice * (player.MaxPower - player.Power)) : 0;

    public override void Initial(object? extra)
    {
        base.Initial(extra);
        moneyTxt.Text = RefillPrice.ToString(CultureInfo.InvariantCulture);
        titleTxt.Text = extra as string ?? "体力不够了";
        PkProxy.hasPowerSupply = true;
    }

    public void buyTenPower(Node go) => Buy(BuyPowerRQ.TenPoints, TenPointsPrice);

    public void fullPower(Node go)
    {
        if (RefillPrice > 0) Buy(BuyPowerRQ.FillUp, RefillPrice);
        else GM.facade.Send(Notices.ShowBubble, "体力充沛，不需要补充体力");
    }

    public void closePane(Node? go)
    {
        GM.facade.Send(Notices.Push, new PoshVO(Depth, PopBlockerType.BlackBlocker, nameof(PowerSupplyPane)));
        (GM.facade.RetrieveMediator("MainMediator_Orvane")?.ViewComponent as BasePage)?.SetInteractive(true);
    }

    protected override void Created()
    {
        ViewUtil.AddClickListener(tenBtn, buyTenPower);
        ViewUtil.AddClickListener(fullBtn, fullPower);
        ViewUtil.AddClickListener(closeBtn, closePane);
    }

    protected override void Enabled() => CallRepeatedly(nameof(SetCountDownTXT), 0, 1);

    protected override void Disabled()
    {
        StopCalls(nameof(SetCountDownTXT));
        PkProxy.hasPowerSupply = false;
    }

    protected override void EveryFrame()
    {
        base.EveryFrame();
        if (interactive && Input.WentUp && Camera.Main is { } camera && Node.ToLocal(camera.ScreenToWorld(Input.Position)).Y is > Top or < Bottom) closePane(null);
    }

    // It goes on after the last second: the next point begins as soon as the server has brought this one.
    private void SetCountDownTXT()
    {
        if (RefillPrice == 0)
        {
            timeTxt.Text = "已满";
            return;
        }

        var left = lastPowerRecycleTime + Config.Readonly.RecycleGap - GameManager.ServerTime;
        if (left > TimeSpan.Zero) timeTxt.Text = left.ToString(@"mm\:ss", CultureInfo.InvariantCulture);
    }

    private void Buy(int type, int price)
    {
        if (isBuying || !ViewUtil.CanPay(price)) return;

        isBuying = true;
        var request = new BuyPowerRQ { Type = type };
        LoadingManager.Show(Notices.PlayerData, _ => closePane(null), request, () => isBuying = false);
        request.Send();
    }
}
