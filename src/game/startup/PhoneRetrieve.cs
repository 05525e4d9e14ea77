using Orvane.Engine;

namespace Orvane;

/// <summary>Gives a new password to an account that goes by a phone's number.</summary>
public sealed class PhoneRetrieve : PhonePage
{
    public TextInput Input_Password_Confirm { get; set; } = null!;

    /// <summary>Leads to what can be done without a phone.</summary>
    public Button BTN_MailRetrive { get; set; } = null!;

    public string Password_Confirm => Input_Password_Confirm.Value;

    protected override int Page => 4;

    protected override bool IsForKnown => true;

    protected override void InitialAction()
    {
        Bind(BTN_MailRetrive, static () => Web.Open(ServerSettings.Current.Account + "/forget"));
        base.InitialAction();
    }

    protected override string? FaultInMore() => Password_Confirm == Password ? null : "前后密码不一致";

    protected override void Send(Action<string> answered, Action failed) => UUPack.DoChangePwd(PhoneNumber, Password, VertificationCode, answered, failed);

    protected override string Message(TavroRegister.ResultType result) => result switch
    {
        TavroRegister.ResultType.Fail => "修改密码失败",
        TavroRegister.ResultType.VertificationCodeWrong => "验证码错误",
        TavroRegister.ResultType.Succeed => "修改密码成功",
        _ => "未知错误",
    };
}

/// <summary>Holds the place of a login page that this build does without: the pages go by their number.</summary>
public sealed class NoLoginPage : BasePage
{
    protected override void InitialAction() { }
}
