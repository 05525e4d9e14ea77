using System.Diagnostics.CodeAnalysis;
using NetCore;
using Orvane.Engine;

namespace Orvane;

/// <summary>
/// The client's side of the game server: it lives as long as the program, sends requests, remembers who waits for which answer,
/// and hands every message to those concerned.
/// </summary>
public sealed partial class NetManager : Script
{
    public const string Disconnected = "与服务器断开连接";

    private const string MayCount = "断线前那一下可能已经算数了，以现在看到的为准";

    /// <summary>Seconds. What has not been answered by then never will be.</summary>
    private const double Patience = 15;

    private static readonly Only<NetManager> only = new();

    private readonly Dictionary<int, List<NetCall>> netCallDic = [];
    private readonly Dictionary<int, double> hurriedAt = [];
    private bool isGivingUp;
    private (string Text, int Player)? doubt;

    public static NetManager Instance
    {
        get => only.Now ?? throw new InvalidOperationException("不存在NetManager的实例");
        private set
        {
            if (only.Now is not null) throw new InvalidOperationException("NetManager已存在");

            only.Now = value;
        }
    }

    public static bool Exists => only.Now is not null;

    public NetCloseManager CloseManager { get; } = new();

    /// <summary>Tells of every request how it ended, after those who asked have heard.</summary>
    public Signal<(Request Request, NetOutcome Outcome)> Ended { get; } = new();

    public void Initial()
    {
        UUPack.init(Log.Info, Device.Id, OnStatusEvent, MessageReceived);
        Instance = this;
    }

    /// <summary>Sends a request; one of the callbacks hears the answer. No answer, and no connection, is a refusal too.</summary>
    public static void Send(Request request, Action<Response>? secCallBack = null, Action<Response>? errorCallback = null) =>
        Instance.Transmit(new NetCall(request, secCallBack, errorCallback));

    /// <summary>Sends a request whose answer holds a record of that kind.</summary>
    public static void Send<T>(Request request, Action<T?> ok, Action? error = null) =>
        Send(request, reply => ok(reply.Read<T>()), _ => error?.Invoke());

    /// <summary>A nervous finger asks for the same twice. The second one is not sent, whatever became of the first.</summary>
    public bool IsOneTooMany(Request request) => hurriedAt.TryGetValue(request.Code, out var last) && Clock.Uptime - last < PaysAgainAfter(request);

    /// <summary>Nobody waits any more. What is still on its way keeps its place, so that later answers find theirs.</summary>
    public void DropCallbacks()
    {
        foreach (var calls in netCallDic.Values)
            foreach (var call in calls) call.Abandon();
    }

    /// <summary>Told once the player sees her things again, on the same line or after another way in.</summary>
    internal void TellDoubt()
    {
        if (doubt is var (text, player) && player == GM.playerId) GM.facade.Send(Notices.ShowBubble, text);
        doubt = null;
    }

    protected override void Created() => Initial();

    protected override void EveryFrame()
    {
        MessageCenter.HandleMessages();
        UUPack.OnUpdate();
        GiveUpOld();
        Session.Current.Step();
    }

    protected override void Destroyed()
    {
        NetCoreClient.End();
        only.Now = null;
    }

    /// <summary>What a player should know who paid or took something and never heard whether it counts.</summary>
    private static string? DoubtOf(Request request) => request switch
    {
        BattleRQ { Type: BattleRQ.Start } or ActivityBattleRQ { Type: ActivityBattleRQ.Start } => "刚才的战斗没有开始，再次进入不会重复扣除体力",
        LevelUpRQ or BreakRQ or KnightLevelUpRQ or KnightAwakeUpRQ or KnightSkinExchangeRQ or SkRQ or ExchangeRQ or BuyItemRQ or SalesRQ or GiftRQ
            or BuyPowerRQ or BuyMoveTimesRQ or LevelItemBuyRQ or LevelItemUseRQ or ActivityBattleRQ { Type: ActivityBattleRQ.UseItem or ActivityBattleRQ.BuyMoves }
            or AppointmentRQ { Type: AppointmentRQ.Refill or AppointmentRQ.GiveGift } or AppointmentRQ { Type: AppointmentRQ.Move, MoveType: not AppointmentRQ.Stay }
            or ActivityRQ { Type: ActivityRQ.FirstPayment or ActivityRQ.PaymentStep or ActivityRQ.LoginDay or ActivityRQ.SignIn or ActivityRQ.GiftCode
                or ActivityRQ.UpdateReward or ActivityRQ.PointsReward or ActivityRQ.OpenRedPacket }
            or GetMonthCardRewardRQ { Type: not GetMonthCardRewardRQ.State } or LevelCateRewardRQ { Type: LevelCateRewardRQ.Claim } or TaskRQ
            or MessageRQ { Type: MessageRQ.TakeReward } or FriendRQ { Type: FriendRQ.SendGift or FriendRQ.TakeGift } => MayCount,
        _ => null,
    };

