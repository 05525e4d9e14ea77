using System.Text.Json;
using NetCore;
using Orvane.Engine;
using Orvane.Protocol;

namespace Orvane;

/// <summary>
/// Brings the results of battles to the server. A result is kept on the disk until the server has answered: one that is lost with the
/// connection, or with the program, goes out again after the next logon.
/// </summary>
public static class ResultPost
{
    private const string Kept = "battleResult";
    private const float TimeBetweenTries = 30;
    private const string IsLost = "战斗结果已经记下，重新连接后就会送达";
    private const string IsRefused = "这一场没有算数，进度回到了开战以前";
    private const string IsLate = "上一场战斗的结果已送达，奖励也收好了";

    /// <summary>A result has not reached the server, or its answer has not come yet.</summary>
    public static bool IsOneKept => KeptText.Length > 0;

    private static string Key => $"{GameManager.GetPlayerData()?.PlayerId}{Kept}";

    private static string KeptText => ViewUtil.getCacheByStr(Key);

    /// <param name="rewarded">Hears what the battle has brought, "code:count;code:count"; nothing when the server has not taken it, or not yet.</param>
    public static void Send(BattleResult result, Action<string?> rewarded)
    {
        ViewUtil.setCacheByStr(Key, JsonSerializer.Serialize(result));
        Send(result, isLate: false, rewarded);
    }

    /// <summary>Called after each logon.</summary>
    public static void SendKept() => SendKept(static () => { });

    /// <summary>Called before each battle, too: a new one takes the last one's place in the world.</summary>
    /// <param name="ended">Runs once it has been tried, or when there is nothing to send.</param>
    public static void SendKept(Action ended)
    {
        if (ReadKept() is { } result)
        {
            // She has won it, even if the server is only about to hear of it.
            PkProxy.MaxLevel = Math.Max(PkProxy.MaxLevel, result.LevelAfter);
            Send(result, isLate: true, static reward => Tell(reward), ended);
            return;
        }

        if (IsOneKept) Forget();
        ended();
    }

    private static BattleResult? ReadKept()
    {
        if (!IsOneKept) return null;

        try
        {
            if (JsonSerializer.Deserialize<BattleResult>(KeptText) is { Code: not null, Text: not null, Goals: not null } result) return result;
        }
        catch (JsonException)
        {
            Log.Warning("The kept result of a battle can't be read.");
        }

        return null;
    }

    /// <summary>Asks anew what the player has reached, on each level or in the tower.</summary>
    private static void AskProgress(bool isTower)
    {
        if (isTower) GM.facade.Send(Notices.TowerChanged);
        else NetManager.Send<List<HistoryBattleLevelRP>>(new BattleRQ { Type = BattleRQ.History }, static levels => GM.facade.Send(Notices.HistoryLevels, levels ?? []));
    }

    /// <summary>Whatever lies open shows it.</summary>
    internal static void Tell(string? reward)
    {
        if (reward is { Length: > 0 }) GM.facade.Send(Notices.PkAward, reward);
    }

    /// <param name="withGoals">Each was reported when it was reached. Where such a report got lost the result is refused, and goes out with them once more.</param>
    private static void Send(BattleResult result, bool isLate, Action<string?> rewarded, Action? ended = null, bool withGoals = false)
    {
        if (!NetCoreClient.Connected)
        {
            Failed(result, new Response { IsLost = true }, rewarded);
            ended?.Invoke();
            return;
        }

        foreach (var goal in withGoals ? result.Goals : [])
            NetManager.Send(result.IsTower
                ? new ActivityBattleRQ { Type = ActivityBattleRQ.GoalReached, BattleCode = result.Code, BattleData = goal }
                : new BattleRQ { Type = BattleRQ.GoalReached, BattleCode = result.Code, BattleData = goal });

        NetManager.Send(
            result.IsTower
                ? new ActivityBattleRQ { Type = ActivityBattleRQ.Result, BattleCode = result.Code, BattleData = result.Text, IsQuiet = !withGoals }
                : new BattleRQ { Type = BattleRQ.Result, BattleCode = result.Code, BattleData = result.Text, IsQuiet = !withGoals },
            reply => End(() => Arrived(result, reply, isLate, rewarded)),
            reply =>
            {
                if (withGoals || MayArrive(reply)) End(() => Failed(result, reply, rewarded));
                else Send(result, isLate, rewarded, ended, withGoals: true);
            });

        void End(Action how)
        {
            // It may have been on its way twice; then the first answer has told her all.
            if (!isLate || IsOneKept) how();
            ended?.Invoke();
        }
    }

    private static void Arrived(BattleResult result, Response reply, bool isLate, Action<string?> rewarded)
    {
        Forget();
        string? reward;
        try
        {
            reward = result.IsTower
                ? SerializerExtension.Deserialize<ActivityLevelBattleRP>(reply.Body)?.Result
                : SerializerExtension.Deserialize<BattleRP>(reply.Body)?.Result;
        }
        catch (ProtocolException fault)
        {
            Log.Error($"The reward of a battle can't be read: {fault.Message}");
            return;
        }

        if (isLate)
        {
            GM.facade.Send(Notices.ShowBubble, IsLate);
            AskProgress(result.IsTower);
        }

        rewarded(reward ?? "");
    }

    /// <summary>The server has not decided on it yet.</summary>
    private static bool MayArrive(Response reply) => reply.IsLost || reply.Means(Response.LogonIsOver) || reply.Means(Response.NotKept);

    private static void Failed(BattleResult result, Response reply, Action<string?> rewarded)
    {
        rewarded(null);
        if (MayArrive(reply))
        {
            if (reply.Means(Response.NotKept)) GM.facade.Send(Notices.ShowBubble, Response.NotKeptText);
            GM.facade.Send(Notices.ShowBubble, IsLost);
            // Lost with the connection it goes out after the next logon; but this one goes on.
            if (reply.Means(Response.NotKept)) Timer.invoke(SendKept, TimeBetweenTries);
            return;
        }

        // What the player was shown in advance is taken back.
        if (result.LevelAfter > result.LevelBefore && PkProxy.MaxLevel == result.LevelAfter) PkProxy.MaxLevel = result.LevelBefore;
        Forget();
        GM.facade.Send(Notices.ShowBubble, IsRefused);
        GM.facade.Send(Notices.UpdateAdventure);
        AskProgress(result.IsTower);
    }

    private static void Forget() => ViewUtil.setCacheByStr(Key, "");
}
