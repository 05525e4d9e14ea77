using System.Collections;
using System.Numerics;
using Orvane;
using Orvane.Engine;
using Timer = Orvane.Timer;

namespace myspace;

/// <summary>
/// The parts of a chapter, one card below the other. Five cards serve a chapter of any length: the one that has left the view comes back
/// at the other end.
/// </summary>
public sealed class PartScroll : Script
{
    private const int MostCards = 5;
    private const int SeenCards = 3;
    private const int scrollHeight = 540;
    private const int itemHeight = 145;
    private const int FirstCardY = -55;
    private const int RestY = -30;
    private const int ClipY = -235;
    private const int OutsideX = 656;
    private const float flyTime = 0.2f;
    private const float Gap = 0.1f;

    /// <summary>From top to bottom.</summary>
    private readonly List<PartItem> partItems = [];

    private MapEffects effects = null!;
    private Node partObj = null!;
    private Chapter chapter = null!;
    private int startLine;
    private float curposy;

    /// <summary>The level that the map opened last. Those of the tower, which borrows some of the map's, don't count.</summary>
    public int Opened { get; set; }

    public void setChaper(Chapter chapter, int dir)
    {
        StopRoutines();
        this.chapter = chapter;
        // The title may still turn when the map has been left; nobody sees the cards fly then.
        if (!IsActive) dir = AdventureView.Refresh;
        if (dir != AdventureView.Refresh)
            for (var i = 0; i < partItems.Count; i++) StartRoutine(FlyOut(partItems[i], i * Gap, dir == AdventureView.Earlier ? OutsideX : -OutsideX));

        var (count, offsetLine) = ChooseWindow(TargetPart());
        if (dir == AdventureView.Refresh)
        {
            for (var i = 0; i < partItems.Count; i++) partItems[i].Node.Active = i < count;
            for (var i = 0; i < count; i++) flyInDeal(i, dir, offsetLine);
        }
        else
        {
            for (var i = 0; i < count; i++) StartRoutine(FlyIn(i, dir, offsetLine));
        }

        Timer.invoke(TellTutorial, (count * Gap) + flyTime + 0.2f);
    }

    /// <summary>The player's results have come after the cards were drawn.</summary>
    public void RefreshStars()
    {
        foreach (var card in partItems) card.RefreshStars();
    }

    protected override void Created()
    {
        if (Get<ScrollView>() is { } scroll) scroll.onPosisionMove = moveDeal;
        partObj = Template("part");
        effects = new MapEffects(Node, Template("level"));
    }

    private static Node Template(string name) => GM.asset.loadModuleComPrefab("adventure", name) ?? throw new FileNotFoundException($"The map's template {name} is missing.");

    private static void TellTutorial() => TutorManager.SendNotification_TutorGo("Adventure" + Config.TutorExtraMsg.CreateDone);

    /// <summary>The part of an old level that she has played again, else that of the next one. Where this chapter has none, it is that of the last one won.</summary>
    private int TargetPart()
    {
        var won = PkProxy.MaxLevel;
        var again = Opened < won ? PartOf(Opened) : -1;
        return again >= 0 ? again : Math.Max(0, Math.Max(PartOf(won), PartOf(won + 1)));

        int PartOf(int level) => chapter.parts.FindIndex(part => level > 0 && part.Holds(level));
    }

    /// <summary>Decides with which part the first card begins.</summary>
    /// <returns>How many cards are shown, and how many of them lie above the view.</returns>
    private (int Count, int OffsetLine) ChooseWindow(int target)
    {
        var count = chapter.parts.Count;
        startLine = 0;
        if (count <= MostCards) return (count, target >= SeenCards ? count - SeenCards : 0);

        if (target > 2) startLine = count - target > 4 ? target - 1 : count - MostCards;
        return (MostCards, count - target <= 2 ? 2 : 0);
    }

    private static IEnumerator FlyOut(PartItem card, float delay, int x)
    {
        if (delay > 0) yield return Yielders.GetWaitForSeconds(delay);

        PositionTween.Begin(card.Node, flyTime, card.Node.Position with { X = x });
        yield return Yielders.GetWaitForSeconds(flyTime);

        card.Node.Active = false;
    }

