using Orvane.Engine;

namespace Orvane;

/// <summary>The album: everything that the knights told, and all pictures that were won.</summary>
public sealed class BOLPage : FadingPage
{
    public Button closeBtn { get; set; } = null!;

    protected override Action? BackAction => () => AndroidBackBtn.Click(closeBtn);

    public override void Open()
    {
        base.Open();
        GM.facade.Send(Notices.OpenBook);
    }

    public override void Display() { }

    protected override void InitialAction()
    {
        base.InitialAction();
        closeBtn.onClick.Set(static () => PageManager.Instance?.CloseBOL());
    }
}

/// <summary>Shows one page of the album.</summary>
public sealed record BOLGoToVO(int Index, bool ShowImediately, object? Extra = null);

/// <summary>The small book on the bar.</summary>
public sealed class RigBook : Script
{
    private const string Idle = "standby";
    private const string Pressed = "pressed";

    public void OnPressed()
    {
        if (Get<Skeleton>() is not { } book || book.AnimationName == Pressed || book.Data?.Find(Pressed) is null) return;

        book.Play(Pressed, loop: false);
        book.PlayNext(Idle, loop: true);
    }
}
