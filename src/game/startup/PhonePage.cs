using System.Collections;
using System.Text.RegularExpressions;
using Orvane.Engine;

namespace Orvane;

/// <summary>A form that a code sent to the player's phone opens.</summary>
public abstract partial class PhonePage : LoginFormPage
{
    public const string DefaultGainVertificationCodeTip = "获取验证码";

    private const int CountDown = 60;
    private const int DigestLength = 32;
    private const string PhoneTaken = "-1";
    private const string WrongPhone = "不是一个有效的手机号";

    public TextInput Input_PhoneNumber { get; set; } = null!;

    public TextInput Input_Password { get; set; } = null!;

    public TextInput Input_VertificationCode { get; set; } = null!;

    public Button BTN_Register { get; set; } = null!;

    public Button BTN_BackMain { get; set; } = null!;

    public Button BTN_GainVertificationCode { get; set; } = null!;

    public Label Lable_GainVertificationCode { get; set; } = null!;

    public string PhoneNumber => Input_PhoneNumber.Value;

    public string VertificationCode => Input_VertificationCode.Value;

    public string Password => Input_Password.Value;

    public bool isValidPhone => PhoneForm().IsMatch(PhoneNumber);

    /// <summary>The code that was asked for last, as the server told it; none while there is none.</summary>
    public string? md5 { get; private set; }

    /// <summary>A code can be asked for: none is on its way, and the last one is a minute old.</summary>
    public bool canGainVertificationCode { get; private set; }

    protected override IEnumerable<TextInput> Inputs => [Input_PhoneNumber, Input_Password, Input_VertificationCode];

    protected override Button Confirm => BTN_Register;

    /// <summary>The page's number among the login pages.</summary>
    protected abstract int Page { get; }

    /// <summary>The code is to open an account that is there already.</summary>
    protected abstract bool IsForKnown { get; }

    public override void Open()
    {
        base.Open();
        Reset();
    }

    /// <summary>Ends the countdown.</summary>
    public void Reset()
    {
        StopRoutines();
        Lable_GainVertificationCode.Text = DefaultGainVertificationCodeTip;
        canGainVertificationCode = true;
        CheckValidation();
    }

    public override void CheckValidation()
    {
        BTN_Register.IsEnabled = VertificationCode.Length > 0 && PhoneNumber.Length > 0 && Password.Length > 0;
        BTN_GainVertificationCode.IsEnabled = canGainVertificationCode && PhoneNumber.Length > 0;
    }

    protected override void InitialAction()
    {
        Bind(BTN_Register, Register);
        Bind(BTN_GainVertificationCode, AskCode);
        Bind(BTN_BackMain, static () => Go(0));
        base.InitialAction();
    }

    /// <returns>What is wrong between password and code; none when all is well.</returns>
    protected virtual string? FaultInMore() => null;

    /// <summary>Brings the form to the server, once all of it is right.</summary>
    protected abstract void Send(Action<string> answered, Action failed);

    /// <returns>What the player is told of an answer.</returns>
    protected abstract string Message(TavroRegister.ResultType result);

    [GeneratedRegex(@"^(13|14|15|17|18)[0-9]{9}\z")]
    private static partial Regex PhoneForm();

    private static void Tell(string text) => GM.facade.Send(Notices.ShowBubble, text);

    private void AskCode()
    {
        if (!canGainVertificationCode) return;

        if (!isValidPhone)
        {
            Tell(WrongPhone);
            return;
        }

        md5 = null;
        StartRoutine(Count());
        UUPack.DoSmsCode(PhoneNumber, TakeCode, IsForKnown, () => TakeCode(""));
    }

    private IEnumerator Count()
    {
        canGainVertificationCode = false;
        CheckValidation();
        for (var left = CountDown; left > 0; left--)
        {
            Lable_GainVertificationCode.Text = $"{left}s";
            yield return Yielders.GetWaitForSeconds(1);
        }

        Reset();
    }

    private void TakeCode(string reply)
    {
        if (!this.Alive()) return;

        if (reply.Length == DigestLength)
        {
            md5 = reply.ToUpperInvariant();
            Tell("验证码已发送");
            return;
        }

        // Nothing is on its way, so she need not wait for it.
        if (interactive_self) Reset();
        if (reply == PhoneTaken && !IsForKnown) TavroRegister.Settle(PhoneNumber, Password, TavroRegister.ResultType.AccountAlreadyExist, MeetOwner);
        else Tell("验证码没有发出，请重试");
    }

    private void MeetOwner(TavroRegister.ResultType result)
    {
        if (!this.Alive()) return;

        if (result != TavroRegister.ResultType.Succeed)
        {
            Tell("该手机号已被注册");
            return;
        }

        Wait();
        Finish(result);
    }

    private void Register()
    {
        if ((isValidPhone ? TavroRegister.FaultIn(Password) ?? FaultInMore() : WrongPhone) is { } fault)
        {
            Tell(fault);
            return;
        }

        if (VertificationCode.Length <= 5)
        {
            Tell("验证码错误");
            return;
        }

        Wait();
        if (WWWNet.MD5(VertificationCode + ServerSettings.Keys.AccountSalt) != md5)
        {
            Finish(TavroRegister.ResultType.VertificationCodeWrong);
            return;
        }

        Send(reply => End(reply switch
        {
            "1" => TavroRegister.ResultType.Succeed,
            "0" => TavroRegister.ResultType.Fail,
            "-1" when !IsForKnown => TavroRegister.ResultType.AccountAlreadyExist,
            _ => TavroRegister.ResultType.Unknow,
        }), () => End(null));

        void End(TavroRegister.ResultType? result) => TavroRegister.Settle(PhoneNumber, Password, result, Finish);
    }

    private void Finish(TavroRegister.ResultType result)
    {
        if (!this.Alive()) return;

        Tell(Message(result));
        if (result == TavroRegister.ResultType.Succeed) TavroLogin.TavroLoginMethod(PhoneNumber, Password, null);
        else ComeBack(Page);
    }
}
