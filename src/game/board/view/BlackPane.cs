using Orvane.Engine;

namespace Orvane;

/// <summary>The dark over the page: round the board while a prop's target is chosen, or behind the enemy who acts.</summary>
public sealed class BlackPane : Script
{
    private const float FadeTime = 0.25f;

    [Child("BGDown")] private Node below = null!;
    [Child("BGLeft")] private Node left = null!;
    [Child("BGRight")] private Node right = null!;
    [Child("hint")] private Node hint = null!;
    [Child("undo")] private Node undo = null!;
    private bool isForProp;

    /// <param name="button">The prop's: the way out lies over it.</param>
    internal void setUsePropState(bool state, Node? button = null)
    {
        isForProp = state;
        Surround(state);
        if (button is not null) undo.Position = button.Position;
        Show(state);
    }

    internal void setEnemySkillState(bool state)
    {
        if (isForProp) return;

        Surround(false);
        Show(state);
    }

    /// <summary>While a target is chosen, only the board itself is bright.</summary>
    private void Surround(bool isOn)
    {
        foreach (var part in (ReadOnlySpan<Node>)[below, left, right, hint, undo]) part.Active = isOn;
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
