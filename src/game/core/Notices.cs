/*
 * Gives the senders and receivers of the client's notifications one shared set of objects, each of
 * which ties a text name to the type of its body, or to no body where the plain Notice is used. A
 * sender hands one to GM.facade with the body, as GameManager does with Pop and a PoshVO; a
 * receiver can name the same field and gets its body typed, as the callback on ServerNotice does.
 * Some names are written out here, others come from constants of MVCConst or
 * DotNotificationManager, so a change of those constants changes the notification too. The fields
 * are readonly and keep nothing about what was sent.
 */
using Orvane.Engine;

namespace Orvane;

/// <summary>Notifications with the kind of their bodies. Names are contracts between the parts of the client.</summary>
public static class Notices
{
    // ---- the player's data
    public static readonly Notice<SkRP> GainKnight = new("S_WarpGateUI_GainKnight");
    /// <summary>
    /// Has no body, unlike GainKnight, so a receiver learns that it happened but gets no SkRP to
    /// read.
    /// </summary>
    public static readonly Notice GainKnightError = new("S_WarpGateUI_GainKnightError");
    /// <summary>
    /// Carries the same type as GainKnight. The compiler can't tell the two apart if they are mixed
    /// up; only the name does.
    /// </summary>
    public static readonly Notice<SkRP> KnightGainCorrelation = new("S_DataChange_KnightGainCorrelation");
    public static readonly Notice<int> Mood = new("S_DataChange_Mood");
    public static readonly Notice<KnightAwakeRP> KnightAwakeLevel = new("S_DataChange_KnightAwakeLevel");
    public static readonly Notice<KnightLevelRP> KnightLevel = new("S_DataChange_KnightLevel");
    public static readonly Notice<PlayerChangedRP> PlayerData = new("S_DataChange_PlayerData");
    public static readonly Notice<DialogueRP> Intimacy = new("S_DataChange_Intimacy");
    public static readonly Notice<PowerRecyleRP> Energy = new("S_DataChange_Energy");
    /// <summary>
    /// Shares PowerRecyleRP with Energy, so the body's type doesn't show which of the two was
    /// meant. Whoever handles both has to go by the notification.
    /// </summary>
    public static readonly Notice<PowerRecyleRP> DateEnergy = new("S_DataChange_DateEnergy");
    public static readonly Notice<ExchangeRefreshRP> Exchange = new("S_DataChange_Exchange");
    public static readonly Notice KnightDialogueAdd = new("S_DataChange_KnightDialogueAdd");

    // ---- answers of the server
    public static readonly Notice<List<MessageRP>> Messages = new("S_NET_MessageCallback");
    public static readonly Notice ReceiveHeart = new("S_NET_ReceiveHeart");
    /// <summary>
    /// GameManager.GetNotice hands its callback over for this one before it sends the NoticeRQ, so
    /// that the callback is in place when the reply comes. The Content may be null there and is
    /// then logged as an empty text.
    /// </summary>
    public static readonly Notice<NoticeRP> ServerNotice = new("S_NET_GetNotice");

    /// <summary>A list of friends, a text, or the refused reply.</summary>
    public static readonly Notice<object?> Friends = new("S_NET_GetFriendRP");

    /// <summary>Bytes: what they hold depends on what was asked.</summary>
    public static readonly Notice<byte[]?> Appointment = new("S_NET_GetAPPOINTMENT_RP");
    public static readonly Notice<bool> DiscountChecked = new("S_NET_DiscountCheck");
    public static readonly Notice<bool> NameChanged = new("S_NET_ChangeName");
    /// <summary>
    /// DiscountChecked, NameChanged and this one each carry a bare bool. Swapping them compiles, so
    /// check the name when copying a handler.
    /// </summary>
    public static readonly Notice<bool> BuyDone = new("S_NET_DoneBuy");

