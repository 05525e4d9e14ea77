using Orvane.Engine;

namespace myspace;

/// <summary>A tab of the map with a chapter's name, and arrows to the chapters beside it that the player has reached.</summary>
public sealed class ChapterTitleItem : Script
{
    private static readonly Color titleColor = new(0.43f, 0.25f, 0.46f);
    private static readonly Color dimTitleColor = new(0.35f, 0.31f, 0.41f);
    private static readonly Color grey = new(0.5f, 0.5f, 0.5f);

    [Child("Label")] private Label titleTxt = null!;
    [Child("arrowLeft")] private Node arrowLeft = null!;
    [Child("arrowright")] private Node arrowRight = null!;
    [Child("chapterNum")] private Sprite chapterNumSp = null!;

    /// <summary>On the outer tabs there may be none of that number.</summary>
    public int chapter { get; set; }

    public bool canLeft => arrowLeft.Active;

    public bool canRight => arrowRight.Active;

    /// <param name="curChapter">The chapter that the player has reached.</param>
    public void setInfo(string title, int curChapter, int maxChapter, int chooseChapter)
    {
        titleTxt.Text = title;
        chapterNumSp.sprite = $"第{chooseChapter}章";
        setArrowState(curChapter, maxChapter);
    }

    public void setArrowState(int curChapter, int maxChapter)
    {
        arrowLeft.Active = chapter > 1 && chapter <= curChapter;
        arrowRight.Active = chapter < curChapter && chapter != maxChapter;
    }

    /// <param name="isLight">Dims a chapter that is not open yet.</param>
    public void setLight(bool isLight)
    {
        if (Get<Sprite>() is { } sprite) sprite.Color = isLight ? grey : Color.White;
        titleTxt.Color = isLight ? dimTitleColor : titleColor;
        chapterNumSp.Color = isLight ? grey : Color.White;
    }

    protected override void Created()
    {
        EventListener.Of(arrowLeft).onClick = _ => SendUp("leftClick");
        EventListener.Of(arrowRight).onClick = _ => SendUp("rightClick");
    }
}
