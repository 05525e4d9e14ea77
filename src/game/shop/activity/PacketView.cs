using System.Globalization;
using System.Numerics;
using Orvane;
using Orvane.Engine;
using Timer = Orvane.Timer;

namespace myspace;

/// <summary>Starts the red packet.</summary>
public sealed class PacketCommand() : ModuleCommand<PacketView, PacketProxy>(static view => new Mediator("PacketMediator", view));

/// <summary>A lantern that is a letter: a wax moon keeps it shut, the clock stands in its window.</summary>
public sealed class PacketView : BaseView
{
    public const string NAME = "PacketView";

    private const string Ready = "可领取";
    private const string SealSound = "YX038";
    private const string GainSound = "YX096";
    private const int HalfHeight = 270;
    private const float OpeningTime = 2;

    private bool canExit = true;

    [Child("packet/flushTimeLabel")] private Label flushTimeLabel = null!;
    [Child("packet/useTimeLabel")] private Label useTimeLabel = null!;
    [Child("packet/dian")] private Node dian = null!;
    [Child("GainItem")] private WarpGateItem gainItem = null!;

    public override void initView(Proxy proxy)
    {
        base.initView(proxy);
        if (PacketProxy.hasPacketAward) flushTimeLabel.Text = Ready;
        else CallRepeatedly(nameof(SetCountDownTXT), 0, 1);
        useTimeLabel.Text = $"{PacketProxy.hasGetTime} / {Limits.RedPacketsADay}";
        Sheets.WhenTapped(this, dian, OpenPacket);
    }

    public bool canGetAward() => flushTimeLabel.Text == Ready;

    public override void Back()
    {
        Get<Animator>()?.Fire("Push");
        Close();
    }

    protected override void Created() => Register(NAME);

    protected override void Disabled() => StopCalls();

    protected override void EveryFrame()
    {
        if (!Input.WentDown || !IsOpen || !canExit || Sheets.IsAsking(this) || Sheets.Front != this) return;

        var y = Node.ToLocal(Camera.Main?.ScreenToWorld(Input.Position) ?? Vector3.Zero).Y;
        if (MathF.Abs(y) > HalfHeight || !canGetAward()) Back();
    }

    private void SetCountDownTXT()
    {
        var left = PacketProxy.lastGetDateTime + Waits.RedPacket - GameManager.ServerTime;
        if (left > TimeSpan.Zero)
        {
            flushTimeLabel.Text = TimeSpan.FromSeconds(Math.Ceiling(left.TotalSeconds)).ToHours();
            return;
        }

        StopCalls(nameof(SetCountDownTXT));
        PacketProxy.flushAwardState();
        if (PacketProxy.hasPacketAward) flushTimeLabel.Text = Ready;
    }

    private void OpenPacket()
    {
        if (!canGetAward()) return;

        Sheets.Ask<string>(this, new ActivityRQ { Type = ActivityRQ.OpenRedPacket }, text =>
        {
            canExit = false;
            Timer.invoke(LetGo, OpeningTime);
            PacketProxy.Take();
            flushTimeLabel.Text = useTimeLabel.Text = "";
            Get<Animator>()?.Fire("Open");
            GM.sound.Play(SealSound);
            gainItem.SetItem("money", int.TryParse(text, CultureInfo.InvariantCulture, out var crystals) ? crystals : 0);
            CallLater(nameof(ShowGain), 1);
        }, PacketProxy.checkPacketAward);
    }

    private void LetGo() => canExit = true;

    private void ShowGain()
    {
        GM.sound.Play(GainSound);
        gainItem.Show(skip: false, 0, Vector3.One);
    }
}
