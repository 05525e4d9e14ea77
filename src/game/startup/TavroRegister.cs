/*
 * Checks what was typed, asks the server for a new account, and goes straight on to the login when
 * that works. Register runs FaultIn first and stops at a bubble if something is wrong; otherwise
 * UUPack.DoRegister answers with a code or not at all, and both ways lead through Settle to
 * Finish. Settle may try a login before it reports, because it remembers in a shared field which
 * registration went unanswered. Finish shows the message, then signs on or makes the page usable
 * again.
 */
using System.Text.RegularExpressions;
using Orvane.Engine;

namespace Orvane;

/// <summary>Makes an account, and signs on with it.</summary>
public sealed partial class TavroRegister : LoginFormPage
{
    private const int Page = 1;
    private const string WrongLength = "密码位数应为6～15位";

    /// <summary>She has waited for the first answer already.</summary>
    private static readonly TimeSpan patience = TimeSpan.FromSeconds(5);

    /// <summary>
    /// The last account and password whose registration got no answer, or null. Settle alone writes
    /// it, and a later unanswered try replaces it.
    /// </summary>
    private static readonly PerRun<(string Account, string Password)?> unheard = new(static () => null);

    /// <summary>
    /// Nil, CannotBeAllNumber and Unknow have no wording of their own in Message; they share its
    /// last case.
    /// </summary>
    public enum ResultType { Nil, AccountAlreadyExist, Fail, Succeed, VertificationCodeWrong, CannotBeAllNumber, MailAlreadyExist, Unknow }

    public TextInput Input_Mail { get; set; } = null!;

    public TextInput Input_Account { get; set; } = null!;

    public TextInput Input_Password { get; set; } = null!;

    public TextInput Input_Password_Confirm { get; set; } = null!;

    public Button BTN_Register { get; set; } = null!;

    public Button? BTN_GoToPhoneRegister { get; set; }

    public Button BTN_BackMain { get; set; } = null!;

    public Button BTN_Agree { get; set; } = null!;

    public Button BTN_Protocol { get; set; } = null!;

    public bool agreeToRegister { get; private set; } = true;

    public string Account => Input_Account.Value.Replace(" ", "", StringComparison.Ordinal);

    public string Password => Input_Password.Value;

    public string Password_Confirm => Input_Password_Confirm.Value;

    public string Mail => Input_Mail.Value;

    protected override IEnumerable<TextInput> Inputs => [Input_Account, Input_Password, Input_Password_Confirm];

    protected override Button Confirm => BTN_Register;

    /// <summary>
    /// Asks only for the agreement and two filled fields. Lengths, characters, the repeated
    /// password and the mail are looked at by FaultIn when the button is pressed.
    /// </summary>
    public override void CheckValidation() => BTN_Register.IsEnabled = agreeToRegister && Password.Length > 0 && Account.Length > 0;

    public void AgreeOnToggle()
    {
        agreeToRegister = !agreeToRegister;
        BTN_Agree.NormalSprite = Tick(agreeToRegister);
    }

    internal static string Tick(bool isOn) => isOn ? "勾选_2" : "勾选_1";

    /// <returns>What is wrong; none when all is well.</returns>
    internal static string? FaultIn(string account, string password, string confirmed, string mail)
    {
        if (account.Length is < 6 or > 20) return "帐号位数应为6～20位";
        // Tested ahead of the account's form, so a wrong length is told first. The order of these
        // lines decides which single fault the player sees: account "1abcde" with password "abc"
        // is told of the password's length, not of the leading digit.
        if (!HasRightLength(password)) return WrongLength;
        if (!AccountForm().IsMatch(account)) return "帐号应由字母、数字、和下划线组成，且首字母为英文";
        if (FaultIn(password) is { } fault) return fault;
        if (confirmed != password) return "前后密码不一致";
        // The mail may be left empty; only a filled one has to match.
        return mail.Length > 0 && !MailForm().IsMatch(mail) ? "不是一个有效的邮箱" : null;
    }

    /// <summary>The same for a password alone.</summary>
    internal static string? FaultIn(string password) =>
        !HasRightLength(password) ? WrongLength : PasswordForm().IsMatch(password) ? null : "密码包含特殊字符";

