using Orvane.Engine;

namespace Orvane;

/// <summary>Whether the back key may act in this frame.</summary>
public static class AndroidBackBtn
{
    public static bool Condition() => Input.BackWentDown && TutorManager.AndroidBackBtnInteractive;

    /// <summary>Does what a tap on the button would do.</summary>
    internal static void Click(Script? button)
    {
        if (button.Alive()) Input.Click(button.Node);
    }
}
