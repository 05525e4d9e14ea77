using Orvane.Engine;

namespace Orvane;

/// <summary>The album: everything that the knights told, and all pictures that were won. Its pages lie below it.</summary>
public sealed class BOLPage : FadingPage
{
    public Button closeBtn { get; set; } = null!;

    /// <summary>She came for one knight's page, and goes back from there to where she was.</summary>
    public bool IsVisit { get; set; }

    protected override Action? BackAction => CloseBook;

    public static void CloseBook() => PageManager.Instance?.CloseBOL();

    public override void Open()
    {
        base.Open();
        IsVisit = false;
        GM.facade.Send(Notices.OpenBook);
    }

    protected override void InitialAction()
    {
        base.InitialAction();
        closeBtn.onClick.Set(CloseBook);
        // What is touched on them while the album comes or goes was meant for something else.
        var isAtRest = new RefStruct<bool>(() => Interactive && fade is not { On: true });
        foreach (var page in Node.AllBelow<BookPage>(hidden: true))
            if (page is BOL_SecondPage or BOL_ThirdPage or BOL_FirstPart2Page) page.RelativeInteractive(isAtRest);
    }
}

/// <summary>Shows one page of the album, or of its knights' section.</summary>
/// <param name="Extra">For the knights' section: whose page.</param>
public sealed record BOLGoToVO(int Index, bool ShowImediately, object? Extra = null);

/// <summary>A page of the album. Its bookmark leads back.</summary>
public abstract class BookPage : FadingPage
{
    public Button? GoToMain { get; set; }

    protected override Action? BackAction => PageManager.Instance?.BOL is { IsVisit: true } ? BOLPage.CloseBook : Leave;

    /// <summary>One page up.</summary>
    protected virtual void Leave() => Turn(AlbumPages.Contents);

    protected override void InitialAction()
    {
        base.InitialAction();
        if (GoToMain is not null) WhenTapped(GoToMain, Leave);
    }

    protected static void Turn(int page) => GM.facade.Send(Notices.BookGoTo, new BOLGoToVO(page, ShowImediately: false));
}

/// <summary>The album's pages, as they lie in its template.</summary>
internal static class AlbumPages
{
    public const int Contents = 0;
    public const int Knights = 1;
    public const int Stories = 2;
    public const int Settings = 3;
    public const int MyData = 4;
    public const int Scenes = 5;
    public const int Gallery = 6;

    public const int KnightList = 0;
    public const int KnightDetail = 1;
}

/// <summary>The small book on the bar.</summary>
public sealed class RigBook : Script
{
    private const string Default = "daiji";
    private const string Pressed = "dianji";

    public void OnPressed()
    {
        if (Get<Skeleton>() is not { } book || book.AnimationName == Pressed) return;

        book.Play(Pressed, loop: false);
        book.PlayNext(Default, loop: true);
    }
}
