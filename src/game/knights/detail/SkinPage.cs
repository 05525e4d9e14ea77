/*
 * Draws one person's room and turns its buttons into requests. SetKnights or a subclass calls
 * Fill, which stores the figures, fills the carousel and calls Display; after that, arrows and
 * carousel change Index through Show, which draws again. Display is the one full redraw and takes
 * everything from two sources: Shown, the person as he is now, and knightSkins[Index], the skin
 * being looked at, which need not be the one he wears. Subclasses supply the person, the requests
 * and the awakening window. Open and Close also start and end the magnifier, which decides what
 * the back button does.
 */
using Orvane.Engine;

namespace Orvane;

/// <summary>Whom a room shows.</summary>
/// <param name="Skin">The one he wears.</param>
public readonly record struct Person(string Code, string Skin, int Level, int Awakening, bool IsMet);

/// <summary>
/// The room of one person: the large figure in a window of coloured glass, and the skins as small figures on the ledge before it.
/// Here he is raised, awakened and dressed.
/// </summary>
public abstract partial class SkinPage : FadingPage
{
    private const string Unnamed = "默认";
    private const int DefalutLRWidth = 200;
    private const int LRRim = 100;
    private const int ButtonMiddle = 4;
    private const float Faint = 0.35f;

    protected static readonly Color SkinColor = Color.Parse("#FDFF4B");
    protected static readonly Color DefaultSkinColor = Color.White;

    /// <summary>
    /// In the same order as the figures in the carousel, so that Index fits both. Empty until Fill.
    /// </summary>
    private List<RuleConf_knight_skin> knightSkins = [];

    [Child("ground")] private Magnifier_Goddess magnifier = null!;
    [Child("Portrait")] private KnightPortrait knightPortrait = null!;
    [Child("awakened")] private AwakeningLight awakened = null!;
    [Child("Particle")] private Node Particle = null!;
    [Child("Halo")] private Node Halo = null!;
    [Child("BottomPart/sv_knights")] private SkinCarousel carousel = null!;
    [Child("BottomPart/sheet/Particle")] private Node ledgeParticle = null!;
    [Child("BottomPart/sheet/LV_TX")] private Label LV_TX = null!;
    [Child("BottomPart/sheet/ATK_TX")] private Label ATK_TX = null!;
    [Child("BottomPart/sheet/Quality_1")] private Node Quality_1 = null!;
    [Child("BottomPart/sheet/Quality_2")] private Node Quality_2 = null!;
    [Child("BottomPart/sheet/SkinName_TX")] private Label SkinName_TX = null!;
    [Child("BottomPart/sheet/PreBtn")] private Button PreBtn = null!;
    [Child("BottomPart/sheet/NextBtn")] private Button NextBtn = null!;
    [Child("BottomPart/sheet/LR_IMG")] private Sprite LR_IMG = null!;
    [Child("BottomPart/sheet/GO_CurSkin")] private Node GO_CurSkin = null!;
    [Child("BottomPart/sheet/GO_LockSkin")] private Label GO_LockSkin = null!;
    [Child("BottomPart/sheet/AwakeLevel_IMG")] private Sprite AwakeLevel_IMG = null!;
    [Child("BottomPart/sheet/skillGrid")] private Grid skillGrid = null!;
    [Child("BottomPart/sheet/skillGrid/current/title")] private Label TX_CurrentTitle = null!;
    [Child("BottomPart/sheet/skillGrid/current/text")] private Label TX_CurrentSkillDes = null!;
    [Child("BottomPart/sheet/skillGrid/next/title")] private Label TX_NextTitle = null!;
    [Child("BottomPart/sheet/skillGrid/next/text")] private Label TX_NextkillDes = null!;
    [Child("BottomPart/UnlockPart")] private Node UnlockPart = null!;
    [Child("BottomPart/UnlockPart/LVUP_BTN")] private Button LVUP_BTN = null!;
    [Child("BottomPart/UnlockPart/LVUP_BTN/cost")] private Grid lvUpCost = null!;
    [Child("BottomPart/UnlockPart/Awake_BTN")] private Button Awake_BTN = null!;
    [Child("BottomPart/UseSkin_BTN")] private Button UseSkin_BTN = null!;
    [Child("BottomPart/UnLockSkin_BTN")] private Button UnLockSkin_BTN = null!;

