/*
 * Offers more moves for crystals when a battle has run out of them, and otherwise leads to the
 * loss. setInfo dresses the pane for one of two battle kinds, lays out a badge for each open goal
 * it has room for, and shows itself. Badges are kept in a list and reused, so their number only
 * grows. Draw writes the crystal balance, while the buttons wired in Created pay, give up or open
 * the shop.
 */
using Orvane.Engine;

namespace Orvane;

/// <summary>No moves are left: five more for crystals, or the loss. It goes only when the moves have come.</summary>
public sealed class StepOverPane : BattlePane
{
    private const int BadgeY = -95;
    private const int BadgeGap = 108;
    private const int MostGoals = 3;

    private readonly List<Node> stepTarget = [];
    [Child("info")] private PictureWidget bgTex = null!;
    [Child("info/Sprite")] private Node title = null!;
    [Child("info/continueBtn")] private Button continueBtn = null!;
    [Child("info/continueBtn/price")] private Label priceTxt = null!;
    [Child("info/closeBtn")] private Button closeBtn = null!;
    [Child("info/closeBtn/Label")] private Label closeTxt = null!;
    [Child("info/Money/MoneyValue/Money_TX")] private Label moneyTxt = null!;
    [Child("info/Money/MoneyValue/MoneyAdd_BTN")] private Button shopBtn = null!;

    /// <param name="targets">What is still open, by goal kind.</param>
    public void setInfo(Dictionary<string, int> targets)
    {
        setUI(PkProxy.isPKTaskPK);
        // Badges from an earlier call stay in the list, so all are hidden first and Fill wakes
        // just those needed now.
        foreach (var badge in stepTarget) badge.Active = false;
        // Goals already met are dropped before the cut to three: with counts 0, 4 and 2, two
        // badges appear.
        var open = targets.Where(static goal => goal.Value > 0).Take(MostGoals).ToArray();
        for (var i = 0; i < open.Length; i++) Fill(i, open[i].Key, open[i].Value);
        ViewUtil.setMiddlePosX(stepTarget, open.Length, BadgeGap, 0);
        Show();
    }

    public override void Draw() => moneyTxt.Text = Crystals().ToString();

    protected override void Created()
    {
        priceTxt.Text = $"{Costs.FiveMoves}";
        WhenTapped(continueBtn, setOverContinue);
        WhenTapped(closeBtn, () => view.showPkLoss());
        WhenTapped(shopBtn, static () => ShopUI.GoTo(ShopUI.PageName.Pay));
    }

    private static int Crystals() => GameManager.GetPlayerData()?.Money ?? 0;

    private void setUI(bool isTower)
    {
        var picture = GM.asset.getTexture(isTower ? "PKTaskStepOverBG" : "pkstepoverbg", isTower ? "pktask" : "pkmap");
        // Size and picture change together; if the texture is missing, both stay as they were.
        if (picture is not null && bgTex.Picture != picture)
        {
            bgTex.Picture = picture;
            (bgTex.Width, bgTex.Height) = isTower ? (669, 607) : (800, 614);
        }

        title.Active = !isTower;
        continueBtn.Node.Y = closeBtn.Node.Y = isTower ? -220 : -226;
        closeTxt.Text = isTower ? "重头再来" : "取消";
    }

    private void Fill(int index, string kind, int left)
    {
        // Indexes must come in rising order from 0, as setInfo passes them. With two badges made,
        // index 2 equals the count and adds the third; a skipped index would fail at the lookup
        // below.
        if (index == stepTarget.Count)
        {
            var made = Node.Copy(GM.asset.loadModuleComPrefab("pk", "lvtarget"));
            made.SetParent(bgTex.Node, keepWorld: false);
            stepTarget.Add(made);
        }

        var badge = stepTarget[index];
        badge.Active = true;
        badge.Y = BadgeY;
        badge.Child<Sprite>("icon")!.sprite = TopInfo.IconOf(PkProxy.Tables, kind);
        badge.Child<Label>("Label")!.Text = left.ToString();
    }

    private void setOverContinue()
    {
        if (!ViewUtil.CanPay(Costs.FiveMoves)) return;

        // The router tells of moves bought on the road, too. Told twice, they still come once.
        Request request = PkProxy.isPKTaskPK ? new ActivityBattleRQ { Type = ActivityBattleRQ.BuyMoves } : new BuyMoveTimesRQ();
        // Crystals is handed over as a method, not as a number, so the balance is read whenever it
        // is called.
        view.Pay(this, request, Crystals, static () => GM.facade.Send(Notices.BuyMoveTime));
    }
}
