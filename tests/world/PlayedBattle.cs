/*
 * Plays one battle through a caller, on a common level or in the tower, and hides that the two use
 * different requests. Start comes first: it decrypts the token in the reply into the battle's code
 * and key, which the later steps send along or encrypt with. End writes an ordinary result and
 * passes it to Report, which returns the reward or the refusal as text.
 */
namespace Orvane.World.Tests;

/// <summary>A battle as the client reports it.</summary>
public sealed class PlayedBattle(Caller caller, Func<SharedKeys> keys, int level, bool inTower = false)
{
    /// <summary>
    /// The keys are fetched from the world at each Start and not kept from construction.
    /// </summary>
    public PlayedBattle(Caller caller, TestWorld world, int level, bool inTower = false) : this(caller, () => world.Keys, level, inTower) { }

    public string Code { get; private set; } = "";

    public string Key { get; private set; } = "";

    public static string Win(Caller caller, TestWorld world, int level) => new PlayedBattle(caller, world, level).Start().ReachGoal().End();

    /// <param name="isKnown">The client has heard of the battle that it has begun before.</param>
    public PlayedBattle Start(bool isKnown = false)
    {
        // Only a battle already begun through this object has a code to send, so a known start
        // needs an earlier one.
        var known = isKnown ? Code : null;
        // The decrypted token has to fall into exactly two parts at the underscore. Any other form
        // leaves code and key null.
        var token = inTower
            ? caller.Ask<ActivityLevelBattleRP>(new ActivityBattleRQ { Type = ActivityBattleRQ.Start, BattleCode = $"{level}", BattleData = known })!.Result
            : caller.Ask<BattleRP>(new BattleRQ { Type = BattleRQ.Start, BattleCode = $"{level}", BattleData = known })!.Result;
        (Code, Key) = AESHelper.AesDecrypt(token, keys().TokenKey)!.Split('_') is [var code, var key] ? (code, key) : default;
        return this;
    }

    /// <summary>Nobody answers this.</summary>
    public PlayedBattle ReachGoal(string goal = "m6:2")
    {
        // The goal is sent without waiting, because waiting for a reply that does not come would
        // hold up the test.
        var data = AESHelper.AesEncrypt(goal, Key);
        caller.Send(inTower
            ? new ActivityBattleRQ { Type = ActivityBattleRQ.GoalReached, BattleCode = Code, BattleData = data }
            : new BattleRQ { Type = BattleRQ.GoalReached, BattleCode = Code, BattleData = data });
        return this;
    }

    /// <summary>
    /// The tower takes the prop as text in the battle data, a common level takes it as the
    /// request's type.
    /// </summary>
    public void Use(int prop) => Assert.True(caller.Ask(inTower
        ? new ActivityBattleRQ { Type = ActivityBattleRQ.UseItem, BattleCode = Code, BattleData = $"{prop}" }
        : new LevelItemUseRQ { Type = prop, BattleCode = Code }).Success);

    /// <summary>
    /// Neither request names the battle, so the world must know by itself which one is running.
    /// </summary>
    public void BuyMoves() => Assert.True(caller.Ask(inTower ? new ActivityBattleRQ { Type = ActivityBattleRQ.BuyMoves } : new BuyMoveTimesRQ()).Success);

    /// <returns>The reward's text.</returns>
    public string End(int score = 6000, int stars = 3, int moves = 10, bool passed = true, string deeds = "level_clear:60;kill_enemy:2") =>
        Report($"{Code},{(passed ? 1 : 0)},{moves},5,{score},{stars},{deeds},1,2,3,");

    /// <returns>The reward's text; what was refused begins with "!".</returns>
    public string Report(string text)
    {
        // The text goes out as given, so a test can report what End would not write. With its
        // defaults, End sends the code followed by
        // ",1,10,5,6000,3,level_clear:60;kill_enemy:2,1,2,3,".
        var data = AESHelper.AesEncrypt(text, Key);
        var reply = caller.Ask(inTower
            ? new ActivityBattleRQ { Type = ActivityBattleRQ.Result, BattleCode = Code, BattleData = data }
            : new BattleRQ { Type = BattleRQ.Result, BattleCode = Code, BattleData = data });
        // A refusal is returned and not thrown, and its body is not read as a reward.
        if (!reply.Success) return $"!{reply.ErrorMsg}";

        return inTower
            ? SerializerExtension.Deserialize<ActivityLevelBattleRP>(reply.Body)!.Result!
            : SerializerExtension.Deserialize<BattleRP>(reply.Body)!.Result!;
    }
}
