/*
 * Runs the page of the gate. Display paints purse, buttons and free-draw rule from the player's
 * data, and CountDownCoroutine repeats it each second. A tap on a button passes Bind, which asks
 * for Enable; a draw then clears Enable and sends its request. The answer arrives through
 * WarpGateMediator: StartShowGain plays the film and gives Enable back at its end, GetKnightError
 * gives it back at once. Show(wishes) decides apart from this whether the three draw buttons are
 * seen and can be tapped.
 */
using System.Collections;
using System.Collections.Immutable;
using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>The summoning gate: three ways to ask it, and what it answers.</summary>
public sealed partial class WarpGateUI : FadingPage
{
    private const string GateOpens = "YX005";
    private const int NameAlone = -28;
    private const int NameAbovePrice = -12;

    // Her feet stand on the same stone with and without her lantern.
    private static readonly Vector3 withLantern = new(-202.6f, 19.5f, 0);
    private static readonly Vector3 withoutLantern = new(-122, 15, 0);

    /// <summary>
    /// A skin's Quality is the index, so the order must not change, and a quality above 2 would
    /// need a name here before ChancesText could list it.
    /// </summary>
    private static readonly ImmutableArray<string> qualityNames = ["普通", "稀有", "超稀有"];
    private static readonly Color onGold = Color.Parse("5A2A1E");
    private static readonly Color onGrey = Color.Parse("D9CCFF");

    [Child("goddess/RenWu")] private Sprite RenWu = null!;
    [Child("interact/top/Back_BTN")] private Button BTN_Back = null!;
    [Child("interact/top/coins/count")] private Label TX_FriendCoin = null!;
    [Child("interact/top/keys/count")] private Label TX_Key = null!;
    [Child("interact/top/crystals/count")] private Label TX_Money = null!;
    [Child("interact/bottom/BTN_Swap")] private Button BTN_Swap = null!;
    [Child("interact/bottom/rule/TX_CountDown")] private Label TX_CountDown = null!;
    [Child("interact/bottom/rule/BTN_Chances")] private Button BTN_Chances = null!;
    [Child("interact/bottom/BTN_GainKnightFree")] private Button BTN_GainKnightFree = null!;
    [Child("interact/bottom/BTN_GainKnightFree/content/price")] private Label TX_Coins = null!;
    [Child("interact/bottom/GainKnightItem_BTN")] private Button BTN_GainKnightItem = null!;
    [Child("interact/bottom/BTN_GainKnightRMB")] private Button BTN_GainKnightRMB = null!;
    [Child("interact/bottom/BTN_GainKnightRMB/content/ThirdFreeIMG")] private Sprite ThirdFreeIMG = null!;
    [Child("interact/bottom/BTN_GainKnightRMB/content/name")] private Label TX_Wish = null!;
    [Child("interact/bottom/BTN_GainKnightRMB/content/price")] private Node price = null!;
    [Child("interact/bottom/BTN_GainKnightRMB/content/price/count")] private Label TX_Price = null!;
    [Child("interact/bottom/freeGlow")] private Node freeGlow = null!;

    /// <summary>What a draw is paid with.</summary>
    public enum Gain_Type { Free = SkRQ.ForFriendCoins, Item = SkRQ.ForStarKey, RMB = SkRQ.ForCrystals }

    /// <summary>A draw can be made, the exchange opened and the page left.</summary>
    [NotCopied]
    public bool Enable { get; private set; }

    /// <summary>The next draw for crystals costs nothing.</summary>
    public static bool isThirdFree => FreeFrom < GameManager.ServerTime;

    private Button[] Wishes => [BTN_GainKnightFree, BTN_GainKnightItem, BTN_GainKnightRMB];

    // While somebody comes out of the gate, the back key does what a tap does.
    protected override Action? BackAction => () =>
    {
        if (Enable) AndroidBackBtn.Click(BTN_Back);
        else wasBackPressed = true;
    };

    private static DateTime FreeFrom
    {
        get
        {
            // Without player data or with an unreadable time, last is DateTime.MinValue. The
            // result then lies far in the past and the draw counts as free. Otherwise, if the gap
            // were 48 hours, a free draw on Monday at 10:00 would lead to Wednesday at 10:00.
            _ = DateTime.TryParse(GameManager.GetPlayerData()?.LastSkFreeTime, out var last);
            return last + Config.Readonly.FreeGap;
        }
    }

