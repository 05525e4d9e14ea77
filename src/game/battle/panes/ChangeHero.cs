/*
 * Offers a button for each element from 2 to 5 that the player has knights for, and a list of
 * those knights behind it. setInfo prepares a battle, a tapped button fills and opens the list,
 * and a tapped row comes back through Choose, which stores the skin for the element and has the
 * view set its heroes. The rows are kept and reused from one opening to the next. End, or a tower
 * battle, keeps the buttons hidden until the next setInfo.
 */
using myspace;
using Orvane.Engine;

namespace Orvane;

/// <summary>Lets the player choose who fights for each element, until the first move.</summary>
public sealed class ChangeHero : Script, ISheet
{
    private const int First = 2;
    private const int Last = 5;
    private const int RowGap = 180;
    private const int FirstRow = -62;
    private const float TipTime = 1;

    private readonly List<ChangeHeroItem> items = [];
    private PkView view = null!;
    /// <summary>
    /// Element of the list opened last. It must stay unchanged while the list is open, because
    /// CloseList uses it to find the knight to lower.
    /// </summary>
    private int curAttr;
    /// <summary>
    /// Overrules setBtnVisible, so close can ask for the buttons without checking whether choosing
    /// is still allowed.
    /// </summary>
    private bool isOver;
    [Child("changeBtnPane")] private Node changeBtnGO = null!;
    [Child("heroPane")] private Node heroPaneGO = null!;
    [Child("heroPane/blackbg")] private Node blackbg = null!;
    [Child("heroPane/beak")] private Node beak = null!;
    [Child("heroPane/heroScroll")] private ScrollView scroll = null!;
    [Child("heroPane/heroScroll/heroItem")] private ChangeHeroItem template = null!;

    /// <summary>The list is.</summary>
    public bool IsOpen { get; private set; }

    public void init(PkView view) => this.view = view;

    /// <param name="barrier">Picture of what the knights stand on; the battle screen shows it itself.</param>
    public void setInfo(string barrier)
    {
        // Comes first, so that a list still open from before doesn't leave its knight raised.
        CloseList();
        var isTower = PkProxy.isPKTaskPK;
        isOver = isTower;
        setBtnVisible(!isTower);
        for (var element = First; element <= Last; element++)
        {
            // In the tower no element counts as empty, so no placeholder shows; the buttons are
            // hidden all together instead.
            var hasKnight = isTower || Knights(element).Count > 0;
            Button(element).Active = hasKnight;
            Nobody(element).Active = !hasKnight;
        }
    }

    public void setVisible(bool visible) => Node.Active = visible;

    /// <summary>The first link is played: who fights now stays.</summary>
    public void End()
    {
        // Must be set before close, which would otherwise show the buttons again.
        isOver = true;
        close();
    }

    public void setBtnVisible(bool visible) => changeBtnGO.Active = visible && !isOver;

    public void showNoKnightTip(int element)
    {
        // Other elements have no placeholder node to look up, and a hidden placeholder means that
        // there is a knight.
        if (element is >= First and <= Last && Nobody(element) is { Active: true } place) place.Get<PressedTip>()!.showThenHide(TipTime);
    }

    public void Back() => close();

    public void close()
    {
        CloseList();
        setBtnVisible(true);
    }

    /// <summary>A knight was tapped.</summary>
    internal void Choose(KnightProperty knight)
    {
        Roster.Choose(curAttr, knight.SkinCode ?? "");
        close();
        view.setHeros();
    }

    protected override void Created()
    {
        // The template itself is the first row, so copies are needed only from the second knight
        // on.
        items.Add(template);
        EventListener.Of(blackbg).onClick = _ => close();
        for (var element = First; element <= Last; element++)
        {
            EventListener.Of(Button(element)).onClick = showHeroClick;
            Nobody(element).Get<PressedTip>()!.Initial();
        }
    }

    private static List<KnightProperty> Knights(int element) => Roster.Of(element, GameManager.GetPlayerData()?.Knights ?? []);

