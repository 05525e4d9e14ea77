/*
 * Fills the top bar from the player's data, lights the titles of the page buttons and wires the
 * buttons to their actions. Display writes the values together, while a routine started in Enabled
 * keeps refreshing the stamina countdown. Taps pass through Bind, which reads interactive_self and
 * PkProxy.IsStarting at the moment of the tap, so opening and closing the bars decides when
 * buttons answer.
 */
using Orvane.Engine;

namespace Orvane;

/// <summary>Shows or hides the small badge of a page button.</summary>
public sealed class PageManagerTipVO
{
    public string? TipGoTo { get; set; }

    public bool Enable { get; set; }
}

/// <summary>What the two bars show, and what their buttons do.</summary>
public sealed partial class PageManager
{
    private const string SearchSound = "YX089";

    /// <summary>
    /// Filled by the first SetGoToGreen and then kept, so the button nodes need their final names
    /// by then.
    /// </summary>
    private Dictionary<string, Sprite>? titleMap;

    public Widget widge_data { get; set; } = null!;

    public Widget widge_energy { get; set; } = null!;

    public Label TX_playerName { get; set; } = null!;

    public Label TX_gold { get; set; } = null!;

    public Label TX_money { get; set; } = null!;

    public Label TX_energy { get; set; } = null!;

    public Label TX_energyCountDown { get; set; } = null!;

    public Sprite[] IMG_Cakes { get; set; } = [];

    public RigBook? Rig_Book { get; set; }

    public ProgressBar Slider_Energy { get; set; } = null!;

    public override void Display()
    {
        if (GameManager.GetPlayerData() is not { } player) return;

        SetPlayerName(player.PlayerName ?? "");
        SetGold(player.Gold);
        SetMoney(player.Money);
        SetEnergy(player.Power);
        DisplayCount();
    }

    // The bars redraw only when they are named.
    public override void Draw() { }

    public void SetPlayerName(string name) => TX_playerName.Text = name;

    public void SetGold(int value) => TX_gold.Text = Text(value);

    public void SetMoney(int value) => TX_money.Text = Text(value);

    public void SetEnergy(int value)
    {
        // The label shows the true value, but the slider stops at its ends: 150 of 120 reads
        // 150/120 with a full slider. A maximum of 0, as without player data, also fills the
        // slider and avoids the division.
        var most = GameManager.GetPlayerData()?.MaxPower ?? 0;
        TX_energy.Text = $"{value}/{most}";
        Slider_Energy.Value = most > 0 ? Math.Clamp((float)value / most, 0, 1) : 1;
    }

    /// <summary>The time to the next point of stamina. The server brings the point itself.</summary>
    public void DisplayCount()
    {
        if (GameManager.GetPlayerData() is not null) SetCountDownTXT(Players.UntilNextPower?.ToMinutes());
    }

    public void SetCountDownTXT(string? timespan)
    {
        // Null hides the countdown. The stamina label is then written from the player data, so it
        // is current even if SetEnergy hasn't run since.
        TX_energyCountDown.Node.Active = timespan is not null;
        if (timespan is not null) TX_energyCountDown.Text = timespan;
        else if (GameManager.GetPlayerData() is { } player) TX_energy.Text = $"{player.Power}/{player.MaxPower}";
    }

    public static void ChangeCakeState(Sprite cake, bool enable) => cake.EXP_SetSprite(enable ? "体力亮" : "体力暗");

    /// <summary>How a page opens that is still locked; none for the others.</summary>
    public string? WayToOpen(string page) =>
        Node.AllBelow<PageGoToBTN>().Find(button => button.Node.Name == Pages.Find(page)?.Button)?.WayToOpen;

    /// <summary>Lights the title of one page button.</summary>
    public void SetGoToGreen(string? GoTo)
    {
        titleMap ??= new[] { GoToKnight, GoToGate, GoToGoddess, GoToMain, GoToShop, GoToDate }
            .ToDictionary(button => button.Node.Name, button => button.Node.Child<Sprite>("Title")!);
        // GoTo is a button's node name, not a page name. The sprite is the node's name with 2 for
        // the lit title and 1 for the others; null lights none.
        foreach (var (name, title) in titleMap) title.EXP_SetSprite(name + (name == GoTo ? "2" : "1"));
    }

    public void Tip(PageManagerTipVO vo)
    {
        // The badge may hang below either of two parents. A name found under neither is ignored.
        var badge = Node.Child($"BottomPart/Gotos/{vo.TipGoTo}/Interactive/Tip") ?? Node.Child($"BottomPart/Gotos/lightenPanel/{vo.TipGoTo}/Interactive/Tip");
        if (badge is not null) badge.Active = vo.Enable;
    }

    protected override void Enabled() => StartRoutine(Config.Coroutine.RepeatCoroutine(
        () =>
        {
            // The routine can tick before Initial has run, so it waits for that.
            if (hasInitial) DisplayCount();
        },
        1));

    private static string Text(int value) => value.ToString();

    /// <summary>
    /// Handlers are appended, so a second run would make one tap act twice.
    /// </summary>
    private void BindButtons()
    {
        Bind(BTN_Search, () =>
        {
            GoTo(Pages.Adventure);
            GM.sound.Play(SearchSound);
        });
        Bind(GoToMain, () => GoTo(Pages.Main));
        Bind(GoToKnight, () => GoTo(Pages.KnightOverview));
        Bind(GoToGoddess, () => GoTo(Pages.Goddess));
        Bind(GoToGate, () => GoTo(Pages.Gate));
        Bind(GoToShop, static () => ShopUI.GoTo());
        Bind(GoToDate, () => GoTo(Pages.Date));
        Bind(BookOfLight, TapBook);
        Bind(AddMoney, static () => ShopUI.GoTo(ShopUI.PageName.Pay));
        Bind(AddEnergy, BuyEnergy);
    }

    // A battle that was paid for is waited for.
    private void Bind(Button button, Action action) => button.onClick.Add(() =>
    {
        if (interactive_self && !PkProxy.IsStarting) action();
    });

    private void TapBook()
    {
        Rig_Book?.OnPressed();
        if (reading)
        {
            CloseBOL();
            return;
        }

        OpenBOL();
        // Sent after OpenBOL, so reading is already set when the notice goes out.
        StartRoutine(Config.Coroutine.DelayCoroutine(static () => GM.facade.Send(Notices.BookGoTo, new BOLGoToVO(0, ShowImediately: true)), 0));
    }

    private static void BuyEnergy()
    {
        if (GameManager.GetPlayerData() is not { } player) return;

        // At 120 of 120 only the bubble shows; at 119 the pane opens.
        if (player.Power >= player.MaxPower)
        {
            GM.facade.Send(Notices.ShowBubble, "体力充沛，不需要补充体力");
            return;
        }

        Sheets.Open<myspace.PowerSupplyPane>("购买体力");
    }
}
