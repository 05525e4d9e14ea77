/*
 * Fills one theater entry on a knight's page. Display takes the stage from the node's place among
 * its siblings, looks up the knight's theater for it, and shows either the real face or the
 * placeholder. A theater that exists is drawn open or locked by the knight's intimacy level, and
 * only an open one can be tapped to play in DialoguePop.
 */
using Orvane.Engine;

namespace Orvane;

/// <summary>A small theater of one stage of intimacy. Its place among its neighbours is its stage.</summary>
public sealed class BOLJuChangItem : Script
{
    private static readonly Color UnlockedTitleColor = new(117 / 255f, 86 / 255f, 1 / 255f);
    private static readonly Color UnlockedNeedColor = new(141 / 255f, 107 / 255f, 5 / 255f);
    private static readonly Color UnlockedViewColor = new(75 / 255f, 118 / 255f, 1 / 255f);
    private static readonly Color LockedColor = new(71 / 255f, 64 / 255f, 47 / 255f);

    public Sprite IMG_Favor { get; set; } = null!;

    public Sprite IMG_Arrow { get; set; } = null!;

    public Sprite IMG_BG { get; set; } = null!;

    public Label TX_Name { get; set; } = null!;

    public Label TX_Need { get; set; } = null!;

    public Label TX_View { get; set; } = null!;

    public Button Btn_View { get; set; } = null!;

    /// <summary>The face of a theater that exists, and that of one to come.</summary>
    public Node real { get; set; } = null!;

    public Node jqqd { get; set; } = null!;

    internal void Display(KnightProperty knight, ISheet page)
    {
        // Index counts from 0, so the first sibling is stage 1. Moving or inserting siblings
        // changes which theater each one shows.
        var stage = Node.Index + 1;
        var number = stage.ToString();
        var theater = GM.facade.RetrieveProxy<DialogueProxy>(DialogueProxy.NAME)!.GetTheaterByStage(knight.Code ?? "", number);
        real.Active = theater is not null;
        jqqd.Active = theater is null;
        if (theater is null) return;

        var isOpen = knight.IntimacyLevel >= stage;
        TX_Name.Text = theater.Theater_name ?? "";
        TX_View.Text = isOpen ? "查看" : "未解锁";
        (TX_Name.Color, TX_Need.Color, TX_View.Color) = isOpen ? (UnlockedTitleColor, UnlockedNeedColor, UnlockedViewColor) : (LockedColor, LockedColor, LockedColor);
        IMG_BG.EXP_SetSprite(isOpen ? "剧场底" : "剧场底暗");
        // Stage 3 uses the sprite "3" when open and "lock3" when locked.
        IMG_Favor.EXP_SetSprite(isOpen ? number : "lock" + number);
        IMG_Arrow.EXP_SetSprite(isOpen ? "箭头" : "箭头暗");
        Btn_View.NormalSprite = Btn_View.HoverSprite = Btn_View.PressedSprite = isOpen ? "按钮" : "按钮暗";
        // Display runs again for other knights, so the old tap must go first; otherwise a locked
        // theater could still open the one shown before.
        Btn_View.onClick.Clear();
        if (isOpen) Sheets.WhenTapped(page, Btn_View.Node, () => DialoguePop.Open(new DialoguePopVO { Theater = theater, Type = DialoguePopVO.DialogueType.Theater }));
    }
}
