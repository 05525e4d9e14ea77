/*
 * Decides where one button leads: to a small theater not seen yet, or to the knight's pages in the
 * album. Display looks for the theater and hands it, or null, to SwitchTo, which changes title,
 * button and Onclick together. When a theater has been played it is marked as seen, its picture is
 * shown if it has one in the album, and Display runs again to offer the next. A change of
 * intimacy, told by a notice, also runs Display.
 */
using System.Collections;
using Orvane.Engine;

namespace Orvane;

/// <summary>
/// Offers the first small theater that the index knight's intimacy has opened and the player has not seen; without one it leads to his pages in the album.
/// </summary>
public sealed class Biography_Theater : BaseGO
{
    public const string THEATERPREFIX = "Theater";

    private const int AnyPicture = -1;

    public Label TheaterTitle { get; set; } = null!;

    public Node TheaterPart { get; set; } = null!;

    public Button BTN { get; set; } = null!;

    public Label Caption { get; set; } = null!;

    public Action Onclick { get; private set; } = static () => { };

    /// <summary>
    /// Asked anew at each reading, so it follows a change of the index knight. It is null without a
    /// proxy or a knight.
    /// </summary>
    private static KnightProperty? Knight => GM.facade.RetrieveProxy<PlayerProxy>(PlayerProxy.NAME)?.GetIndexKnight();

    /// <summary>Whether this player has seen a theater to its end.</summary>
    public static PersistentData<bool> GetPersistDate(string? theaterCode) =>
        new PersistentData_bool($"{GameManager.PlayerKey}_{THEATERPREFIX}_{theaterCode}", false);

    /// <summary>Opens the album at a knight's pages, one step in each frame.</summary>
    public static void OpenBiography(string knightCode)
    {
        NetManager.Instance.StartRoutine(Steps());

        IEnumerator Steps()
        {
            PageManager.Instance?.OpenBOL();
            if (PageManager.Instance?.BOL is { } book) book.IsVisit = true;
            // PageSwitcher hears requests only once its Started has registered it, so the book
            // gets a frame before the first notice, and the knights' pages get another before the
            // second.
            yield return null;

            GM.facade.Send(Notices.BookGoTo, new BOLGoToVO(AlbumPages.Knights, ShowImediately: true));
            yield return null;

            // The code travels as the extra of the request, and BOL_FirstPageManager passes it to
            // the detail page.
            GM.facade.Send(Notices.BookFirstGoTo, new BOLGoToVO(AlbumPages.KnightDetail, ShowImediately: true, knightCode));
        }
    }

    public void Display()
    {
        var dialogues = GM.facade.RetrieveProxy<DialogueProxy>(DialogueProxy.NAME);
        // At level 3 the stages 1, 2 and 3 are tried in turn. Level 0 or no knight skips the loop,
        // and the button leads to the album.
        for (var stage = 1; stage <= (Knight?.IntimacyLevel ?? 0); stage++)
        {
            // Stages without a theater and theaters already seen are passed over.
            if (dialogues?.GetTheaterByStage(Knight!.Code ?? "", stage.ToString()) is not { } theater || GetPersistDate(theater.Id).Get()) continue;

            SwitchTo(theater);
            return;
        }

        SwitchTo(null);
    }

    public void SwitchTo(RuleConf_small_theater? theater)
    {
        TheaterPart.Active = theater is not null;
        TheaterTitle.Text = theater?.Theater_name ?? "";
        // One word serves as sprite name and as caption, so changing the caption alone means
        // splitting this line.
        BTN.NormalSprite = Caption.Text = theater is null ? "传记" : "剧场";
        // The theater is fixed now, but the knight is looked up at the tap, so the album opens at
        // whoever is the index knight by then.
        Onclick = theater is null ? static () => OpenBiography(Knight?.Code ?? "") : () => Play(theater);
    }

    protected override void InitialAction() => MvcExpand.EXP_RegisterObserver(Notices.HeartValueChange, _ => Display(), this);

    private void Play(RuleConf_small_theater theater) => DialoguePop.Open(new DialoguePopVO
    {
        Type = DialoguePopVO.DialogueType.Theater,
        Theater = theater,
        Callback = () =>
        {
            // Has to be stored before Display runs below, or the same theater would be offered
            // again.
            GetPersistDate(theater.Id).Set(true);
            // The picture is looked up among all kinds; a theater without one, or with a code the
            // album does not know, goes on without the popup.
            if (theater.Bg is { } picture && (GM.facade.RetrieveProxy<BOLCGProxy>(BOLCGProxy.NAME)?.GetAllCG(AnyPicture).Exists(row => row.Cate_code == picture) ?? false))
                GetCGPop.ShowCGEffect(picture, null);
            Display();
        },
    });
}