    public override void Open()
    {
        base.Open();
        Enable = true;
        // A film ends by hiding the wishes, and they fade in again only if the page is still
        // interactive then. Without this line they could stay unseen at the next visit.
        Show(wishes: 1);
        StartRoutine(GuardWishes());
        TutorManager.SendNotification_TutorGo(TutorName + Config.TutorExtraMsg.Open);
        GM.sound.Play(GateOpens);
        // The first two start together with the camera, the bloom with a knight. What else is
        // needed depends on the draw and is made ready when its film begins.
        gainEffectManager.MakeReady(WarpGateGainEffectManager.DisposableType.PolarLight, WarpGateGainEffectManager.DisposableType.Twist, WarpGateGainEffectManager.DisposableType.GainBloom);
    }

    public override void Close()
    {
        base.Close();
        // From here on Bind lets no tap through.
        Enable = false;
        sceneEffectManager.SceneFadeOut();
    }

    public override void Display()
    {
        // Until there is player data the page stays as it is. As this runs every second, each
        // value below is set for both cases and nothing adds up.
        if (GameManager.GetPlayerData() is not { } player) return;

        RenWu.EXP_SetSprite(ActivityProxy.hasUpdateAct ? "人物" : "人物_0");
        RenWu.MakePixelPerfect();
        RenWu.Node.Position = ActivityProxy.hasUpdateAct ? withLantern : withoutLantern;
        TX_Money.Text = Text(player.Money);
        TX_Key.Text = Text(player.StarKey);
        TX_FriendCoin.Text = Text(player.FriendCoin);
        TX_Coins.Text = Text(Costs.DrawInFriendCoins);
        Light(BTN_GainKnightItem, player.StarKey >= Config.Readonly.starKeyNumPerGainKnight);
        Light(BTN_GainKnightFree, player.FriendCoin >= Config.Readonly.friendCointNumPerGainKnight);
        // A free draw lights the button even with 0 crystals.
        Light(BTN_GainKnightRMB, player.Money >= Config.ReadOnly_GainKnightByRMBCost || isThirdFree);
        // Reads what Light has just set, so it must stay below it.
        TX_Wish.Color = TX_Price.Color = BTN_GainKnightRMB.IsEnabled ? onGold : onGrey;

        // Asked once for all that follows, so that text, picture and price agree even if the free
        // draw falls due in between.
        var isFree = isThirdFree;
        TX_CountDown.Text = RuleText(player.LastSkTimes, isFree ? null : (FreeFrom - GameManager.ServerTime).ToHours());
        ThirdFreeIMG.EXP_SetSprite(isFree ? "免费" : "光耀水晶大");
        ThirdFreeIMG.MakePixelPerfect();
        // The glow lies outside the button and does not fade with it. It therefore waits for the
        // collider, which Show switches on when the wishes are fully seen; ReturnWishes calls
        // Display at its end to bring it back.
        freeGlow.Active = isFree && BTN_GainKnightRMB.Get<Collider>() is { On: true };
        price.Active = !isFree;
        TX_Wish.Node.Y = isFree ? NameAlone : NameAbovePrice;
    }

    /// <summary>Whoever joins her steps out of the gate, also if his way there led over a counter.</summary>
    public static void Welcome(string skinCode)
    {
        if (GM.facade.RetrieveMediator(Pages.Gate)?.ViewComponent is not WarpGateUI page) return;

        // StartShowGain shows nothing on a page that is not interactive, so the way there comes
        // first.
        if (!page.interactive_self) PageManager.GoTo(Pages.Gate);
        // No draw was made here: an answer with nothing but the skin is enough for the film.
        page.StartShowGain(new SkRP { Skin = new SkinProperty { SkinCode = skinCode } });
    }

    /// <summary>The gate did not answer: it can be asked again.</summary>
    public void GetKnightError() => Enable = interactive_self;

    /// <param name="LastSkTimes">Draws since the last one that was certain to be good.</param>
    /// <param name="timeSpan">Until the next free draw; none while there is one.</param>
    public static string RuleText(int LastSkTimes, string? timeSpan)
    {
        // If Certain were 10, 3 draws would leave 7, and the text names that number. After 9 draws
        // 1 is left, and the text says "this time" instead.
        var left = DrawChances.Certain - LastSkTimes;
        // A colour in brackets opens and [-] closes it. The pieces chosen below rely on 654438
        // being open where they begin: the first choice leaves it open again, the last one closes
        // it.
        return $"[654438]※[-][5e3fd1] {Config.ReadOnly_GainKnightByRMBCost} [-][654438]    可抽取一次，每 {(int)Config.Readonly.FreeGap.TotalHours}小时 可免费祈愿一次～\n"
            + (left == 1 ? "本" : $"再祈愿[-][d13f3f] {left} [-][654438]")
            + "次必出稀有或以上品质骑士\n"
            + (timeSpan is null ? "现在可以免费祈愿一次[-]" : $"距离下次免费祈愿还有[-][d13f3f] {timeSpan}[-]");
    }

