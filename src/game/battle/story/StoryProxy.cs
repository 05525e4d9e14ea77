using Orvane;
using Orvane.Engine;
using Timer = Orvane.Timer;

namespace myspace;

/// <summary>Knows the lines of all stories, and lets a figure appear slowly.</summary>
public sealed class StoryProxy() : Proxy(NAME)
{
    public const string NAME = "StoryProxy";

    private const int RampSteps = 50;
    private const float RampStep = 0.02f;

    private static readonly PerRun<Dictionary<string, List<RuleConf_story>>> stories = new(() => []);

    private Skeleton? skeleton;
    private int alphaIndex;

    /// <summary>The lines by level and phase: "71" is the story after level 7, "120" the one before level 12.</summary>
    public static Dictionary<string, List<RuleConf_story>> storyDic => stories.Value;

    public static List<RuleConf_story>? getCurStory(string isafter, int level) =>
        storyDic.GetValueOrDefault(level.ToString() + isafter);

    public void init() => init(UUPack.RuleData?.Conf_storys ?? []);

    /// <summary>Lines of one story stay in their order, wherever in the table they stand.</summary>
    public void init(IEnumerable<RuleConf_story> rows)
    {
        storyDic.Clear();
        foreach (var row in rows)
        {
            var key = row.Level_id + row.Is_after;
            if (!storyDic.TryGetValue(key, out var lines)) storyDic[key] = lines = [];
            lines.Add(row);
        }
    }

    public void setSkeletonAlpha(Skeleton skeleton)
    {
        this.skeleton = skeleton;
        alphaIndex = 0;
        skeleton.Color = skeleton.Color with { A = 0 };
        Timer.invoke(skeletonAlphaDeal, RampStep, RampSteps);
    }

    public void skeletonAlphaDeal()
    {
        if (skeleton.Alive()) skeleton.Color = skeleton.Color with { A = alphaIndex * RampStep };
        alphaIndex++;
    }
}
