namespace Orvane.World.Tests;

/// <summary>A battle as the client reports it.</summary>
internal sealed class PlayedBattle(Caller caller, TestWorld world, int level)
{
    private string code = "";
    private string key = "";

    public string Code => code;

    public PlayedBattle Start()
    {
        var token = caller.Ask<BattleRP>(new BattleRQ { Type = BattleRQ.Start, BattleCode = $"{level}" })!.Result;
        var parts = AESHelper.AesDecrypt(token, world.Keys.TokenKey)!.Split('_');
        (code, key) = (parts[0], parts[1]);
        return this;
    }

    public PlayedBattle ReachGoal(string goal = "m6:2")
    {
        caller.Send(new BattleRQ { Type = BattleRQ.GoalReached, BattleCode = code, BattleData = AESHelper.AesEncrypt(goal, key) });
        return this;
    }

    /// <returns>The reward's text.</returns>
    public string End(int score = 6000, int stars = 3, int moves = 10, bool passed = true, string deeds = "level_clear:60;kill_enemy:2") =>
        caller.Ask<BattleRP>(new BattleRQ
        {
            Type = BattleRQ.Result,
            BattleCode = code,
            BattleData = AESHelper.AesEncrypt($"{code},{(passed ? 1 : 0)},{moves},5,{score},{stars},{deeds},1,2,3,", key),
        })!.Result!;

    public static string Win(Caller caller, TestWorld world, int level) => new PlayedBattle(caller, world, level).Start().ReachGoal().End();
}
