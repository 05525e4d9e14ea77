/*
 * Completes the shared phone form for making an account: it supplies the page number, the request
 * and the wording of results that the base asks for, and lets the register button work only while
 * the agreement is ticked.
 */
using Orvane.Engine;

namespace Orvane;

/// <summary>Makes an account that goes by a phone's number.</summary>
public sealed class PhoneRegister : PhonePage
{
    public Button BTN_GoToTavroRegister { get; set; } = null!;

    public Button BTN_Agree { get; set; } = null!;

    public Button BTN_Protocol { get; set; } = null!;

    public bool agreeToRegister { get; private set; } = true;

    protected override int Page => 2;

    protected override bool IsForKnown => false;

    public void AgreeOnToggle()
    {
        agreeToRegister = !agreeToRegister;
        BTN_Agree.NormalSprite = TavroRegister.Tick(agreeToRegister);
    }

    public override void CheckValidation()
    {
        base.CheckValidation();
        // The base assigns the button from the three inputs first, so this can only switch it off;
        // run earlier, it would be overwritten.
        BTN_Register.IsEnabled &= agreeToRegister;
    }

    protected override void InitialAction()
    {
        Bind(BTN_Agree, () =>
        {
            AgreeOnToggle();
            CheckValidation();
        });
        Bind(BTN_GoToTavroRegister, static () => Go(1));
        Bind(BTN_Protocol, TavroRegister.ShowProtocol);
        base.InitialAction();
    }

    protected override void Send(Action<string> answered, Action failed) => UUPack.DoRegister(PhoneNumber, Password, answered, isPhone: true, "", failed, VertificationCode);

    protected override string Message(TavroRegister.ResultType result) => TavroRegister.Message(result);
}
