using Orvane.Engine;

namespace Orvane;

/// <summary>Knows which level is played, and what the player has reached on all others.</summary>
public sealed partial class PkProxy() : Proxy(NAME)
{
    public const string NAME = "PkProxy";

    // All that must not outlive an account, in one object: nothing can be forgotten at logout.
    private static readonly PerRun<State> state = new(() => new State());

    private sealed class State
    {
        public int Level;
        public int LastLevel;
        public int Floor;
        public int GoalsRead;
        public bool IsPassed;
        public bool IsTower;
        public bool IsStarting;

        /// <summary>The battle that was granted last. One that the server has and the game has not heard of costs nothing again.</summary>
        public string? Heard;

        public BattleTables? Tables;
        public List<KnightProperty> Squad = [];
        public List<SortRP> ServerRanks = [];
        public List<SortRP> FriendRanks = [];
        public readonly Dictionary<string, HistoryBattleLevelRP> History = [];
        public readonly Dictionary<string, HistoryBattleLevelRP> Before = [];
    }

    public static int curLevel { get => state.Value.Level; set => state.Value.Level = value; }

    /// <summary>The floor of the tower that is played, from 1.</summary>
    public static int PKTastLevel { get => state.Value.Floor; set => state.Value.Floor = value; }

    /// <summary>The knights that the tower lends for the day, by element.</summary>
    public static List<KnightProperty> pktaskKnights { get => state.Value.Squad; set => state.Value.Squad = value; }

    /// <summary>The highest level when the map was last seen.</summary>
    public static int lastLv { get => state.Value.LastLevel; set => state.Value.LastLevel = value; }

    /// <summary>The level whose goals the player has read at its entry.</summary>
    public static int GoalsRead { get => state.Value.GoalsRead; set => state.Value.GoalsRead = value; }

    public static bool isOnPassLv { get => state.Value.IsPassed; set => state.Value.IsPassed = value; }

    /// <summary>The highest level that the player has won.</summary>
    public static int MaxLevel
    {
        get => GameManager.GetPlayerData()?.MaxBattleLevel ?? 0;
        set
        {
            if (GameManager.GetPlayerData() is { } player) player.MaxBattleLevel = value;
        }
    }

    /// <summary>The player's best on each level.</summary>
    public static Dictionary<string, HistoryBattleLevelRP> historyBattleLevelDic => state.Value.History;

    /// <summary>The same as the map last showed it.</summary>
    public static Dictionary<string, HistoryBattleLevelRP> preBattleLevelDic => state.Value.Before;

    /// <summary>Read from the rules and boards once. Rules that an update has brought come with boards of their own.</summary>
    public static BattleTables Tables
    {
        get
        {
            if (state.Value.Tables is { } known && known.Rules == UUPack.RuleData) return known;

            UUPack.LoadMap(GM.asset.loadTextAsset("GameMap") ?? throw new FileNotFoundException("The boards (config/GameMap) are missing."));
            return state.Value.Tables = new BattleTables(UUPack.RuleData!, UUPack.MapData!);
        }
    }

    public static RuleConf_road_level CurLvConf => Tables.Level(curLevel);

    /// <summary>A new player, or another one.</summary>
    public static void init()
    {
        historyBattleLevelDic.Clear();
        preBattleLevelDic.Clear();
    }

    /// <summary>Nothing of one account shows up in the next. The rules stay.</summary>
    public static void Clear() => state.Value = new State { Tables = state.Value.Tables };

    /// <summary>Keeps the better of the old and the new result.</summary>
    public static void historyBattleLevelDeal(int mark, int star)
    {
        var code = curLevel.ToString();
        if (!historyBattleLevelDic.TryGetValue(code, out var best)) historyBattleLevelDic[code] = best = new HistoryBattleLevelRP { LevelCode = code };
        best.MaxMark = Math.Max(best.MaxMark, mark);
        best.MaxStar = Math.Max(best.MaxStar, star);
    }

    /// <summary>The map has shown a level's stars.</summary>
    public static void preBattleLevelDeal(string level)
    {
        var best = historyBattleLevelDic[level];
        preBattleLevelDic[level] = new HistoryBattleLevelRP { LevelCode = level, MaxMark = best.MaxMark, MaxStar = best.MaxStar };
    }

    /// <summary>A goal in words.</summary>
    /// <param name="colorCode">Markup before the number, and behind it.</param>
    public static string getTagetStrByType(string ctype, string numstr, string colorCode, string colorCodeEnd)
    {
        var number = colorCode + numstr + colorCodeEnd;
        return ctype switch
        {
            "fuwen" => $"激活 {number} 个魔法符文",
            "grow" => "清除所有毒的花",
            "huifu" => $"恢复 {number} 个水晶石的能量",
            "teshu" => $"收集 {number} 个特殊元素球",
            "xialuo" => $"收集 {number} 个下落的生命之水",
            "xiangyu" => $"带穆穆吃到 {number} 个蛋糕",
            "zuidiceng" => $"找到 {number} 个女神像",
            "guoshi" => $"使 {number} 个魔法彩灯变幻颜色",
            _ when ctype.Contains('m') => $"击败 {number} 个魔灵",
            _ => numstr,
        };
    }
}
