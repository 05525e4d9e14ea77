/*
 * Fills the shared skin page with the player's own level, break count and skin, and supplies
 * requests that act on the player instead of on a knight. Open hands over her skins and then lets
 * the base page open; Display adds a heart counter to what the base draws.
 */
using Orvane.Engine;

namespace Orvane;

/// <summary>The goddess's own room. She is the player: her level is the player's.</summary>
public sealed class GoddessUI : SkinPage
{
    /// <summary>
    /// Times the number of knights this gives the counter's maximum: 4 knights make "x/12".
    /// </summary>
    private const int MostHeartsOfOne = 3;

    [Child("TopPart/LeftPart/hearts")] private Node hearts = null!;
    [Child("TopPart/LeftPart/hearts/TX_HeartOfKnight")] private Label TX_HeartOfKnight = null!;

    protected override Person Shown => new(Config.Readonly.GoddessCode, Players.GetGoddessSkinCode(), Players.Client.PlayerLevel, Players.Client.BreakCount, IsMet: true);

    protected override KnightProperty? Knight => null;

    protected override string AwakensAs => Config.Readonly.GoddessCode;

    protected override string TopLevelTip => Config.Readonly.GodnessMaxLVTip;

    protected override string TopAwakeningTip => Config.Readonly.GodnessMaxAwakeTip;

    public override void Open()
    {
        SetKnights(KnightTables.Skins.GetAllSkinByCode(Config.Readonly.GoddessCode));
        base.Open();
        TutorManager.SendNotification_TutorGo("GoddessPage" + Config.TutorExtraMsg.Open);
    }

    public override void Display()
    {
        base.Display();
        // Without knights the maximum would be 0, so the counter is hidden.
        hearts.Active = Players.GetKnights().Count > 0;
        TX_HeartOfKnight.Text = $"{Players.GetHeartOfKnight()}/{MostHeartsOfOne * Players.GetKnights().Count}";
    }

    protected override void Leave() => PageManager.GoTo(Pages.Main);

    protected override Request Wear(string skinCode) => new SetPlayerSkinRQ { SkinCode = skinCode };

    protected override Request Raise() => new LevelUpRQ();

    protected override Request AwakenRequest() => new BreakRQ();

    protected override void OpenAwakening(RiseOffer offer) => Sheets.Open<GoddessAwakeConfirmPop>(offer);

    /// <summary>
    /// Looks for the first need that asks for the favour item and sets the hearts held against its
    /// value: 7 hearts and a need of 10 give "7/10". Without such a need Favor is null; Meet is
    /// null in either case.
    /// </summary>
    protected override (string? Favor, string? Meet) Conditions(string? needs) =>
        ((needs ?? "").EXP_DecryptNeed2NeedVOs().Find(static need => need.rawName == Config.Map.item_code_favorall) is { } hearts ? $"{Players.GetHeartOfKnight()}/{hearts.Value}" : null, null);
}

public sealed class GoddessMediator() : Mediator(Pages.Goddess);
