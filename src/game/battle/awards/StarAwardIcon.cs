using Orvane;
using Orvane.Engine;

namespace myspace;

/// <summary>The stars of the chapter in view, with a mark while a reward waits for them.</summary>
public sealed class StarAwardIcon : Script
{
    private const int StarsPerLevel = 3;

    /// <summary>Claimed steps: chapter, stars needed.</summary>
    private readonly HashSet<(int Chapter, int Star)> claimed = [];

    private int partIndex;
    private int haveStarNum;
    private bool isKnown;

    [Child("Label")] private Label starNumLabel = null!;
    [Child("redPot")] private Node redPotGO = null!;

    public string starNum => starNumLabel.Text;

    public StarAwardPane? starAwardPane { get; private set; }

    /// <summary>Steps of a chapter, lowest first as in the table.</summary>
    public static IEnumerable<RuleConf_world_map_category_reward> StepsOf(int chapter) =>
        (UUPack.RuleData?.Conf_world_map_category_rewards ?? []).Where(row => row.Cate_id == chapter);

    public bool HasClaimed(int star) => claimed.Contains((partIndex, star));

    public void setInfo(int partIndex, Chapter chapter)
    {
        this.partIndex = partIndex;
        haveStarNum = 0;
        var possible = 0;
        for (var level = Math.Max(1, chapter.startLevel); level <= chapter.endLevel; level++)
        {
            possible += StarsPerLevel;
            haveStarNum += PkProxy.historyBattleLevelDic.GetValueOrDefault(level.ToString())?.MaxStar ?? 0;
        }

        starNumLabel.Text = $"{haveStarNum}/{possible}";
        flushRedPot();
        if (!isKnown) AskClaimed();
    }

    public void flushRedPot() => redPotGO.Active = isKnown && StepsOf(partIndex).Any(step => step.Star <= haveStarNum && !HasClaimed(step.Star));

    public void openStarAwardPane(Node? go)
    {
        if (starAwardPane.Alive()) return;

        starAwardPane = StarAwardPane.Create(Node);
        starAwardPane.setInfo(partIndex, starNum, haveStarNum, HasClaimed);
    }

    /// <summary>A step has been claimed, perhaps of a chapter that is no longer in view.</summary>
    public void getStarAwardSec(int chapter, int star)
    {
        claimed.Add((chapter, star));
        flushRedPot();
    }

    /// <summary>Asks which steps are claimed. An answer may have been lost, or another device have been quicker.</summary>
    public void AskClaimed()
    {
        isKnown = true;
        NetManager.Send<List<string>>(new LevelCateRewardRQ { Type = LevelCateRewardRQ.Claimed }, Know, () => isKnown = false);
    }

    /// <summary>The map is left.</summary>
    public void closeStarAwardPane()
    {
        if (starAwardPane.Alive()) starAwardPane.Remove();
        starAwardPane = null;
    }

    protected override void Created()
    {
        ViewUtil.AddClickListener(Node, openStarAwardPane);
        AskClaimed();
    }

    private void Know(List<string>? rows)
    {
        foreach (var row in rows ?? [])
            if (row.Split(',') is [var chapter, var star] && int.TryParse(chapter, out var at) && int.TryParse(star, out var needed))
                claimed.Add((at, needed));

        if (!this.Alive()) return;

        flushRedPot();
        if (starAwardPane.Alive()) starAwardPane.Draw();
    }
}
