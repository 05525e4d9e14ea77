using Orvane.Engine;

namespace Orvane;

/// <summary>Shows an album picture that was won.</summary>
public sealed class GetCGPop : BasePopWindow
{
    private const int OwnDepth = 105;

    public PictureWidget CG { get; set; } = null!;

    public Button CancleArea { get; set; } = null!;

    /// <param name="cancleHandler">Runs when the player has closed it.</param>
    public static void ShowCGEffect(string CGCode, Action? cancleHandler)
    {
        var pop = new PoshVO(OwnDepth, PopBlockerType.BlackBlocker, nameof(GetCGPop));
        pop.Extra = new GetCGVO(CGCode, () =>
        {
            GM.facade.Send(Notices.Push, pop);
            cancleHandler?.Invoke();
        });
        GM.facade.Send(Notices.Pop, pop);
    }

    public override void Initial(object? extra)
    {
        base.Initial(extra);
        var (code, close) = (GetCGVO)extra!;
        CG.Picture = GM.asset.getTexture(code, "storymap");
        CancleArea.onClick.Set(() =>
        {
            if (interactive) close();
        });
    }
}

/// <summary>The picture to show, and what closes it.</summary>
public sealed record GetCGVO(string Code, Action Close);
