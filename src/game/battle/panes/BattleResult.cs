using Orvane.Engine;

namespace Orvane;

/// <summary>A battle that is over, ready to be told to the server.</summary>
/// <param name="Goals">What was reached, enciphered: a report of it may have been lost with the connection.</param>
/// <param name="Text">Everything about it, enciphered.</param>
/// <param name="LevelBefore">The highest level passed before the battle.</param>
/// <param name="LevelAfter">The one that the player has been shown since.</param>
public sealed record BattleResult(bool IsTower, string Code, string[] Goals, string Text, int LevelBefore, int LevelAfter)
{
    /// <returns>Null when the server never knew this battle.</returns>
    public static BattleResult? Of(Battle battle, string battleId, bool isWon, int stars, string scoreInfo, int score, int levelAfter)
    {
        if (BattleKey.Read(battleId) is not { } key) return null;

        var goals = battle.Rules.Goals.Where(goal => goal.IsReported && battle.Target.targetDic.GetValueOrDefault(goal.Kind) <= 0).Select(goal => key.Encipher(goal.Entry));
        var text = Write(key.Code, isWon, battle.Statistic, GameManager.GetPlayerData()?.Power ?? 0, stars, scoreInfo, score);
        Log.Info((isWon && !battle.IsTower ? "胜利请求" : "") + text);
        return new BattleResult(battle.IsTower, key.Code, [.. goals], key.Encipher(text), PkProxy.MaxLevel, levelAfter);
    }

    /// <summary>The eight fields that the server reads. The last one holds commas of its own.</summary>
    internal static string Write(string code, bool isWon, Statistic record, int power, int stars, string scoreInfo, int score) =>
        $"{code},{(isWon ? 1 : 0)},{record.passStep},{power},{score},{(isWon ? stars : 0)},{record.getTaskInfoStr()},{scoreInfo}";
}
