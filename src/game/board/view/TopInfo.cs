using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>The bar above the battle: moves, goals, points with their stars, and the strength of the link.</summary>
public sealed class TopInfo : Script
{
    private const float PulseTime = 0.3f;
    private const float TickTime = 0.5f;

    // Where the two rings of the link's gauge end, in balls.
    private const int FirstRing = 8;
    private const int SecondRing = 15;
    private const int Told = 3;

    // A very tall screen shows more at its sides as well.
    private const float TallShare = 1.6f;

    private readonly Sprite[] stepSp = new Sprite[2];
    private readonly Sprite[] superEqu_Num = new Sprite[2];
    private readonly Sprite[] stars = new Sprite[3];
    private readonly Node[] targets = new Node[2];
    private readonly int[] goalsLeft = new int[2];
    private Node step = null!;
    private Node few = null!;
    private Node endless = null!;
    private Node superSkill = null!;
    private Sprite superEquSp = null!;
    private Sprite superEquGraySp = null!;
    private Sprite blueRingSp = null!;
    private Sprite redRingSp = null!;
    private Sprite line = null!;
    private Label points = null!;
    private int[] marks = [1, 2, 3];
    private int score;
    private int shown;
    private float from;
    private float began;
    private float runs;
    private int lit;
    private int moves;

    /// <summary>Where the gauge of the link shines.</summary>
    public Vector3 effPos => superSkill.Position;

    /// <summary>Where the moves that are left stand.</summary>
    public Vector3 StepGOPpos => step.Position;

    // The page is laid out for the widest screen. On others this much is missing at either side.
    private static float offset => Math.Max(0, Screen.UnitHeight * (Config.MaxAspect - Screen.Aspect) / 2) - (Screen.IsTall ? TallShare * Config.Self_DeltaWidth : 0);

    internal void FindParts()
    {
        for (var i = 0; i < 2; i++) (stepSp[i], superEqu_Num[i]) = (Node.Child<Sprite>($"step/num{i}")!, Node.Child<Sprite>($"superSkill/num{i}")!);
        for (var i = 0; i < 3; i++) stars[i] = Node.Child<Sprite>($"calScore/star{i + 1}")!;
        for (var i = 0; i < 2; i++) targets[i] = Node.Child($"target/target{i + 1}")!;
        step = Node.Child("step")!;
        few = Node.Child("step/light")!;
        endless = Node.Child("step/endless")!;
        superSkill = Node.Child("superSkill")!;
        superEquSp = Node.Child<Sprite>("superSkill/equ")!;
        superEquGraySp = Node.Child<Sprite>("superSkill/skillequ")!;
        blueRingSp = Node.Child<Sprite>("superSkill/blueRing")!;
        redRingSp = Node.Child<Sprite>("superSkill/redRing")!;
        line = Node.Child<Sprite>("calScore/scoreLine")!;
        points = Node.Child<Label>("calScore/Label")!;
        foreach (var part in (ReadOnlySpan<string>)["stop", "calScore", "target", "step", "superSkill", "../equMap/resetBtn", "../equMap/hamerBtn", "../equMap/magicBtn"]) Fit(part);
    }

    private void Fit(string part)
    {
        var node = Node.Child(part)!;
        node.X -= MathF.Sign(node.X) * offset;
    }

    protected override void EveryFrame()
    {
        if (shown >= score) return;

        shown = (int)float.Lerp(from, score, Math.Clamp((Clock.Time - began) / Math.Max(runs, 0.01f), 0, 1));
        points.Text = shown.ToString();
        Fill();
    }

    /// <summary>While moves turn into skills, their number stands above the dark.</summary>
    internal void setStepToSkilDeal() => step.SetParent(Node.Parent!.Child("blackPane"), keepWorld: false);

    internal void resetStepGO() => step.SetParent(Node, keepWorld: false);

    internal Vector3 GoalPlace(int index) => Vector3.Lerp(targets[0].Position, targets[1].Position, index) + targets[0].Parent!.Position;

    /// <param name="isWarning">The player still needs them.</param>
    /// <param name="isFound">One has just come back.</param>
    internal void Moves(int left, bool isWarning, bool isFound)
    {
        endless.Active = left < 0;
        var isFew = isWarning && left is >= 0 and <= StepCount.Few;
        Write(stepSp, left, isFew ? "nr" : "n", 34);
        few.Active = isFew;
        // Bought moves are no warning.
        var isLost = isFew && left < moves;
        moves = left;
        if (isLost) GM.sound.Play("YX093", repeat: true);
        if (!isLost && !isFound) return;

        // What arrives bursts first.
        foreach (var digit in stepSp) Pulse(digit.Node, isFound ? 1.5f : 1.35f, isFound ? 2 * PulseTime : PulseTime);
    }

