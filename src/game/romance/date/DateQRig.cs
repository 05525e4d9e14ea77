/*
 * Moves the knight's figure over the boxes of the ChessBoard, either placing him at once or
 * hopping box by box in a coroutine, while DateStepNum counts down the hops. InitialAction has to
 * run first, because it finds the skeleton and the fade and measures the scale and shadow offset
 * that the other methods use. The tweens of a walk carry this object as their Id, which lets a new
 * Move kill them all together.
 */
using System.Collections;
using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>The small figure of the knight who walks round the lake.</summary>
public sealed class DateQRig : BaseGO
{
    /// <summary>Where he stands, seen from his box.</summary>
    [SameInEveryRun] public static readonly Vector3 Offset = new(20, 72, 0);

    private const int Boxes = DateEvening.Boxes;

    private RigTweenColor_Normal tween = null!;
    private Skeleton skeletonAnimation = null!;
    private Vector3 shadowOffset;
    private Vector3 size;

    public DateStepNum stepNum { get; set; } = null!;

    public Node shadow { get; set; } = null!;

    /// <summary>His face in a frame, while he is inside.</summary>
    public PictureWidget headIMG { get; set; } = null!;

    /// <summary>Seconds for each hop.</summary>
    public float duration { get; set; } = 1;

    public float jumpPower { get; set; } = 100;

    public int jumpNum { get; set; } = 1;

    /// <summary>
    /// Set to the goal as soon as a walk begins, so during the hops it is ahead of the box he is
    /// seen on.
    /// </summary>
    public int curPosIndex { get; private set; }

    private static ChessBoard Board => ChessBoard.Instance!;

    public void SetPortrait(string skinCode)
    {
        // DisplayKnight calls this on each redraw; without the comparison the standby animation
        // would start over each time. If no figure is loaded, the former one stays.
        if (GM.asset.Orvane_loadRigQAnimation(skinCode) is { } figure && skeletonAnimation.Data != figure)
        {
            skeletonAnimation.Data = figure;
            skeletonAnimation.Initialise(overwrite: true);
            skeletonAnimation.Play("standby", loop: true);
        }

        // A skin without a face picture of its own borrows the one filed under its knight's code.
        headIMG.Picture = AssetManager.Has<Picture>("textures/knighthead/" + skinCode)
            ? GM.asset.getTexture(skinCode, "knighthead")
            : GM.asset.getTexture(SkinProxy.GetKnightCode(skinCode), "knighthead");
    }

    /// <param name="isInside">In a shop, or at a bell: only his face is seen.</param>
    public void SetState(bool isInside)
    {
        skeletonAnimation.Node.Active = !isInside;
        headIMG.Node.Parent!.Active = isInside;
    }

    public void SetDepth(int depth) => skeletonAnimation.SortingOrder = depth;

    public void FadeIn(float seconds) => tween.FadeIn(seconds);

    public void FadeOut(float seconds) => tween.FadeOut(seconds);

    /// <summary>Always forwards round the lake.</summary>
    /// <param name="isInside">There only his face will be seen.</param>
    public void Move(int targetIndex, bool imediately, bool isInside, Action? callback = null)
    {
        SetState(false);
        // Drops a walk that is still under way, whose callback then never runs. The scale is reset
        // below because a squash may have been killed halfway.
        StopRoutines();
        Tween.Kill(this);
        skeletonAnimation.Node.Scale = size;
        if (imediately)
        {
            Place(targetIndex);
            End();
            return;
        }

        // The modulo carries him past the last box: with 20 boxes, going from 18 to 2 gives (2 -
        // 18 + 20) % 20 = 4 hops, to 19, 0, 1 and 2. For the box he is on it gives none, and End
        // follows at once. ToArray is needed because the query reads curPosIndex, which changes on
        // the next line.
        var hops = Enumerable.Range(1, (targetIndex - curPosIndex + Boxes) % Boxes).Select(step => (curPosIndex + step) % Boxes).ToArray();
        curPosIndex = targetIndex;
        StartRoutine(Hop(hops, End));

        void End()
        {
            // The callback still finds the whole figure; only afterwards does the face take its
            // place.
            callback?.Invoke();
            if (isInside) SetState(true);
        }
    }

    protected override void InitialAction()
    {
        tween = Node.Below<RigTweenColor_Normal>(hidden: true) ?? throw new InvalidOperationException($"{this} can't fade.");
        skeletonAnimation = Node.Below<Skeleton>(hidden: true) ?? throw new InvalidOperationException($"{this} needs a figure.");
        shadowOffset = shadow.Position - Node.Position;
        size = skeletonAnimation.Node.Scale;
    }

    private IEnumerator Hop(int[] boxes, Action end)
    {
        for (var i = 0; i < boxes.Length; i++)
        {
            // Counts the hop about to start, so three hops show 3, 2, 1, and the number vanishes
            // after the last landing.
            stepNum.SetNum(boxes.Length - i);
            yield return MoveStep(boxes[i]).Play();

            Board.Tread(boxes[i]);
            Squash();
        }

        stepNum.SetNum(0);
        end();
    }

    /// <summary>One hop. Its shadow slides along the ground.</summary>
    private Tween MoveStep(int index)
    {
        var target = Board.GetBoxPosition(index) + Offset;
        Face(Node.X - target.X);
        SetDepth(Board.GetBoxDepth(index) + 1);
        GM.sound.Play("YX103");
        // The shadow starts here, while the jump is only returned and starts when Hop plays it.
        // Both take the same duration, so they land together.
        Tween.Position(shadow, target + shadowOffset, duration).Id(this).Play();
        return Tween.Jump(Node, target, jumpPower, jumpNum, duration).Id(this);
    }

    private void Place(int index)
    {
        stepNum.SetNum(0);
        curPosIndex = index;
        Node.Position = Board.GetBoxPosition(index) + Offset;
        shadow.Position = Node.Position + shadowOffset;
        // Without a hop to go by, he faces as if he had come from the box before; for box 0 the
        // modulo makes that the last one.
        Face(Board.GetBoxPosition((index + Boxes - 1) % Boxes).X - Board.GetBoxPosition(index).X);
        SetDepth(Board.GetBoxDepth(index) + 1);
    }

    /// <summary>He looks to the left as he is drawn.</summary>
    private void Face(float toLeft) => skeletonAnimation.Node.Parent!.Scale = new Vector3(toLeft < 0 ? -1 : 1, 1, 1);

    private void Squash()
    {
        var figure = skeletonAnimation.Node;
        var landed = size * new Vector3(1.04f, 0.94f, 1);
        // Nobody waits for this, so it overlaps the start of the next hop. It scales the figure's
        // own node, whereas Face mirrors the parent, so neither overwrites the other.
        Tween.Scale(figure, landed, 0.05f).Id(this).Then(() => Tween.Scale(figure, size, 0.05f).Id(this).Play()).Play();
    }
}

/// <summary>The steps that are left, beside the figure.</summary>
public sealed class DateStepNum : BaseGO
{
    private const int Most = 6;

    public Sprite Num { get; set; } = null!;

    public void SetNum(int num)
    {
        // With more than six steps left the sprite stays at G6; zero or less hides the number with
        // its parent.
        num = Math.Clamp(num, 0, Most);
        Num.Node.Parent!.Active = num > 0;
        if (num > 0) Num.EXP_SetSprite("G" + num.ToString());
    }

    protected override void InitialAction() { }
}
