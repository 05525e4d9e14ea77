/*
 * Shows on the title picture how the update is going. Main subscribes GameUpdate and ShowVersion
 * to their notices as soon as it has copied the background. A Start state swaps the tap prompt for
 * the bar, each UpdateVO moves the bar and its butterfly, and an End state swaps them back.
 * RunningDots is an endless coroutine that animates a label, here and on the login page.
 */
using System.Collections;
using Orvane.Engine;

namespace Orvane;

/// <summary>The first scene's picture: a bar while the update runs, then the tap that leads into the game.</summary>
public sealed class LoginBackground : Script
{
    public LoginProgressBar progressBar { get; set; } = null!;

    public LoginEnterTip enterTip { get; set; } = null!;

    public Label versionLable { get; set; } = null!;

    public void GameUpdate(object state)
    {
        // The two named states must stand before the bare StateType, which refuses the rest of
        // that enum.
        switch (state)
        {
            case Config.Notification.StateType.Start: Show(isUpdating: true); break;
            case Config.Notification.StateType.End: Show(isUpdating: false); break;
            case Config.Notification.StateType: throw new ArgumentException("错误的事件状态");
            case UpdateVO progress: progressBar.SetPercent(progress); break;
            default: throw new ArgumentException("错误的body类型");
        }
    }

    public void ShowVersion()
    {
        versionLable.Node.Active = true;
        versionLable.Text = $"版本 1.{GM.scriptVersion}.{GM.resVersion}";
    }

    protected override void EveryTick() => Timer.step();

    private void Show(bool isUpdating)
    {
        progressBar.Node.Active = isUpdating;
        enterTip.Node.Active = !isUpdating;
    }
}

/// <summary>How far the download has come. A butterfly rides on it.</summary>
public sealed class LoginProgressBar : Script
{
    private const float FirstX = -300;
    private const float Way = 600;
    private const float TrailFrom = 0.05f;
    private const float DotGap = 0.3f;

    public Label? TXT_Tip { get; set; }

    public Label TXT_Percent { get; set; } = null!;

    public ImageWidget IMG_LightBar { get; set; } = null!;

    public LoginButterFly butterFly { get; set; } = null!;

    public void SetPercent(UpdateVO progress)
    {
        // With nothing to download the total is 0, which counts as full and avoids a division by
        // zero. For 3 of 12 bytes the share is 0.25, so the butterfly stands at -300 + 600 * 0.25
        // = -150 with its trail on.
        var share = progress.totalSize == 0 ? 1 : Math.Clamp((float)progress.doneSize / progress.totalSize, 0, 1);
        TXT_Percent.Text = share >= 1 ? "更新完毕" : $"下载中({progress.doneSize.ToMegabytes()}MB/{progress.totalSize.ToMegabytes()}MB)";
        IMG_LightBar.FillAmount = share;
        butterFly.EnableTrail(share > TrailFrom);
        butterFly.Node.X = FirstX + (Way * share);
    }

    public void SetTip(string text)
    {
        if (TXT_Tip is not null) TXT_Tip.Text = text;
    }

    protected override void Enabled()
    {
        if (TXT_Tip is not null) StartRoutine(RunningDots.Run(TXT_Tip, DotGap, withNone: true));
    }
}

public sealed class LoginButterFly : Script
{
    public Particles? ButterFly { get; set; }

    public Particles? Trail { get; set; }

    public void EnableTrail(bool enable)
    {
        ButterFly?.Play();
        if (enable) Trail?.Play();
        else Trail?.Stop();
    }
}

/// <summary>Dots that come and go behind a text.</summary>
internal static class RunningDots
{
    private const int Most = 3;

    public static IEnumerator Run(Label label, float gap, bool withNone)
    {
        // Dots left by an earlier run are cut off, or they would pile up each time the label is
        // enabled again.
        var text = label.Text.TrimEnd('.');
        for (var i = 0; ; i++)
        {
            // With withNone the count runs 0, 1, 2, 3, 0; without it 1, 2, 3, 1.
            label.Text = text + new string('.', withNone ? i % (Most + 1) : (i % Most) + 1);
            yield return Yielders.GetWaitForSeconds(gap);
        }
    }
}
