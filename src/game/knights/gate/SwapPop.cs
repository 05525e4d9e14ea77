/*
 * Runs the stall in two steps: Fetch renews the goods if they are stale and then asks how often
 * each was bought, and Draw fills the places from both answers. The goods live in Players.Client;
 * only the counts, and the list they were asked for, are kept here. A tap goes through Choose to
 * BuyItem or BuyKnight. After a purchase the stall fetches again, or closes and lets the gate show
 * a new knight.
 */
using Orvane.Engine;

namespace Orvane;

/// <summary>The stall beside the gate: six offers a day for brand tickets.</summary>
public sealed class SwapPop : BasePopWindow
{
    private const int Stale = 0;
    private const int Current = 1;

    [Child("stall/time/TX_CountDown")] private Label TX_CountDown = null!;
    [Child("stall/purse/TX_Brand")] private Label TX_Brand = null!;
    [Child("stall/BTN_Back")] private Button BTN_Back = null!;
    [Child("stall/keeper")] private RigTweenAlpha keeper = null!;

    private List<ExchangeLimitRP> limits = [];
    /// <summary>
    /// The goods for which the counts were last asked, null before the first time. Draw compares
    /// the list object and not its numbers, so a new list with equal content also counts as newly
    /// dealt.
    /// </summary>
    private List<int>? dealt;

    /// <summary>The places of the stall, in order.</summary>
    public SwapItem[] BTNS_SwapItem { get; set; } = [];

    /// <summary>New goods come at midnight.</summary>
    public static DateTime nextReflashTime => GameManager.ServerTime.Date.AddDays(1);

    private static SwapProxy Offers => GM.facade.RetrieveProxy<SwapProxy>(SwapProxy.NAME)!;

    public override void Pop()
    {
        base.Pop();
        keeper.FadeIn();
        StartRoutine(Config.Coroutine.RepeatCoroutine(() => TX_CountDown.Text = (nextReflashTime - GameManager.ServerTime).ToWords(), 1));
    }

    public override void Push()
    {
        base.Push();
        // Ends the countdown that Pop started; the next Pop starts a fresh one.
        StopRoutines();
        keeper.FadeOut();
    }

    public override void Draw()
    {
        TX_Brand.Text = Players.Client.Brand.ToString();
        DisplayItem();
        // Other goods were dealt while she stands here: what was bought before counts no more.
        if (dealt is not null && dealt != Players.Client.ExchangeItems) Fetch();
    }

    protected override void Created()
    {
        WhenTapped(BTN_Back, Close);
        // The places must be set before this runs, as one put in later would get no tap. Which
        // offer is meant is read only at the tap.
        foreach (var place in BTNS_SwapItem) WhenTapped(place.Node, () => Choose(place));
    }

    public override void Fetch()
    {
        switch (Players.Client.ExchangeRefresh)
        {
            // The counts are asked for only after the new goods have come, so that they belong to
            // those.
            case Stale: Ask(new ExchangeRefreshRQ(), FetchLimits); break;
            case Current: FetchLimits(); break;
            default: Log.Error("呵呵"); break;
        }
    }

    private void FetchLimits()
    {
        // Remembered before asking: the Draw in the answer then finds the same list and does not
        // fetch again without end.
        dealt = Players.Client.ExchangeItems;
        Ask<List<ExchangeLimitRP>>(new ExchangeLimitRQ(), counts =>
        {
            limits = counts ?? [];
            Draw();
        });
    }

    private void DisplayItem()
    {
        var offers = Players.Client.ExchangeItems ?? [];
        for (var i = 0; i < BTNS_SwapItem.Length; i++)
        {
            // A place beyond the last offer, or one whose id has no rule, is hidden.
            var rule = i < offers.Count ? Offers.GetRulesByID(offers[i]) : null;
            BTNS_SwapItem[i].Node.Active = rule is not null;
            // Counts are matched by the rule's Type, not by its place. An offer without an entry
            // was bought 0 times.
            if (rule is not null) BTNS_SwapItem[i].SetItem(rule, limits.Find(one => one.Type == rule.Type)?.Num ?? 0, Players.Client.Brand);
        }
    }

    private void Choose(SwapItem place)
    {
        // Empty and sold-out places end here, so the rule is not null below.
        if (!interactive || place is not { interactive: true, rule: { } rule }) return;

        // Tickets are compared here for items only; a knight's price goes to KnightSwapPop along
        // with the offer.
        if (SwapItem.IsKnight(rule)) BuyKnight(rule);
        else if (Players.Client.Brand >= rule.Need) BuyItem(rule);
        else GM.facade.Send(Notices.ShowBubble, Config.Readonly.LackOfBrandTip);
    }

    private void BuyItem(RuleConf_exchange rule)
    {
        var name = rule.Goods_code!.EXP_DecryptNeed2ItemName();
        Questions.Ask("兑换", $"确认使用 {rule.Need} {Config.Map.item_code_brand.EXP_DecryptNeed2ItemName()}\n兑换 {name} x{rule.Goods_num}？", () => Ask(new ExchangeRQ { Id = rule.Id }, () =>
        {
            GM.facade.Send(Notices.ShowBubble, $"成功兑换道具 {name} x{rule.Goods_num}");
            Fetch();
        }));
    }

    private void BuyKnight(RuleConf_exchange rule)
    {
        var code = rule.Goods_code!;
        // Has to be settled before the purchase, for afterwards the player owns him and he would
        // never seem new.
        var isNew = Players.GetPlayerKnightByCode(code) is null;
        Sheets.Open<KnightSwapPop>(new KnightSwapPopVO
        {
            KnightCode = code,
            Price = rule.Need,
            ConfirmAction = offer => offer.Buy(new ExchangeRQ { Id = rule.Id }, () =>
            {
                GM.facade.Send(Notices.ShowBubble, "成功兑换骑士 " + SwapItem.NameOf(rule));
                if (!isNew)
                {
                    Fetch();
                    return;
                }

                // Only a newcomer is shown by the gate. For a knight she already has, the stall
                // stays open with fresh counts.
                Close();
                WarpGateUI.Welcome(code);
            }),
        });
    }
}