    // Seconds in which a nervous finger pays once: longer for what is bought and used while a battle waits.
    private static double PaysAgainAfter(Request request) => request switch
    {
        BuyPowerRQ or BuyMoveTimesRQ or LevelItemBuyRQ or LevelItemUseRQ or ActivityBattleRQ { Type: ActivityBattleRQ.UseItem } => 2,
        BuyItemRQ or SalesRQ => 1.5,
        _ => 0,
    };

    private static bool GoesByPriceList(Request request) =>
        request is BuyItemRQ or SalesRQ or LevelItemBuyRQ or BattleRQ { Type: BattleRQ.Start } or ActivityBattleRQ { Type: ActivityBattleRQ.Start };

    private void Transmit(NetCall call)
    {
        var request = call.Request;
        if (Session.Current.HasOldRules && GoesByPriceList(request))
        {
            GM.facade.Send(Notices.ShowBubble, Session.AfterBattle);
            Fail(call, NetOutcome.Refused);
            return;
        }

        if (IsOneTooMany(request))
        {
            Fail(call, NetOutcome.Refused);
            return;
        }

        Log.Info($"发送{request.Code}");
        try
        {
            NetCoreClient.Send(request.ToFrame());
        }
        catch (IOException)
        {
            // Who asks for the next thing while the last ones are given up is no news to the player. A logon whose line has just broken
            // is followed by the event that says so.
            if (!isGivingUp && request is not LogonRQ) GM.facade.Send(Notices.ShowBubble, Disconnected);
            Fail(call, NetOutcome.Lost);
            return;
        }

        if (PaysAgainAfter(request) > 0) hurriedAt[request.Code] = Clock.Uptime;
        if (!request.HasReply) return;

        if (!netCallDic.TryGetValue(request.Code, out var calls)) netCallDic[request.Code] = calls = [];
        calls.Add(call);
    }

    private bool TryTake(int code, [NotNullWhen(true)] out NetCall? call)
    {
        call = null;
        if (!netCallDic.TryGetValue(code, out var calls) || calls.Count == 0) return false;

        call = calls[0];
        calls.RemoveAt(0);
        return true;
    }

    private void Fail(NetCall call, NetOutcome outcome)
    {
        var waits = call.errorCall;
        call.Abandon();
        if (waits is not null) Runtime.Guard(waits, new Response { IsLost = true, ErrorMsg = Disconnected, ActionCode = call.Request.Code });
        Ended.Call((call.Request, outcome));
    }

    /// <summary>The line is of no use any more: everybody hears that it is lost, and the session makes another.</summary>
    private void SignOnAgain()
    {
        NetCoreClient.End();
        OnStatusEvent(NetCoreStatus.DIS_CONNECTED);
    }

    /// <summary>Nobody needs the line any more, nor anything that was still planned.</summary>
    internal void HangUp()
    {
        CloseManager.option = OptionFlag.None;
        NetCoreClient.End();
        FailAll();
        StopRoutines();
        CloseManager.EnableReconnectEffect(false, true);
    }

    /// <summary>The connection is gone, and with it all answers.</summary>
    private void FailAll()
    {
        var lost = netCallDic.Values.SelectMany(calls => calls).ToArray();
        netCallDic.Clear();
        if (lost.Select(static call => DoubtOf(call.Request)).OfType<string>().FirstOrDefault() is { } text) doubt = (text, GM.playerId);
        isGivingUp = true;
        foreach (var call in lost) Fail(call, IsLate(call) ? NetOutcome.TimedOut : NetOutcome.Lost);
        isGivingUp = false;
    }

    // What comes after a lost answer can't be told from it, so the line ends with it, and everything is asked anew.
    private void GiveUpOld()
    {
        if (netCallDic.Values.SelectMany(static calls => calls).FirstOrDefault(IsLate) is not { } late) return;

        Log.Warning($"{late.Request.Code} got no answer.");
        // Nobody should try again what may have counted. She hears of it when the line is back, and until then the spinner says enough.
        if (Session.Current.State != SessionState.Reconnecting && DoubtOf(late.Request) != MayCount) GM.facade.Send(Notices.ShowBubble, LoadingManager.TooLong);
        SignOnAgain();
    }

    private static bool IsLate(NetCall call) => Clock.Uptime - call.SentAt >= Patience;
}
