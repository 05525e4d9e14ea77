using System.Collections;
using Orvane;
using Orvane.Engine;

namespace myspace;

/// <summary>The button of a level, with its stars and the dots that lead to the next one.</summary>
public sealed class LevelItem : Script
{
    private const int StarCount = 3;
    private const float StarGap = 0.5f;
    private const string Lit = "星星亮1";
    private const string Dark = "星星暗1";

    private readonly List<Sprite> starSps = [];
    private readonly List<Sprite> pointSps = [];
    private int level;

    [Child("Label")] private Label levelLabel = null!;

    /// <summary>The level it stands for. Nodes are used again for others.</summary>
    public int lv
    {
        get => level;
        set
        {
            level = value;
            levelLabel.Text = Key;
        }
    }

    /// <summary>"levelPass", "levelOn" or "levelLock": the name of its picture.</summary>
    public string levelState
    {
        get => Get<Sprite>()?.sprite ?? "";
        set
        {
            if (Get<Sprite>() is { } picture) picture.sprite = value;
            levelLabel.Color = Color.Parse(value == "levelOn" ? "5A2A1E" : "FFFFFF");
        }
    }

    public bool starState
    {
        set
        {
            foreach (var star in starSps) star.Node.Active = value;
        }
    }

    private string Key => level.ToString();

    public void levelClick(Node go)
    {
        PkProxy.isOnPassLv = level == PkProxy.MaxLevel + 1;
        SendUp("openLevel", level);
    }

    public void setPoint(int lvMax, int curLv)
    {
        foreach (var point in pointSps)
        {
            point.Node.Active = level < lvMax && level < curLv;
            point.sprite = levelState == "levelPass" ? "potLight" : "potGray";
        }
    }

    /// <summary>Draws the best result. Stars that are new here light up one after the other.</summary>
    public void setStarIcon()
    {
        StopRoutines();
        var best = PkProxy.historyBattleLevelDic.GetValueOrDefault(Key)?.MaxStar ?? 0;
        var isKnown = PkProxy.preBattleLevelDic.TryGetValue(Key, out var shown) && shown.MaxStar >= best;
        for (var i = 0; i < StarCount; i++) starSps[i].sprite = i < best && isKnown ? Lit : Dark;
        if (PkProxy.historyBattleLevelDic.ContainsKey(Key)) PkProxy.preBattleLevelDeal(Key);
        if (!isKnown && best > 0) StartRoutine(LightStars(best));
    }

    protected override void Created()
    {
        for (var i = 0; i < StarCount; i++)
        {
            starSps.Add(Node.Child<Sprite>($"star{i}")!);
            pointSps.Add(Node.Child<Sprite>($"point{i}")!);
        }

        ViewUtil.AddClickListener(Node, levelClick, addScale: true);
    }

    // A node that shows another level meanwhile has stopped this.
    private IEnumerator LightStars(int count)
    {
        for (var i = 0; i < count; i++)
        {
            yield return Yielders.GetWaitForSeconds(StarGap);

            SendUp("showStarEff", starSps[i].Node);
            starSps[i].sprite = Lit;
            GM.sound.Play("YX101", repeat: true);
        }
    }
}
