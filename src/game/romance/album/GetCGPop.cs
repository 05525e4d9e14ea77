using Orvane.Engine;

namespace Orvane;

/// <summary>Shows an album picture that was won: its leaf flies out of the book and stays to be looked at.</summary>
public sealed class GetCGPop : BasePopWindow
{
    private const string Standby = "satanby";
    private const string Leave = "Push";

    /// <summary>Seconds from its first light on: by then everybody has seen it.</summary>
    private const float SeenAfter = 2.1f;

    private Action closed = static () => { };
    private bool wasViewed;
    private double seenAt;

    [Child("stage")] private Animator stage = null!;

    public PictureWidget CG { get; set; } = null!;

    public Button CancleArea { get; set; } = null!;

    /// <summary>The leaf has come to rest.</summary>
    private bool isStandby => stage.State == Standby;

    /// <param name="cancleHandler">Runs when the player has closed it.</param>
    public static void ShowCGEffect(string CGCode, Action? cancleHandler) => Sheets.Open<GetCGPop>(new GetCGPopVO(CGCode, cancleHandler));

    public override void Initial(object? extra)
    {
        base.Initial(extra);
        var vo = (GetCGPopVO)extra!;
        closed = vo.Closed ?? (static () => { });
        wasViewed = false;
        CG.Picture = GM.asset.getTexture(vo.CGCode, "storymap");
        CG.Node.Scale = BOL_SecondPage.Look(vo.CGCode);
        BOL_SecondPage.IsNew(vo.CGCode).Set(true);
    }

    public override void Pop()
    {
        base.Pop();
        seenAt = Clock.ExactTime + SeenAfter;
        GM.sound.Play("YX004");
    }

    public override void Push()
    {
        if (IsOpen) stage.Fire(Leave);
        base.Push();
    }

    public override void Back() => PutAway();

    protected override void Created()
    {
        WhenTapped(CancleArea, () => Tap(isOnPicture: false));
        WhenTapped(CG.Node, () => Tap(isOnPicture: true));
    }

    private void Tap(bool isOnPicture)
    {
        // A finger that taps on through a talk has not asked for more of it, but it has to see it.
        if (!isStandby || (Input.FollowsTap && Clock.ExactTime < seenAt)) return;

        if (!isOnPicture || wasViewed || Input.FollowsTap)
        {
            PutAway();
            return;
        }

        wasViewed = true;
        CGInteractive.View(CG);
    }

    private void PutAway()
    {
        if (!isStandby) return;

        Close();
        closed();
    }
}

/// <summary>The picture to show, and what follows when it was put away.</summary>
public sealed record GetCGPopVO(string CGCode, Action? Closed);
