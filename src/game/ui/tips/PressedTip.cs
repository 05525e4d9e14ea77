/*
 * Explains an icon in a small text that hangs on it while it is held. InitialAction binds the icon
 * through SetTip, which makes the TipItem if there is none, fills it from GetTip and takes the
 * node's press event; from then on Pressed opens and closes it. The static methods turn item codes
 * into types and types into texts, and ItemTip uses them without an icon.
 */
using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>Explains an icon while it is held.</summary>
public sealed class PressedTip : BaseGO
{
    private const int Above = 100;
    private const string BottleName = "Bottle";

    private TipItem? tipItem;

    /// <summary>What can be explained.</summary>
    public enum TipType
    {
        体力,
        奥林币,
        光耀水晶,
        友情币,
        星门钥匙,
        觉醒石,
        皮肤券,
        恋爱券,
        刷新,
        锤子,
        取色魔棒,
        中心瓶子,
        普通品质事件格子,
        稀有品质事件格子,
        超稀有品质事件格子,
        羁绊事件,
        甜品店,
        书刊店,
        速食店,
        杂货店,
        饰品店,
        花卉店,
        锁住的约会按钮,
        连线骑士火,
        连线骑士土,
        连线骑士水,
        连线骑士风,
        情人节小屋,
        锁住的女神按钮,
        锁住的星门按钮,
        锁住的骑士按钮,
    }

    /// <summary>
    /// Read when the icon is set up; a later change shows only through SetTip, which renews the
    /// text too. Left unset it is 体力, the first value of the enum.
    /// </summary>
    public TipType tipType { get; set; }

    /// <summary>Off: presses do nothing.</summary>
    public bool Interactive { get; set; } = true;

    /// <summary>
    /// A new TipType needs its own arm here: without one it falls to the empty text and nothing
    /// reports it.
    /// </summary>
    public static string GetTip(TipType type) => type switch
    {
        TipType.体力 => "挑战关卡需要消耗体力，升级主角可以提升上限，随时间恢复。",
        TipType.奥林币 => "通过关卡、星门、约会获得，是奥林大陆最普通的货币。",
        TipType.光耀水晶 => "通过活动、星门、约会、充值获得，是奥林大陆最珍贵的物品。",
        TipType.友情币 => "通过好友互送礼物获得，可用于星门祈愿。",
        TipType.星门钥匙 => "通过关卡、活动、约会获得，可用于星门祈愿。",
        TipType.觉醒石 => "通过星门再次相遇骑士、约会、活动获得，可用于觉醒骑士。",
        TipType.皮肤券 => "通过星门再次相遇骑士、约会、活动获得，可用于兑换骑士皮肤。",
        TipType.恋爱券 => "通过约会、活动获得，可用于在约会中指定移动步数。",
        TipType.刷新 => "可以在关卡中使用，可以立即刷新关卡布局。",
        TipType.锤子 => "可以在关卡中使用，可以立即消除一个格子。",
        TipType.取色魔棒 => "可以在关卡中使用，可以立即消除所有同色的元素球。",
        TipType.中心瓶子 => $"每天收集到棋盘中的所有萤火虫可以获得{Config.Map.Item[Config.Map.item_code_dawn_stone]}以及大量亲密度。",
        TipType.普通品质事件格子 => "走到这里会发生一个普通事件。",
        TipType.稀有品质事件格子 => "走到这里会发生一个稀有事件。",
        TipType.超稀有品质事件格子 => "走到这里会发生一个超稀有事件。",
        TipType.羁绊事件 => "走到这里会触发骑士的羁绊密语。",
        TipType.甜品店 => "充满着甜蜜香气，明亮的玻璃柜里摆着品类繁多的甜品，每一样看起来都很好吃。",
        TipType.书刊店 => "木质书柜上整齐的排列着教科书与漫画书，角落的货架上似乎还堆着不可描述的杂志……",
        TipType.速食店 => "不同口味的料理，香气四溢，味道似乎都很不错呢，要不要来一份呢？",
        TipType.杂货店 => "琳琅满目的商品，似乎什么都有呢……要不要买一个送给他呢？",
        TipType.饰品店 => "粉色氛围的货架上摆着可爱的发饰与颈饰，动物元素的装饰品，男孩子……也可以用吧？",
        TipType.花卉店 => "以绿色多肉盆栽为主题的花店，只有门后的角落里放着一些鲜花，有些奇怪。",
        TipType.锁住的约会按钮 => "通过第10关后解锁",
        TipType.锁住的女神按钮 => "通过第4关后解锁",
        TipType.锁住的星门按钮 => "通过第5关后解锁",
        TipType.锁住的骑士按钮 => "在星门遇见第一位骑士后解锁",
        TipType.连线骑士火 => "还没有遇到火属性的类别的骑士,无法触发技能哦!",
        TipType.连线骑士土 => "还没有遇到土属性的类别的骑士,无法触发技能哦!",
        TipType.连线骑士水 => "还没有遇到水属性的类别的骑士,无法触发技能哦!",
        TipType.连线骑士风 => "还没有遇到风属性的类别的骑士,无法触发技能哦!",
        TipType.情人节小屋 => "只有在情人节之夜才会出现的神秘小屋。",
        _ => "",
    };

