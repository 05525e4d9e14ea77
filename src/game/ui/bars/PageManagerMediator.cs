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
            if (names.Count > 0 && (names[0] == Notices.UpdateUI.Name || names.Contains(NAME))) Manager.Display();
        });
        On("S_PageManager_Open", _ => Manager.Open());
        On("S_PageManager_Close", _ => Manager.Close());
        On(MVCConst.OPEN_MODULE, PageManager.OPEN_MODULE);
        On("S_PageManager_GoTo", GoTo);
        On("S_PageManager_Tip", notification => Manager.Tip((PageManagerTipVO)notification.Body!));
    }

    private PageManager Manager => (PageManager)ViewComponent!;

    private void GoTo(Notification notification)
    {
        var target = (string?)notification.Body;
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
