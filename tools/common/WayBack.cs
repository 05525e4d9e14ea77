using System.Numerics;
using myspace;
using Orvane.Engine;

namespace Orvane;

/// <summary>Whoever only goes back, gives up, reads on and signs on again comes home, wherever she is.</summary>
internal static class WayBack
{
    private static Vector2 Middle => new(Screen.Width / 2f, Screen.Height / 2f);

    private static Vector2 Low => new(Screen.Width / 2f, Screen.Height / 8f);

    // Nothing lies there that a tap would start.
    private static Vector2 Corner => new(Screen.Width - 2, 2);

    /// <summary>The page lies in front, nobody talks, and nothing is waited for.</summary>
    public static bool IsAt<T>() => Sheets.Front is T and ISheet page && !Sheets.IsAsking(page) && Scene.Find<ReconnectPop>() is null && (page is not MainUI || Scene.Find<IBlocker>() is null);

    /// <param name="account">Whom she signs on as, if the way leads to the title.</param>
    /// <returns>Where to tap next; none: the back key leads on.</returns>
    public static Vector2? Next(string? account = null)
    {
        switch (Sheets.Front)
        {
            case MainUI when Scene.Find<Choice>() is { } choice: return Hand.MiddleOf(choice.Node);
            case MainUI when Scene.Find<DialogueAgain>() is { } question: return Hand.MiddleOf(question.CancleBTN.Node);
            case MainUI: return Corner;
            case LoginEnterTip: return Middle;
            case LoginUI when Scene.Find<TavroLogin>() is { Interactive: true, Input_Account.IsEnabled: true } login:
                if (account is not null) (login.Input_Account.Value, login.Input_Password.Value) = (account, "");
                return Hand.MiddleOf(login.BTN_Login.Node);
            case StoryView: return Low;
            case StepOverPane over: return Hand.MiddleOf(over.Node.Child("info/closeBtn")!);
            case PkStopPane pause: return Hand.MiddleOf(pause.Node.Child("info/giveupBtn")!);
            // Who waits for an answer is heard out.
            case DialoguePop talk: return Scene.Find<DialoguePopChoice>() is { } answer ? Hand.MiddleOf(answer.Node) : Scene.Find<DateDialoguePopAgain>() is { } again ? Hand.MiddleOf(again.CancleBTN.Node) : Corner;
            case DateShopPop shop: return Hand.MiddleOf(shop.BTN_confirm.Node);
            case null when Scene.Find<CreatePlayerUI>() is { Interactive: true }: return Hand.MiddleOf(Scene.Find("BTN_Confirm")!);
            // A line of the diary is turned by a tap anywhere.
            case null: return Corner;
            default: return null;
        }
    }
}
