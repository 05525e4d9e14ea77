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

    /// <summary>What she has got can be read by then, also by whoever taps on.</summary>
    private const float OpeningTime = 3;

    private bool canExit = true;

    [Child("packet/flushTimeLabel")] private Label flushTimeLabel = null!;
    [Child("packet/useTimeLabel")] private Label useTimeLabel = null!;
    [Child("packet/dian")] private Node dian = null!;
    [Child("GainItem")] private WarpGateItem gainItem = null!;

    public override void initView(Proxy proxy)
    {
        base.initView(proxy);
        Draw();
        CallRepeatedly(nameof(Draw), 1, 1);
        Sheets.WhenTapped(this, dian, OpenPacket);
    }

    public override void Draw()
    {
        var left = PacketProxy.lastGetDateTime + Waits.RedPacket - GameManager.ServerTime;
        if (left <= TimeSpan.Zero && !PacketProxy.hasPacketAward) PacketProxy.flushAwardState();
        flushTimeLabel.Text = PacketProxy.hasPacketAward ? Ready : TimeSpan.FromSeconds(Math.Ceiling(Math.Max(0, left.TotalSeconds))).ToHours();
        useTimeLabel.Text = $"{PacketProxy.hasGetTime} / {Limits.RedPacketsADay}";
    }

    public bool canGetAward() => PacketProxy.hasPacketAward;

    public override void Back()
    {
        Get<Animator>()?.Fire("Push");
        Close();
    }

    protected override void Created() => Register(NAME);

    protected override void Disabled() => StopCalls();

    // While there is nothing to take, a tap anywhere will do.
    protected override bool IsBeside(float height) => canExit && (MathF.Abs(height) > HalfHeight || !canGetAward());

    private void OpenPacket()
    {
        if (!canGetAward()) return;

        Sheets.Ask<string>(this, new ActivityRQ { Type = ActivityRQ.OpenRedPacket }, text =>
        {
            canExit = false;
            Timer.invoke(LetGo, OpeningTime);
            PacketProxy.Take();
            // The letter is open, and nothing is written on it any more.
            StopCalls(nameof(Draw));
            flushTimeLabel.Node.Active = useTimeLabel.Node.Active = false;
            Get<Animator>()?.Fire("Open");
            GM.sound.Play(SealSound);
            gainItem.SetItem("money", int.TryParse(text, out var crystals) ? crystals : 0);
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
