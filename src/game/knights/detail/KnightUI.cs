/*
 * Shows one knight with his element, name, constellation and closeness, and supplies SkinPage with
 * what is particular to a knight: who is shown, which requests to send and which conditions an
 * awakening has. KnightMediator passes a SetKnights notice to the page, which stores the table row
 * before the skins go to the base class. Nearly everything else is derived from that row and the
 * player's own record of the knight, which is null while she doesn't have him.
 */
using Orvane.Engine;

namespace Orvane;

/// <summary>A knight's room.</summary>
public class KnightUI : SkinPage
{
    private const string OnHomePage = "当前首页";
    private const string NotOnHomePage = "首页显示";

    [Child("ground")] private PictureWidget ground = null!;
    [Child("Particle/own")] private Particles ownParticles = null!;
    [Child("TopPart/LeftPart/Property_IMG")] private Sprite Property_IMG = null!;
    [Child("TopPart/LeftPart/Name_TX")] private Label Name_TX = null!;
    [Child("TopPart/LeftPart/Constellation_TX")] private Label Constellation_TX = null!;
    [Child("TopPart/LeftPart/Back_BTN")] private Button Back_BTN = null!;
    [Child("RightPart/SetMain_BTN")] private Button SetMain_BTN = null!;
    [Child("RightPart/Detail_BTN")] private Button Detail_BTN = null!;
    [Child("BottomPart/sheet/Favor_Heart")] private Sprite Favor_Heart = null!;
    [Child("BottomPart/sheet/Favor_Slider_FG")] private Sprite Favor_Slider_FG = null!;
    [Child("BottomPart/sheet/Favor_Value_TX")] private Label Favor_Value_TX = null!;

    // By element: what flies when he has risen.
    private static readonly System.Collections.Immutable.ImmutableArray<string> signs = ["star", "star", "flame", "shard", "drop", "leaf"];

    /// <summary>
    /// Starts as an empty row, so it isn't null before the first SetKnights.
    /// </summary>
    protected RuleConf_knight knight { get; set; } = new();

    /// <summary>
    /// Looked up at each read, so a change in the player's data shows at the next Display without
    /// being copied here.
    /// </summary>
    protected override KnightProperty? Knight => Players.GetPlayerKnightByCode(knight.Knight_code);

    protected override Person Shown
    {
        get
        {
            var code = knight.Knight_code ?? "";
            // A knight the player doesn't have is shown in his first skin, at level 1 and without
            // awakenings.
            return Knight is { } known
                ? new Person(code, Players.GetKnightSkinCodeByCode(code), known.KnightLevel, known.AwakenLevel, IsMet: true)
                : new Person(code, SkinProxy.GetDefalutSkin(code), 1, 0, IsMet: false);
        }
    }

    /// <summary>
    /// The skin he wears, or his first one if the player doesn't have him, and not his own code.
    /// </summary>
    protected override string AwakensAs => Shown.Skin;

    protected override string TopLevelTip => Config.Readonly.KnightMaxLVTip;

    protected override string TopAwakeningTip => Config.Readonly.KnightMaxAwakeTip;

    /// <inheritdoc cref="Places.Give"/>
    public static void SetIsMain(string code) => Places.Give(code, KnightIndexShowRQ.OnHomePage);

    public void SetKnights(RuleConf_knight knight, List<RuleConf_knight_skin> knightSkins)
    {
        // Must come before the base call, since Knight and Shown read this row and would otherwise
        // still describe the previous knight.
        this.knight = knight;
        SetKnights(knightSkins);
    }

    public override void Display()
    {
        base.Display();
        ground.Picture = GM.asset.getTexture($"{knight.Diagrams_type}", "knightground");
        // The element's number is the index, so fire, which is 2, gets "flame". There are six
        // entries, and a row with a number above 5 would throw here.
        ownParticles.Picture = GM.asset.getTexture(signs[knight.Diagrams_type], "effect");
        Property_IMG.EXP_SetSprite($"{knight.Diagrams_type}");
        Name_TX.Text = knight.Knight_name ?? "";
        // Prints the name of the enum member, counted from 0. A number without a member would
        // appear as digits.
        Constellation_TX.Text = $"{(KnightProxy.Constellation_type)knight.Constellation_type}";
        DisplayFavor();

        // Both buttons act on a knight the player has, so they are hidden for others.
        SetMain_BTN.Node.Active = Detail_BTN.Node.Active = Knight is not null;
        SetMain_BTN.NormalSprite = Knight is { IsMain: 1 } ? OnHomePage : NotOnHomePage;
    }