    public enum SkinInteractiveType
    {
        /// <summary>He wears it.</summary>
        CurSkin,
        /// <summary>
        /// Neither owned nor for sale; the skin's Need text is shown instead of a button.
        /// </summary>
        CannotUnlock,
        /// <summary>
        /// Owned, but not what he wears now.
        /// </summary>
        CouldUse,

        /// <summary>It can be bought.</summary>
        CanUnlock,
    }

    /// <summary>One for each awakening: its star locks in with them.</summary>
    public Node[] ParticleStarts { get; set; } = [];

    /// <summary>The place of the figure in the middle.</summary>
    protected int Index { get; private set; }

    /// <summary>
    /// Must give the present state at each reading: the page reads it again after waits and
    /// compares it with an older copy to notice a new level.
    /// </summary>
    protected abstract Person Shown { get; }

    /// <summary>Whose closeness and meetings count for what is asked; none for the goddess.</summary>
    protected abstract KnightProperty? Knight { get; }

    /// <summary>The skin by which awakenings are priced.</summary>
    protected abstract string AwakensAs { get; }

    protected abstract string TopLevelTip { get; }

    protected abstract string TopAwakeningTip { get; }

    protected sealed override Action BackAction => () =>
    {
        // While the portrait is near, back only ends that, and a second back leaves. After Close
        // it does nothing, since the magnifier no longer takes taps.
        if (magnifier.hasPlayed) Leave();
        else magnifier.Tween();
    };

    public void SetKnights(List<RuleConf_knight_skin> skins)
    {
        // Sorts into a new list and leaves the caller's as it was; skins with equal Sort keep
        // their order. If the worn skin isn't among them, FindIndex gives -1, which Fill turns
        // into 0.
        var sorted = skins.OrderBy(static skin => skin.Sort).ToList();
        Fill(sorted, sorted.FindIndex(skin => skin.Skin_code == Shown.Skin));
    }

    public override void Open()
    {
        // What a celebration has left would begin anew with the page.
        foreach (var light in (ReadOnlySpan<Node>)[Particle, Halo, ledgeParticle, .. ParticleStarts]) light.Active = false;
        base.Open();
        knightPortrait.FadeIn();
        magnifier.OnOpend();
    }

    public override void Close()
    {
        base.Close();
        // Brings the bars back if the page is closed while the portrait is near.
        magnifier.OnClose();
        knightPortrait.FadeOut();
    }

    public override void Display()
    {
        // Without figures there is nothing at Index to draw.
        if (knightSkins.Count == 0) return;

        var (who, skin) = (Shown, knightSkins[Index]);
        magnifier.KnightCode = who.Code;
        knightPortrait.SetPortrait(skin.Skin_code!, !SkinCarousel.HasSkin(skin));
        carousel.Draw(knightSkins);
        // This doesn't call Chosen, so a redraw can't start another one, and it is ignored while
        // the player drags.
        carousel.CenterOn(Index);
        DisplayPreNextBtn();

        SkinName_TX.Text = $"【{skin.Skin_name ?? Unnamed}】";
        SkinName_TX.Color = skin.Skin_name is null ? DefaultSkinColor : SkinColor;
        (Quality_1.Active, Quality_2.Active) = (skin.Quality == 1, skin.Quality == 2);
        SetSkinInteractive(StateOf(skin, who), skin);
        SetSkillDes(skin.Skin_code!, who.Awakening);
        // The price is drawn even during a celebration; only the numbers wait.
        SetLVUPCost(who.Level, KnightTables.Levels.GetLevelRule(skin.Skin_code!, who.Level)?.Need);
        // Must come before the test of isRising: it may start a celebration and set the flag, and
        // then the old level and attack stay until the routine replaces them. In the other order
        // the new numbers would stand there before the lights.
        CelebrateRise(who);
        if (!isRising) SetNumbers(who, skin);
        // The star that is being won is lit when the window has gone.
        if (Scene.Find<AwakeConfirmPop>() is null) SetAwakeLevel(who.Awakening);
    }

    /// <summary>Puts small figures on the ledge, and one of them into the middle.</summary>
    protected void Fill(List<RuleConf_knight_skin> figures, int index)
    {
        Initial();
        knightSkins = figures;
        Index = Math.Max(0, index);
        carousel.Fill(knightSkins);
        Display();
        foreach (var figure in figures) KnightPortrait.Prepare(figure.Skin_code);
    }

