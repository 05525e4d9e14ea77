using Orvane.Engine;
using Orvane.Protocol;

namespace Orvane;

/// <summary>What many parts of the client read: its services, addresses, versions and switches.</summary>
public static class GM
{
    public const int scriptVersion = 6;

    /// <summary>Sorting order of the story player.</summary>
    public const int storyLayer = 5;

    private const string Platform = "Android";

    private static readonly PerRun<State> state = new(() => new State());

    private sealed class State
    {
        public bool skipVersionCheck;
        public bool test;
        public bool loadResFormLocal;
        public bool isEvaluating;
        public bool OpenDebug;
        public string sysPlatform = "Windows";
        public string playerName = "";
        public int playerId;
        public bool UpdateAdventure;
        public bool SwitchAccountSec;
        public bool SwitchAccountDontRelogin;
        public bool SwitchAccountSkipVesCheck;
        public bool HasPopWindow;
        public bool clickSound = true;
        public bool WarpGateBackToAdventure;
        public bool inPkModule;
        public int resVersion = RuleTexts.PackagedVersion;
        public int downResVersion;
        public int downScriptVersion = 1;
    }

    // ---- services

    public static AssetManager asset => AssetManager.GetInstance();

    public static SoundManager sound => SoundManager.GetInstance();

    public static ApplicationFacade facade => ApplicationFacade.Instance;

    // ---- addresses

    public static string ResURL => ServerSettings.Current.Resources + "/qvgame/";

    public static string VersionURL => ResURL + "version.txt";

    public static string ActNoticeURL => ServerSettings.Current.Notice + "/notice/gamelist?server_code=";

    public static string PkLogRUL => ServerSettings.Current.Notice + "/battlelog/add";

    // ---- switches and values

    public static bool skipVersionCheck { get => state.Value.skipVersionCheck; set => state.Value.skipVersionCheck = value; }

    /// <summary>Opens every level of the map, for those who build them.</summary>
    public static bool test { get => state.Value.test; set => state.Value.test = value; }

    public static bool loadResFormLocal { get => state.Value.loadResFormLocal; set => state.Value.loadResFormLocal = value; }

    public static bool isEvaluating { get => state.Value.isEvaluating; set => state.Value.isEvaluating = value; }

    /// <summary>For those who look for a fault: the log on the console, in a file and on the screen.</summary>
    public static bool OpenDebug { get => state.Value.OpenDebug; set => state.Value.OpenDebug = value; }

    public static string sysPlatform => state.Value.sysPlatform;

    /// <summary>The local version file; empty before <see cref="Init"/>.</summary>
    public static string versionPath => sysPlatform == Platform ? $"{basePath}/{sysPlatform}/version.txt" : "";

    /// <summary>Holds what was downloaded. Prices and boards of one world mean nothing in another, so each has a folder of its own.</summary>
    public static string basePath => ServerSettings.Current.World is { Length: > 0 } world ? $"{Folders.Persistent}/world-of-{world.TrimEnd('.')}" : Folders.Persistent;

    public static string playerName { get => state.Value.playerName; set => state.Value.playerName = value; }

    public static int playerId { get => state.Value.playerId; set => state.Value.playerId = value; }

    /// <summary>The map has to refresh itself after a logon.</summary>
    public static bool UpdateAdventure { get => state.Value.UpdateAdventure; set => state.Value.UpdateAdventure = value; }

    public static bool SwitchAccountSec { get => state.Value.SwitchAccountSec; set => state.Value.SwitchAccountSec = value; }

    public static bool SwitchAccountDontRelogin { get => state.Value.SwitchAccountDontRelogin; set => state.Value.SwitchAccountDontRelogin = value; }

    public static bool SwitchAccountSkipVesCheck { get => state.Value.SwitchAccountSkipVesCheck; set => state.Value.SwitchAccountSkipVesCheck = value; }

    /// <summary>A pop-up is open, so the modules ignore touches.</summary>
    public static bool HasPopWindow { get => state.Value.HasPopWindow; set => state.Value.HasPopWindow = value; }

    /// <summary>Taps sound and sparkle.</summary>
    public static bool clickSound { get => state.Value.clickSound; set => state.Value.clickSound = value; }

    public static bool WarpGateBackToAdventure { get => state.Value.WarpGateBackToAdventure; set => state.Value.WarpGateBackToAdventure = value; }

    public static bool inPkModule { get => state.Value.inPkModule; set => state.Value.inPkModule = value; }

    /// <summary>Version of the resources: that of the packaged ones until an update brings newer ones.</summary>
    public static int resVersion { get => state.Value.resVersion; set => state.Value.resVersion = value; }

    public static int downResVersion { get => state.Value.downResVersion; set => state.Value.downResVersion = value; }

    public static int downScriptVersion { get => state.Value.downScriptVersion; set => state.Value.downScriptVersion = value; }

    /// <summary>Run once by the first scene.</summary>
    public static void Init()
    {
        state.Value.sysPlatform = Platform;
        Log.Enabled = OpenDebug;
        clickSound = true;
    }

    /// <summary>Forgets what belongs to one player: the battle model, the gate's way back, and who waits for which reply.</summary>
    public static void Clear()
    {
        PkProxy.Clear();
        WarpGateBackToAdventure = false;
        if (NetManager.Exists) NetManager.Instance.DropCallbacks();
    }

    public static void func() { }
}
