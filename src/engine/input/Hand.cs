using System.Numerics;

namespace Orvane.Engine;

/// <summary>Keys that the layer knows; all others only type.</summary>
public enum Key
{
    /// <summary>The back key of a phone.</summary>
    Escape,
    Enter,
    Tab,
    Backspace,
    Delete,
    Left,
    Right,
    Up,
    Down,
    Home,
    End,
    A,
    C,
    V,
    X,
}

[Flags]
public enum KeyHeld
{
    None = 0,
    Shift = 1,

    /// <summary>Control, or the command key where that has its place.</summary>
    Control = 2,
}

/// <summary>
/// What the player's hand does. The window reports it here, tests and tours play it here, and from here on there is one road:
/// each frame takes what has come since the last one.
/// </summary>
public static class Hand
{
    /// <summary>Touches a point of the screen, in pixels from its lower left corner.</summary>
    public static void Down(Vector2 pixel) => Input.Current.Take(new Deed(DeedKind.Down, pixel));

    /// <summary>Touches an object in its middle, or whatever lies over it there.</summary>
    public static void Down(Node node) => Down(MiddleOf(node));

    /// <inheritdoc cref="Down(Node)"/>
    public static void Down(string name) => Down(Named(name));

    public static void Move(Vector2 pixel) => Input.Current.Take(new Deed(DeedKind.Move, pixel));

    public static void Move(Node node) => Move(MiddleOf(node));

    public static void Move(string name) => Move(Named(name));

    /// <summary>Lets go where the pointer is.</summary>
    public static void Up() => Input.Current.Take(new Deed(DeedKind.Up, null));

    public static void Up(Vector2 pixel) => Input.Current.Take(new Deed(DeedKind.Up, pixel));

    public static void Press(Key key, KeyHeld held = KeyHeld.None) => Input.Current.Take(new Deed(DeedKind.Key, null) { Key = key, Held = held });

    public static void Type(string text) => Input.Current.Take(new Deed(DeedKind.Text, null) { Text = text });

    /// <summary>Shows what an input method has so far; an empty text ends it.</summary>
    public static void Compose(string text, int caret) => Input.Current.Take(new Deed(DeedKind.Composition, null) { Text = text, Caret = caret });

    private static Node Named(string name) => Scene.Find(name) ?? throw new ArgumentException($"No active object is named {name}.");

    public static Vector2 MiddleOf(Node node)
    {
        var middle = node.Get<Widget>() is { } widget ? (new Vector2(0.5f) - widget.Pivot) * new Vector2(widget.Width, widget.Height) : Vector2.Zero;
        return Sight.Pixel(node, node.ToWorld(middle));
    }
}

internal enum DeedKind { Down, Move, Up, Key, Text, Composition }

/// <param name="Point">Pixels from the lower left corner; none: where the pointer is.</param>
internal sealed record Deed(DeedKind Kind, Vector2? Point)
{
    public Key Key { get; init; }

    public KeyHeld Held { get; init; }

    public string Text { get; init; } = "";

    public int Caret { get; init; }
}