    // ---- screens
    /// <summary>Every open sheet redraws. The bars of the main scene do so only if their mediator is named, or the notification itself comes first.</summary>
    public static readonly Notice<IReadOnlyList<string>> UpdateUI = new("S_Other_UpdateUI");
    public static readonly Notice<string> ShowBubble = new("S_Other_ShowBubble");
    /// <summary>
    /// Opens a window. The PoshVO says which: the loading screen is 101 with PureBlackBlocker,
    /// while the start-up notice is also 101 but with BlackBlocker and a window name of its own.
    /// </summary>
    public static readonly Notice<PoshVO> Pop = new("S_Other_Pop");
    /// <summary>
    /// Takes away what Pop has opened, which is the reverse of how a stack uses the words. The body
    /// needn't be the same object: EnterGame pops one PoshVO of 101 and PureBlackBlocker, and
    /// MainLogin pushes a newly made one with the same values once the main scene has started.
    /// </summary>
    public static readonly Notice<PoshVO> Push = new("S_Other_Push");
    /// <summary>
    /// Its counterpart, HideMainUI, stands further down with the main scene.
    /// </summary>
    public static readonly Notice ShowMainUI = new("S_MainUI_ShowMainUI");
    public static readonly Notice<LoginGotoVO> LoginGoTo = new("S_LoginUI_GoTo");
    public static readonly Notice<string> StoryShow = new(MVCConst.STORY_SHOW);
    public static readonly Notice BuyMoveTime = new(MVCConst.BUY_MOVETIME);
    /// <summary>
    /// The spelling of this text is irregular. Keep it exactly, or change it together with whatever
    /// else uses the text.
    /// </summary>
    public static readonly Notice BuyLoading = new("SHowHideBuyLoadDding");

    // ---- knights and the goddess

    /// <summary>An element as a number: the list shows its knights.</summary>
    public static readonly Notice<int> ShowKnight = new("S_KnightOverViewUI_ShowKnight");

    /// <inheritdoc cref="ShowKnight"/>
    public static readonly Notice<int> ShowKnightToChoose = new("S_Date_ShowKnight");
    public static readonly Notice<KnightUIDateVO_SkinVersion> SetKnights = new("S_KnightUI_SetKnights");
    public static readonly Notice<bool> BlurPage = new("S_Other_Blur");

    // ---- the main scene
    public static readonly Notice<string?> GoTo = new("S_PageManager_GoTo");
    public static readonly Notice OpenBars = new("S_PageManager_Open");
    public static readonly Notice CloseBars = new("S_PageManager_Close");
    public static readonly Notice<PageManagerTipVO> PageTip = new("S_PageManager_Tip");
    public static readonly Notice CreatePageManager = new("S_PageManager_Create");
    public static readonly Notice CreateBackground = new("S_MainUI_CreateBackground");
    public static readonly Notice CreateMainUI = new("S_MainUI_CreateMainUI");
    public static readonly Notice CreateDate = new("S_Date_Create");
    public static readonly Notice CreateWarpGate = new("S_WarpGateUI_CreateWarpGate");
    public static readonly Notice CreateShop = new("S_ShopUI_CreateShop");
    public static readonly Notice CreateKnightOverview = new("S_KnightOverViewUI_CreateKnightOverView");
    public static readonly Notice CreateKnight = new("S_KnightUI_CreateKnight");
    public static readonly Notice CreateGoddess = new("S_GoddessUI_CreateGoddess");
    public static readonly Notice CreateCreatePlayer = new("S_LoginUI_CreateCreatePlayer");
    public static readonly Notice HideMainUI = new("S_MainUI_HideMainUI");
    /// <summary>
    /// Separate from HideMainUI, with a name of its own: sending one doesn't send the other.
    /// </summary>
    public static readonly Notice HideMainPage = new("S_MainUI_HideMainPage");
    public static readonly Notice<string> SetIndexKnight = new("S_MainUI_SetIndexKnight");
    /// <summary>
    /// Carries no body, so the text sent with SetIndexKnight isn't repeated here. Its name also
    /// lacks the S_MainUI_ prefix, which matters when searching by prefix.
    /// </summary>
    public static readonly Notice SetIndexKnightDone = new("SetIndexKnightDone");
    public static readonly Notice<DialogueVO> Dialogue = new("S_MainUI_Dialogue");
    public static readonly Notice<BackgroundVO> SetBackground = new("S_Other_SetBackground");
    public static readonly Notice<string> OpenModule = new(MVCConst.OPEN_MODULE);
    public static readonly Notice<string> TutorGo = new(MVCConst.TUTOR_GO);

