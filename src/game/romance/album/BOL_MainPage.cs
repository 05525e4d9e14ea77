/*
 * Leads from the album's contents to its pages and shows how much has been collected. A tap on one
 * of the four slips asks for the page and then makes the slip stand out; Display puts all slips
 * back to their plain look. Each slip moves by a tween under its own id, so a new look takes the
 * place of one still running. The gallery page counts unlocked rows against all rows whenever it
 * is displayed, and its two buttons lead on to the lists.
 */
using Orvane.Engine;

namespace Orvane;

/// <summary>The album's first page: its contents.</summary>
public sealed class BOL_MainPage : BookPage
{
    public BOL_Main_Item GoToFirst { get; set; } = null!;

    public BOL_Main_Item GoToSecond { get; set; } = null!;

    public BOL_Main_Item GoToThird { get; set; } = null!;

    public BOL_Main_Item GoToMyItem { get; set; } = null!;

    protected override Action? BackAction => BOLPage.CloseBook;

    public override void Display()
    {
        foreach (var (item, _) in Items()) item.Reset();
    }

    protected override void InitialAction()
    {
        base.InitialAction();
        foreach (var (item, page) in Items())
        {
            WhenTapped(item.BTN_BG, () =>
            {
                Turn(page);
                item.Select();
            });
        }
    }

    /// <summary>
    /// Built anew on each call from the slips as they are assigned then. Display and InitialAction
    /// both walk it, so a slip added here gets its reset and its tap together.
    /// </summary>
    private (BOL_Main_Item Item, int Page)[] Items() =>
        [(GoToFirst, AlbumPages.Knights), (GoToSecond, AlbumPages.Gallery), (GoToThird, AlbumPages.Settings), (GoToMyItem, AlbumPages.MyData)];
}

/// <summary>A slip in the contents. The chosen one stands out until the page has gone.</summary>
public sealed class BOL_Main_Item : Script
{
    private const string NORMALBGNAME = "页面底";
    private const string SELECTBGNAME = "页面底选中";
    private const float Out = 14;
    private const float OutTime = 0.12f;

    /// <summary>
    /// The f makes this a fractional division, about 0.57 for 146; whole numbers would give 0.
    /// </summary>
    private static readonly Color NORMALCOLOR = new(146 / 255f, 94 / 255f, 48 / 255f);
    private static readonly Color SELECTCOLOR = new(76 / 255f, 48 / 255f, 146 / 255f);

    public Button BTN_BG { get; set; } = null!;

    public Label TX { get; set; } = null!;

    public void Reset() => Show(NORMALBGNAME, NORMALCOLOR, 0);

    public void Select() => Show(SELECTBGNAME, SELECTCOLOR, Out);

    private void Show(string ground, Color text, float x)
    {
        BTN_BG.NormalSprite = ground;
        TX.Color = text;
        // A slide still running would otherwise carry the slip out again after a reset. Home (0)
        // is reached in no time, the way out takes 0.12 seconds.
        Tween.Kill(this);
        Tween.X(Node, x, x == 0 ? 0 : OutTime).Id(this).Play();
    }
}

/// <summary>How many stories and scenes were collected, and the way to them.</summary>
public sealed class BOL_Gallery : BookPage
{
    public Label JuQingGainNum { get; set; } = null!;

    public Label ChangJingGainNum { get; set; } = null!;

    public Button GoToJuQing { get; set; } = null!;

    public Button GoToChangJing { get; set; } = null!;

    public override void Display()
    {
        JuQingGainNum.Text = Count(BOL_SecondPage.Story);
        ChangJingGainNum.Text = Count(BOL_SecondPage.SceneCG);
    }

    protected override void InitialAction()
    {
        base.InitialAction();
        WhenTapped(GoToJuQing, static () => Turn(AlbumPages.Stories));
        WhenTapped(GoToChangJing, static () => Turn(AlbumPages.Scenes));
    }

    /// <summary>
    /// With 3 of 12 rows unlocked this gives "3/12", and "0/0" for a kind without rows. The proxy
    /// has to be registered before the page is displayed.
    /// </summary>
    private static string Count(int filter)
    {
        var all = GM.facade.RetrieveProxy<BOLCGProxy>(BOLCGProxy.NAME)!.GetAllCG(filter);
        return $"{all.Count(static row => BOLCGProxy.IsUnlocked(row, Players.Client))}/{all.Count}";
    }
}
