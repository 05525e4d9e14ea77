using System.Numerics;
using Orvane;
using Orvane.Engine;

namespace myspace;

/// <summary>The chapter tabs. Three of them take turns, and only chapters that the player has reached can be turned to.</summary>
public sealed partial class AdventureView
{
    private const int Pitch = 800;
    private const int TitleY = 118;
    private const float SettleTime = 0.3f;

    /// <summary>From left to right.</summary>
    private readonly List<ChapterTitleItem> chapterTitleItems = [];

    private bool moveChapterFLag;
    private float preMouseStartPosx;

    private ChapterTitleItem Middle => chapterTitleItems[1];

    private static float PointerX => Camera.Main?.ScreenToWorld(Input.Position).X ?? 0;

    public void leftClick()
    {
        if (MayTurn(-1) && preChapter()) updateChapter();
    }

    public void rightClick()
    {
        if (MayTurn(1) && nextChapter()) updateChapter();
    }

    private void CreateTitles()
    {
        for (var i = 0; i < 3; i++)
        {
            var title = Node.Child($"chapterPane/title{i}")!.Add<ChapterTitleItem>();
            title.chapter = Shown - 1 + i;
            EventListener.Of(title.Node).onPress = checkPos;
            chapterTitleItems.Add(title);
            Fill(title);
        }
    }

    private void checkPos(Node go, bool state)
    {
        moveChapterFLag = state;
        preMouseStartPosx = PointerX;
        if (!state)
        {
            updateChapter();
            return;
        }

        foreach (var title in chapterTitleItems)
            if (title.Get<PositionTween>() is { } settling) settling.On = false;
    }

    private void DragTitles()
    {
        if (!moveChapterFLag) return;

        var delta = PointerX - preMouseStartPosx;
        preMouseStartPosx += delta;
        if (delta == 0) return;

        // Where no chapter follows, the tab in the middle goes no farther than the middle.
        var isLast = delta > 0 ? !MayTurn(-1) : !MayTurn(1);
        if (isLast) delta = delta > 0 ? Math.Min(delta, Math.Max(0, -Middle.Node.X)) : Math.Max(delta, Math.Min(0, -Middle.Node.X));
        foreach (var title in chapterTitleItems) title.Node.X += delta;
        if (isLast) return;

        if (delta < 0 && chapterTitleItems[0].Node.X < -Pitch) nextChapter();
        else if (delta > 0 && chapterTitleItems[2].Node.X > Pitch) preChapter();
    }

    private bool MayTurn(int way)
    {
        if (GM.test) return Middle.chapter + way >= 1 && Middle.chapter + way <= proxy.maxChapter;

        return way < 0 ? Middle.canLeft : Middle.canRight;
    }

    private bool nextChapter()
    {
        if (Middle.chapter >= proxy.maxChapter) return false;

        Turn(0, 2, 1);
        return true;
    }

    private bool preChapter()
    {
        if (Middle.chapter < 2) return false;

        Turn(2, 0, -1);
        return true;
    }

    /// <summary>Takes the tab from one end and puts it, with its new chapter, to the other.</summary>
    private void Turn(int from, int to, int way)
    {
        var title = chapterTitleItems[from];
        chapterTitleItems.RemoveAt(from);
        chapterTitleItems.Insert(to, title);
        title.chapter += 3 * way;
        title.Node.Position = new Vector3(Middle.Node.X + (Pitch * way), TitleY, 0);
        Fill(title);
    }

    private void Fill(ChapterTitleItem title)
    {
        if (proxy.chapterDic.TryGetValue(title.chapter, out var chapter)) title.setInfo(chapter.chapterTitle, proxy.Reached, proxy.maxChapter, title.chapter);
    }

    /// <summary>Puts a chapter into the middle; its parts are drawn by whoever asks for it.</summary>
    private void TurnTo(int chapter)
    {
        while (Middle.chapter < chapter && nextChapter()) { }
        while (Middle.chapter > chapter && preChapter()) { }
        Shown = Middle.chapter;
        Settle();
    }

    private void Settle()
    {
        for (var i = 0; i < chapterTitleItems.Count; i++)
        {
            var title = chapterTitleItems[i].Node;
            PositionTween.Begin(title, SettleTime, title.Position with { X = (i - 1) * Pitch });
        }
    }

    /// <summary>Lets the tabs come to rest, and shows the chapter in the middle if it is another one.</summary>
    private void updateChapter()
    {
        Settle();
        if (Shown == Middle.chapter) return;

        var dir = Shown > Middle.chapter ? Earlier : Later;
        Shown = Middle.chapter;
        showPartList(dir);
    }

    /// <summary>The tabs as the player's progress has them now.</summary>
    private void DressTitles()
    {
        foreach (var title in chapterTitleItems)
        {
            Fill(title);
            title.setLight(title.chapter > proxy.Reached);
        }
    }
}
