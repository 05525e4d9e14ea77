/*
 * Shows one of several child pages at a time, chosen by a notice that carries an index. Started
 * registers for the notice, gathers the pages in child order and only then asks for page 0, since
 * GoTo can find nothing before that. GoTo picks the page, lets the subclass prepare it, turns the
 * leaf, closes the other pages and opens the chosen one at once or after OpenDelay. Each subclass
 * names its own notice, so the album and the knights' pages inside it switch apart from each
 * other. The leaf only plays its pictures; the page waits for OpenDelay, not for the leaf.
 */
using Orvane.Engine;

namespace Orvane;

/// <summary>Switches between the pages on its children: the old one goes at once, the new one comes when the leaf has turned.</summary>
public abstract class PageSwitcher : Script
{
    private readonly List<BasePage> pages = [];
    /// <summary>
    /// No page has this index, so the first request for a page is not taken for a repeat.
    /// </summary>
    private int lastIndex = -1;

    /// <summary>Seconds.</summary>
    public float OpenDelay { get; set; } = 1;

    public TurningLeaf? Leaf { get; set; }

    public BasePage? currentPage { get; private set; }

    protected abstract Notice<BOLGoToVO> Request { get; }

    public void GoTo(BOLGoToVO request)
    {
        if (request.Index == lastIndex) Log.Info("samePage but dont return");
        // An index beyond the children gives null. The error is logged, and ShowCurrentPage then
        // closes every page, since none of them matches.
        currentPage = pages.ElementAtOrDefault(request.Index);
        if (currentPage is null) Log.Error("currentPage error");
        else Prepare(currentPage, request.Extra);
        // From page 1 to 3 the leaf turns forward, from 3 to 1 back. This has to come before
        // lastIndex is overwritten below.
        if (!request.ShowImediately && request.Index != lastIndex) Leaf?.Turn(isBack: request.Index < lastIndex);
        ShowCurrentPage(request.ShowImediately);
        lastIndex = request.Index;
    }

    public void ShowCurrentPage(bool immediately)
    {
        foreach (var page in pages)
        {
            if (page != currentPage) page.Close();
            else if (immediately) page.Open();
            else NetManager.Instance.StartRoutine(Config.Coroutine.DelayCoroutine(() => OpenLate(page), OpenDelay));
        }
    }

    /// <summary>A page is about to be shown.</summary>
    protected virtual void Prepare(BasePage page, object? extra) { }

    protected override void Started()
    {
        MvcExpand.EXP_RegisterObserver(Request, GoTo, this);
        pages.AddRange(Node.OnChildren<BasePage>());
        GM.facade.Send(Request, new BOLGoToVO(0, ShowImediately: true));
    }

    /// <summary>
    /// The wait runs on NetManager and can outlast the page, so the page is asked whether it is
    /// still there.
    /// </summary>
    private static void OpenLate(BasePage page)
    {
        if (page.Alive()) page.Open();
    }
}

/// <summary>Switches the album's pages.</summary>
public sealed class BOL_PageManager : PageSwitcher
{
    protected override Notice<BOLGoToVO> Request => Notices.BookGoTo;
}

/// <summary>Switches between the list of knights and one knight's page.</summary>
public sealed class BOL_FirstPageManager : PageSwitcher
{
    protected override Notice<BOLGoToVO> Request => Notices.BookFirstGoTo;

    protected override void Prepare(BasePage page, object? extra)
    {
        // Runs before the page is opened, so it knows its knight by then. Anything but a string
        // arrives as null.
        if (page is BOL_FirstPart2Page detail) detail.SetCode(extra as string);
    }
}

/// <summary>A leaf that turns over the pages, in a few pictures.</summary>
public sealed class TurningLeaf : Script
{
    private const float Each = 0.07f;

    private Routine? turning;

    public Node[] Pictures { get; set; } = [];

    public void Turn(bool isBack)
    {
        GM.sound.Play("page");
        turning?.Stop();
        // A turn that was stopped midway never reaches the step that hides its picture, so all are
        // put out before the next one starts.
        foreach (var picture in Pictures) picture.Active = false;
        // Going back plays a reversed copy; Pictures itself keeps its order.
        turning = StartRoutine(Run(isBack ? [.. Pictures.Reverse()] : Pictures));
    }

    private static System.Collections.IEnumerator Run(Node[] pictures)
    {
        foreach (var picture in pictures)
        {
            picture.Active = true;
            yield return Yielders.GetWaitForSeconds(Each);

            picture.Active = false;
        }
    }
}
