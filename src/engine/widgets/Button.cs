namespace Orvane.Engine;

/// <summary>
/// Calls its list when it is tapped, and shows in its own widget how the pointer stands to it: by another sprite, else by another colour.
/// The sprites are found by name ("gold-over", "gold-down", "gold-off" beside "gold") unless others are given.
/// </summary>
public sealed class Button : Script, IClickable, IPressable, IHoverable, IStepped
{
    private static readonly Color dimmed = new(0.78f, 0.78f, 0.8f);
    private static readonly Color off = new(0.55f, 0.53f, 0.6f);

    private bool isEnabled = true;
    private bool isDown;
    private bool isOver;
    private State state;
    private string? normalSprite;
    private string? writtenSprite;
    private Color normal = Color.White;
    private Color written = Color.White;
    private Color from;
    private float fading = 1;

    private enum State { Normal, Hover, Pressed, Disabled }

    Phase IStepped.Phase => Phase.Tween;

    /// <summary>Off: no clicks. The touch doesn't go through to what lies behind.</summary>
    public bool IsEnabled
    {
        get => isEnabled;
        set
        {
            if (isEnabled == value) return;

            isEnabled = value;
            Show();
        }
    }

    /// <summary>What a tap does. A template's own binding is an entry too.</summary>
    public Signal onClick { get; } = new();

    /// <summary>Seconds from one colour to the next; 0 changes it at once.</summary>
    public float FadeTime { get; set; } = 0.1f;

    /// <summary>The sprite of the resting button. A new one is seen at once.</summary>
    [NotCopied]
    public string? NormalSprite
    {
        get => state == State.Normal ? Get<Sprite>()?.sprite : normalSprite;
        set
        {
            normalSprite = value;
            Dress();
        }
    }

    public string? HoverSprite { get; set; }

    public string? PressedSprite { get; set; }

    public string? DisabledSprite { get; set; }

    /// <summary>None: the resting colour.</summary>
    public Color? HoverColor { get; set; }

    /// <summary>None: the resting colour, darker.</summary>
    public Color? PressedColor { get; set; }

    /// <inheritdoc cref="PressedColor"/>
    public Color? DisabledColor { get; set; }

    /// <summary>Does exactly what a tap does, also while the button is hidden.</summary>
    public void Click() => Input.Click(Node);

    void IClickable.Clicked() => onClick.Call();

    void IPressable.Pressed(bool down)
    {
        isDown = down;
        Show();
    }

    void IHoverable.Hovered(bool over)
    {
        isOver = over;
        Show();
    }

    void IStepped.Step(float seconds)
    {
        if (fading >= 1) return;

        fading = FadeTime > 0 ? Math.Min(1, fading + (seconds / FadeTime)) : 1;
        Write(Color.Mix(from, Target, fading));
    }

    protected override void Created()
    {
        if (normalSprite is not null) Dress();
        Show();
    }

    // Who comes back finds the button at rest.
    protected override void Disabled()
    {
        isDown = isOver = false;
        Show();
    }

    internal override void CopiedFrom(Script original)
    {
        // A copy of a pressed or disabled button has to know how it looks at rest.
        var other = (Button)original;
        (state, normalSprite, writtenSprite, normal, written) = (other.state, other.normalSprite, other.writtenSprite, other.normal, other.written);
    }

    private void Show()
    {
        if (!HasCreated) return;

        var next = !isEnabled ? State.Disabled : !isOver ? State.Normal : isDown ? State.Pressed : State.Hover;
        if (next == state || Get<Widget>() is not { } widget) return;

        // What others have written meanwhile is the new resting look.
        if (state == State.Normal && fading >= 1 || !SameTone(widget.Color, written)) normal = widget.Color;
        if (state == State.Normal || Get<Sprite>()?.sprite != writtenSprite) normalSprite = Get<Sprite>()?.sprite;

        state = next;
        Dress();
        from = widget.Color;
        fading = 0;
        if (!IsActive || FadeTime <= 0) ((IStepped)this).Step(float.MaxValue);
    }

    private void Dress()
    {
        if (!HasCreated || Get<Sprite>() is not { } shown) return;

        shown.sprite = writtenSprite = Variant(shown) ?? normalSprite;
    }

    private string? Variant(Sprite shown)
    {
        var (given, ending) = state switch
        {
            State.Hover => (HoverSprite, "-over"),
            State.Pressed => (PressedSprite, "-down"),
            State.Disabled => (DisabledSprite, "-off"),
            _ => (null, null),
        };
        if (given is not null || ending is null || normalSprite is null || shown.atlas is null) return given;

        if (Assets.Library.Sprite(shown.atlas, normalSprite + ending) is not null) return normalSprite + ending;

        // Buttons of all colours are the same when they are off.
        var family = normalSprite.LastIndexOf('-');
        var shared = state == State.Disabled && family > 0 ? normalSprite[..family] + ending : null;
        return shared is not null && Assets.Library.Sprite(shown.atlas, shared) is not null ? shared : null;
    }

    // A sprite of its own tells enough.
    private Color Target => state switch
    {
        State.Hover => HoverColor ?? normal,
        State.Pressed => PressedColor ?? (writtenSprite == normalSprite ? normal * dimmed : normal),
        State.Disabled => DisabledColor ?? (writtenSprite == normalSprite ? normal * off : normal),
        _ => normal,
    };

    // Fades own the alpha.
    private void Write(Color color)
    {
        if (Get<Widget>() is not { } widget) return;

        written = color;
        widget.Color = color with { A = widget.Alpha };
    }

    private static bool SameTone(Color a, Color b) => a with { A = 1 } == b with { A = 1 };
}
