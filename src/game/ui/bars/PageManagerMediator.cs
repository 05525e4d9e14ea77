/*
 * Passes scene notices on to the PageManager held as ViewComponent. Only GoTo keeps state, the
 * last target, and so tells a new page from a repeated one.
 */
using Orvane.Engine;

namespace Orvane;

/// <summary>Binds the frame of the main scene to its notifications.</summary>
public sealed class PageManagerMediator : Mediator
{
    public const string NAME = "PageManagerMediator_Orvane";

    private string? lastPage;

    public PageManagerMediator() : base(NAME)
    {
        On(Notices.UpdateUI, names =>
        {
            // An empty list does nothing; otherwise the notice's own name counts only in first
            // place, this mediator's NAME anywhere.
            if (names.Count > 0 && (names[0] == Notices.UpdateUI.Name || names.Contains(NAME))) Manager.Display();
        });
        On(Notices.OpenBars, () => Manager.Open());
        On(Notices.CloseBars, () => Manager.Close());
        On(Notices.OpenModule, PageManager.OPEN_MODULE);
        On(Notices.GoTo, GoTo);
        On(Notices.PageTip, body => Manager.Tip(body));
    }

    private PageManager Manager => (PageManager)ViewComponent!;

    private void GoTo(string? target)
    {
        // lastPage starts as null, so a first target of null already counts as the same.
        var isSame = target == lastPage;
        lastPage = target;
        if (!isSame)
        {
            Manager.ShowCurrentPage(target);
            return;
        }

        Log.Info("samePage");
        Manager.TryCloseBook();
    }
}