    protected override void InitialAction()
    {
        base.InitialAction();
        // Chosen carries an index into the same list, so a swipe or a tap on a figure takes the
        // same way as the arrows.
        carousel.Chosen = Show;
        // Needs no check of its own, because Show ignores an index outside the list: at 0 it gets
        // -1 and nothing happens.
        WhenTapped(PreBtn, () => Show(Index - 1));
        WhenTapped(NextBtn, () => Show(Index + 1));
        WhenTapped(LVUP_BTN, Sheets.NotTwice(LevelUp));
        WhenTapped(Awake_BTN, Awaken);
        // The skin is looked up at the tap, not when the button is wired, so it is the one then in
        // the middle.
        WhenTapped(UseSkin_BTN, () => Ask(Wear(knightSkins[Index].Skin_code!), carousel.Greet));
        WhenTapped(UnLockSkin_BTN, BuySkin);
    }

    /// <summary>
    /// If isRising stayed true after the routine was cut off, Display would go on leaving out the
    /// numbers. An old awaited could celebrate a past rise on the next visit.
    /// </summary>
    protected override void Disabled() => (isRising, awaited) = (false, null);

    /// <summary>
    /// Reached by the back button only when the panels are on the screen.
    /// </summary>
    protected abstract void Leave();

    protected abstract Request Wear(string skinCode);

    /// <summary>
    /// Serves both the level button here and the window that is given NextLevel.
    /// </summary>
    protected abstract Request Raise();

    /// <summary>
    /// The window should be an AwakeConfirmPop, as Display looks for that type to keep the new star
    /// dark until LightStar.
    /// </summary>
    protected abstract void OpenAwakening(RiseOffer offer);

    protected abstract Request AwakenRequest();

    /// <summary>What else is asked for besides things, in the player's words.</summary>
    protected abstract (string? Favor, string? Meet) Conditions(string? needs);

    // ---- skins

    private void Show(int index)
    {
        if (index < 0 || index >= knightSkins.Count) return;

        Index = index;
        Display();
    }

    private void DisplayPreNextBtn()
    {
        // A single skin needs no arrows. With three, Index 0 enables only the next one, 1 both,
        // and 2 only the previous one.
        PreBtn.Node.Active = NextBtn.Node.Active = knightSkins.Count > 1;
        Enable(PreBtn, Index > 0);
        Enable(NextBtn, Index + 1 < knightSkins.Count);

        static void Enable(Button arrow, bool leadsOn)
        {
            arrow.IsEnabled = leadsOn;
            if (arrow.Get<Widget>() is { } picture) picture.Alpha = leadsOn ? 1 : Faint;
        }
    }

    /// <summary>
    /// The order decides, since a worn skin is usually owned too and must count as worn. Someone
    /// not yet met wears nothing in this sense, so his skin falls through to owned, for sale or
    /// locked.
    /// </summary>
    private static SkinInteractiveType StateOf(RuleConf_knight_skin skin, Person who) =>
        who.IsMet && skin.Skin_code == who.Skin ? SkinInteractiveType.CurSkin
        : SkinCarousel.HasSkin(skin) ? SkinInteractiveType.CouldUse
        : KnightSwapPopVO.PriceOf(skin) is not null ? SkinInteractiveType.CanUnlock
        : SkinInteractiveType.CannotUnlock;

    private void SetSkinInteractive(SkinInteractiveType type, RuleConf_knight_skin skin)
    {
        // Level and awakening can be raised only while the worn skin is in the middle, so the
        // price and attack shown there belong to it.
        UnlockPart.Active = GO_CurSkin.Active = type == SkinInteractiveType.CurSkin;
        UseSkin_BTN.Node.Active = type == SkinInteractiveType.CouldUse;
        UnLockSkin_BTN.Node.Active = type == SkinInteractiveType.CanUnlock;
        GO_LockSkin.Node.Active = type is SkinInteractiveType.CannotUnlock;
        GO_LockSkin.Text = skin.Need ?? "";
        LR_IMG.Node.Active = type is SkinInteractiveType.CurSkin or SkinInteractiveType.CannotUnlock;
        // The text is set before its width is read. A text 240 wide gives a strip of 340; for the
        // worn skin it is the fixed 200.
        LR_IMG.Width = type == SkinInteractiveType.CannotUnlock ? GO_LockSkin.Width + LRRim : DefalutLRWidth;
    }

