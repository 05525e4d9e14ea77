using Orvane.Engine;

namespace Orvane;

/// <summary>The login page: a panel over the title picture that holds the pages for the game's own accounts.</summary>
public sealed class LoginUI : BasePage
{
    private AlphaTween tween = null!;

    /// <summary>Signs on through another service; not in builds with accounts of their own.</summary>
    public Button? wxlogin { get; set; }

    // A login under way is not left: its end needs the page.
    protected override Action? BackAction => Node.Below<SimplePageManager>()?.currentPage switch
    {
        null => null,
        TavroLogin => Leave,
        _ => static () => LoginFormPage.Go(0),
    };
    public void Return()
    {
        Node.Active = true;
        tween.onFinished.Clear();
        tween.PlayReverse();
        interactive_self = true;
    }

    // The title takes the next tap, which brings this page back.
    private void Leave()
    {
        interactive_self = false;
        // Invisible it would still take the title's tap.
        tween.onFinished.Set(() => Node.Active = false);
        tween.PlayForward();
        if (Scene.Find<LoginEnterTip>() is not { } tip) return;

        tip.androidBackLoginUI = this;
        tip.interactive = true;
        tip.FadeIn();
    }

    protected override void InitialAction()
    {
        tween = Get<AlphaTween>()!;
        interactive_self = true;
        if (!PlatformName.isAppLoginUI) Node.Active = false;
        else if (wxlogin is not null) wxlogin.Node.Active = false;
    }
}

/// <summary>Makes the login page.</summary>
public sealed class CreateLoginCommand() : BaseCreateCommand<LoginUI, LoginMediator>("login", "LoginPage");

/// <summary>Switches between the pages of the login screen.</summary>
public sealed class SimplePageManager : Script
{
    private BasePage[] pages = [];
    private LoginGotoVO? lastVO;

    public LoginPageBG background { get; set; } = null!;

    public LoginWaiting? waiting { get; set; }

    public BasePage? currentPage { get; private set; }

    public void GoTo(LoginGotoVO request)
    {
        if (request.Index == (lastVO?.Index ?? -1))
        {
            Log.Info("samePage");
            return;
        }

        lastVO = request;
        currentPage = pages.ElementAtOrDefault(request.Index);
        foreach (var page in pages)
        {
            if (page == currentPage) page.Open();
            else page.Close();
        }

        if (currentPage is null) background.Hide();
        else background.Show();
        background.ChangeHeightTo(request.Y, request.ChangeImmediately);
    }

    protected override void Started()
    {
        MvcExpand.EXP_RegisterObserver(Notices.LoginGoTo, GoTo, this);
        MvcExpand.EXP_RegisterObserver(Notices.LoginWaiting, Waiting, this);
        pages = [.. Node.AllBelow<BasePage>(hidden: true)];
        GoTo(new LoginGotoVO(0, Config.Readonly.loginPagesY[0], ChangeImmediately: true));
    }

    private void Waiting(Config.Notification.StateType state)
    {
        if (waiting is not null) waiting.Node.Active = state == Config.Notification.StateType.Start;
    }
}

/// <summary>The panel behind the login pages. What lies on it grows and shrinks with it.</summary>
public sealed class LoginPageBG : Script
{
    private const int BaseHeight = 520;

    private Widget[] Childs = [];
    private int[] childsDefaultY = [];

    public HeightTween sizeTween { get; set; } = null!;

    public AlphaTween fadeTween { get; set; } = null!;

    public void ChangeHeightTo(int y, bool immediately)
    {
        if (y < 0) return;

        var panel = Get<Widget>()!;
        if (immediately)
        {
            sizeTween.On = false;
            panel.Height = y;
            return;
        }

        (sizeTween.from, sizeTween.to) = (panel.Height, y);
        sizeTween.ResetToOrigin();
        sizeTween.PlayForward();
    }

    public void Show() => fadeTween.PlayForward();

    public void Hide() => fadeTween.PlayReverse();

    protected override void Created()
    {
        Childs = [.. Node.AllBelow<Widget>(hidden: true)];
        childsDefaultY = [.. Childs.Select(widget => widget.Height)];
    }

    protected override void EveryFrame()
    {
        for (var i = 1; i < Childs.Length; i++) Childs[i].Height = childsDefaultY[i] + Childs[0].Height - BaseHeight;
    }
}

/// <summary>Dots that run while the login is on its way.</summary>
public sealed class LoginWaiting : Script
{
    private const float Gap = 0.5f;

    protected override void Enabled()
    {
        if (Node.Below<Label>(hidden: true) is { } label) StartRoutine(RunningDots.Run(label, Gap, withNone: false));
    }
}

/// <summary>A page of the login screen. Its fields take letters once it has faded in.</summary>
public abstract class LoginFormPage : BasePage
{
    public AlphaTween tween { get; set; } = null!;

    /// <summary>Fields that rest while the page comes and goes.</summary>
    protected abstract IEnumerable<TextInput> Inputs { get; }

    /// <summary>What Enter taps once the form is filled in.</summary>
    protected abstract Button Confirm { get; }

    public override void Open()
    {
        base.Open();
        Node.Active = true;
        tween.onFinished.Set(() => EnableInput(true));
        tween.PlayForward();
    }

    public override void Close()
    {
        base.Close();
        EnableInput(false);
        tween.onFinished.Set(() => Node.Active = false);
        tween.PlayReverse();
    }

    public void EnableInput(bool enable)
    {
        foreach (var input in Inputs) input.IsEnabled = enable;
    }

    public abstract void CheckValidation();

    protected override void InitialAction()
    {
        EnableInput(false);
        foreach (var input in Node.AllBelow<TextInput>(hidden: true))
        {
            input.onChange.Add(_ => CheckValidation());
            input.onSubmit.Add(_ => Submit());
        }

        CheckValidation();
    }

    /// <summary>Does something at a tap while the page takes touches.</summary>
    protected void Bind(Button button, Action action) => button.onClick.Set(() =>
    {
        if (interactive_self) action();
    });

    /// <summary>Shows no page while the server is asked.</summary>
    protected static void Wait()
    {
        GM.facade.Send(Notices.LoginGoTo, LoginGotoVO.Nowhere);
        GM.facade.Send(Notices.LoginWaiting, Config.Notification.StateType.Start);
    }

    /// <summary>Shows the page again, as the player has left it.</summary>
    protected static void ComeBack(int index)
    {
        GM.facade.Send(Notices.LoginGoTo, new LoginGotoVO(index, Config.Readonly.loginPagesY[index], ChangeImmediately: true));
        GM.facade.Send(Notices.LoginWaiting, Config.Notification.StateType.End);
    }

    private void Submit()
    {
        if (Confirm.IsEnabled) Confirm.Click();
        else Node.AllBelow<TextInput>().Find(static input => input.Value.Length == 0)?.Select();
    }

    protected internal static void Go(int index) => GM.facade.Send(Notices.LoginGoTo, new LoginGotoVO(index, Config.Readonly.loginPagesY[index], ChangeImmediately: false));
}
