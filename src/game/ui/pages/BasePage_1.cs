/*
 * Joins pages into a tree that decides which of them take touches and are redrawn together.
 * InitialAction links the pages found on the children, so Open, Close and Display call Initial
 * before anything else. Display runs down to the subpages, while Interactive looks up through the
 * pages above; opening and closing act on the page alone. The derived types decide when
 * interactive_this turns true: SimpePage at once, WidgetTweenPage after its tween, if it has one.
 */
using Orvane.Engine;

namespace Orvane;

public interface IPage_1
{
    void Open();

    void Close();

    void Initial();

    void Display();
}

/// <summary>A page made of the pages on its children. It takes touches only while every page above it does.</summary>
public abstract class BasePage_1 : BaseGO, IPage_1, ISheet
{
    private readonly List<BasePage_1> subpages = [];
    private readonly List<BasePage_1> basepages = [];

    [NotCopied]
    public bool interactive_this { get; set; }

    /// <summary>
    /// Setting changes only this page's own flag, so it can be set to true and still read false
    /// while a page above is not interactive. With no page above, the own flag decides.
    /// </summary>
    [NotCopied]
    public bool Interactive { get => basepages.TrueForAll(page => page.Interactive) && interactive_this; set => interactive_this = value; }

    bool ISheet.IsOpen => Interactive;

    bool ISheet.TakesBack => BackAction is not null;

    /// <summary>What the back key does here; none: what lies under it takes the key.</summary>
    protected virtual Action? BackAction => null;

    public void AddSubpage(BasePage_1 page)
    {
        if (subpages.Contains(page)) return;

        subpages.Add(page);
        page.AddBasepage(this);
    }

    public void AddSubpage(IEnumerable<BasePage_1> pages)
    {
        foreach (var page in pages) AddSubpage(page);
    }

    /// <summary>
    /// Adds only the upward half of the link and does not look for duplicates; AddSubpage does
    /// both.
    /// </summary>
    public void AddBasepage(BasePage_1 page) => basepages.Add(page);

    public bool RemoveSubpage(BasePage_1 page)
    {
        var wasKnown = subpages.Remove(page);
        // RemoveBasepage stands first so that && cannot skip it; true means that both halves of
        // the link were there.
        return page.RemoveBasepage(this) && wasKnown;
    }

    public bool RemoveBasepage(BasePage_1 page) => basepages.Remove(page);

    public virtual void Open() => Initial();

    public virtual void Close()
    {
        Initial();
        interactive_this = false;
    }

    public virtual void Display()
    {
        Initial();
        foreach (var page in subpages) page.Display();
    }

    /// <inheritdoc cref="ISheet.Fetch"/>
    public virtual void Fetch() { }

    protected override void InitialAction()
    {
        var pages = this.GetComponentsOnlyInChildren<BasePage_1>(includeInactive: true);
        // They are linked before they are initialised, so each subpage already knows the page
        // above it during its own set-up.
        AddSubpage(pages);
        foreach (var page in pages) page.Initial();
    }

    void ISheet.Back() => BackAction?.Invoke();
}

/// <summary>A page that fades.</summary>
public abstract class TweenPage : BasePage_1
{
    /// <summary>Seconds.</summary>
    public const float TWEENDURATION = 1;
}

/// <summary>A page that comes and goes with the tween on its own object.</summary>
public abstract class WidgetTweenPage : TweenPage
{
    protected TweenerBase? tween_TWEEN { get; private set; }

    public override void Open()
    {
        // Must come first, because Initial finds the tween that is tested below.
        base.Open();
        Node.Active = true;
        if (tween_TWEEN is { } tween)
        {
            tween.onFinished.Set(() => interactive_this = true);
            tween.PlayForward();
        }
        else
        {
            interactive_this = true;
        }

        Display();
    }

    public override void Close()
    {
        base.Close();
        if (tween_TWEEN is { } tween) tween.Vanish();
        else Node.Active = false;
    }

    protected override void InitialAction()
    {
        tween_TWEEN = Get<TweenerBase>();
        // Replaces whatever duration the tween had, so that it takes one second.
        if (tween_TWEEN is not null) tween_TWEEN.duration = TWEENDURATION;
        base.InitialAction();
    }
}

/// <summary>A page that is there or not.</summary>
public abstract class SimpePage : BasePage_1
{
    public override void Open()
    {
        base.Open();
        Node.Active = true;
        interactive_this = true;
        Display();
    }

    public override void Close()
    {
        base.Close();
        Node.Active = false;
    }
}
