using System.Collections;
using System.Numerics;
using Orvane;
using Orvane.Engine;
using Timer = Orvane.Timer;

namespace myspace;

/// <summary>The card of a part: its title, its levels, and what has just been reached in it.</summary>
public sealed class PartItem : Script
{
    private const int NodePitch = 120;
    private const int NodeY = -2;
    private const float ReachedTime = 2;
    private const float ActivationTime = 1;
    private const float StarTime = 1;

    private readonly List<LevelItem> levelItems = [];
    private MapEffects effects = null!;
    private bool isWelcoming;

    [Child("titleLabel")] private Label titleTxt = null!;
    [Child("desLabel")] private Label desTxt = null!;
    [Child("lookStoryBtn")] private Node storyBtn = null!;
    [Child("titleChoose")] private Node titleChooseGO = null!;
    [Child("titleChoose/title")] private Sprite titleChooseSp = null!;
    [Child("titleBg")] private Node titleBGGO = null!;

    /// <summary>Line of the card in the strip.</summary>
    public int index { get; set; }

    /// <summary>Which part of the chapter it shows.</summary>
    public int partIndex { get; set; }

    public Part? partInfo { get; private set; }

    public bool hasLevelOnEff { get; private set; }

    public bool hasLightPotEff { get; private set; }

    private static float Volume => Config.PersistData_effectVolume.Get();

    /// <summary>The part that begins with this level was reached, and she has seen it.</summary>
    public static bool IsWelcomed(int level) => ViewUtil.getCacheByStr(WelcomeKey(level)).Length > 0;

    public void setEff(MapEffects shared) => effects = shared;

    public void setInfo(Part part)
    {
        StopRoutines();
        // The player may have gone on before the ceremony was over.
        if (isWelcoming) effects.PartReached.Active = effects.Activation.Active = isWelcoming = false;
        (partInfo, hasLevelOnEff, hasLightPotEff) = (part, false, false);
        foreach (var node in levelItems) node.Node.Active = false;

        var next = PkProxy.MaxLevel + 1;
        var (isComing, isCurrent, isPassed) = (part.levelMin == 0, part.Holds(next), part.levelMin > 0 && part.levelMax < next);
        if (Get<Sprite>() is { } card) card.sprite = isComing ? "敬请期待" : isCurrent ? "partOn" : isPassed ? "partPass" : "partLock";
        // The present part has a drawn title; one that nobody has drawn is written like those behind it.
        var isDrawn = isCurrent && Assets.HasSprite("common", part.partTitle);
        titleTxt.Text = isPassed || (isCurrent && !isDrawn) ? part.partTitle : "";
        desTxt.Text = isCurrent || isPassed ? part.partDes : "";
        storyBtn.Active = isPassed;
        titleBGGO.Active = isCurrent || isPassed;
        titleChooseGO.Active = isDrawn;
        if (isDrawn) titleChooseSp.sprite = part.partTitle;
        if (isCurrent)
        {
            hasLightPotEff = true;
            MapEffects.Play(effects.Light, Node);
        }

        if (isComing) return;

        var last = GM.test ? part.levelMax : isCurrent ? next : isPassed ? part.levelMax : 0;
        for (var level = part.levelMin; level <= last; level++) ShowLevel(level, next);
    }

    /// <summary>Plays the stories of this part again.</summary>
    public void showStory()
    {
        GM.facade.Send(Notices.OpenModule, MVCConst.STORY);
        // A part without stories ends at once and brings the bars back.
        GM.facade.Send(Notices.HideMainUI);
        GM.facade.Send(Notices.StoryShowPart, partInfo);
    }

    public void RefreshStars()
    {
        foreach (var node in levelItems)
            if (node.Node.Active) node.setStarIcon();
    }

    /// <summary>Sent up by a level whose star lights.</summary>
    public void showStarEff(Node star)
    {
        MapEffects.Play(effects.Star, star);
        Timer.invoke(HideStarEff, StarTime);
    }

    protected override void Created() => ViewUtil.AddClickListener(storyBtn, _ => showStory());

    private void ShowLevel(int level, int next)
    {
        var at = level - partInfo!.levelMin;
        if (at == levelItems.Count) levelItems.Add(Node.Copy(effects.LevelTemplate).Add<LevelItem>());

        var node = levelItems[at];
        node.Node.SetParent(Node, keepWorld: false);
        node.Node.Position = new Vector3(at * NodePitch, NodeY, 0);
        node.Node.Name = $"level{level}";
        node.Node.Active = true;
        node.lv = level;
        node.levelState = level < next ? "levelPass" : level == next ? "levelOn" : "levelLock";
        node.starState = level < next;
        node.setPoint(partInfo.levelMax, next);
        node.setStarIcon();
        if (level == next) Welcome(node, at);
    }

    /// <summary>Marks the next level to play, with ceremony if it has just been reached.</summary>
    private void Welcome(LevelItem node, int at)
    {
        hasLevelOnEff = true;
        // Nobody sees the ceremony of a map that has been left.
        if (PkProxy.curLevel >= node.lv || !IsActive)
        {
            MapEffects.Play(effects.LevelOn, node.Node);
            return;
        }

        var isNewPart = at == 0 && !IsWelcomed(node.lv);
        if (isNewPart) ViewUtil.setCacheByStr(WelcomeKey(node.lv), "true");
        GM.sound.PlayEffect(isNewPart ? "YX011" : "YX098", volume: Volume);
        StartRoutine(Activate(node.Node, isNewPart));
    }

    private IEnumerator Activate(Node node, bool isNewPart)
    {
        isWelcoming = true;
        effects.LevelOn.Active = false;
        if (isNewPart)
        {
            MapEffects.Play(effects.PartReached, Node);
            yield return Yielders.GetWaitForSeconds(ReachedTime);

            effects.PartReached.Active = false;
        }

        MapEffects.Play(effects.Activation, node);
        yield return Yielders.GetWaitForSeconds(ActivationTime);

        MapEffects.Play(effects.LevelOn, node);
        effects.Activation.Active = isWelcoming = false;
    }

    private static string WelcomeKey(int level) => $"{GM.playerId}adventurePartItem{level}";

    private void HideStarEff()
    {
        if (effects.Star.Alive()) effects.Star.Active = false;
    }
}
