/*
 * Adds up the points of a battle and keeps, for each of four sources, a list of what was earned.
 * Link, skill ball and ball points pass through Add, which raises the total and the tally of the
 * current link together. A new link restarts that tally, so addLinkScore has to come before the
 * other points of the same link.
 */
namespace Orvane;

/// <summary>The points of a battle, and where they came from.</summary>
public sealed class CalScore(Battle battle)
{
    public const int StepToSkillScore = 5000;

    private const int OfABall = 200;
    private const int OfASkillBall = 2000;
    private const int OfAGreatSkillBall = 10000;

    private readonly List<int> skillEquScore = [];
    private readonly List<int> normalEquScore = [];
    private readonly List<int> stepEquScore = [];
    private readonly List<int> linkEquScore = [];

    public int score { get; private set; }

    /// <summary>Points of the link that is being resolved.</summary>
    public int addedScore { get; private set; }

    public int starCount => battle.Rules.Stars.Count(mark => score >= mark);

    /// <summary>Skill balls, balls, moves and links, each joined by "|".</summary>
    public string scoreInfo => $"{Join(skillEquScore, "")},{Join(normalEquScore, "")},{Join(stepEquScore, "0")},{Join(linkEquScore, "0")},";

    internal void Clear()
    {
        score = addedScore = 0;
        foreach (var list in (ReadOnlySpan<List<int>>)[skillEquScore, normalEquScore, stepEquScore, linkEquScore]) list.Clear();
    }

    internal void addLinkScore(List<EquItem> link)
    {
        // The worth of a ball grows with the length: 3 balls give 3 × 120 = 360, 5 give 5 × 140 =
        // 700. Normal balls with equNum above 1 add 200 for each unit of it.
        var points = link.Count * ((10 * link.Count) + 90);
        foreach (var element in link)
            if (element.isNormal && element.equNum > 1) points += OfABall * element.equNum;

        addedScore = 0;
        Add(points);
        linkEquScore.Add(points);
    }

    internal void addSkillEquScore(int type)
    {
        // The list keeps the type and not the points: 0 earns 2000, any other type 10000.
        Add(type == 0 ? OfASkillBall : OfAGreatSkillBall);
        skillEquScore.Add(type);
    }

    internal void addNormalScore(int times)
    {
        Add(OfABall * times);
        normalEquScore.Add(times);
    }

    internal void addStepToSkillScore(int stepCount)
    {
        // Bypasses Add, so points for left moves raise the total but not the link's tally.
        score += StepToSkillScore * stepCount;
        stepEquScore.Add(stepCount);
    }

    /// <summary>
    /// Before anything is scored, scoreInfo reads ",,0,0,".
    /// </summary>
    private static string Join(List<int> numbers, string none) =>
        numbers.Count == 0 ? none : string.Join('|', numbers.Select(static number => number.ToString()));

    private void Add(int points)
    {
        score += points;
        addedScore += points;
    }
}
