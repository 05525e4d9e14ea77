using Orvane.Engine;

namespace Orvane;

/// <summary>Announces the album picture that a level has brought, when the story after it is over.</summary>
public sealed class CGShow : Script
{
    private const string LineSound = "YX012";
    private const string First = "SMap001";
    private const int LevelOfFirst = 2;

    /// <summary>A line of a story begins.</summary>
    public void show(string cgCode)
    {
        GM.sound.Play(LineSound);
        Log.Info($"{cgCode} {PkProxy.curLevel} {PkProxy.MaxLevel}");
    }

    /// <param name="callBack">Comes in any case: at once, or when the player has closed the picture.</param>
    public void showGetCG(Action callBack)
    {
        if (PkProxy.isOnPassLv && PictureOf(PkProxy.MaxLevel) is { } won) GetCGPop.ShowCGEffect(won, callBack);
        else callBack();
    }

    private static string? PictureOf(int level)
    {
        if (level == LevelOfFirst) return First;

        var digits = level.ToString();
        return GM.facade.RetrieveProxy<BOLCGProxy>(BOLCGProxy.NAME)?.GetCGs().Find(row => row.Unlock_need == $"main_level:{digits}")?.Cate_code;
    }
}
