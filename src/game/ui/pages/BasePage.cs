using Orvane.Engine;

namespace Orvane;

/// <summary>A full-screen part of a scene that opens and closes.</summary>
public interface IPage
{
    void Open();

    void Close();
}

/// <summary>A page that opens and closes its child pages with itself. Others can hold its touches back by a flag of theirs.</summary>
public abstract class BasePage : BaseGO, IPage
{
    private readonly List<RefStruct<bool>> interactive_ralative = [];

    [NotCopied]
    public bool interactive_self { get; set; }

    public List<IPage> childs { get; } = [];

    public bool Interactive => interactive_ralative.TrueForAll(other => other.StructData) && interactive_self;

    /// <summary>What the back key does here; none: nothing.</summary>
    protected virtual Action? BackAction => null;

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

    public abstract void Display();

    protected override void EveryFrame()
    {
        if (!Interactive || !Node.Active || !AndroidBackBtn.Condition() || BackAction is not { } action) return;

        // One press acts once: whoever looks after this page finds the key taken.
        Input.TakeBack();
        action();
    }
}