    protected override void InitialAction()
    {
        base.InitialAction();
        WhenTapped(Back_BTN, Leave);
        WhenTapped(SetMain_BTN, () =>
        {
            SetIsMain(knight.Knight_code!);
            // Draws again so that the button's picture follows IsMain as it stands after the call.
            Display();
        });
        WhenTapped(Detail_BTN, () => Biography_Theater.OpenBiography(knight.Knight_code!));
    }

    protected override void Leave() => PageManager.GoTo(Pages.KnightOverview);

    protected override Request Wear(string skinCode) => new SetKnightSkinRQ { KnightCode = knight.Knight_code, SkinCode = skinCode };

    /// <summary>
    /// Raising and awakening name the knight by the player's id for him, so it is looked up from
    /// the code; changing a skin uses the code itself.
    /// </summary>
    protected override Request Raise() => new KnightLevelUpRQ { KnightId = Players.GetKnightIDByCode(knight.Knight_code!) };

    protected override Request AwakenRequest() => new KnightAwakeUpRQ { KnightId = Players.GetKnightIDByCode(knight.Knight_code!) };

    protected override void OpenAwakening(RiseOffer offer) => Sheets.Open<KnightAwakeConfirmPop>(offer);

    /// <summary>
    /// Picks closeness and meetings out of the need string and leaves each null if it isn't asked
    /// for, which lets the window omit it. A closeness need of 3 becomes "LV3"; 2 meetings out of 5
    /// appear as (2/5).
    /// </summary>
    protected override (string? Favor, string? Meet) Conditions(string? needs)
    {
        var wanted = (needs ?? "").EXP_DecryptNeed2NeedVOs();
        var favor = wanted.Find(static need => need.rawName == Config.Map.item_code_favorlv)?.Value;
        var meetings = wanted.Find(static need => need.rawName == Config.Map.item_code_meettime)?.Value;
        return (favor is null ? null : "LV" + favor,
            meetings is null ? null : $"[765601FF]在星空之门与{knight.Knight_name}再相遇[-][e75454]({Knight?.MeetTimes}/{meetings})[-]");
    }

    private void DisplayFavor()
    {
        // A knight the player doesn't have counts as level 0 with 0 points, so his bar is empty.
        var level = Knight?.IntimacyLevel ?? 0;
        Favor_Heart.EXP_SetSprite($"H{level}");
        // At the highest level the need would be int.MaxValue, so the bar is simply filled and the
        // calculation below is left out.
        if (level >= Config.Readonly.maxFavorLevel)
        {
            (Favor_Slider_FG.FillAmount, Favor_Value_TX.Text) = (1, KnightFavorProxy.MAXTXT);
            return;
        }

        // He counts from the first day on, the bar from the last level.
        var points = (Knight?.IntimacyExp ?? 0) - KnightTables.Favor.GetFavorValue(knight.Knight_code!, level, 0);
        // Only the current step counts. With steps of 100 and 150, a knight at level 1 with 160
        // points in all has 60 of 150, and the bar is filled to 0.4. A level missing from the
        // intimacy table throws.
        var need = KnightTables.Favor.GetEXPNeedByKnightCodeAndLevel(knight.Knight_code!, level);
        (Favor_Slider_FG.FillAmount, Favor_Value_TX.Text) = ((float)points / need, $"{points}/{need}");
    }
}

/// <summary>
/// Brings the chosen knight and his skins to the page. The view is read when the notice arrives,
/// not at construction, so a KnightUI must be attached by then.
/// </summary>
public sealed class KnightMediator : Mediator
{
    public KnightMediator() : base(Pages.Knight) => On(Notices.SetKnights, whom => ((KnightUI)ViewComponent!).SetKnights(whom.Knight, whom.Skins));
}
