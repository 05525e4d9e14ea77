using Orvane.Engine;

namespace Orvane;

/// <summary>What is offered for brand tickets: a skin, or a knight in his first skin.</summary>
public sealed class KnightSwapPopVO
{
    /// <summary>None for a knight.</summary>
    public RuleConf_knight_skin? SkinRule { get; init; }

    public string? KnightCode { get; init; }

    public int Price { get; init; }

    /// <summary>She has not met him yet: he comes along with the skin.</summary>
    public bool BringsHim { get; init; }

    /// <summary>Runs when the player confirms and can pay. <see cref="KnightSwapPop.Buy"/> sends the request.</summary>
    public required Action<KnightSwapPop> ConfirmAction { get; init; }

    /// <summary>The offer of a skin.</summary>
    /// <returns>None when its price is no number of brand tickets.</returns>
    public static int? PriceOf(RuleConf_knight_skin skin)
    {
        if (string.IsNullOrEmpty(skin.Exchange_need)) return null;
        if (skin.Exchange_need.Split(':') is [Config.Map.item_code_brand, var price] && int.TryParse(price, out var tickets)) return tickets;

        Log.WarnOnce($"{skin.Skin_code} is not for sale: its price \"{skin.Exchange_need}\" is no number of brand tickets.");
        return null;
    }
}

/// <summary>A shop window: he steps forward in what is for sale, and one button takes the price. It blurs the page behind it.</summary>
public sealed class KnightSwapPop : BasePopWindow
{
    private const string BoughtSound = "bought";
    private const int BeforePrice = 6, AfterPrice = 20;

    private KnightSwapPopVO vo = null!;
    private bool wasOwned;

    [Child("stage/ground")] private PictureWidget ground = null!;
    [Child("stage/TweenPortrait")] private PositionTween TweenPortrait = null!;
    [Child("front")] private Panel interactivePanel = null!;
    [Child("front/TX_KnightName")] private Label TX_KnightName = null!;
    [Child("front/TX_SkinName")] private Label TX_SkinName = null!;
    [Child("front/BTN_Confirm/TX_Price")] private Label TX_Price = null!;
    [Child("front/BTN_Confirm/ticket")] private Sprite ticket = null!;
    [Child("front/BTN_Confirm/Label")] private Label TX_Swap = null!;
    [Child("front/TX_Tip")] private Label TX_Tip = null!;
    [Child("front/TX_Brand")] private Label TX_Brand = null!;
    [Child("front/BTN_Confirm")] private Button BTN_Confirm = null!;
    [Child("front/SR")] private Node SR = null!;
    [Child("front/R")] private Node R = null!;

    /// <summary>The large figure and the small one.</summary>
    public Skeleton[] Rigs { get; set; } = [];

    public RigTweenAlpha[] RigsTween { get; set; } = [];

    protected override bool ClosesBeside => true;

    private bool IsOwned => vo.SkinRule is { } skin ? Players.HasSkin(skin.Skin_code!) : Players.GetPlayerKnightByCode(vo.KnightCode) is not null;

    private bool CanPay => Players.Client.Brand >= vo.Price;

    public override void Initial(object? extra)
    {
        base.Initial(extra);
        vo = (KnightSwapPopVO)extra!;
        wasOwned = IsOwned;
    }

    public override void Pop()
    {
        base.Pop();
        ShowOffer();
        foreach (var figure in RigsTween) figure.FadeIn();
        TweenPortrait.ResetToOrigin();
        TweenPortrait.PlayForward();
        GM.facade.Send(Notices.BlurPage, true);
    }

    public override void Push()
    {
        base.Push();
        foreach (var figure in RigsTween) figure.FadeOut();
        TweenPortrait.PlayReverse();
        GM.facade.Send(Notices.BlurPage, false);
    }

    public override void SetDepth(int depth)
    {
        base.SetDepth(depth);
        interactivePanel.Depth = depth + 2;
    }

    public override void Draw()
    {
        TX_Brand.Text = Players.Client.Brand.ToString();
        // It can be tapped all the same, and then says what is missing.
        BTN_Confirm.NormalSprite = CanPay ? "button-gold" : "button-off";
        // The answer got lost, but it is hers.
        if (IsOwned && !wasOwned && !Sheets.IsAsking(this)) Close();
    }

    /// <summary>Asks for what is offered. The window closes when it has been bought.</summary>
    public void Buy(Request request, Action bought) => Ask(request, () =>
    {
        GM.sound.Play(BoughtSound);
        Close();
        bought();
    });

    protected override void Created() => WhenTapped(BTN_Confirm, () =>
    {
        if (!interactive) return;

        if (CanPay) vo.ConfirmAction(this);
        else GM.facade.Send(Notices.ShowBubble, Config.Readonly.LackOfBrandTip);
    });

    private void ShowOffer()
    {
        var code = vo.SkinRule?.Skin_code ?? vo.KnightCode ?? "";
        var skin = vo.SkinRule ?? KnightTables.Skins.GetSkinByCode(SkinProxy.GetDefalutSkin(code));
        var knight = KnightTables.Knights.GetKnightByCode(SkinProxy.GetKnightCode(code));
        var isGoddess = code.StartsWith(Config.Readonly.GoddessCode, StringComparison.Ordinal);
        var quality = skin?.Quality ?? knight?.Quality ?? 0;

        TX_SkinName.Text = $"【{skin?.Skin_name}】";
        TX_KnightName.Text = (isGoddess ? Players.Client.PlayerName : knight?.Knight_name) ?? "";
        TX_Tip.Text = "※" + (vo.BringsHim ? $"{TX_KnightName.Text}会穿着它来见你" : skin?.Need);
        TX_Price.Text = vo.Price.ToString();
        CentrePrice();
        (R.Active, SR.Active) = (quality == 1, quality == 2);
        ground.Picture = GM.asset.getTexture($"window{(isGoddess ? 0 : knight?.Diagrams_type ?? 0)}", "knightground");
        Rigs[0].Data = GM.asset.Orvane_loadRigAnimation(code);
        Rigs[1].Data = GM.asset.Orvane_loadRigQAnimation(code);
        foreach (var figure in Rigs) figure.Initialise(overwrite: true);
    }

    // Ticket, price and word stand together, whatever he costs.
    private void CentrePrice()
    {
        var left = -(ticket.Width + BeforePrice + TX_Price.Width + AfterPrice + TX_Swap.Width) / 2f;
        ticket.Node.X = left + (ticket.Width / 2f);
        TX_Price.Node.X = left + ticket.Width + BeforePrice;
        TX_Swap.Node.X = TX_Price.Node.X + TX_Price.Width + AfterPrice + (TX_Swap.Width / 2f);
    }
}
