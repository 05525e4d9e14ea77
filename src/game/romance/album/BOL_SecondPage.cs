/*
 * Shows the unlocked pictures of one kind in pages of six, and keeps the marks that say whether a
 * picture is new or mirrored. Display reads the rows afresh, sorts the won ones, works out the
 * number of pages and fills slots, dots and arrows for the current index. Arrows and swipes both
 * end in GoTo, which moves the index and displays again. A tap on a slot hides its badge and goes
 * on to BOLCG, which clears the stored mark and opens the full view. The marks hang on the
 * picture's code, and the viewer and the winning popup use the same static helpers.
 */
using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>The pictures of one kind, six to a page. A tap brings one into full view, a swipe turns the page.</summary>
public sealed class BOL_SecondPage : BookPage
{
    public const int Story = 1;
    public const int SceneCG = 2;

    private const int CGNumPerPage = 6;

    // A finger that only trembles turns nothing.
    private const float SwipeLength = 60;

    private readonly LazyProperty<Node> dot = new(static () => AssetManager.GetInstance().loadModuleComPrefab("main", "PageIcon"));
    private int index;

    /// <summary>Which pictures; -1 all.</summary>
    public int filter { get; set; } = -1;

    public Label GainNum { get; set; } = null!;

    public Button BTN_Pre { get; set; } = null!;

    public Button BTN_Next { get; set; } = null!;

    public Grid PageIconGrid { get; set; } = null!;

    public Sprite[] NewS { get; set; } = [];

    public PictureWidget[] CGS { get; set; } = [];

    public Sprite[] BGS { get; set; } = [];

    /// <summary>Name of the mark on a picture that was not looked at yet, before its code.</summary>
    public static string Key_IsNew => GameManager.PlayerKey + "TheCGShouldBenNew";

    private int PageNum { get; set; }

    /// <summary>
    /// GetCGPop sets this mark when it shows a won picture, and BOLCG.OnClick clears it. The key
    /// begins with the player's key, so players with different keys have marks of their own.
    /// </summary>
    public static PersistentData_bool IsNew(string code) => new(Key_IsNew + code, false);

    public static PersistentData_bool IsFlipped(string code) => new(Background.Key_Flip + code, false);

    /// <summary>How a picture is to be seen: as it is, or mirrored.</summary>
    internal static Vector3 Look(string code) => new(IsFlipped(code).Get() ? -1 : 1, 1, 1);

    public override void Display()
    {
        var all = GM.facade.RetrieveProxy<BOLCGProxy>(BOLCGProxy.NAME)!.GetAllCG(filter);
        var won = all.FindAll(static row => BOLCGProxy.IsUnlocked(row, Players.Client)).OrderBy(static row => row.Sort).ToList();
        // Rounds up: 12 pictures give 2 pages, 13 give 3, none gives 0.
        PageNum = (won.Count + CGNumPerPage - 1) / CGNumPerPage;
        // The index is kept between displays and may lie beyond the last page when the filter or
        // the rows have changed. The inner Max keeps the upper bound at 0 when there are no pages,
        // because Math.Clamp throws if it is below the lower one.
        index = Math.Clamp(index, 0, Math.Max(0, PageNum - 1));
        GainNum.Text = $"已收集：{won.Count}/{all.Count}";
        Utils.AdjItemNum(PageNum, PageIconGrid, dot);
        for (var i = 0; i < PageNum; i++)
        {
            var icon = PageIconGrid.ChildAt(i, hidden: true)!;
            icon.Active = true;
            icon.Get<Sprite>()!.EXP_SetSprite(i == index ? "翻页_圆形_黄" : "翻页_圆形_底");
        }

        PageIconGrid.Reposition();
        // On page index 2, slot 1 takes won picture 13, counted from 0. Past the end of the list
        // the code is null and the slot is emptied.
        for (var slot = 0; slot < CGS.Length; slot++) ShowSlot(slot, won.ElementAtOrDefault((index * CGNumPerPage) + slot)?.Cate_code);
        BTN_Next.Node.Active = index < PageNum - 1;
        BTN_Pre.Node.Active = index > 0;
    }

    public void NextPage() => GoTo(index + 1);

    public void PrePage() => GoTo(index - 1);

    protected override void Leave() => Turn(AlbumPages.Gallery);

    protected override void InitialAction()
    {
        base.InitialAction();
        WhenTapped(BTN_Pre, PrePage);
        WhenTapped(BTN_Next, NextPage);
        for (var i = 0; i < CGS.Length; i++)
        {
            // The handler needs its own copy: i is shared by all rounds of the loop and would
            // equal CGS.Length by the time of a tap.
            var slot = i;
            WhenTapped(CGS[slot].Node, () =>
            {
                // A tap does not display the page again, so the badge is hidden here by hand.
                NewS[slot].Node.Active = false;
                CGS[slot].Get<BOLCG>()!.OnClick();
            });
        }
    }

    protected override void EveryFrame()
    {
        // Only the front sheet may act, or a swipe over the full view would turn the page beneath
        // it.
        if (!Input.WentUp || Sheets.Front != this) return;

        // Divided by the scale, so the 60 means the same on every screen: a drag of -130 at scale
        // 2 counts as -65 and turns to the next page.
        var way = Input.TotalDrag.X / Screen.Scale;
        if (way < -SwipeLength) NextPage();
        else if (way > SwipeLength) PrePage();
    }

    private void GoTo(int page)
    {
        // Stops swipes at both ends before any sound. Without pictures PageNum is 0 and no page
        // gets through.
        if (page < 0 || page >= PageNum) return;

        GM.sound.Play("page");
        index = page;
        Display();
    }

    /// <summary>
    /// CGS, BGS and NewS run side by side: the same slot in each belongs to one place, so the other
    /// two must be at least as long as CGS.
    /// </summary>
    private void ShowSlot(int slot, string? code)
    {
        CGS[slot].Node.Active = BGS[slot].Node.Active = code is not null;
        NewS[slot].Node.Active = code is not null && IsNew(code).Get();
        if (code is null) return;

        CGS[slot].Picture = GM.asset.getTexture(code, "storymap");
        CGS[slot].Node.Scale = Look(code);
    }
}

/// <summary>A picture of the album.</summary>
public sealed class BOLCG : Script
{
    /// <summary>It has been looked at: it is new no longer.</summary>
    public void OnClick()
    {
        var picture = Get<PictureWidget>()!;
        // The texture's name serves as the picture's code, so it has to equal the code under which
        // ShowSlot asked for it.
        BOL_SecondPage.IsNew(picture.Picture!.Name).Set(false);
        CGInteractive.View(picture);
    }
}