    /// <summary>What a draw may bring, and how often.</summary>
    public static string ChancesText()
    {
        // A skin whose knight is not in the table drops out, since null is not greater than
        // anything.
        var here = KnightTables.Skins.GetSkins().Where(static skin => KnightTables.Knights.GetKnightByCode(skin.Role_code)?.Diagrams_type > (int)KnightProxy.Diagrams_type.Light)
            .Select(static skin => skin.Quality).Distinct().Order().ToArray();
        // Only qualities that some skin here has share the chance for a skin. With weights 70, 25
        // and 5, a skin chance of 40 and no skin of the last quality, the sum is 95 and the first
        // line reads 40 * 70 / 95 = 29.5.
        var all = here.Sum(static quality => DrawChances.Qualities[quality]);
        var lines = here.Select(quality => Line($"{qualityNames[quality]}骑士与服装", DrawChances.Skin * DrawChances.Qualities[quality] / (double)all))
            .Append(Line("道具", 100 - DrawChances.Skin))
            .Append("[A4561A]得到道具时，其中有：[-]")
            .Concat(DrawChances.Items.Select(static item => Line($"{item.Code.EXP_DecryptNeed2ItemName()} x{item.Count}", DrawChances.PercentOf(item.Code))))
            .Append($"再次相遇时，另得：{string.Join('、', DrawChances.MetAgain.Select(static item => $"{item.Code.EXP_DecryptNeed2ItemName()} x{item.Count}"))}");
        return string.Join('\n', lines);

        // Blanks as wide as a digit keep the numbers in a column.
        static string Line(string what, double percent) => $"{percent.ToString("0.0").PadLeft(4, '\u2007')}%　{what}";
    }

    protected override void InitialAction()
    {
        base.InitialAction();
        BindDraw(BTN_GainKnightFree, Gain_Type.Free);
        BindDraw(BTN_GainKnightItem, Gain_Type.Item);
        BindDraw(BTN_GainKnightRMB, Gain_Type.RMB);
        Bind(BTN_Back, Leave);
        Bind(BTN_Swap, static () => Sheets.Open<SwapPop>(blocker: PopBlockerType.TransparentBlocker));
        Bind(BTN_Chances, static () => Questions.TellAtLength("祈愿概率", ChancesText()));
        // Written once, as this price does not change; Display only shows or hides it.
        TX_Price.Text = Text(Config.ReadOnly_GainKnightByRMBCost);
        FitReveal();
        // Hosted outside the page, since the main page's button tells of a free draw, too.
        NetManager.Instance.StartRoutine(CountDownCoroutine());
        Display();
    }

    private static void Leave()
    {
        // Only the way to the main page opens the bars; the tutor is told in both cases.
        if (GM.WarpGateBackToAdventure)
        {
            PageManager.GoTo(Pages.Adventure);
        }
        else
        {
            PageManager.GoTo(Pages.Main);
            GM.facade.Send(Notices.OpenBars);
        }

        TutorManager.SendNotification_TutorGo("tutorStoryComplete");
    }

    private void BindDraw(Button button, Gain_Type type) => Bind(button, () =>
    {
        // Cleared before asking, so that a second tap cannot send another draw while the answer is
        // on its way. If the gate refuses, GetKnightError sets it again.
        Enable = false;
        Ask(new SkRQ { Type = (int)type }, refused: GetKnightError);
    });

    /// <summary>
    /// Enable is read at the tap and not when binding, so one binding serves for as long as the
    /// page lives.
    /// </summary>
    private void Bind(Button button, Action action) => WhenTapped(button, () =>
    {
        if (Enable) action();
    });

    private IEnumerator CountDownCoroutine()
    {
        // The routine runs on NetManager and does not end with the page by itself; this check ends
        // it.
        while (this.Alive())
        {
            if (GameManager.GetPlayerData() is not null)
            {
                // Sent every second and not only on a change, so the tip also goes out when the
                // free draw has been used.
                GM.facade.Send(Notices.PageTip, new PageManagerTipVO { TipGoTo = "GoToGate", Enable = isThirdFree });
                Display();
            }

            yield return Yielders.GetWaitForSeconds(1);
        }
    }

    private static void Light(Button button, bool isOn)
    {
        button.IsEnabled = isOn;
        // The content is dimmed and not the button, whose own alpha belongs to Show(wishes). A
        // button without such a child is only switched.
        if (button.Node.Child<Widget>("content") is { } content) content.Alpha = isOn ? 1 : 0.55f;
    }

    private static string Text(int count) => count.ToString();
}