    private void BuySkin()
    {
        // Kept from before the purchase, because by the time it succeeds he may already count as
        // met and would get no welcome.
        var (skin, isNew) = (knightSkins[Index], !Shown.IsMet);
        Sheets.Open<KnightSwapPop>(new KnightSwapPopVO
        {
            SkinRule = skin,
            Price = KnightSwapPopVO.PriceOf(skin) ?? 0,
            BringsHim = isNew,
            ConfirmAction = shop => shop.Buy(new KnightSkinExchangeRQ { SkinCode = skin.Skin_code }, () =>
            {
                GM.facade.Send(Notices.ShowBubble, "成功兑换皮肤 " + skin.Skin_name);
                if (isNew) WarpGateUI.Welcome(skin.Skin_code!);
            }),
        });
    }

    // ---- numbers and words

    private void SetNumbers(Person who, RuleConf_knight_skin skin)
    {
        LV_TX.Text = Text(who.Level);
        // Reckoned for the skin in the middle at his own level and awakening, so browsing shows
        // what another skin would bring.
        ATK_TX.Text = Text(Utils.GetKnightAtk(skin.Skin_code!, who.Awakening, who.Level));
    }

    // Gold, and below it the stones.
    private void SetLVUPCost(int level, string? needs)
    {
        ShowEnd(LVUP_BTN, "button-gold", level >= Config.Readonly.maxKnightLevel);
        // At the top level there may be no rule and so no needs; an empty text stands in for null.
        var prices = (needs ?? "").EXP_DecryptNeed2NeedVOs();
        for (var i = 0; i < lvUpCost.Node.ChildCount; i++)
        {
            // Rows hidden by an earlier, shorter price must be found again, hence hidden.
            var row = lvUpCost.ChildAt(i, hidden: true)!;
            row.Active = i < prices.Count;
            if (i >= prices.Count) continue;

            row.Child<PictureWidget>("icon")!.Picture = GM.asset.getTexture(prices[i].rawName, Config.Path_Texture_Item);
            row.Child<Label>("count")!.Text = prices[i].Value;
        }

        lvUpCost.Reposition();
        // Shifts the first row by half a cell for each further price, which keeps the block around
        // ButtonMiddle. With cells 30 high, two prices give 4 + 15 = 19, and one gives 4.
        lvUpCost.Node.Y = ButtonMiddle + (lvUpCost.CellHeight * (prices.Count - 1) / 2);
    }

    /// <summary>A button for which nothing is left to do looks so and says it. A tap still tells why.</summary>
    private static void ShowEnd(Button button, string sprite, bool isEnd)
    {
        button.NormalSprite = isEnd ? "button-off" : sprite;
        for (var i = 0; i < button.Node.ChildCount; i++)
        {
            var part = button.Node.ChildAt(i)!;
            // Compares two truths: at the end only "done" is active, before it everything but
            // "done".
            part.Active = part.Name == "done" == isEnd;
        }
    }

    private void SetAwakeLevel(int level)
    {
        ShowEnd(Awake_BTN, "button-night", level >= Config.Readonly.maxKnightAwakeLevel);
        // The sprite is named by the level, so 2 asks for "A2", and each level that can be reached
        // needs one, 0 included.
        AwakeLevel_IMG.EXP_SetSprite($"A{level}");
        awakened.Show(level);
    }

    protected virtual void SetSkillDes(string skinCode, int awakening)
    {
        var isTop = awakening >= Config.Readonly.maxKnightAwakeLevel;
        // As wide as the numeral in the line below.
        TX_CurrentTitle.Text = $"效果{new string(' ', isTop ? 0 : awakening + 1)}  >>";
        TX_CurrentSkillDes.Text = KnightTables.Awakenings.GetAwakeRule(skinCode, awakening)?.Skill_desc ?? "";
        TX_NextTitle.Node.Parent!.Active = !isTop;
        TX_NextTitle.Text = $"觉醒{new string('I', awakening + 1)}  >>";
        TX_NextkillDes.Text = KnightTables.Awakenings.GetAwakeRule(skinCode, awakening + 1)?.Skill_desc ?? "";
        // Measured after the text is set, because the second cell starts where this height ends;
        // Reposition then applies it.
        skillGrid.CellHeight = TX_CurrentSkillDes.Height + 5;
        skillGrid.Reposition();
    }

    private static string Text(int number) => number.ToString();
}