    protected override void InitialAction()
    {
        if (BTN_GoToPhoneRegister is not null) BTN_GoToPhoneRegister.Node.Active = ServerSettings.Current.AreHere;
        Bind(BTN_Register, Register);
        Bind(BTN_Agree, () =>
        {
            AgreeOnToggle();
            CheckValidation();
        });
        Bind(BTN_BackMain, static () => Go(0));
        if (BTN_GoToPhoneRegister is not null) Bind(BTN_GoToPhoneRegister, static () => Go(2));
        Bind(BTN_Protocol, ShowProtocol);
        base.InitialAction();
    }

    /// <summary>
    /// Ends in \z because $ would also accept a line break after the last character.
    /// </summary>
    [GeneratedRegex(@"^[a-zA-Z][a-zA-Z0-9_]+\z")]
    private static partial Regex AccountForm();

    [GeneratedRegex(@"^[0-9a-zA-Z]+\z")]
    private static partial Regex PasswordForm();

    [GeneratedRegex(@"^([\w-\.]+)@((\[[0-9]{1,3}\.[0-9]{1,3}\.[0-9]{1,3}\.)|(([\w-]+\.)+))([a-zA-Z]{2,4}|[0-9]{1,3})(\]?)\z")]
    private static partial Regex MailForm();

    private static bool HasRightLength(string password) => password.Length is >= 6 and <= 15;

    internal static void ShowProtocol() => Questions.TellAtLength("注册协议", Config.ReadOnly_RegisterProtocol);

    /// <summary>An account whose answer got lost may be there all the same. Then the password opens it, whatever a second try is told.</summary>
    /// <param name="result">None: no answer has come.</param>
    internal static void Settle(string account, string password, ResultType? result, Action<ResultType> finish)
    {
        if (result is null) unheard.Value = (account, password);
        var told = result ?? ResultType.Unknow;
        // Example: a first try gets no answer, so the pair is stored and a login is tried; if that
        // fails too, Unknow is told. The player tries again and the server says that the account
        // exists. The pair is still the stored one, so the login is tried once more, and if it
        // opens, Succeed is told instead. With another password the pair differs, and the server's
        // answer is passed on as it is.
        if (told == ResultType.Succeed || unheard.Value != (account, password)) finish(told);
        else UUPack.DoLogin(account, password, LoginMediator.DefalutplatformName, (isOpen, _) => finish(isOpen ? ResultType.Succeed : told), patience: patience);
    }

    private void Register()
    {
        if (FaultIn(Account, Password, Password_Confirm, Mail) is { } fault)
        {
            GM.facade.Send(Notices.ShowBubble, fault);
            return;
        }

        Wait();
        // End and Finish read the input fields when the answer comes, not when the request goes
        // out, so their text must stay the same in between.
        UUPack.DoRegister(Account, Password, reply => End(reply switch
        {
            "1" => ResultType.Succeed,
            "0" => ResultType.Fail,
            "-1" => ResultType.AccountAlreadyExist,
            "-2" => ResultType.MailAlreadyExist,
            _ => ResultType.Unknow,
        }), isPhone: false, Mail, () => End(null));

        void End(ResultType? result) => Settle(Account, Password, result, Finish);
    }

    /// <summary>What the player is told, here and on the page for phones.</summary>
    internal static string Message(ResultType result) => result switch
    {
        ResultType.AccountAlreadyExist => "账号已存在",
        ResultType.Fail => "注册失败" + LoginMediator.OrWrongKeys,
        ResultType.MailAlreadyExist => "该邮箱已被使用",
        ResultType.VertificationCodeWrong => "验证码错误",
        ResultType.Succeed => "注册成功",
        _ => "未知错误",
    };

    private void Finish(ResultType result)
    {
        // The page may have gone with its scene.
        if (!this.Alive()) return;

        GM.facade.Send(Notices.ShowBubble, Message(result));
        if (result == ResultType.Succeed)
        {
            TavroLogin.TavroLoginMethod(Account, Password, null);
            return;
        }

        ComeBack(Page);
    }
}
