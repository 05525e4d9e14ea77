/*
 * Names the reasons for which a request can be refused and carries one of them, with a text, as an
 * exception. Code that refuses throws a Refusal with its reason, and the text comes from TextOf
 * unless the thrower brings its own, as Goods.Take does for counters.
 */
namespace Orvane.World;

/// <summary>Why a request is refused.</summary>
internal enum Refused
{
    /// <summary>
    /// This value and NotKept come from Response; the numbers written out here must differ from
    /// them, or two reasons would be the same.
    /// </summary>
    LogonIsOver = Response.LogonIsOver,
    TooOften = 2,
    WrongData = 3,
    NotKept = Response.NotKept,
    WorldIsFull = 5,
    NoCrystals = 10,
    NoGold = 11,
    NoMaterial = 12,
    NoStamina = 13,
    NoItem = 14,
    NoBrand = 15,
    AlreadyTaken = 20,
    NotReached = 21,
    AtLimit = 22,
    SoldOut = 23,
    IsOver = 24,
    BadName = 30,
    NoSuchPlayer = 31,
    BadCode = 32,
    AlreadySent = 33,
    GameIsOld = 40,
}

/// <summary>Ends a request. Whatever it has changed by then is undone.</summary>
internal sealed class Refusal(Refused why, string? text = null) : Exception(text ?? TextOf(why))
{
    public Refused Why { get; } = why;

    /// <summary>
    /// Reasons without a line of their own, such as WrongData or NoGold, get the general text at
    /// the end.
    /// </summary>
    private static string TextOf(Refused why) => why switch
    {
        Refused.LogonIsOver => Response.LogonIsOverText,
        Refused.TooOften => "点得太快了，歇一下再试",
        Refused.NotKept => Response.NotKeptText,
        Refused.WorldIsFull => "夜园里坐满了，过一会儿再来吧",
        Refused.NoStamina => "体力不足",
        Refused.NoItem => "道具不足",
        Refused.AlreadyTaken => "已经领取过了",
        Refused.NotReached => "还没有到时候",
        Refused.AtLimit => "已达上限",
        Refused.SoldOut => "已售罄",
        Refused.IsOver => "活动已结束",
        Refused.BadName => "这个名字用不了，换一个吧",
        Refused.NoSuchPlayer => "找不到该玩家",
        Refused.BadCode => "这个激活码没有人认得",
        Refused.GameIsOld => "再往前走，要先更新游戏",
        Refused.AlreadySent => "已经发送过了",
        _ => "没有听清，请再试一次",
    };
}
