/*
 * Holds the fixed texts under which senders and listeners find each other, so neither needs a
 * reference to the other. The facade matches on the text and not on the constant's name, so two
 * constants with equal texts would share their listeners. The values are compiled into the code
 * that uses them, which has to be rebuilt after a change.
 */
namespace Orvane;

/// <summary>Names of notifications and modules that the parts of the client meet through.</summary>
public static class MVCConst
{
    public const string CHECKSTORY = "checkStory";
    public const string START_PK = "startPk";
    public const string SHAKECAMERA = "shakeCamera";
    public const string UPDATE_ADVENTERVIEW = "UPDATE_ADVENTERVIEW";
    public const string OPEN_MODULE = "openModule";
    public const string SHOW_PK_TARGET = "showPkTarget";
    public const string TUTOR_GO = "totorGo";
    public const string TUTOR_EQUALPHA_DEAL = "tutorEquAlphaDeal";
    public const string TUTOR_CREATED_TIMESEQU = "tutorCreatedTimesEqu";
    public const string TUTOR_STORY_COMPLETE = "tutorStoryComplete";
    public const string STORY_SHOWCURPART = "storyShowCurPart";
    public const string STORY_SHOW = "storyShowView";
    public const string STORY_HIDE = "storyHideView";
    /// <summary>
    /// Differs from PK_BATTLEID only by an underscore in the text, which is enough to make them two
    /// separate names.
    /// </summary>
    public const string PKBATTLEID = "pkbattleId";
    public const string PK_UPDATE_MONEY = "pkUpdateMoney";
    public const string STORY = "Story";
    public const string ADVENTURE = "Adventure";
    public const string PK = "Pk";
    public const string ACTIVITY = "Activity";
    public const string PKTASK = "PKTask";
    public const string TASK = "Task";
    public const string Intergral = "Intergral";
    public const string Packet = "Packet";
    public const string PK_BATTLEID = "pk_battleId";
    public const string PK_BATTLE_AWARD = "pk_battle_award";
    public const string PK_BATTLEID_BACK = "pk_battleId_back";
    public const string BUY_MOVETIME = "buy_moveTime";
    public const string BUY_LEVEL_PROP = "buy_level_prop";
    public const string USE_LEVEL_PROP = "use_level_prop";
    public const string HISTORY_BATTLE_LEVEL = "history_battlelevel";
    public const string ACTIVIT_PAYINFO_CHANGE = "Activity_PayInfo_Change";
    public const string ACTIVITY_REDPOT = "Activity_redpot";
    public const string INTERGRAL_REDPOT = "Intergral_redpot";
    public const string MAIN_ACT_BTN_STATE = "Main_Act_Btn_State";
    public const string PKTASK_KNIGHTS = "pktask_knight";
    public const string PKTASK_WIN = "pktask_win";
    public const string PKTASK_FAIL = "pktask_fail";
    public const string SDK_LOGOUT_SEC = "sdk_logout_sec";
    public const string MAINUI_MODULE_CLOSE = "mainui_module_close";
    /// <summary>
    /// ApplicationFacade.registerCommand binds the current module's command under this one name, or
    /// removes the binding when it finds no class. Modules therefore take turns with it, and
    /// binding and start must follow each other directly.
    /// </summary>
    public const string STARTUP = "startup";
}
