using Orvane.Engine;

namespace Orvane;

/// <summary>A full-screen part of a scene that opens and closes.</summary>
public interface IPage
{
    void Open();

    void Close();
}

/// <summary>A page that opens and closes its child pages with itself. Others can hold its touches back by a flag of theirs.</summary>
public abstract class BasePage : BaseGO, IPage, ISheet
{
    private readonly List<RefStruct<bool>> interactive_ralative = [];

    [NotCopied]
    public bool interactive_self { get; set; }

    public List<IPage> childs { get; } = [];

    public bool Interactive => interactive_ralative.TrueForAll(other => other.StructData) && interactive_self;

    bool ISheet.IsOpen => Interactive;

    // A page without a way back is part of another one, or of a story.
    bool ISheet.TakesBack => BackAction is not null;

    /// <summary>What the back key does here, while nothing lies over the page.</summary>
    protected virtual Action? BackAction => null;

    protected static PlayerProxy Players => GM.facade.RetrieveProxy<PlayerProxy>(PlayerProxy.NAME)!;

    public void SetInteractive(bool value) => interactive_self = value;

    public void AddChild(IPage page)
    {
        if (!childs.Contains(page)) childs.Add(page);
    }

    public void RemoveChild(IPage page) => childs.Remove(page);

    public void RelativeInteractive(RefStruct<bool> other) => interactive_ralative.Add(other);

    public virtual void Open()
    {
        Initial();
        interactive_self = true;
        foreach (var child in childs) child.Open();
    }

    public virtual void Close()
    {
        Initial();
        interactive_self = false;
        foreach (var child in childs) child.Close();
    }

    /// <summary>Shows everything anew.</summary>
    public virtual void Display() { }

    /// <summary>The player's data have changed.</summary>
    public virtual void Draw() => Display();

    void ISheet.Back() => BackAction?.Invoke();

    /// <inheritdoc cref="Sheets.Ask{T}"/>
    protected void Ask<T>(Request request, Action<T?> answered, Action? refused = null) => Sheets.Ask(this, request, answered, refused);

    /// <inheritdoc cref="Sheets.Ask{T}"/>
    protected void Ask(Request request, Action? answered = null, Action? refused = null) => Sheets.Ask(this, request, answered, refused);

    /// <summary>A tap on the object does something while the page is open and waits for no answer.</summary>
    protected void WhenTapped(Node target, Action action) => Sheets.WhenTapped(this, target, action);

    /// <inheritdoc cref="WhenTapped(Node, Action)"/>
    protected void WhenTapped(Button button, Action action) => Sheets.WhenTapped(this, button.Node, action);
}
