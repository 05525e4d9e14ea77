/*
 * Builds the main scene in steps and then shows one page at a time between two sliding bars.
 * CreateGamePage makes the manager and the book, then either finishes through CreateDone or starts
 * the opening story. GoTo only sends a notice; ShowCurrentPage does the switching, with PageOf
 * making missing pages on demand and pageMap remembering them. Open and Close slide the bars and
 * share interactive_self with the button handlers, so taps count only once the bars are in place.
 */
using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>
/// The frame of the main scene: it builds the scene, switches the pages, and carries the bars above and below them.
/// Pages are known by the names of their mediators.
/// </summary>
public sealed partial class PageManager : BasePage
{
    private const string Own = "PageManager(Clone)";
    private const string Book = "BookOfLight(Clone)";
    private const string CreatePage = "CreatePlayerPage(Clone)";

    private static readonly Only<PageManager> only = new();

    /// <summary>
    /// Holds the pages that PageOf has handed out, by mediator name. A page made at the start but
    /// not yet visited is missing here, so ShowCurrentPage doesn't close it.
    /// </summary>
    private readonly Dictionary<string, IPage> pageMap = [];
    private string? currentPageName;
    private Node? effectGO;

    public static PageManager? Instance => only.Now;

    public Button GoToMain { get; set; } = null!;

    public Button GoToDate { get; set; } = null!;

    public Button GoToKnight { get; set; } = null!;

    public Button GoToGoddess { get; set; } = null!;

    public Button GoToGate { get; set; } = null!;

    public Button GoToShop { get; set; } = null!;

    public Button BookOfLight { get; set; } = null!;

    public Button AddMoney { get; set; } = null!;

    public Button AddEnergy { get; set; } = null!;

    public Button BTN_Search { get; set; } = null!;

    public PositionTween TopPartTween { get; set; } = null!;

    public PositionTween BottomPartTween { get; set; } = null!;

    /// <summary>The album book is open.</summary>
    public bool reading { get; private set; }

    public string? lastPageName { get; private set; }

    public IPage? currentPage { get; private set; }

    /// <summary>The album's root page, beside the page manager.</summary>
    public BOLPage? BOL => Node.Parent?.Child<BOLPage>(Book);

    // ---- building the main scene

    public static void CreateGamePage()
    {
        // The manager and the book are needed on both paths, so they come before the choice
        // between them.
        CreatePageManager();
        CreateBOL();
        if (GameManager.HasCharacter && !myspace.StoryView.HasOpeningToEnd)
        {
            CreateDone();
            return;
        }

        // The opening story comes first; it asks for the player's name. Who left behind that hears the rest.
        GM.facade.Send(Notices.OpenModule, MVCConst.STORY);
        GM.facade.Send(Notices.CheckStory, "1");
    }

    public static void CreatePageManager()
    {
        // A manager already in the scene makes this call do nothing. Otherwise the command has to
        // register the mediator while the notice is being sent, because the next statement fetches
        // it and calls Initial.
        if (Scene.Find(Own) is not null) return;

        Create(Notices.CreatePageManager, static () => new CreatePageManagerCommand());
        ((PageManager)GM.facade.RetrieveMediator(PageManagerMediator.NAME)!.ViewComponent!).Initial();
    }

    public static void CreateBOL() => AddToUI(GM.asset.loadModuleComPrefab("main", "BookOfLight"));

    public static void CreateBackground() => Create(Notices.CreateBackground, static () => new CreateBackgroundCommand());

    /// <summary>The player has a character: the rest of the scene is built and the main page shown.</summary>
    public static void CreateDone()
    {
        CloseCreate();
        if (AddToUI(GM.asset.loadModuleComPrefab("main", "TutorManager"))?.Get<TutorManager>() is { } tutor)
        {
            tutor.Initial();
            tutor.StartTutorMode();
        }

        // Without a character only the tutorial is set up; background, adventure module and main
        // page wait for a later call.
        if (!GameManager.HasCharacter) return;

        // Cleared so that the next CreateGamePage comes straight here instead of starting the
        // story again.
        myspace.StoryView.HasOpeningToEnd = false;
        CreateBackground();
        GM.facade.Send(Notices.OpenModule, MVCConst.ADVENTURE, MVCConst.ADVENTURE);
        GM.facade.Send(Notices.UpdateAdventure);
        GoTo(Pages.Main);
        (GM.facade.RetrieveMediator(Pages.Gate)?.ViewComponent as WarpGateUI)?.Initial();
        DotNotificationManager.Instance?.ActionQueueDequeue();
    }

    public static void StartCreate() => GoTo(Pages.CreatePlayer);

    public static void CloseCreate() => Scene.Find(CreatePage)?.Get<BasePage>()?.Close();

    // ---- switching

    public void ShowCurrentPage(string? target)
    {
        if (reading) CloseBOL();
        // Moved on before the new name is stored, which makes ShowLastPage swap two pages: from
        // Main to Shop and back leaves Shop as the last page. Showing the same page twice makes
        // both names equal.
        lastPageName = currentPageName;
        currentPageName = target;
        currentPage = null;
        // A null target closes the known pages and leaves the button titles as they are.
        if (target is not null)
        {
            var page = Pages.Find(target);
            SetGoToGreen(page?.Button);
            if (page is { HasBars: false }) GM.facade.Send(Notices.CloseBars);
            // Looked up before the loop, so a page made just now is already in pageMap and gets
            // opened. If none is found, currentPage stays null and the loop closes them all.
            currentPage = PageOf(target);
        }

        // Loops over a copy, because a page that opens or closes may cause another switch that
        // adds to pageMap.
        foreach (var page in pageMap.Values.ToArray())
        {
            if (page == currentPage) page.Open();
            else page.Close();
        }
    }

