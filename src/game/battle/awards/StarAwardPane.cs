/*
 * Shows up to three star steps of a chapter, with a line that fills towards them. Create copies
 * the prefab, and setInfo then adds the items to the rows and starts the pop-up, once per pane.
 * Created sends Pop for the dark blocker, and close or Remove sends the Push that answers it, with
 * IsOpen keeping that to one. EveryFrame closes the pane on a tap above or below it.
 */
using System.Numerics;
using Orvane;
using Orvane.Engine;

namespace myspace;

/// <summary>The rewards for a chapter's stars. It is made for each opening.</summary>
public sealed class StarAwardPane : Script, ISheet
{
    private const int Depth = 101;
    private const int Steps = 3;
    private const float Top = 390;
    private const float Bottom = -360;

    /// <summary>Where the marks of the steps stand on the line.</summary>
    private static readonly System.Collections.Immutable.ImmutableArray<float> marks = [0, 0.33f, 0.64f, 1];

    [Child("starNumLabel")] private Label starNumLabel = null!;
    [Child("processLineBG/line")] private Sprite processLine = null!;

    public bool IsOpen { get; private set; } = true;

    private static PoshVO Dark => new(Depth, PopBlockerType.BlackBlocker);

    /// <summary>Opens in the middle of the page, wherever the button stands.</summary>
    public static StarAwardPane Create(Node button)
    {
        var made = Node.Copy(GM.asset.loadModuleComPrefab("adventure", "starAwardPane"));
        made.SetParent(button, keepWorld: false);
        // Takes back the button's own offset: a button at (200, 50) gets the pane at (-200, -50),
        // its parent's origin.
        made.Position = -button.Position;
        return made.Add<StarAwardPane>();
    }

    /// <summary>How much of the line is filled: each step's share grows evenly to its mark.</summary>
    public static float Fill(IReadOnlyList<int> steps, int stars)
    {
        // With steps 5, 10, 15 and 7 stars, the second step is the first not reached: 0.33 + 0.31
        // * (7 - 5) / (10 - 5) = 0.454. For stars from 0 up the divisor is above 0, since stars
        // have reached before but not steps[i]. No steps at all give a full line.
        var before = 0;
        for (var i = 0; i < Math.Min(steps.Count, Steps); before = steps[i], i++)
            if (stars < steps[i]) return marks[i] + ((marks[i + 1] - marks[i]) * Math.Max(0, stars - before) / (steps[i] - before));

        return 1;
    }

    public void setInfo(int partIndex, string starNumStr, int haveStarNum, Func<int, bool> hasClaimed)
    {
        var steps = StarAwardIcon.StepsOf(partIndex).Take(Steps).ToList();
        for (var i = 0; i < Steps; i++)
        {
            var row = Node.Child($"starItem{i + 1}")!;
            row.Active = i < steps.Count;
            if (i >= steps.Count) continue;

            row.Add<StarAwardItem>().setInfo(partIndex, steps[i].Reward ?? "", steps[i].Star, haveStarNum, hasClaimed(steps[i].Star));
            Node.Child<Sprite>($"starLight{i + 1}")!.sprite = steps[i].Star <= haveStarNum ? "中_亮" : "中_暗";
            Node.Child<Label>($"starNumLabel{i + 1}")!.Text = steps[i].Star.ToString();
        }

        processLine.FillAmount = Fill(steps.ConvertAll(static step => step.Star), haveStarNum);
        starNumLabel.Text = starNumStr;
        Get<BasePopView>()?.Pop();
    }

    public void Back() => close(null);

    public void Draw()
    {
        foreach (var row in Node.AllBelow<StarAwardItem>()) row.Draw();
    }

    public void close(Node? go)
    {
        if (!IsOpen) return;

        // Set before the closing motion, during which the node still lives, so that a second tap
        // does nothing.
        IsOpen = false;
        GM.facade.Send(Notices.Push, Dark);
        if (Get<BasePopView>() is { } pop) pop.Push(Node.Destroy);
        else Node.Destroy();
    }

    /// <summary>At once: the page below it goes.</summary>
    public void Remove()
    {
        // After close the Push is already sent; the node still goes at once, without waiting for
        // the motion.
        if (IsOpen) GM.facade.Send(Notices.Push, Dark);
        IsOpen = false;
        Node.Destroy();
    }

    protected override void Created() => GM.facade.Send(Notices.Pop, Dark);

    protected override void EveryFrame()
    {
        // A tap that closes the reward window lies outside, too.
        if (!Input.WentUp || Sheets.Front != this || Sheets.IsAsking(this) || Input.MayBeSecondTap(Input.Position) || Camera.Main is not { } camera) return;

        var point = camera.ScreenToWorld(Input.Position) - (Node.Parent?.WorldPosition ?? Vector3.Zero) - Node.Position;
        // Height alone decides: 400 closes, while a tap far to the left at height 0 does not.
        if (point.Y is > Top or < Bottom) close(null);
    }
}