    /// <summary>"0": of the battle's board only the asked link stays bright.</summary>
    public static readonly Notice<string> TutorEquAlpha = new(MVCConst.TUTOR_EQUALPHA_DEAL);

    // ---- windows
    public static readonly Notice<PoshVO> EnablePop = new("S_Other_Enable");
    public static readonly Notice<PoshVO> DisablePop = new("S_Other_Disable");
    /// <summary>
    /// Takes no PoshVO, unlike EnablePop and DisablePop, which are each sent with one.
    /// </summary>
    public static readonly Notice HideAllPops = new("S_Other_HideAll");
    public static readonly Notice OpenGiftPop = new("S_Other_OpenGiftPop");
    public static readonly Notice SendingBegins = new("S_NET_Sending_Pop");
    /// <summary>
    /// The texts of this pair follow the windows' use of the words: Pop marks the beginning and
    /// Push the end.
    /// </summary>
    public static readonly Notice SendingEnds = new("S_NET_Sending_Push");

    // ---- the album
    public static readonly Notice<BOLGoToVO> BookGoTo = new("S_BOL_GoTo");
    /// <summary>Within the first pages, the knights'.</summary>
    public static readonly Notice<BOLGoToVO> BookFirstGoTo = new("S_BOL_FirstGoTo");
    public static readonly Notice BookShowTips = new("S_BOL_ShowTips");

    // ---- start and login
    public static readonly Notice SdkLogout = new(MVCConst.SDK_LOGOUT_SEC);
    /// <summary>A state, or the progress.</summary>
    public static readonly Notice<object> Update = new("S_NET_Update");
    public static readonly Notice ShowVersion = new("ShowVersion");
    public static readonly Notice CreateLogin = new("S_LoginUI_CreateLogin");
    public static readonly Notice<LoginVO> Login = new("S_NET_Login");
    /// <summary>
    /// Has the same body type as Login, so a LoginVO fits either and only the chosen field decides
    /// which way it goes.
    /// </summary>
    public static readonly Notice<LoginVO> SdkLogin = new("S_NET_SDKLogin");
    public static readonly Notice<Config.Notification.StateType> LoginWaiting = new("S_Other_Waiting");
    public static readonly Notice<CreatePlayerVO> CreatePlayer = new("S_NET_CreatePlayer");

    // ---- map, battle and story
    public static readonly Notice<string> CheckStory = new(MVCConst.CHECKSTORY);
    /// <summary>
    /// The body may be null, so a receiver has to check it before reading the part.
    /// </summary>
    public static readonly Notice<myspace.Part?> StoryShowPart = new(MVCConst.STORY_SHOWCURPART);
    public static readonly Notice StoryHide = new(MVCConst.STORY_HIDE);
    public static readonly Notice StartPk = new(MVCConst.START_PK);
    /// <summary>The battle page takes it.</summary>
    public static readonly Notice<string> PkBattleId = new(MVCConst.PKBATTLEID);
    /// <summary>The server has granted a battle.</summary>
    public static readonly Notice<string> PkStarts = new(MVCConst.PK_BATTLEID);
    /// <summary>
    /// Built on PK_BATTLEID_BACK, but without a body: the battle's id comes with PkStarts and isn't
    /// sent again here. PkStarts in turn uses PK_BATTLEID, a different constant from the PKBATTLEID
    /// of PkBattleId.
    /// </summary>
    public static readonly Notice PkStartIsOver = new(MVCConst.PK_BATTLEID_BACK);
    public static readonly Notice<string> PkAward = new(MVCConst.PK_BATTLE_AWARD);
    public static readonly Notice PkMoney = new(MVCConst.PK_UPDATE_MONEY);
    public static readonly Notice ShowPkTarget = new(MVCConst.SHOW_PK_TARGET);
    public static readonly Notice ShakeCamera = new(MVCConst.SHAKECAMERA);
    /// <summary>
    /// Not the same as the switch GM.UpdateAdventure. Setting that one only stores a bool to be
    /// read later and sends nothing; this one has to be sent.
    /// </summary>
    public static readonly Notice UpdateAdventure = new(MVCConst.UPDATE_ADVENTERVIEW);
    public static readonly Notice<List<HistoryBattleLevelRP>> HistoryLevels = new(MVCConst.HISTORY_BATTLE_LEVEL);
    /// <summary>Stars and score.</summary>
    public static readonly Notice<int[]> TowerWon = new(MVCConst.PKTASK_WIN);
    /// <summary>
    /// Has no body, while TowerWon brings an array of numbers, so one handler can't read both
    /// alike.
    /// </summary>
    public static readonly Notice TowerLost = new(MVCConst.PKTASK_FAIL);
    public static readonly Notice<List<KnightProperty>> TowerKnights = new(MVCConst.PKTASK_KNIGHTS);
    /// <summary>The server has heard of a battle later than the player was told of it, or has not taken it.</summary>
    public static readonly Notice TowerChanged = new("pktask_change");

