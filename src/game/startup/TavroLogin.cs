using Orvane.Engine;

namespace Orvane;

/// <summary>Signs on with an account of the game's own.</summary>
public sealed class TavroLogin : LoginFormPage
{
    public TextInput Input_Account { get; set; } = null!;

    public TextInput Input_Password { get; set; } = null!;

    public Button BTN_Login { get; set; } = null!;

    public Button? BTN_WXLogin { get; set; }

    public Button? BTN_WBLogin { get; set; }

    public Button? BTN_Register { get; set; }

    public Button BTN_OtherWayToLogin { get; set; } = null!;

    public Button? BTN_RetrievePassword { get; set; }

    public string Account => Input_Account.Value.Replace(" ", "", StringComparison.Ordinal);

    public string Password => Input_Password.Value;

    protected override IEnumerable<TextInput> Inputs => [Input_Account, Input_Password];

    public static void TavroLoginMethod(string account, string password, string? openDev) => GM.facade.Send(Notices.Login, new LoginVO(account, password, openDev));

    public override void CheckValidation() => BTN_Login.IsEnabled = Account.Length > 0 && Password.Length > 0;

    protected override void InitialAction()
    {
        Input_Account.Value = ViewUtil.getLoginCacheByStr(Config.ReadOnly_userNameCache);
        Input_Password.Value = ViewUtil.getLoginCacheByStr(Config.ReadOnly_passwordCache);
        Bind(BTN_Login, () => SignOn(Account, Password, null));
        Bind(BTN_OtherWayToLogin, static () => Go(1));
        if (BTN_Register is not null) Bind(BTN_Register, static () => Go(2));
        if (BTN_RetrievePassword is not null) Bind(BTN_RetrievePassword, static () => Go(4));
        foreach (var button in new[] { BTN_WXLogin, BTN_WBLogin }.OfType<Button>())
        {
            Bind(button, () =>
            {
                ThirdPlatformManager.ThirdPlatformDoneLoginCallBack = SignOn;
                ThirdPlatformManager.Login();
            });
        }

        base.InitialAction();
    }

    private void SignOn(string account, string password, string? openDev)
    {
        if (!interactive_self) return;

        GM.facade.Send(Notices.LoginGoTo, LoginGotoVO.Nowhere);
        GM.facade.Send(Notices.LoginWaiting, Config.Notification.StateType.Start);
        TavroLoginMethod(account, password, openDev);
    }
}

/// <summary>Lets a password be read.</summary>
public sealed class ExtraInput : Script
{
    private bool showPassword;

    public void ShowPasswordOnToggle()
    {
        showPassword = !showPassword;
        if (Get<TextInput>() is { } input) input.IsPassword = !showPassword;
    }
}
