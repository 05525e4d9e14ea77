/*
 * Gathers fixed texts, keys and numbers next to typed handles for settings that outlive a run. The
 * constants are compiled into the code that uses them. A PersistData field holds a key and a
 * default but not the setting itself, so its Get and Set go to the preferences at the time of the
 * call. Settings that belong to a world are properties instead, which build a handle from the
 * current world's name at each access.
 */
namespace Orvane;

/// <summary>Client-wide constants, persisted settings and the factors that fit the layout to the screen.</summary>
public static partial class Config
{
    public const string Control_FullFileName = "Control.txt";
    public const string Control_Directory = "Control";
    public const string Control_OnlyTavroLogin = "OnlyTavroLogin";
    public const string Control_RankEnanle = "Control_RankEnanle";
    public const string Control_VersionThreshold = "Control_VersionThreshold";
    public const int Control_VersionNum = 0;

    public const string ReadOnly_OpenDevWeiXin = "weixin";
    public const string ReadOnly_OpenDevWeibo = "weibo";

    /// <summary>Crystals for one summon at the gate.</summary>
    public const int ReadOnly_GainKnightByRMBCost = Costs.Draw;
    /// <summary>
    /// At 40 frames a second one frame has 25 milliseconds.
    /// </summary>
    public const int ReadOnly_TargetFrameRate = 40;
    public const string ReadOnly_DefalutEmotion = "Face0";
    public const string ReadOnly_DefalutRigEmotion = "default";

    /// <summary>Seconds before a wait shows.</summary>
    public const float ReadOnly_ShowLoadingDelay = 0.2f;

    /// <summary>Item codes that begin so are knights.</summary>
    public const string ReadOnly_KnightCodeTittle = "SKBoy";

    // Keys of the login cache.
    public const string ReadOnly_userNameCache = "userName";
    public const string ReadOnly_passwordCache = "password";
    public const string ReadOnly_serverNO = "serverNO";
    public const string ReadOnly_serverName = "serverName";

    public const string Path_Texture_Item = "item";
    public const string SkinName_Face0 = "Face0";

    public const string ReadOnly_DateHelp =
        "　　抽取数字卡牌可以让骑士在约会棋盘中移动，不同的格子会触发不同的事件。\n\n" +
        "　　事件分为普通、稀有、超稀有三种品质，更重要的还有礼物事件和羁绊事件。\n\n" +
        "　　羁绊事件会触发骑士“密语”，选择了合适的选项才会获得大量亲密度哦，通过密语还能解锁新的骑士“语音”！\n\n" +
        "　　通过约会玩法可以提升骑士的亲密度，随着亲密度提升，会触发骑士“独白”，骑士会跟你诉说属于他的“故事”。\n\n" +
        "　　亲密度等级提升会解锁骑士的小剧场，这是属于你和他的故事，最终小剧场还能解锁专属CG哦！\n";

    /// <summary>
    /// The reset hour and the rules in this text are plain words, so they don't follow when the
    /// rule itself changes.
    /// </summary>
    public const string ReadOnly_PKTaskHelp =
        "　　关卡失败后需要从第1关重新开始挑战\n\n" +
        "　　通关后可选择任意关卡直接挑战刷星\n\n" +
        "　　关卡中有概率直接下落技能球和超级技能球\n\n" +
        "　　梦神之境每天6点重置（关卡、今日组队骑士）\n";

    /// <summary>
    /// The text is only the last part of the stored key: this one ends up as
    /// "System.Int32_System.Boolean_ifNotificateWhenEnergyIsFull". Changing the text, or the type
    /// of the handle, leaves a player's saved choice behind under the old key and brings back the
    /// default, here true.
    /// </summary>
    public static readonly PersistentData<bool> PersistData_ifNotificateWhenEnergyIsFull = new PersistentData_bool("ifNotificateWhenEnergyIsFull", true);
    /// <summary>
    /// Full volume until something is stored. No range is checked here or in the handle, so whoever
    /// calls Set has to keep the value sensible.
    /// </summary>
    public static readonly PersistentData<float> PersistData_soundVolume = new PersistentData_float("soundVolume", 1);
    public static readonly PersistentData<float> PersistData_dialogueVolume = new PersistentData_float("dialogueVolume", 1);
    public static readonly PersistentData<float> PersistData_effectVolume = new PersistentData_float("effectVolume", 1);
    public static readonly PersistentData<bool> PersistData_firstGainFireFly = new PersistentData_bool("KEY_FIRSTTIMEGAINFIREFLY", false);
    public static readonly PersistentData<bool> PersistData_firstAddFavor = new PersistentData_bool("KEY_FIRSTTIMEADDFAVOR", false);

    // Each world has its own: whoever comes home from a friend's finds her own name at the title.
    public static PersistentData<bool> PersistData_isLogout => new PersistentData_bool(ServerSettings.Current.World + "S_Logout", true);
    /// <summary>
    /// A null from Get means that nothing has been stored under this world's key. Ask for the
    /// property anew after a change of world, because a handle that was kept still points to the
    /// world it was made for.
    /// </summary>
    public static PersistentData<string?> PersistentData_platformName => new PersistentData_string(ServerSettings.Current.World + "S_LoginPlatform", null);
    public static PersistentData<string?> PersistentData_playerName => new PersistentData_string(ServerSettings.Current.World + "S_PlayerName", null);

    public static class Notification
    {
        /// <summary>Something begins or ends.</summary>
        public enum StateType { Start, End }
    }
}
