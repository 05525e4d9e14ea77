using System.Numerics;

namespace Orvane.Engine;

/// <summary>Takes what is typed while its object has the focus.</summary>
internal interface ITypedInto
{
    /// <summary>Foot of the caret in the object's own space.</summary>
    Vector2 Caret { get; }

    void Pressed(Key key, KeyHeld held);

    void Typed(string text);

    /// <summary>An input method shows what it has so far.</summary>
    void Composed(string text, int caret);
}

/// <summary>The focus, and the way of keys and letters to it.</summary>
internal sealed class Typing
{
    public Node? Target { get; private set; }

    public bool IsComposing { get; private set; }

    public void Select(Node? node)
    {
        if (Target == node) return;

        var before = Target;
        Target = node;
        IsComposing = false;
        PointerEvents.Select(before, chosen: false);
        if (Target == node) PointerEvents.Select(node, chosen: true);
    }

    public void Tell(List<Deed> turn)
    {
        foreach (var deed in turn)
        {
            if (deed.Kind == DeedKind.Composition) IsComposing = deed.Text.Length > 0;
            if (Target?.Get<ITypedInto>() is not { } field) continue;

            switch (deed.Kind)
            {
                case DeedKind.Key: Runtime.Guard(() => field.Pressed(deed.Key, deed.Held)); break;
                case DeedKind.Text: Runtime.Guard(() => field.Typed(deed.Text)); break;
                case DeedKind.Composition: Runtime.Guard(() => field.Composed(deed.Text, deed.Caret)); break;
            }
        }
    }
}
