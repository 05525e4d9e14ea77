using Orvane.Engine;

namespace Orvane;

/// <summary>The dark over the page: above the board while a prop's target is chosen, or behind the enemy who acts.</summary>
public sealed class BlackPane : Script
{
    private const float FadeTime = 0.25f;

    [Child("hint")] private Node hint = null!;
    [Child("undo")] private Node undo = null!;
    private bool isForProp;

    /// <param name="button">The prop's: the way out lies over it.</param>
    internal void setUsePropState(bool state, Node? button = null)
    {
        isForProp = state;
        hint.Active = undo.Active = state;
        if (button is not null) undo.Position = button.Position;
        Show(state);
    }

    internal void setEnemySkillState(bool state)
    {
        if (isForProp) return;

        hint.Active = undo.Active = false;
        Show(state);
    }

    private void Show(bool isOn)
    {
        if (!isOn && !Node.Active) return;

        var from = Node.Active ? Get<Panel>()!.Alpha : 0;
        Node.Active = true;
        Get<Panel>()!.Alpha = from;
        AlphaTween.Begin(Node, FadeTime, isOn ? 1 : 0).onFinished.Set(() => Node.Active = isOn);
    }
}
