using Orvane.Engine;
using Orvane.Protocol;

namespace Orvane;

/// <summary>What the server gave a battle: its code, and the key that its reports are enciphered with.</summary>
public sealed record BattleKey(string Code, string Key)
{
    /// <returns>Null when the text is not "code_key", or its key is none.</returns>
    public static BattleKey? Read(string? text)
    {
        if (text?.Split('_') is not [{ Length: > 0 } code, { Length: 16 or 24 or 32 } key]) return null;

        return new BattleKey(code, key);
    }

    public override string ToString() => $"{Code}_{Key}";

    public string Encipher(string text) => AESHelper.AesEncrypt(text, Key) ?? "";
}

/// <summary>Asks the server for a battle. Only one request is on its way at a time, since each costs stamina.</summary>
public sealed partial class PkProxy
{
    internal const string NotStarted = "战斗没有开始，请再试一次";

    /// <summary>The battle is one of the tower.</summary>
    public static bool isPKTaskPK { get => state.Value.IsTower; set => state.Value.IsTower = value; }

    /// <summary>A battle has been asked for and not been answered.</summary>
    public static bool IsStarting => state.Value.IsStarting;

    public static void RqsStartPk()
    {
        if (IsStarting) return;

        isPKTaskPK = false;
        Start<BattleRP>(new BattleRQ { Type = BattleRQ.Start, BattleCode = $"{curLevel}", BattleData = state.Value.Heard }, static reply => reply.Result);
    }

    public static void RqsStartActivityPk()
    {
        if (IsStarting) return;

        isPKTaskPK = true;
        Start<ActivityLevelBattleRP>(new ActivityBattleRQ { Type = ActivityBattleRQ.Start, BattleCode = $"{curLevel}", BattleData = state.Value.Heard }, static reply => reply.Result);
    }

    private static void Start<T>(Request request, Func<T, string?> token) where T : class
    {
        var run = state.Value;
        run.IsStarting = true;
        LoadingManager.Show(MVCConst.PK_BATTLEID_BACK, static _ => { }, ended: () => run.IsStarting = false);
        ResultPost.SendKept(() =>
        {
            if (ResultPost.IsOneKept) Over();
            else NetManager.Send<T>(request, reply => Answered(reply is null ? null : token(reply)), Over);
        });
    }

    private static void Answered(string? token)
    {
        if (Read(token) is { } key)
        {
            state.Value.Heard = key.Code;
            GM.facade.Send(Notices.PkStarts, key.ToString());
        }
        else if (!string.IsNullOrEmpty(token)) GM.facade.Send(Notices.ShowBubble, NotStarted);
        Over();
    }

    private static BattleKey? Read(string? token)
    {
        try
        {
            return BattleKey.Read(AESHelper.AesDecrypt(token, ServerSettings.Keys.TokenKey));
        }
        catch (ProtocolException fault)
        {
            Log.Error($"The token of a battle can't be read: {fault.Message}");
            return null;
        }
    }

    private static void Over()
    {
        state.Value.IsStarting = false;
        GM.facade.Send(Notices.PkStartIsOver);
    }
}
