/*
 * Turns a tap on the title into a sign-on. Tap fades the prompt, sets up the platform bridge and
 * takes one of three ways: a page hidden by the back key returns, a new login page is made, or
 * LoginMediator is registered and, with the app's own login, the remembered account signs on. The
 * interactive flag locks out further taps; LoginMediator.GiveBack or the login page sets it again,
 * together with FadeIn.
 */
using Orvane.Engine;

namespace Orvane;

/// <summary>"Tap to enter": the tap signs on with the last account, or opens the login page.</summary>
public sealed class LoginEnterTip : Script, ISheet
{
    private AlphaTween tween = null!;

    public Widget interactiveArea { get; set; } = null!;

    public Button switchBtn { get; set; } = null!;

    public Label playerName { get; set; } = null!;

    public Node switchPart { get; set; } = null!;

    /// <summary>The login page that the back key has hidden.</summary>
    public LoginUI? androidBackLoginUI { get; set; }

    [NotCopied]
    public bool interactive { get; set; } = true;

    bool ISheet.IsOpen => interactive && !PlatformName.UseSDKExit;

    private static bool HasNotice => Scene.Find<ASPNoticePop>() is { Node.ActiveInTree: true };

    public static void CreateLoginPage()
    {
        MvcExpand.EXP_RegisterCommand(GM.facade, Notices.CreateLogin.Name, static () => new CreateLoginCommand());
        GM.facade.Send(Notices.CreateLogin);
        if (!PlatformName.isAppLoginUI) GM.facade.Send(Notices.LoginGoTo, LoginGotoVO.Nowhere);
    }

    public static void createSDKlogin()
    {
        var bridge = new Node(nameof(PlatformSDK));
        bridge.KeepAcrossScenes();
        bridge.Add<PlatformSDK>();
        PlatformSDK.Init();
    }

    /// <summary>Blinks and waits for a tap.</summary>
    public void FadeIn()
    {
        (tween.from, tween.to, tween.duration, tween.style) = (0, 1, 1, TweenStyle.PingPong);
        tween.ResetToOrigin();
        tween.PlayForward();
    }

    public void FadeOut()
    {
        // Fading starts from the present alpha, so a blink cut short doesn't jump. The time
        // shrinks with it: at alpha 0.4 and a duration of 1 it takes 0.4. FadeIn sets the duration
        // back to 1.
        var alpha = Get<Widget>()?.Alpha ?? 1;
        (tween.from, tween.to, tween.duration, tween.style) = (alpha, 0, alpha * tween.duration, TweenStyle.Once);
        tween.ResetToOrigin();
        tween.PlayForward();
    }

    protected override void Created()
    {
        tween = Get<AlphaTween>()!;
        // A player of another world is no stranger's business.
        switchPart.Active = !GameManager.IsLogout && PlatformName.isAppLoginUI && KnownAccounts.Names.Count > 0;
        if (Config.PersistentData_playerName.Get() is { Length: > 0 } name) playerName.Text = name;
        ViewUtil.AddClickListener(interactiveArea.Node, _ => Tap());
        switchBtn.onClick.Add(() =>
        {
            // Must be set before Tap, which reads it and then asks for a login even if the account
            // is known.
            GameManager.IsLogout = true;
            Tap();
            switchPart.Active = false;
        });
    }

    void ISheet.Back() => Questions.AskExit();

    private void Tap()
    {
        if (!interactive || HasNotice) return;

        interactive = false;
        FadeOut();
        createSDKlogin();
        if (androidBackLoginUI is { } page)
        {
            page.Return();
            return;
        }

        var (name, password) = (ViewUtil.getLoginCacheByStr(Config.ReadOnly_userNameCache), ViewUtil.getLoginCacheByStr(Config.ReadOnly_passwordCache));
        // An account without a password still counts as known if KnownAccounts holds a token for
        // it; LoginMediator.Login sends that token when the password is empty.
        var isKnown = Config.PersistentData_platformName.Get() == LoginMediator.DefalutplatformName && name.Length > 0 && (password.Length > 0 || KnownAccounts.TokenOf(name).Length > 0);
        if (GameManager.IsLogout || (PlatformName.isAppLoginUI && !isKnown))
        {
            CreateLoginPage();
            return;
        }

        // The mediator must be registered before the sign-on starts, since it handles the login
        // notices.
        if (!GM.facade.HasMediator(LoginMediator.NAME)) MvcExpand.EXP_RegisterMediator(GM.facade, new LoginMediator());
        if (PlatformName.isAppLoginUI) TavroLogin.TavroLoginMethod(name, password, LoginMediator.DefalutplatformName);
        switchPart.Active = false;
    }
}