    /// <returns>Goals that have come nearer, by their places.</returns>
    internal List<int> Goals(Battle battle)
    {
        var nearer = new List<int>();
        for (var i = 0; i < 2; i++)
        {
            var isAsked = i < battle.Rules.Goals.Count;
            targets[i].Active = isAsked;
            if (!isAsked) continue;

            var goal = battle.Rules.Goals[i];
            var left = battle.Target.targetDic.GetValueOrDefault(goal.Kind, goal.Count);
            var icon = targets[i].Child<Sprite>("icon")!;
            icon.sprite = IconOf(battle.Tables, goal.Kind);
            targets[i].Child<Label>("num")!.Text = left.ToString();
            targets[i].Child("num")!.Active = left > 0;
            targets[i].Child("completeIcon")!.Active = left == 0;
            // Flowers can grow again.
            if (goalsLeft[i] > 0 && left != goalsLeft[i])
            {
                Pulse(icon.Node, 1.25f, 0.15f);
                Pulse(targets[i].Child("num")!, 2, 2 * PulseTime);
            }

            if (left < goalsLeft[i]) nearer.Add(i);

            goalsLeft[i] = left;
        }

        return nearer;
    }

    /// <summary>A goal is reached, or hit again after that.</summary>
    internal void Tick(int index)
    {
        var tick = targets[index].Child("completeIcon")!;
        tick.Scale = new Vector3(2, 2, 1);
        tick.Get<Sprite>()!.Alpha = 0.5f;
        ScaleTween.Begin(tick, TickTime, Vector3.One);
        AlphaTween.Begin(tick, TickTime, 1);
    }

    /// <summary>The picture that stands for a goal.</summary>
    internal static string IconOf(BattleTables tables, string kind) =>
        tables.Targets.TryGetValue(kind, out var row) ? row.Row.Sprite_name is { } name && row.Sprites[0] != "touming" ? row.Sprites[0] : kind switch
        {
            "xiangyu" => "cake1",
            "huifu" => "crystal1",
            _ => "any",
        }
        : "enemy";

    internal void Begin(Battle battle)
    {
        marks = battle.Rules.Stars;
        // What another battle still had to do is no news.
        Array.Clear(goalsLeft);
        score = shown = lit = 0;
        points.Text = "0";
        for (var i = 0; i < 3; i++) stars[i].sprite = $"星星暗{i + 1}";
        Fill();
        flushTempPower(0);
    }

    /// <summary>Lets the points run up.</summary>
    internal void Score(int points, float seconds)
    {
        if (points <= score) return;

        (score, from, began, runs) = (points, shown, Clock.Time, seconds);
    }

    /// <param name="count">Balls in the link; 0: none.</param>
    internal void flushTempPower(int count)
    {
        // The ball that such a link leaves behind, and how near it is.
        superEquSp.sprite = superEquGraySp.sprite = Grades.LinkCountGrade3(count) ? "superSkillDown" : "normalSkillDown";
        superEquSp.FillAmount = (float)count / SecondRing;
        blueRingSp.FillAmount = (float)count / FirstRing;
        redRingSp.FillAmount = (float)(count - FirstRing) / (SecondRing - FirstRing);
        Write(superEqu_Num, count < Told ? -1 : count, "l", 24);
    }

    /// <summary>Writes a number with pictures of its digits, in the middle; nothing below 0.</summary>
    private static void Write(Sprite[] digits, int number, string style, int width)
    {
        var text = number.ToString();
        var first = (text.Length - 1) * -width / 2f;
        for (var i = 0; i < digits.Length; i++)
        {
            digits[i].Node.Active = number >= 0 && i < text.Length;
            if (!digits[i].Node.Active) continue;

            digits[i].sprite = style + text[i];
            digits[i].Node.X = first + (i * width);
        }
    }

    private void Fill()
    {
        var (one, two, three) = (marks[0], marks[1], marks[2]);
        line.FillAmount = shown < one ? 0.35f + (0.15f * shown / Math.Max(one, 1))
            : shown < two ? 0.55f + (0.2f * (shown - one) / Math.Max(two - one, 1))
            : shown < three ? 0.75f + (0.25f * (shown - two) / Math.Max(three - two, 1))
            : 1;
        var reached = shown >= three ? 3 : shown >= two ? 2 : shown >= one ? 1 : 0;
        while (lit < reached)
        {
            var star = stars[lit++];
            star.sprite = $"星星亮{lit}";
            star.Node.Scale = new Vector3(1.8f, 1.8f, 1);
            ScaleTween.Begin(star.Node, 0.4f, Vector3.One);
            StarLit?.Invoke(star.Node);
        }
    }

    private static void Pulse(Node node, float size, float seconds)
    {
        Tween.Kill(node);
        new Sequence().Append(Tween.Scale(node, new Vector3(size, size, 1), seconds / 2)).Append(Tween.Scale(node, Vector3.One, seconds / 2)).Id(node).Play();
    }

    /// <summary>Told when a star lights up.</summary>
    internal Action<Node>? StarLit { get; set; }
}