    public void ShowLastPage()
    {
        Log.Info("ShowLastPage" + lastPageName);
        GoTo(lastPageName);
    }

    // ---- the album book

    public void OpenBOL()
    {
        reading = true;
        BOL?.Open();
    }

    public void CloseBOL()
    {
        reading = false;
        BOL?.Close();
    }

    public void TryCloseBook()
    {
        if (reading) CloseBOL();
    }

    // ---- the effect behind the main page

    public void CreateEffect(string? effectName)
    {
        // The old effect goes first, even if no new one can be loaded; an empty name therefore
        // just removes it.
        effectGO?.Destroy();
        effectGO = null;
        if (string.IsNullOrEmpty(effectName) || GM.asset.loadCommPrefab(effectName) is not { } template) return;

        effectGO = template.Copy();
        effectGO.SetParent(Node, keepWorld: false);
    }

    public void OpenEffect()
    {
        if (effectGO is not null) effectGO.Active = true;
    }

    public void CloseEffect()
    {
        if (effectGO is not null) effectGO.Active = false;
    }

    // ---- the bars come and go

    public override void Open()
    {
        Initial();
        Display();
        TopPartTween.onFinished.Clear();
        // Buttons answer only when the lower bar has arrived. Set replaces the handler of an
        // earlier Open.
        BottomPartTween.onFinished.Set(() => interactive_self = true);
        TopPartTween.PlayForward();
        BottomPartTween.PlayForward();
    }

    public override void Close()
    {
        Initial();
        interactive_self = false;
        TopPartTween.onFinished.Clear();
        // Without this, the handler left by Open would switch the buttons on again when the bar
        // has slid out.
        BottomPartTween.onFinished.Clear();
        TopPartTween.PlayReverse();
        BottomPartTween.PlayReverse();
    }

    public void Open(Notification notification)
    {
        // The tutorial hears of the opening before the bars move, whichever way they open.
        TutorManager.SendNotification_TutorGo(Own + Config.TutorExtraMsg.Open);
        if (notification.Body is true) OpenImmediately();
        else Open();
    }

    public void Close(Notification notification)
    {
        if (notification.Body is true) CloseImmediately();
        else Close();
    }

    public void OpenImmediately()
    {
        base.Open();
        Display();
        Node.Active = true;
    }

    public void CloseImmediately() => base.Close();

    /// <summary>The two round buttons above the lower bar. Where they would lie over something, they wait.</summary>
    public void ShowCorners(bool show) => BTN_Search.Node.Active = BookOfLight.Node.Active = show;

    /// <summary>Opens a module beside the main page; one that is there already plays its way in again.</summary>
    public static void OPEN_MODULE(string name)
    {
        if ((GM.facade.RetrieveMediator(Pages.Main)?.ViewComponent as Script)?.Node.Parent is not { } parent) return;

        // The module is searched by the name given to it below, so a second call finds the first
        // one instead of loading another.
        var module = parent.Child(name);
        if (module is not null) module.Get<myspace.BaseView>()?.Open();
        else if (AssetManager.HasModule(name)) module = GM.asset.loadModulePrefab(name);
        else
        {
            Log.Error($"There is no module {name}.");
            return;
        }

        module.Active = true;
        module.Name = name;
        // Keep leaves x and y as they are; only the parent changes and the scale becomes one.
        ViewUtil.AddChild(parent, module, ViewUtil.Keep, ViewUtil.Keep);
    }

    protected override void InitialAction()
    {
        if (GM.asset.loadEffPrefab("effect/prefab/adventure/tansuo") is { } glitter) ViewUtil.AddChild(BTN_Search.Node, glitter.Copy(), 0, 0);
        BindButtons();
        // Set before the start pages are made, so that code run by their commands can find
        // Instance.
        only.Now = this;
        // Multiplies the present position, so it must run once: with a factor of 1.2, 100 becomes
        // 120, and a second run would give 144.
        widge_data.Node.X *= Config.Self_Daption_Factor;
        widge_energy.Node.X *= Config.Self_Daption_Factor;

        foreach (var page in Pages.AtStart) Make(page);

        var dots = new Node(nameof(DotNotificationManager)).Add<DotNotificationManager>();
        dots.Initial();
        if (GoToDate.Node.Below<DotNotificationer>(hidden: true) is { } dot) dots.InitialIDotNotification(dot, [DotNotificationManager.Date]);
    }

    internal static void GoTo(string? page) => GM.facade.Send(Notices.GoTo, page);

    private static void Create(Notice notice, Func<Command> make)
    {
        // Registered before the notice is sent, since the command is what answers it.
        MvcExpand.EXP_RegisterCommand(GM.facade, notice.Name, make);
        GM.facade.Send(notice);
    }

    private static Node? AddToUI(Node? template)
    {
        // Returns null when the template or the UI node is missing.
        if (template is null || Scene.Find("UI") is not { } parent) return null;

        var copy = template.Copy();
        copy.SetParent(parent, keepWorld: true);
        copy.Scale = Vector3.One;
        copy.WorldPosition = Vector3.Zero;
        return copy;
    }

    private static void Make(Pages.Page page)
    {
        foreach (var (notice, make) in page.Steps) Create(notice, make);
    }

    private IPage? PageOf(string target)
    {
        if (pageMap.TryGetValue(target, out var known)) return known;

        // Made only if no mediator has the name yet. The view is switched on even when it turns
        // out not to be an IPage; then null is returned and nothing is remembered.
        if (!GM.facade.HasMediator(target) && Pages.Find(target) is { } page) Make(page);
        if (GM.facade.RetrieveMediator(target)?.ViewComponent is not Script view) return null;

        view.Node.Active = true;
        return view is IPage made ? pageMap[target] = made : null;
    }
}
