/// <summary>What a request asks for. A reply names the same code in <see cref="Response.ActionCode"/>.</summary>
public static class MsgCode
{
    /// <summary>
    /// Request's constructor stores the code, and ToFrame hands it to Frame.Pack beside the
    /// serialized body. It must stay above 0, because a Response whose ActionCode is below 1 counts
    /// as a push.
    /// </summary>
    public const short LOGON_RQ = 101;
    public const short CREATEPLAYER_RQ = 102;
    public const short LEVELUP_RQ = 103;
    public const short BREAK_RQ = 104;
    public const short SETPLAYERSKILL_RQ = 105;
    public const short SETPLAYERSKIN_RQ = 106;
    public const short KNIGHTLEVELUP_RQ = 107;
    public const short KNIGHTAWAKEUP_RQ = 108;
    public const short SK_RQ = 109;
    public const short MESSAGE_RQ = 110;
    public const short GUIDE_RQ = 111;
    public const short BATTLE_RQ = 112;
    public const short MOOD_RQ = 113;
    public const short DIALOGUE_RQ = 114;
    public const short KNIGHTINDEXSHOW_RQ = 115;
    public const short BUYPOWER_RQ = 116;
    public const short BUYMOVETIMES_RQ = 117;
    public const short GETMONTHCARDREWARD_RQ = 118;
    public const short UPDATEMONTHCARD_RQ = 119;
    public const short SALES_RQ = 120;
    public const short LEVELITEMBUY_RQ = 121;
    public const short LEVELITEMUSE_RQ = 122;
    public const short GETINTIMACY_RQ = 123;
    public const short GIFT_RQ = 124;
    public const short CHECKSALES_RQ = 125;
    public const short GETSALES_RQ = 126;
    public const short BUYITEM_RQ = 127;
    public const short EXCHANGE_RQ = 128;
    public const short EXCHANGELIMIT_RQ = 129;
    public const short EXCHANGEREFRESH_RQ = 130;
    /// <summary>
    /// The numbers jump from 130 to 133 here. Each value is written out because it travels in the
    /// message, so closing the gap would renumber the requests that follow.
    /// </summary>
    public const short NOTICE_RQ = 133;
    public const short FRIEND_RQ = 134;
    public const short ACTIVITY_RQ = 135;
    public const short SORT_RQ = 136;
    public const short APPOINTMENT_RQ = 137;
    public const short SETKNIGHTSKIN_RQ = 138;
    public const short KNIGHTSKINEXCHANGE_RQ = 139;
    public const short CHANGENAME_RQ = 140;
    public const short LEVELCATEREWARD_RQ = 141;
    /// <summary>
    /// Whether an answer comes depends on the Type: HasReply is false for GoalReached (7), so
    /// nothing should wait for a reply to it.
    /// </summary>
    public const short ACTIVITYBATTLE_RQ = 142;
    public const short TASK_RQ = 143;
}

/// <summary>What the server tells by itself, in <see cref="Response.CommandName"/>. The numbers are those of requests, too.</summary>
public static class Commands
{
    /// <summary>
    /// Look at ActionCode before CommandName: ActionCode 101 answers LOGON_RQ, while ActionCode 0
    /// with CommandName 101 is this push.
    /// </summary>
    public const short REPEAT_LOGON = 101;
    public const short PLAYERINFO_CHANGED = 102;
    public const short NEW_KNIGHT_DIALOGUE = 103;
    public const short POWER_RECYLE = 104;
    public const short EXCHANGE_REFRESH = 105;
    public const short FRIEND_APPLY = 106;
    public const short FRIEND_AGREE = 107;
    public const short FRIEND_DELETE = 108;
    public const short FRIEND_GIFT_RECEIVE = 109;
    /// <summary>
    /// PowerRecyleRP serves stamina and date energy alike and has no field to tell them apart, so
    /// only the command, 104 or 110, says which counter has grown.
    /// </summary>
    public const short APPOINTMENT_POWER_RECYLE = 110;
    public const short TASK_UPDATE = 111;
    public const short TASK_CREATE = 112;
    public const short NEW_MESSAGE = 113;
    public const short ACTIVITY_NEWYEAR_MARK_CHANGED = 114;
}