    private Node Button(int element) => changeBtnGO.Child($"changeBtn{element}")!;

    private Node Nobody(int element) => Node.Child($"blackMan{element}")!;

    private void showHeroClick(Node button)
    {
        // The element is the last digit of the node's name: "changeBtn3" gives 3. This works for
        // one-digit elements only.
        curAttr = button.Name[^1] - '0';
        setBtnVisible(false);
        heroPaneGO.Active = IsOpen = true;
        beak.X = button.X;
        Lift(true);
        Fill();
        GM.sound.PlayTap();
    }

    // The strongest stands first.
    private void Fill()
    {
        var knights = Knights(curAttr);
        knights.Sort(static (one, other) => other.Attack.CompareTo(one.Attack));
        var fights = view.battle?.Heroes[curAttr]?.SkinCode;
        scroll.ResetPosition();
        // An earlier list may have been longer; its surplus rows would stay visible.
        foreach (var item in items) item.Node.Active = false;
        for (var i = 0; i < knights.Count; i++)
        {
            // Rows are added one at a time as the index reaches the end, and are kept for later
            // lists.
            if (i == items.Count)
            {
                var copy = template.Node.Copy();
                copy.SetParent(scroll.Node, keepWorld: false);
                items.Add(copy.Get<ChangeHeroItem>()!);
            }

            // Rows run downwards: -62, -242, -422.
            items[i].Node.Y = FirstRow - (i * RowGap);
            items[i].setInfo(this, knights[i], isChosen: knights[i].SkinCode == fights);
        }
    }

    private void CloseList()
    {
        // Closing a list that is not open leaves the knights alone.
        if (IsOpen) Lift(false);
        heroPaneGO.Active = IsOpen = false;
    }

    /// <summary>The knight of the open list stands out above the dark.</summary>
    private void Lift(bool isUp) =>
        view.Node.Child<HeroLook>($"heros/hero{curAttr}")?.Raise(isUp);
}

/// <summary>A knight who could fight.</summary>
public sealed class ChangeHeroItem : Script
{
    private const int LetterWidth = 30;

    private ChangeHero list = null!;
    private KnightProperty info = null!;
    [Child("nameLabel")] private Label nameLabel = null!;
    [Child("skillLabel")] private Label skillLabel = null!;
    [Child("attackLabel")] private Label attackLabel = null!;
    [Child("levelIcon")] private Sprite levelIcon = null!;
    [Child("skeleton")] private Skeleton skanimation = null!;

    public void setInfo(ChangeHero list, KnightProperty info, bool isChosen)
    {
        (this.list, this.info) = (list, info);
        Node.Active = true;
        var tables = PkProxy.Tables;
        var skin = info.SkinCode ?? "";
        nameLabel.Text = tables.Knights.GetValueOrDefault(info.Code ?? "")?.Knight_name ?? "";
        // The key joins skin and awakening level with an underscore; without an entry the text
        // stays empty.
        skillLabel.Text = tables.Awakenings.GetValueOrDefault($"{skin}_{info.AwakenLevel}")?.Skill_desc ?? "";
        attackLabel.Text = info.Attack.ToString();
        levelIcon.sprite = $"quality{tables.Skins.GetValueOrDefault(skin)?.Quality ?? 0}";
        levelIcon.MakePixelPerfect();
        // Follows the name by its letter count: three letters put the icon 3 * 30 + 30 = 120 to
        // the right of the label's position.
        levelIcon.Node.X = nameLabel.Node.X + (nameLabel.Text.Length * LetterWidth) + 30;
        Get<Sprite>()!.sprite = isChosen ? "row-chosen" : "row";
        ViewUtil.ShowSmall(skanimation, skin);
    }

    /// <summary>
    /// Set once per row, but list and info are read at the tap, so a reused row chooses the knight
    /// it shows now.
    /// </summary>
    protected override void Created() => EventListener.Of(Node).onClick = _ => list.Choose(info);
}
