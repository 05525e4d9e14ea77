/*
 * Fills the window for an awakening with the level marks, the price and the conditions of the next
 * step, on top of what RisePop shows. RisePop decides when to draw, sends the request and
 * celebrates, then calls Risen, which closes this window after each awakening. The two final
 * classes differ only in the tip for the highest awakening.
 */
using Orvane.Engine;

namespace Orvane;

/// <summary>Asks whether to awaken somebody: he can read one more line of his page.</summary>
public abstract class AwakeConfirmPop : RisePop
{
    [Child("IMG_PreAwakeLevel")] private Sprite IMG_PreAwakeLevel = null!;
    [Child("IMG_NextAwakeLevel")] private Sprite IMG_NextAwakeLevel = null!;
    [Child("favor")] private Node favor = null!;
    [Child("favor/text")] private Label TX_Favor = null!;
    [Child("TX_MyDawnStone")] private Label TX_MyDawnStone = null!;
    [Child("TX_Meet")] private Label TX_Meet = null!;

    protected override string Sound => "YX004";

    public override void Draw()
    {
        // Set before the base call, which returns early while a request or the sparks are running;
        // the balance is refreshed even then.
        TX_MyDawnStone.Text = $"[6E5482]拥有[-] {Players.Client.DawnStone}";
        base.Draw();
    }

    protected override void Show(RiseVO step)
    {
        base.Show(step);
        IMG_PreAwakeLevel.EXP_SetSprite($"A{step.LV}");
        IMG_NextAwakeLevel.EXP_SetSprite($"A{step.LV + 1}");
        // A missing stone price becomes "0" because SetCost would hide the stone for null. A
        // closeness condition moves gold to -168 and the stone to 0 instead of -84 and 84.
        SetCost(step.CostOf(Config.Map.item_code_gold), step.CostOf(Config.Map.item_code_dawn_stone) ?? "0", hasMore: step.Favor is not null);
        favor.Active = step.Favor is not null;
        TX_Favor.Text = step.Favor ?? "";
        TX_Meet.Text = step.Meet ?? "";
    }

    protected override void Risen(RiseVO next)
    {
        Close();
        if (next.LV >= Config.Readonly.maxKnightAwakeLevel) GM.facade.Send(Notices.ShowBubble, TopTip);
    }

    protected abstract string TopTip { get; }
}

public sealed class KnightAwakeConfirmPop : AwakeConfirmPop
{
    protected override string TopTip => Config.Readonly.KnightMaxAwakeTip;
}

public sealed class GoddessAwakeConfirmPop : AwakeConfirmPop
{
    protected override string TopTip => Config.Readonly.GodnessMaxAwakeTip;
}