    private IEnumerator FlyIn(int index, int dir, int offsetLine)
    {
        yield return Yielders.GetWaitForSeconds(flyTime + Gap + (index * Gap));

        flyInDeal(index, dir, offsetLine);
    }

    private void flyInDeal(int index, int dir, int offsetLine)
    {
        if (index == partItems.Count)
        {
            var made = partObj.Copy();
            made.SetParent(Node, keepWorld: false);
            made.Scale = Vector3.One;
            partItems.Add(made.Add<PartItem>());
            partItems[index].setEff(effects);
        }

        var card = partItems[index];
        var place = new Vector3(0, FirstCardY - (index * itemHeight), 0);
        card.Node.Position = place with { X = dir == AdventureView.Earlier ? -OutsideX : OutsideX };
        card.Node.Active = true;
        Show(card, index, startLine + index);
        PositionTween.Begin(card.Node, flyTime, place);
        if (index > 0) return;

        Get<ScrollView>()?.ResetPosition();
        curposy = (offsetLine * itemHeight) + RestY;
        Node.Position = new Vector3(0, curposy, 0);
        if (Get<Panel>() is { } panel) panel.ClipOffset = new Vector2(0, ClipY - (offsetLine * itemHeight));
    }

    /// <summary>Brings a card that has left the view to the other end, with the part that follows there.</summary>
    private void moveDeal()
    {
        var (y, before) = (Node.Y, curposy);
        curposy = y;
        if (partItems.Count == 0) return;

        var (first, last) = (partItems[0], partItems[^1]);
        if (before < y && last.partIndex < chapter.parts.Count - 1)
        {
            var passed = ((int)y / itemHeight) - (y < 0 && startLine > 0 ? 1 : 0);
            if (first.index < passed) Recycle(0, partItems.Count - 1, last, 1);
        }
        else if (y < before && first.partIndex > 0)
        {
            var reached = ((int)y + scrollHeight) / itemHeight;
            if (reached < last.index) Recycle(partItems.Count - 1, 0, first, -1);
        }
    }

    private void Recycle(int from, int to, PartItem neighbour, int way)
    {
        var card = partItems[from];
        partItems.RemoveAt(from);
        partItems.Insert(to, card);
        card.Node.Position = neighbour.Node.Position - new Vector3(0, way * itemHeight, 0);
        Show(card, neighbour.index + way, neighbour.partIndex + way);
    }

    private void Show(PartItem card, int index, int part)
    {
        var (hadLevelOn, hadLight) = (card.hasLevelOnEff, card.hasLightPotEff);
        card.setInfo(chapter.parts[part]);
        (card.index, card.partIndex) = (index, part);
        if (hadLevelOn && !card.hasLevelOnEff) effects.LevelOn.Active = false;
        if (hadLight && !card.hasLightPotEff) effects.Light.Active = false;
    }
}

/// <summary>What the cards of the map share: each of these exists once and hangs where it is needed.</summary>
public sealed class MapEffects(Node strip, Node levelTemplate)
{
    public Node LevelTemplate { get; } = levelTemplate;

    /// <summary>Glows on the next level to play.</summary>
    public Node LevelOn { get; } = Make(strip, "adventure/nengliang");

    /// <summary>A level wakes up.</summary>
    public Node Activation { get; } = Make(strip, "adventure/jihuo");

    /// <summary>A part is reached for the first time.</summary>
    public Node PartReached { get; } = Make(strip, "adventure/banbiankuang");

    /// <summary>A star lights up.</summary>
    public Node Star { get; } = Make(strip, "pk/dianliang");

    /// <summary>Lies around the card of the current part.</summary>
    public Node Light { get; } = strip.Child("lightPotPane")!;

    /// <summary>Hangs an effect there and plays it from its beginning.</summary>
    public static void Play(Node effect, Node at)
    {
        effect.Active = false;
        effect.SetParent(at, keepWorld: false);
        effect.Position = Vector3.Zero;
        effect.Active = true;
    }

    private static Node Make(Node strip, string name)
    {
        var effect = Node.Copy(GM.asset.loadEffPrefab("effect/prefab/" + name));
        effect.Active = false;
        effect.SetParent(strip, keepWorld: false);
        return effect;
    }
}
