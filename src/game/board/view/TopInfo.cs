using System.Globalization;
using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>The bar above the battle: moves, goals, points with their stars, and the strength of the link.</summary>
public sealed class TopInfo : Script
{
    private const int CountSteps = 20;
    private const int StrongLink = 15;

    private static readonly System.Collections.Immutable.ImmutableArray<string> digits = ["step/num0", "step/num1"];

    private readonly Sprite[] stepSp = new Sprite[2];
    private readonly Sprite[] stars = new Sprite[3];
    private readonly Node[] targets = new Node[2];
    private readonly int[] goalsLeft = new int[2];
    private Node few = null!;
    private Node endless = null!;
    private Sprite gauge = null!;
    private Sprite line = null!;
    private Label points = null!;
    private Label linkCount = null!;
    private int[] marks = [1, 2, 3];
    private int score;
    private int shown;
    private int increment;
    private int lit;
    private int moves;

    /// <summary>Where the gauge shines.</summary>
    public Vector3 effPos => gauge.Node.Parent!.Position;

    internal void FindParts()
    {
        for (var i = 0; i < 2; i++) stepSp[i] = Node.Child<Sprite>(digits[i])!;
        for (var i = 0; i < 3; i++) stars[i] = Node.Child<Sprite>($"calScore/star{i + 1}")!;
        for (var i = 0; i < 2; i++) targets[i] = Node.Child($"target/target{i + 1}")!;
        few = Node.Child("step/light")!;
        endless = Node.Child("step/endless")!;
        gauge = Node.Child<Sprite>("step/gauge")!;
        linkCount = Node.Child<Label>("step/count")!;
        line = Node.Child<Sprite>("calScore/scoreLine")!;
        points = Node.Child<Label>("calScore/Label")!;
    }

    protected override void EveryFrame()
    {
        if (shown >= score) return;

        shown = Math.Min(score, shown + increment);
        points.Text = shown.ToString(CultureInfo.InvariantCulture);
        Fill();
    }

    internal Vector3 GoalPlace(int index) => targets[Math.Clamp(index, 0, 1)].Position + targets[0].Parent!.Position;

    internal void Moves(int left)
    {
        moves = left;
        endless.Active = left < 0;
        var text = left.ToString(CultureInfo.InvariantCulture);
        var isFew = left is >= 0 and <= StepCount.Few;
        var width = text.Length > 1 ? 34 : 0;
        for (var i = 0; i < 2; i++)
        {
            stepSp[i].Node.Active = left >= 0 && i < text.Length;
            if (!stepSp[i].Node.Active) continue;

            stepSp[i].sprite = (isFew ? "nr" : "n") + text[i];
            stepSp[i].Node.X = (i * width) - (width / 2);
        }

        if (isFew && !few.Active && left > 0) GM.sound.Play("YX093");
        few.Active = isFew;
    }

    internal void Goals(Battle battle)
    {
        for (var i = 0; i < 2; i++)
        {
            var isAsked = i < battle.Rules.Goals.Count;
            targets[i].Active = isAsked;
            if (!isAsked) continue;

            var goal = battle.Rules.Goals[i];
            var left = battle.Target.targetDic.GetValueOrDefault(goal.Kind, goal.Count);
            var icon = targets[i].Child<Sprite>("icon")!;
            icon.sprite = IconOf(battle.Tables, goal.Kind);
            targets[i].Child<Label>("num")!.Text = left.ToString(CultureInfo.InvariantCulture);
            targets[i].Child("num")!.Active = left > 0;
            var done = targets[i].Child("completeIcon")!;
            if (left == 0 && !done.Active)
            {
                done.Scale = new Vector3(2, 2, 1);
                ScaleTween.Begin(done, 0.5f, Vector3.One);
            }

            done.Active = left == 0;
            if (left < goalsLeft[i])
            {
                Tween.Kill(icon);
                new Sequence().Append(Tween.Scale(icon.Node, new Vector3(1.25f, 1.25f, 1), 0.1f)).Append(Tween.Scale(icon.Node, Vector3.One, 0.2f)).Id(icon).Play();
            }

            goalsLeft[i] = left;
        }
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

    internal void Begin(int[] starMarks)
    {
        marks = starMarks;
        score = shown = lit = 0;
        points.Text = "0";
        for (var i = 0; i < 3; i++) stars[i].sprite = $"星星暗{i + 1}";
        Fill();
        flushTempPower(-1);
    }

    internal void Score(Battle battle)
    {
        score = battle.Score.score;
        increment = ((score - shown) / CountSteps) + 1;
    }

    /// <param name="count">Balls in the link; −1: none.</param>
    internal void flushTempPower(int count)
    {
        gauge.Node.Active = linkCount.Node.Active = count > 0;
        if (count <= 0) return;

        gauge.sprite = Grades.LinkCountGrade3(count) ? "gauge-red" : "gauge-blue";
        gauge.FillAmount = Math.Min(1, (float)count / StrongLink);
        linkCount.Text = $"×{count}";
    }

    private void Fill()
    {
        var (one, two, three) = (marks[0], marks[1], marks[2]);
        line.FillAmount = shown < one ? 0.35f + (0.15f * shown / Math.Max(one, 1))
            : shown < two ? 0.55f + (0.2f * (shown - one) / Math.Max(two - one, 1))
            : shown < three ? 0.75f + (0.25f * (shown - two) / Math.Max(three - two, 1))
            : 1;
        var reached = shown >= three ? 3 : shown >= two ? 2 : shown >= one ? 1 : 0;
        if (reached != lit + 1) return;

        stars[lit].sprite = $"星星亮{reached}";
        stars[lit].Node.Scale = new Vector3(1.8f, 1.8f, 1);
        ScaleTween.Begin(stars[lit].Node, 0.4f, Vector3.One);
        lit = reached;
        StarLit?.Invoke(stars[reached - 1].Node);
    }

    /// <summary>Told when a star lights up.</summary>
    internal Action<Node>? StarLit { get; set; }
}
