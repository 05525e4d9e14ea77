using System.Collections.Immutable;
using Orvane;
using Orvane.Engine;

namespace myspace;

/// <summary>How far the player is in the tutorial, and the links that the battle of a level has to begin with.</summary>
public sealed class TutorStep(int level) : BattleGuide
{
    public const int FirstSkillBall = 120;
    public const int FirstSuperSkillBall = 180;

    /// <summary>From here on she reads at the entry of a level what it asks for.</summary>
    public const int KnowsLevels = 220;

    private static readonly ImmutableDictionary<int, (int Level, ImmutableArray<int> Way)> stepDic = new (int Step, int Level, string Way)[]
    {
        (10, 1, "12 13 14"),
        (20, 1, "21 32 23 14 05 16"),
        (50, 2, "41 32 23 24 35 46"),
        (90, 3, "11 12 13 14 15 16"),
        (100, 3, "41 42 43 44 45 46"),
        (130, 4, "20 30 40 50 51 41 31 21"),
        (140, 4, "05 15 25"),
        (170, 5, "60 61 62 63 64 65 66 67 77 76 75 74 73 72 71 70"),
        (180, 5, "12 22 32"),
        (225, 6, "13 23 33"),
        (240, 8, "11 12 13"),
        (250, 8, "13 14 15 16 26 36"),
        (260, 8, "36 35 34"),
        (270, 8, "34 43 42 31"),
        (300, 21, "01 11 22 23 33"),
    }.ToImmutableDictionary(static row => row.Step, static row => (row.Level, row.Way.Split(' ').Select(Cell).ToImmutableArray()));

    private static readonly PerRun<int> step = new(static () => default);

    /// <summary>
    /// How far she is, in the numbers that her world keeps. A battle may run ahead of what is saved, since it has to be won before that counts.
    /// </summary>
    public static int guideStep { get => step.Value; set => step.Value = value; }

    public override IReadOnlyList<int>? Way => stepDic.TryGetValue(guideStep, out var row) && row.Level == level ? row.Way : null;

    public override bool ForbidsSkillBalls => guideStep is >= 1 and < FirstSkillBall;

    public override int SkillBallCell => guideStep == FirstSuperSkillBall ? Cell("12") : 0;

    /// <param name="name">Row and column, "34".</param>
    public static int Cell(string name) => LevelManager.Key(name[0] - '0', name[1] - '0');
}
