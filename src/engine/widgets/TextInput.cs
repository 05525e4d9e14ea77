/*
 * Takes one line of text from keys, pointer and input method and paints it scrolled so that the
 * caret stays in view. TextEdit keeps the value, the caret and the marked range, while composition
 * lies beside it until it is typed. Edits by hand go through Change, which calls Tell when the
 * value differs afterwards and Refresh when it does not. SetLine has to run before PlaceOf,
 * EdgeNear or layout.Items are used, because they measure the line laid out last. Fill settles
 * scroll before it paints, and pointer and caret place use that scroll later.
 */
using System.Numerics;

namespace Orvane.Engine;

/// <summary>
/// A line that the player writes. What an input method has so far stands underlined at the caret and is no part of the value yet.
/// </summary>
public sealed class TextInput : TextWidget, IPressable, IDraggable, ISelectable, ITypedInto, IStepped
{
    private const char Hidden = '●';
    private const float HiddenSize = 0.6f;
    private const float BlinkTime = 0.5f;
    private const float CaretWidth = 2;

    private readonly TextEdit edit = new();
    private readonly TextLayout layout = new();
    private readonly ClippedQuads clipped = new();
    /// <summary>
    /// Empty when nothing is being composed. While it holds letters, keys and pointer leave the
    /// edit alone, so the range they will replace stays put.
    /// </summary>
    private string composition = "";
    private int compositionCaret;
    private bool isEnabled = true;
    private bool isPassword;
    private bool isSelected;
    private string placeholder = "";
    private Color placeholderColor = new(0.5f, 0.45f, 0.6f, 0.8f);
    private int size = 24;
    private int padding = 12;
    private Typeface font;
    /// <summary>
    /// How far the line is pushed to the left. Fill alone sets it, so pointer and input method work
    /// with the line as last painted.
    /// </summary>
    private float scroll;
    private float blinking;

    Phase IStepped.Phase => Phase.Tween;

    public string Value
    {
        get => edit.Text;
        set
        {
            value ??= "";
            // The same text ends here and leaves caret, composition and handlers in peace; null
            // counts as empty.
            if (edit.Text == value) return;

            composition = "";
            edit.Set(value);
            Tell();
        }
    }

    public bool IsEnabled
    {
        get => isEnabled;
        set
        {
            if (isEnabled == value) return;

            isEnabled = value;
            if (!value && isSelected) Input.Select(null);
            Redraw();
        }
    }

    /// <summary>Shows dots in place of the letters.</summary>
    public bool IsPassword
    {
        get => isPassword;
        set
        {
            isPassword = value;
            Redraw();
        }
    }

    /// <summary>Longest text in letters; 0 is any length. It holds for the hand, not for texts set by code.</summary>
    public int Limit { get => edit.Limit; set => edit.Limit = value; }

    /// <summary>Stands in an empty field.</summary>
    public string Placeholder
    {
        get => placeholder;
        set
        {
            placeholder = value ?? "";
            Redraw();
        }
    }

    public Color PlaceholderColor
    {
        get => placeholderColor;
        set
        {
            placeholderColor = value;
            Redraw();
        }
    }

    public Color SelectionColor { get; set; } = new(0.56f, 0.42f, 0.91f, 0.4f);

    public int Size
    {
        get => size;
        set
        {
            size = value;
            Redraw();
        }
    }

    public Typeface Font
    {
        get => font;
        set
        {
            font = value;
            Redraw();
        }
    }

    /// <summary>Blank at the left and the right end.</summary>
    public int Padding
    {
        get => padding;
        set
        {
            padding = value;
            Redraw();
        }
    }

    public bool IsSelected => isSelected;

    /// <summary>The value has changed: typed, pasted or set by code.</summary>
    public Signal<string> onChange { get; } = new();

    public Signal onSelect { get; } = new();

    public Signal onDeselect { get; } = new();

    /// <summary>Enter was pressed.</summary>
    public Signal<string> onSubmit { get; } = new();

    private float Room => Width - (2 * padding);

    private float LeftEdge => (-Pivot.X * Width) + padding;

    /// <summary>The dots of a password are smaller than letters.</summary>
    private float ShownSize => isPassword ? size * HiddenSize : size;

    private float Middle => (0.5f - Pivot.Y) * Height;

    /// <summary>Where the caret stands, in the field's own space: an input method shows its choices there.</summary>
    Vector2 ITypedInto.Caret
    {
        get
        {
            SetLine();
            return new Vector2(LeftEdge + PlaceOf(CaretShown) - scroll, Middle - (size * 0.6f));
        }
    }

    public void Select()
    {
        if (isEnabled) Input.Select(Node);
    }

    /// <summary>Whoever types now writes another text in place of this one.</summary>
    public void SelectAll()
    {
        Select();
        edit.SelectAll();
        Refresh();
    }

