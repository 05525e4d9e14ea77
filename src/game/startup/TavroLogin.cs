/*
 * Sends the login notice from either of two sources: the typed account and password, or what
 * another service hands back through ThirdPlatformManager. InitialAction first fills the page from
 * KnownAccounts, then binds the buttons; CheckValidation decides whether the login button can be
 * pressed. Both sources meet in SignOn, which ends in the static TavroLoginMethod, the call that
 * TavroRegister also makes once an account is there. ExtraInput stands apart and switches a text
 * field between hidden and readable.
 */
using Orvane.Engine;

namespace Orvane;

/// <summary>Signs on with an account of the game's own.</summary>
public sealed class TavroLogin : LoginFormPage
{
    private const int MostShown = 5;
    private const string AsksPassword = "密码";
    private const string NeedsNoPassword = "这台设备不用密码";

    public TextInput Input_Account { get; set; } = null!;

    public TextInput Input_Password { get; set; } = null!;

    public Button BTN_Login { get; set; } = null!;

    public Button? BTN_WXLogin { get; set; }

    public Button? BTN_WBLogin { get; set; }

    public Button? BTN_Register { get; set; }

    public Button BTN_OtherWayToLogin { get; set; } = null!;

    public Button? BTN_RetrievePassword { get; set; }

    /// <summary>The accounts that have been used here.</summary>
    public DropDown? Others { get; set; }

    public string Account => Input_Account.Value.Replace(" ", "", StringComparison.Ordinal);

    public string Password => Input_Password.Value;

    protected override IEnumerable<TextInput> Inputs => [Input_Account, Input_Password];

    protected override Button Confirm => BTN_Login;

    public static void TavroLoginMethod(string account, string password, string? openDev) => GM.facade.Send(Notices.Login, new LoginVO(account, password, openDev));

    public override void CheckValidation()
    {
        // An account with a stored token needs no password: with the password field empty, the
        // button is enabled only if TokenOf gives a text that is not empty.
        var isOpen = KnownAccounts.TokenOf(Account).Length > 0;
        Input_Password.Placeholder = isOpen ? NeedsNoPassword : AsksPassword;
        BTN_Login.IsEnabled = Account.Length > 0 && (Password.Length > 0 || isOpen);
    }

    protected override void InitialAction()
    {
        OfferKnown();
        if (!ServerSettings.Current.AreHere) HidePhone();
        Bind(BTN_Login, () => SignOn(Account, Password, null));
        Bind(BTN_OtherWayToLogin, static () => Go(1));
        if (BTN_Register is not null) Bind(BTN_Register, static () => Go(2));
        if (BTN_RetrievePassword is not null) Bind(BTN_RetrievePassword, static () => Go(4));
        foreach (var button in new[] { BTN_WXLogin, BTN_WBLogin }.OfType<Button>())
        {
            Bind(button, () =>
            {
                // Set before Login, since ThirdPlatformManager.LoginCallBack hands the user's id,
                // token and channel to whatever stands here; in SignOn they take the places of
                // account, password and openDev.
                ThirdPlatformManager.ThirdPlatformDoneLoginCallBack = SignOn;
                ThirdPlatformManager.Login();
            });
        }

        base.InitialAction();
    }

    private void SignOn(string account, string password, string? openDev)
    {
        if (!interactive_self) return;

        Wait();
        TavroLoginMethod(account, password, openDev);
    }

    private void OfferKnown()
    {
        var known = KnownAccounts.Names;
        if (known.Count > 0) Fill(known[0]);
        if (Others is null) return;

        // No name and no password that she could type lead to the account that the game has made for her.
        var shown = known.OrderByDescending(static name => KnownAccounts.TokenOf(name).Length > 0).Take(MostShown).ToHashSet();
        // The sort only picks who is shown, token holders first; filtering the known names again
        // keeps their own order. With A to G known and a token for G alone, G, A, B, C and D are
        // picked, and listed as A, B, C, D, G.
        Others.Options = [.. known.Where(shown.Contains)];
        Others.Index = -1;
        Others.Node.Active = known.Count > 1;
        Others.onChange.Add(chosen =>
        {
            // A negative index means that nothing is chosen, so the reset below cannot fill the
            // fields again.
            if (chosen < 0) return;

            Fill(Others.Chosen);
            // The same one can be chosen again.
            Others.Index = -1;
        });
    }

    private void Fill(string account)
    {
        Input_Account.Value = account;
        Input_Password.Value = KnownAccounts.PasswordOf(account);
    }

    // The codes of a world elsewhere would be shown there.
    private void HidePhone()
    {
        foreach (var button in new[] { BTN_Register, BTN_RetrievePassword }.OfType<Button>()) button.Node.Active = false;
        BTN_OtherWayToLogin.Node.X = 0;
    }
}

/// <summary>Lets a password be read.</summary>
public sealed class ExtraInput : Script
{
    private bool showPassword;

    /// <summary>The toggle: an eye, open while the password can be read.</summary>
    public Sprite? Eye { get; set; }

    public void ShowPasswordOnToggle()
    {
        showPassword = !showPassword;
        if (Eye is not null) Eye.sprite = showPassword ? "icon-eye" : "icon-eye-shut";
        if (Get<TextInput>() is { } input) input.IsPassword = !showPassword;
    }
}
