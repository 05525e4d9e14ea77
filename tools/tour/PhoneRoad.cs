/*
 * Registers an account by phone, restarts, and gets back into it with a new password. On the way
 * it gives a wrong code and one that has grown too old, and expects the form back both times. Walk
 * holds the order; OpenLogin, Fill, AskCode and ExpectBack each wait for their page before they
 * act. It needs the settings in World, since the wait for an old code is as long as the life given
 * there.
 */
using System.Text.RegularExpressions;
using Orvane.Engine;
using Orvane.World;

namespace Orvane.Tour;

/// <summary>An account that goes by a phone: made, and opened again after its password was forgotten.</summary>
internal static partial class PhoneRoad
{
    private const string Number = "13800138000";
    /// <summary>
    /// In seconds. World and the wait in Walk share it, so changing it keeps both in step.
    /// </summary>
    private const float CodeLife = 6;

    /// <summary>A world in which a code is soon too old.</summary>
    public static WorldSettings World { get; } = new() { CodeLife = TimeSpan.FromSeconds(CodeLife) };

    public static void Walk(Traveller traveller)
    {
        OpenLogin(traveller);
        traveller.Tap("BTN_Register");
        Fill<PhoneRegister>(traveller, ("phone", Number), ("password", "moon2046"));
        traveller.Stop("register");
        var code = AskCode(traveller, "register");

        Write(traveller, "code", "000000");
        traveller.Tap("BTN_Register");
        ExpectBack<PhoneRegister>(traveller, "wrong-code");
        // The code asked for above is still in use, so it must not grow old meanwhile: the fixed
        // waits since then come to 1.2 s of its six.
        Write(traveller, "code", code);
        traveller.Wait(0.5f);
        traveller.Stop("filled");
        // Sends the form by key; the later forms are sent by their button.
        Hand.Press(Key.Enter);
        traveller.Until("the opening story", static () => Scene.Find<myspace.StoryView>() is not null);
        traveller.Stop("registered");

        traveller.Restart();
        OpenLogin(traveller);
        traveller.Tap("others");
        traveller.Wait(0.5f);
        traveller.Stop("known-accounts");
        traveller.Tap("title");
        traveller.Tap("BTN_RetrievePassword");
        Fill<PhoneRetrieve>(traveller, ("phone", Number), ("password", "star2047"), ("confirm", "star2047"));
        code = AskCode(traveller, "retrieve");
        Write(traveller, "code", code);
        traveller.Tap("eye");
        // Waits out the whole life of a code that was issued some steps earlier, so it is too old
        // when sent.
        traveller.Wait(CodeLife);
        traveller.Stop("retrieve");
        traveller.Tap("BTN_Register");
        ExpectBack<PhoneRetrieve>(traveller, "expired-code");

        // Only the code is renewed; the number and both passwords are still in the form.
        code = AskCode(traveller, "again");
        Write(traveller, "code", code);
        traveller.Tap("BTN_Register");
        traveller.Until("the opening story", static () => Scene.Find<myspace.StoryView>() is not null);
        traveller.Stop("signed-on-again");
    }

    private static void OpenLogin(Traveller traveller)
    {
        traveller.Until("the title", static () => Scene.Find<LoginEnterTip>() is { Node.ActiveInTree: true });
        traveller.Until("a known account", static () => KnownAccounts.Names.Count > 0);
        traveller.Wait(0.8f);
        // The title has either a button or a bare area to tap, and the tap goes to whichever is
        // there.
        if (Scene.Find("BTN") is not null) traveller.Tap("BTN");
        else traveller.TapAt(new System.Numerics.Vector2(Screen.Width / 2f, Screen.Height / 3f));
        traveller.Until("the login page", static () => Scene.Find<TavroLogin>() is { Interactive: true, Input_Account.IsEnabled: true });
        traveller.Wait(0.5f);
        traveller.Stop("login");
    }

    private static void Fill<T>(Traveller traveller, params (string Field, string Text)[] lines) where T : PhonePage
    {
        traveller.Until("the form", static () => Scene.Find<T>() is { Interactive: true, Input_PhoneNumber.IsEnabled: true });
        traveller.Wait(0.5f);
        foreach (var (field, text) in lines) Write(traveller, field, text);
    }

    private static void Write(Traveller traveller, string field, string text)
    {
        // Looks for the base type PhonePage, so the same method writes into both forms.
        traveller.TapAt(Hand.MiddleOf(Scene.Find<PhonePage>()!.Node.Child(field + "/input")!));
        // Selects what is in the field, so that the typed text replaces it; otherwise the right
        // code would be added to the wrong one.
        Hand.Press(Key.A, KeyHeld.Control);
        Hand.Type(text);
        traveller.Wait(0.1f);
    }

    /// <summary>Reads the code as the player does: from the window that shows it.</summary>
    private static string AskCode(Traveller traveller, string stop)
    {
        traveller.Tap("BTN_GainVertificationCode");
        traveller.Until("the code", static () => Scene.Find<ConfirmPop>() is { interactive: true });
        traveller.Stop("code-to-" + stop);
        // The line break after each label keeps digits of neighbouring labels from running
        // together into a false code.
        var code = Code().Match(string.Concat(Scene.Find<ConfirmPop>()!.Node.AllBelow<Label>().Select(static label => label.Text + "\n"))).Value;
        traveller.Tap("BTN_confirm");
        // The form lies under this window, so nothing may be written before it has gone.
        traveller.Until("the form", static () => Scene.Find<ConfirmPop>() is null);
        return code;
    }

    /// <summary>
    /// A refused form becomes interactive again, while an accepted one gives way to the story, so
    /// this wait is itself the check that the code was turned down.
    /// </summary>
    private static void ExpectBack<T>(Traveller traveller, string stop) where T : PhonePage
    {
        traveller.Until("the form again", static () => Scene.Find<T>() is { Interactive: true, Input_PhoneNumber.IsEnabled: true });
        traveller.Wait(0.5f);
        traveller.Stop(stop);
    }

    /// <summary>
    /// Six digits standing alone: an eleven-digit phone number in the same text does not match.
    /// </summary>
    [GeneratedRegex(@"\b[0-9]{6}\b")]
    private static partial Regex Code();
}
