using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>A button of the bottom bar. The tutorial locks it and opens it again.</summary>
public sealed class PageGoToBTN : Script
{
    private const float UnlockDelay = 1;
    private const float TipTime = 2;

    private Picture? unlockTexture;
    private bool isLocked;

    /// <summary>The lock springs open in light.</summary>
    public Node? unlockEffect { get; set; }

    /// <summary>Says how the page opens, as long as it is locked.</summary>
    public PressedTip? tip { get; set; }

    /// <summary>How the page opens; none when it has.</summary>
    public string? WayToOpen => isLocked && tip is not null ? PressedTip.GetTip(tip.tipType) : null;

    public void Lock()
    {
        if (Get<PictureWidget>() is { } picture)
        {
            if (!isLocked) unlockTexture = picture.Picture;
            picture.Picture = GM.asset.getTexture("TutorLock", "other");
            picture.MakePixelPerfect();
        }

        ShowParts(false);
    }

    public void UnLock(bool imediately)
    {
        if (imediately) UnLockAction();
        else StartRoutine(Config.Coroutine.DelayCoroutine(UnLockAction, UnlockDelay));
    }

    public void UnLockAction()
    {
        var press = Get<PressScale>();
        if (press is not null) press.On = false;
        if (unlockTexture is not null && Get<PictureWidget>() is { } picture)
        {
            picture.Picture = unlockTexture;
            picture.MakePixelPerfect();
        }

        ShowParts(true);
        Node.Scale = new Vector3(1, 1, 0);
        if (press is not null) press.On = true;
    }

    public void EnalbeUnlockEffect(bool enable)
    {
        if (unlockEffect is null) return;

        unlockEffect.Active = enable;
        if (enable) GM.sound.Play("YX005");
    }

    public void EnableBoxCollider(bool enable)
    {
        if (Get<BoxCollider>() is { } collider) collider.On = enable;
    }

    private void ShowParts(bool show)
    {
        isLocked = !show;
        if (tip is not null)
        {
            tip.Node.Active = isLocked;
            // A short tap is answered as well.
            EventListener.Of(tip.Node).onClick = _ => tip.showThenHide(TipTime);
        }

        foreach (var name in (ReadOnlySpan<string>)["Title", "Interactive"])
            if (Node.Child(name) is { } part) part.Active = show;
        EnableBoxCollider(show);
    }
}
