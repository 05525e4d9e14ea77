/*
 * Finds the mood step for a level or a value; both bounds are inclusive, the first match wins, no
 * match gives null.
 */
namespace Orvane;

/// <summary>The steps of a knight's mood.</summary>
public sealed class MoodProxy() : RuleProxy<RuleConf_mood>(NAME, Rules.Conf_moods ?? [])
{
    public const string NAME = "MoodProxy";

    public RuleConf_mood? GetMoodByLevel(int level) => Rows.Find(row => row.Mood_level == level);

    public RuleConf_mood? GetMoodRuleByMoodValue(int moodValue) => Rows.Find(row => row.Min_value <= moodValue && moodValue <= row.Max_value);
}
