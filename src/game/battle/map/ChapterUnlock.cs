/*
 * Fades the screen to black, then shows a chapter's name and number with an effect until the
 * player closes it. setInfo starts the fade and a timer that calls Reveal; close fades everything
 * out and sets a second timer. That one ends in Hide below an AdventureView, so the same node can
 * serve again, and otherwise in EndOpening, which destroys it.
 */
using System.Numerics;
using Orvane;
using Orvane.Engine;
using Timer = Orvane.Timer;

namespace myspace;

/// <summary>Announces a chapter that has just opened. The opening story ends with it, too.</summary>
public sealed class ChapterUnlock : Script, ISheet
{
    private const float FadeTime = 0.5f;
    private const float CloseTime = 1;
    private const float TitleDelay = 0.3f;
    private const string Folder = "adventure";

    private Node? effGO;
    private int chapter;
    private string title = "";

    [Child("black")] private PictureWidget blackTex = null!;
    [Child("bg")] private PictureWidget bgTex = null!;
    [Child("titleTxt")] private Label titleTxt = null!;

    public bool IsOpen { get; private set; } = true;

    /// <summary>Makes one below a view, where its template has it.</summary>
    public static ChapterUnlock Create(Node parent)
    {
        var made = Node.Copy(GM.asset.loadModuleComPrefab(Folder, "chapterUnlock"));
        made.SetParent(parent, keepWorld: false);
        return made.Add<ChapterUnlock>();
    }

    public void setInfo(int chapter, string titleStr)
    {
        (this.chapter, title, IsOpen) = (chapter, titleStr, true);
        // A close shortly before may still have its Hide waiting, which would switch off the new
        // announcement.
        Timer.cancelInvoke(Hide);
        Node.Active = true;
        blackTex.Alpha = bgTex.Alpha = titleTxt.Alpha = 0;
        GM.sound.Play("YX010");
        AlphaTween.Begin(blackTex.Node, FadeTime, 1);
        Timer.invoke(Reveal, FadeTime);
    }

    public void Back() => close(null);

    public void close(Node? go)
    {
        // Taps and Back can arrive again during the fade-out; just the first one after setInfo
        // counts, so the follow-up is sent once.
        if (!IsOpen) return;

        IsOpen = false;
        // When closed within the first half second, Reveal is still pending and would bring the
        // picture back.
        Timer.cancelInvoke(Reveal);
        titleTxt.Text = "";
        if (effGO is not null) effGO.Active = false;
        AlphaTween.Begin(blackTex.Node, FadeTime, 0);
        AlphaTween.Begin(bgTex.Node, CloseTime, 0);

        // Without a map around it, it ends the opening story.
        var isOpening = Node.Above<AdventureView>() is null;
        if (isOpening) PageManager.CreateDone();
        else SendUp("showPartList", AdventureView.Refresh);
        Timer.invoke(isOpening ? EndOpening : Hide, CloseTime);
    }

    protected override void Created()
    {
        blackTex.Picture = GM.asset.getTexture("black", "storymap");
        bgTex.Picture = GM.asset.getTexture("ChapterUnlockBG", Folder);
        titleTxt.Text = "";
        ViewUtil.AddClickListener(bgTex.Node, close);
    }

    private void Reveal()
    {
        // The timer can fire after the node is destroyed.
        if (!this.Alive()) return;

        AlphaTween.Begin(blackTex.Node, FadeTime, 0);
        AlphaTween.Begin(bgTex.Node, FadeTime, 1);
        // First comes the light, then the number, then the name.
        titleTxt.Text = title;
        AlphaTween.Begin(titleTxt.Node, FadeTime, 1).delay = TitleDelay;
        if (effGO is null)
        {
            effGO = Node.Copy(GM.asset.loadEffPrefab("effect/prefab/adventure/zhangjiekaishi"));
            effGO.SetParent(Node, keepWorld: false);
            effGO.Position = effGO.Position with { Z = 0 };
        }

        // The effect is kept between announcements, so its number is set each time: chapter 3
        // takes the picture "3".
        if (effGO.Child<PictureRenderer>("number") is { } number)
            number.Picture = GM.asset.getTexture(chapter.ToString(), Folder);
        effGO.Scale = Vector3.One;
        // Off and on again makes the effect play from its start.
        effGO.Active = false;
        effGO.Active = true;
    }

    private void Hide()
    {
        if (this.Alive()) Node.Active = false;
    }

    private void EndOpening()
    {
        // Sent even if the node is already gone, so that the story still ends.
        GM.facade.Send(Notices.StoryHide);
        if (this.Alive()) Node.Destroy();
    }
}
