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

    private int tempChapter = 1;
    private int unlockMaxChapter = 1;
    private bool moveChapterFLag;
    private float preMouseStartPosx;

    // The map itself turns to the next chapter, so the tabs need not rebuild it.
    private bool updateFlag;

    private ChapterTitleItem Middle => chapterTitleItems[1];

    private static float PointerX => Camera.Main?.ScreenToWorld(Input.Position).X ?? 0;

    public void leftClick()
    {
        if (preChapter()) updateChapter();
    }

    public void rightClick()
    {
        if (nextChapter()) updateChapter();
    }

    private void CreateTitles()
    {
        tempChapter = unlockMaxChapter = proxy.curChapter;
        for (var i = 0; i < 3; i++)
        {
            var title = Node.Child($"chapterPane/title{i}")!.Add<ChapterTitleItem>();
            title.chapter = proxy.curChapter - 1 + i;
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
        if (GM.test) return tempChapter + way >= 1 && tempChapter + way <= proxy.maxChapter;

        return way < 0 ? Middle.canLeft : Middle.canRight;
    }

    private bool nextChapter()
    {
        if (tempChapter >= proxy.maxChapter) return false;

        Turn(0, 2, 1);
        return true;
    }

    private bool preChapter()
    {
        if (tempChapter < 2) return false;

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
        tempChapter += way;
    }

    private void Fill(ChapterTitleItem title)
    {
        if (proxy.chapterDic.TryGetValue(title.chapter, out var chapter)) title.setInfo(chapter.chapterTitle, proxy.curChapter, proxy.maxChapter, title.chapter);
    }

    /// <summary>Lets the tabs come to rest, and shows the chapter in the middle if it is another one.</summary>
    private void updateChapter()
    {
        for (var i = 0; i < chapterTitleItems.Count; i++)
        {
            var title = chapterTitleItems[i].Node;
            PositionTween.Begin(title, SettleTime, title.Position with { X = (i - 1) * Pitch });
        }

        if (curChapter == tempChapter) return;

        if (!updateFlag)
        {
            var dir = curChapter > tempChapter ? Earlier : Later;
            curChapter = tempChapter;
            showPartList(dir);
        }

        updateFlag = false;
        if (proxy.chapterDic.TryGetValue(unlockMaxChapter + 1, out var next) && PkProxy.MaxLevel + 1 >= next.startLevel) unlockMaxChapter++;
        foreach (var title in chapterTitleItems) title.setLight(unlockMaxChapter < title.chapter);
    }
}
