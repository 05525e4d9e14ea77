using Orvane.Engine;

namespace Orvane;

/// <summary>Notifications with the kind of their bodies. Names are contracts between the parts of the client.</summary>
public static class Notices
{
    // ---- the player's data
    public static readonly Notice<SkRP> GainKnight = new("S_WarpGateUI_GainKnight");
    public static readonly Notice GainKnightError = new("S_WarpGateUI_GainKnightError");
    public static readonly Notice<SkRP> KnightGainCorrelation = new("S_DataChange_KnightGainCorrelation");
    public static readonly Notice<int> Mood = new("S_DataChange_Mood");
    public static readonly Notice<KnightAwakeRP> KnightAwakeLevel = new("S_DataChange_KnightAwakeLevel");
    public static readonly Notice<KnightLevelRP> KnightLevel = new("S_DataChange_KnightLevel");
    public static readonly Notice KnightLevelUpDone = new("S_Other_KnightLVUpDone");
    public static readonly Notice<PlayerChangedRP> PlayerData = new("S_DataChange_PlayerData");
    public static readonly Notice<DialogueRP> Intimacy = new("S_DataChange_Intimacy");
    public static readonly Notice<PowerRecyleRP> Energy = new("S_DataChange_Energy");
    public static readonly Notice<PowerRecyleRP> DateEnergy = new("S_DataChange_DateEnergy");
    public static readonly Notice<ExchangeRefreshRP> Exchange = new("S_DataChange_Exchange");
    public static readonly Notice KnightDialogueAdd = new("S_DataChange_KnightDialogueAdd");

    // ---- answers of the server
    public static readonly Notice<List<MessageRP>> Messages = new("S_NET_MessageCallback");
    public static readonly Notice ReceiveHeart = new("S_NET_ReceiveHeart");
    public static readonly Notice<KnightProperty> GiftGiven = new("S_NET_GiftCallback");
    public static readonly Notice<List<GetSalesRP>> Sales = new("S_NET_DoneGetSales");
    public static readonly Notice SwapItemDone = new("S_NET_DoneSwapItem");
    public static readonly Notice SwapKnightDone = new("S_NET_DoneSwapKnight");
    public static readonly Notice<KnightSKinExchangeRP> SwapSkinDone = new("S_NET_DoneSwapKnightSkin");
    public static readonly Notice<List<ExchangeLimitRP>> ExchangeLimits = new("S_NET_ExchangeLimitCallback");
    public static readonly Notice<ExchangeRefreshRP> ExchangeRefreshed = new("S_NET_ExchangeRefreshCallback");
    public static readonly Notice<NoticeRP> ServerNotice = new("S_NET_GetNotice");

    /// <summary>A list of friends, a text, or the refused reply.</summary>
    public static readonly Notice<object?> Friends = new("S_NET_GetFriendRP");
    public static readonly Notice<List<SortRP>> Ranking = new("S_NET_GetSort");

    /// <summary>Bytes: what they hold depends on what was asked.</summary>
    public static readonly Notice<byte[]?> Appointment = new("S_NET_GetAPPOINTMENT_RP");
    public static readonly Notice<bool> DiscountChecked = new("S_NET_DiscountCheck");
    public static readonly Notice<bool> NameChanged = new("S_NET_ChangeName");
    public static readonly Notice<bool> BuyDone = new("S_NET_DoneBuy");

    // ---- screens
    /// <summary>Names of the mediators and pop-ups that redraw; a list that begins with the notification's own name means all.</summary>
    public static readonly Notice<IReadOnlyList<string>> UpdateUI = new("S_Other_UpdateUI");
    public static readonly Notice<string> ShowBubble = new("S_Other_ShowBubble");
    public static readonly Notice<PoshVO> Pop = new("S_Other_Pop");
    public static readonly Notice<PoshVO> Push = new("S_Other_Push");
    public static readonly Notice ShowMainUI = new("S_MainUI_ShowMainUI");
    public static readonly Notice<LoginGotoVO> LoginGoTo = new("S_LoginUI_GoTo");
    public static readonly Notice<string> StoryShow = new(MVCConst.STORY_SHOW);
    public static readonly Notice BuyMoveTime = new(MVCConst.BUY_MOVETIME);
    public static readonly Notice BuyLevelProp = new(MVCConst.BUY_LEVEL_PROP);
    public static readonly Notice UseLevelProp = new(MVCConst.USE_LEVEL_PROP);
    public static readonly Notice BuyLoading = new("SHowHideBuyLoadDding");

    // ---- knights and the goddess

    /// <summary>An element as a number: the list shows its knights.</summary>
    public static readonly Notice<int> ShowKnight = new("S_KnightOverViewUI_ShowKnight");

    /// <inheritdoc cref="ShowKnight"/>
    public static readonly Notice<int> ShowKnightToChoose = new("S_Date_ShowKnight");
    public static readonly Notice<KnightUIDateVO_SkinVersion> SetKnights = new("S_KnightUI_SetKnights");
    public static readonly Notice<string> SetIndexKnight = new("S_MainUI_SetIndexKnight");
    public static readonly Notice<bool> BlurPage = new("S_Other_Blur");
}