    // ---- activities
    public static readonly Notice<bool> ActivityDot = new(MVCConst.ACTIVITY_REDPOT);
    /// <summary>
    /// Same shape as ActivityDot, a single bool, but under its own name, so the two dots are told
    /// separately.
    /// </summary>
    public static readonly Notice<bool> PointsDot = new(MVCConst.INTERGRAL_REDPOT);
    /// <summary>Button, whether it shows, whether its dot does.</summary>
    public static readonly Notice<string[]> ActivityButton = new(MVCConst.MAIN_ACT_BTN_STATE);
    public static readonly Notice<ActivityInfoRP> PayInfo = new(MVCConst.ACTIVIT_PAYINFO_CHANGE);

    // ---- dates
    public static readonly Notice<HeartVO> HeartValueChange = new("S_HeartValueChange");
    public static readonly Notice StartStep = new("S_DateUI_StartStep");
    public static readonly Notice EndStep = new("S_DateUI_EndStep");
    /// <summary>
    /// The text says something quite different from the field. Search for both when looking for its
    /// uses.
    /// </summary>
    public static readonly Notice WhisperHasCome = new("EndMoveInFetters_Notification");

    // ---- told, though no part of the game listens today
    public static readonly Notice KnightLevelUpDone = new("S_Other_KnightLVUpDone");
    /// <summary>
    /// Its text speaks of a callback, yet the body is a KnightProperty and not a reply type like
    /// those of its neighbours.
    /// </summary>
    public static readonly Notice<KnightProperty> GiftGiven = new("S_NET_GiftCallback");
    public static readonly Notice<List<GetSalesRP>> Sales = new("S_NET_DoneGetSales");
    public static readonly Notice SwapItemDone = new("S_NET_DoneSwapItem");
    public static readonly Notice SwapKnightDone = new("S_NET_DoneSwapKnight");
    public static readonly Notice<KnightSKinExchangeRP> SwapSkinDone = new("S_NET_DoneSwapKnightSkin");
    public static readonly Notice<List<ExchangeLimitRP>> ExchangeLimits = new("S_NET_ExchangeLimitCallback");
    public static readonly Notice<ExchangeRefreshRP> ExchangeRefreshed = new("S_NET_ExchangeRefreshCallback");
    public static readonly Notice<List<SortRP>> Ranking = new("S_NET_GetSort");
    public static readonly Notice BuyLevelProp = new(MVCConst.BUY_LEVEL_PROP);
    public static readonly Notice UseLevelProp = new(MVCConst.USE_LEVEL_PROP);
    /// <summary>A module's view has been made.</summary>
    public static readonly Notice<object> Startup = new(MVCConst.STARTUP);
    /// <summary>
    /// The name belongs to DotNotificationManager, not to MVCConst, so look there before renaming
    /// it.
    /// </summary>
    public static readonly Notice DotsReady = new(DotNotificationManager.DataInitialDoneNotificationName);
    public static readonly Notice ModuleClosed = new(MVCConst.MAINUI_MODULE_CLOSE);
    public static readonly Notice OpenBook = new("S_BOL_Open");
}
