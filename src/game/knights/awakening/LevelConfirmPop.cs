/*
 * Shows a level step with its price and keeps the window open for the next step until the highest
 * level is reached. RisePop asks MayRise before it sends the request, and after the celebration it
 * calls Show with the new step and then Risen. The knight's window uses MayRise to hold him to the
 * goddess's level, while the goddess's window uses it to tell the tutorial.
 */
using Orvane.Engine;

namespace Orvane;

/// <summary>Asks whether to raise somebody by a level, and stays for the next one.</summary>
public abstract class LevelConfirmPop : RisePop
{
    [Child("TX_PreLV")] private Label TX_PreLV = null!;
    [Child("TX_NextLV")] private Label TX_NextLV = null!;
    [Child("stone/icon")] private PictureWidget IMG_Stone = null!;

    protected override string Sound => "YX003";

    protected abstract string TopTip { get; }

    protected override void Show(RiseVO step)
    {
        base.Show(step);
        TX_PreLV.Text = Text(step.LV);
        TX_NextLV.Text = Text(step.LV + 1);
        // Takes the first need that isn't gold, whichever stone that is; further needs aren't
        // shown. If there is none, SetCost hides the stone, and its picture needs no change.
        var stone = (step.Needs ?? "").EXP_DecryptNeed2NeedVOs().Find(static need => need.rawName != Config.Map.item_code_gold);
        SetCost(step.CostOf(Config.Map.item_code_gold), stone?.Value);
        if (stone is not null) IMG_Stone.Picture = GM.asset.getTexture(stone.rawName, Config.Path_Texture_Item);
    }

    protected override void Risen(RiseVO next)
    {
        // Below the top the window stays, and Show has already filled in the next step.
        if (next.LV < Config.Readonly.maxKnightLevel) return;

        Close();
        GM.facade.Send(Notices.ShowBubble, TopTip);
    }

    protected static string Text(int number) => number.ToString();
}

/// <summary>A knight is not raised above the goddess here.</summary>
public sealed class KnightLVUPConfirmPop : LevelConfirmPop
{
    [Child("TX_Stone_1")] private Label TX_Stone_1 = null!;
    [Child("TX_Stone_2")] private Label TX_Stone_2 = null!;
    [Child("TX_Stone_3")] private Label TX_Stone_3 = null!;
    [Child("TX_Stone_4")] private Label TX_Stone_4 = null!;

    protected override string TopTip => Config.Readonly.KnightMaxLVTip;

    public override void Draw()
    {
        var player = Players.Client;
        (TX_Stone_1.Text, TX_Stone_2.Text) = (Text(player.FireStone), Text(player.SoilStone));
        (TX_Stone_3.Text, TX_Stone_4.Text) = (Text(player.WaterStone), Text(player.WindStone));
        base.Draw();
    }

    protected override bool MayRise()
    {
        // Strictly below: with the goddess at level 10, a knight at 9 may rise and one at 10 may
        // not. Returning false keeps the request from being sent.
        if (Offer.Read().LV < Players.Client.PlayerLevel) return true;

        GM.facade.Send(Notices.ShowBubble, Config.Readonly.KnightLVCannotMuchThanGodnessLVTip);
        return false;
    }
}

public sealed class GoddessLVUPConfirmPop : LevelConfirmPop
{
    protected override string TopTip => Config.Readonly.GodnessMaxLVTip;

    public override void Push()
    {
        base.Push();
        // The tutorial message is built from the name of ConfirmPop, not of this class; the same
        // holds for the confirmation below.
        TutorManager.SendNotification_TutorGo(nameof(ConfirmPop) + Config.TutorExtraMsg.Cancle);
    }

    /// <summary>
    /// Never refuses. It serves as the moment between the accepted tap and the request.
    /// </summary>
    protected override bool MayRise()
    {
        TutorManager.SendNotification_TutorGo(nameof(ConfirmPop) + Config.TutorExtraMsg.Confirm);
        return true;
    }
}