    /// <summary>
    /// For codes that must have an explanation: it throws where Find gives null. ItemTip calls Find
    /// instead, because it has other texts to try.
    /// </summary>
    public static TipType String2TipType(string code) =>
        Find(code) ?? throw new ArgumentException("无法找到对应 String 的 TipType : " + code, nameof(code));

    /// <summary>The explanation of an item; none for one that has none.</summary>
    public static TipType? Find(string code) => code switch
    {
        Config.Map.item_code_power => TipType.体力,
        Config.Map.item_code_gold => TipType.奥林币,
        Config.Map.item_code_money => TipType.光耀水晶,
        Config.Map.item_code_friendCoin => TipType.友情币,
        Config.Map.item_code_starkey => TipType.星门钥匙,
        Config.Map.item_code_dawn_stone => TipType.觉醒石,
        Config.Map.item_code_brand => TipType.皮肤券,
        Config.Map.item_code_magicDice => TipType.恋爱券,
        Config.Map.item_code_wand => TipType.取色魔棒,
        Config.Map.item_code_reset => TipType.刷新,
        Config.Map.item_code_hammer => TipType.锤子,
        _ => null,
    };

    /// <summary>Binds the icon to another explanation.</summary>
    public void SetTip(TipType type)
    {
        tipType = type;
        // The copy is kept and bound anew on later calls; another is made only if there is none or
        // the old one was destroyed.
        if (!tipItem.Alive()) tipItem = Node.Copy(AssetManager.GetInstance().loadModuleComPrefab("other", nameof(TipItem))).Get<TipItem>();
        if (tipItem is null) return;

        var tip = tipItem.Node;
        tip.SetParent(Node, keepWorld: true);
        // An icon mirrored by a negative X scale would mirror the text under it. A tip scale of -1
        // cancels that, as -1 times -1 is 1. TipItem.Show tests the same sign to choose the side.
        tip.Scale = new Vector3(Node.Scale.X > 0 ? 1 : -1, 1, 1);
        tip.Position = Vector3.Zero;
        tipItem.SetLayer(Node.Parent?.Layer ?? Node.Layer);
        // On an icon with widget depth 7 the tip lies at 107; without a widget it lies at 100.
        tipItem.SetDepth((Get<Widget>()?.Depth ?? 0) + Above);
        tipItem.SetContent(GetTip(type));
        Node.GetOrAdd<BoxCollider>().Follow = true;
        tipItem.Hide();
        // Assigned, not added, so binding again leaves one handler.
        EventListener.Of(Node).onPress = Pressed;
    }

    /// <summary>Shows the tip now and hides it after some seconds.</summary>
    public void showThenHide(float seconds)
    {
        tipItem?.Show();
        // A pending hide is dropped first, so the time starts anew: shown for 3 seconds and again
        // after 2, the tip goes at 5 and not at 3.
        StopCalls(nameof(HideAtTime));
        CallLater(nameof(HideAtTime), seconds);
    }

    protected override void InitialAction() => SetTip(tipType);

    // The page may be left with a finger on the icon.
    protected override void Disabled() => HideAtTime();

    private void HideAtTime() => tipItem?.Hide();

    private void Pressed(Node icon, bool isDown)
    {
        if (!Interactive) return;

        // Closes the tips of other icons and the shared one of ItemTip as well, so two are not
        // open side by side. On release this is also what closes the icon's own.
        foreach (var shown in Scene.All<TipItem>()) shown.Hide();
        if (isDown) tipItem?.Show();
        if (icon.Name != BottleName || ChessBoard.Instance is not { } board) return;

        if (isDown) board.ShowBottleTip();
        else board.HideBottleTip();
    }
}
