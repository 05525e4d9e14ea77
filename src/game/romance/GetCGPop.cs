namespace Orvane;

/// <summary>Shows an album picture that was won.</summary>
public static class GetCGPop
{
    private const int Depth = 105;

    /// <param name="cancleHandler">Runs when the player has closed it.</param>
    public static void ShowCGEffect(string CGCode, Action? cancleHandler)
    {
        var pop = new PoshVO(Depth, PopBlockerType.BlackBlocker, nameof(GetCGPop));
        pop.Extra = new GetCGVO(CGCode, () =>
        {
            GM.facade.Send(Notices.Push, pop);
            cancleHandler?.Invoke();
        });
        GM.facade.Send(Notices.Pop, pop);
    }
}

/// <summary>The picture to show, and what closes it.</summary>
public sealed record GetCGVO(string Code, Action Close);