    void ISelectable.Selected(bool chosen)
    {
        // A disabled field cannot be chosen but can still be let go, which the setter of IsEnabled
        // needs: it turns the field off first and deselects afterwards.
        if (chosen && !isEnabled || chosen == isSelected) return;

        isSelected = chosen;
        composition = "";
        if (!chosen) edit.Go(edit.Caret, selecting: false);
        Refresh();
        (chosen ? onSelect : onDeselect).Call();
    }

    void IPressable.Pressed(bool down)
    {
        if (down) GoToPointer(selecting: false);
    }

    void IDraggable.Dragged(Vector2 delta) => GoToPointer(selecting: true);

    void ITypedInto.Typed(string text)
    {
        if (!isSelected) return;

        // Cleared before the change, so that a handler of onChange which asks for the caret gets
        // the one of the edit.
        composition = "";
        Change(() => edit.Insert(text));
    }

    void ITypedInto.Composed(string text, int caret)
    {
        if (!isSelected) return;

        composition = text;
        compositionCaret = Math.Clamp(caret, 0, text.Length);
        Refresh();
    }

    void ITypedInto.Pressed(Key key, KeyHeld held)
    {
        // While something is composed, Backspace, arrows and Enter are meant for the input method
        // and must not touch the value.
        if (!isSelected || composition.Length > 0) return;

        var selecting = held.HasFlag(KeyHeld.Shift);
        if (held.HasFlag(KeyHeld.Control))
        {
            PressedWithControl(key);
            return;
        }

        switch (key)
        {
            case Key.Enter: onSubmit.Call(Value); break;
            case Key.Tab: SelectNext(selecting ? -1 : 1); break;
            case Key.Backspace: Change(() => edit.Delete(-1)); break;
            case Key.Delete: Change(() => edit.Delete(1)); break;
            case Key.Left: edit.Step(-1, selecting); break;
            case Key.Right: edit.Step(1, selecting); break;
            case Key.Home: edit.Go(0, selecting); break;
            case Key.End: edit.Go(Value.Length, selecting); break;
        }

        Refresh();
    }

    void IStepped.Step(float seconds)
    {
        if (!isSelected) return;

        var wasSeen = IsCaretSeen;
        blinking += seconds;
        if (wasSeen != IsCaretSeen) Redraw();
    }

    protected override void Disabled()
    {
        base.Disabled();
        if (isSelected) Input.Select(null);
    }

    internal override void CopiedFrom(Script original) => edit.Go(Value.Length, selecting: false);

    internal override void Fill(QuadWriter quads)
    {
        SetLine();
        var caret = PlaceOf(CaretShown);
        // The lower bound brings the caret in at the right; the upper one keeps it in at the left
        // and leaves no blank behind the end. With Room 76, a caret at 100 and a line of 150 they
        // are 100 + 2 - 76 = 26 and min(100, 76) = 76, so a scroll of 0 becomes 26. Math.Clamp
        // throws when bounds cross, which a Room of at least CaretWidth rules out.
        scroll = Math.Clamp(scroll, Math.Max(0, caret + CaretWidth - Room), Math.Max(0, Math.Min(caret, (layout.Width * ShownSize) + CaretWidth - Room)));
        // No letter is cut: the line begins with a whole one, and ends with one.
        var (isCutBefore, isCutBehind) = (scroll > 0, layout.Width * ShownSize > scroll + Room + CaretWidth);
        // Moves on to the next letter edge: with edges every 10 units, 26 becomes 30. The caret is
        // not passed, as it stands on an edge itself and scroll was no greater.
        if (isCutBefore) scroll = EdgeNear(scroll, before: false);
        clipped.Target = quads;
        clipped.Left = LeftEdge - (isCutBefore ? 0 : CaretWidth);
        // A cut line ends at the last edge that fits: with scroll 30 and Room 76 the place is 106,
        // the edge 100, and the clip lies 70 units from LeftEdge. An uncut one leaves space for a
        // caret behind the last letter.
        clipped.Right = LeftEdge + (isCutBehind ? EdgeNear(scroll + Room, before: true) - scroll : Room + CaretWidth);

        var isEmpty = Value.Length == 0 && composition.Length == 0;
        // There is no band during composing, because the shown line then has the composition in
        // place of the marked letters. Fade lets the widget's alpha work on a colour that is not
        // its own.
        if (isSelected && edit.From < edit.To && composition.Length == 0) Band(PlaceOf(edit.From), PlaceOf(edit.To), -0.62f, 0.62f, SelectionColor.Fade(Color.A));
        if (isEmpty) Write(placeholder, placeholderColor.Fade(Color.A));
        else Write(null, isEnabled ? Color : Color.Fade(0.6f));
        if (composition.Length > 0) Band(PlaceOf(edit.From), PlaceOf(edit.From + composition.Length), -0.58f, -0.52f, Color);
        if (isSelected && IsCaretSeen) Band(caret, caret + CaretWidth, -0.55f, 0.55f, Color);
    }

    /// <summary>
    /// Seen in the first half of each second: 1.3 gives 0.3 and is seen, 1.7 gives 0.7 and is not.
    /// </summary>
    private bool IsCaretSeen => blinking % (2 * BlinkTime) < BlinkTime;

    private void PressedWithControl(Key key)
    {
        if (key == Key.A) edit.SelectAll();
        if (key is Key.C or Key.X && edit.From < edit.To && !isPassword) Clipboard.Text = edit.Selection;
        if (key == Key.X && !isPassword) Change(() => edit.Insert(""));
        if (key == Key.V) Change(() => edit.Insert(Clipboard.Text));
        Refresh();
    }

    /// <summary>
    /// Judges by the value and not by the act: a Backspace at the very beginning changes nothing,
    /// so onChange stays silent.
    /// </summary>
    private void Change(Action act)
    {
        var before = Value;
        act();
        if (Value != before) Tell();
        else Refresh();
    }

    private void Tell()
    {
        Refresh();
        // Values set while the object is still being made are painted but not told.
        if (HasCreated) onChange.Call(Value);
    }

    // The fields of a form are those below the nearest object that holds more than one.
    private void SelectNext(int step)
    {
        for (var form = Node.Parent; form is not null; form = form.Parent)
        {
            var fields = form.AllBelow<TextInput>().FindAll(static field => field.isEnabled);
            if (fields.Count < 2) continue;

            // Count is added because % keeps the sign: from the first of 3 backwards is (0 - 1 +
            // 3) % 3 = 2, from the last onwards (2 + 1 + 3) % 3 = 0.
            fields[(fields.IndexOf(this) + step + fields.Count) % fields.Count].Select();
            return;
        }
    }

    // Whoever writes sees the caret.
    private void Refresh()
    {
        blinking = 0;
        Redraw();
    }

    private void GoToPointer(bool selecting)
    {
        if (!isEnabled || composition.Length > 0 || Sight.Point(Node, Input.Position) is not { } point) return;

        SetLine();
        // From the field's space to units of the line: with LeftEdge -38 and scroll 30, a pointer
        // at -18 gives 50.
        var x = Node.ToLocal(new Vector3(point, 0)).X - LeftEdge + scroll;
        // The end of the line has no letter of its own, so the search starts with it; a letter
        // must be nearer to win.
        var nearest = Value.Length;
        var away = MathF.Abs(PlaceOf(nearest) - x);
        foreach (ref readonly var item in layout.Items)
        {
            if (MathF.Abs((item.X * ShownSize) - x) >= away) continue;

            nearest = item.Source;
            away = MathF.Abs((item.X * ShownSize) - x);
        }

        edit.Go(nearest, selecting);
        Refresh();
    }

    /// <summary>The line as it is seen: with dots for a password, and with what is being composed.</summary>
    private void SetLine()
    {
        var text = isPassword ? new string(Hidden, Value.Length) : Value;
        // The composition takes the place of the marked letters: "abcd" with From 1, To 3 and
        // "xyz" is laid out as "axyzd". Markup is off so that signs typed by the player stay
        // letters.
        layout.Read(composition.Length > 0 ? text.Remove(edit.From, edit.To - edit.From).Insert(edit.From, composition) : text, font, markup: false);
        layout.Wrap(0);
    }

    /// <summary>
    /// With From 1 and a composition caret of 2 this is 3, before the z of "axyzd".
    /// </summary>
    private int CaretShown => composition.Length > 0 ? edit.From + compositionCaret : edit.Caret;

    /// <summary>The left edge of a letter of the shown line, in units from its beginning.</summary>
    private float PlaceOf(int letter)
    {
        // An index without a letter of its own gets the next one's edge; behind the last letter
        // the line's width is the answer.
        foreach (ref readonly var item in layout.Items)
            if (item.Source >= letter) return item.X * ShownSize;

        return layout.Width * ShownSize;
    }

    /// <summary>The last edge between two letters before a place, or the first one behind it.</summary>
    private float EdgeNear(float place, bool before)
    {
        var last = 0f;
        foreach (ref readonly var item in layout.Items)
        {
            var edge = item.X * ShownSize;
            if (edge >= place) return before && edge > place ? last : edge;

            last = edge;
        }

        return before ? last : layout.Width * ShownSize;
    }

    private void Write(string? other, Color color)
    {
        var line = layout;
        if (other is not null)
        {
            line = new TextLayout();
            line.Read(other, font, markup: false);
            line.Wrap(0);
        }

        var shown = other is null ? ShownSize : size;
        new TextPainter
        {
            Layout = line,
            Scale = PixelsPerUnit,
            Size = shown,
            Pitch = shown,
            Left = LeftEdge - scroll,
            Top = Middle + (TextLayout.LineHeight * shown / 2),
            Width = Room,
            Align = Align.Left,
            Color = color,
            LineCount = 1,
        }.Paint(clipped);
    }

    /// <summary>A bar of one colour; low and high are type sizes from the middle.</summary>
    private void Band(float from, float to, float low, float high, Color color) =>
        clipped.Add(GlyphSheet.Current.Solid, new Vector2(0.4f), new Vector2(0.6f), LeftEdge + from - scroll, Middle + (low * size), LeftEdge + to - scroll, Middle + (high * size), color);
}
