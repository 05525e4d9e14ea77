using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>A button of the bottom bar. The tutorial locks it and opens it again.</summary>
public sealed class PageGoToBTN : Script
{
    private const float UnlockDelay = 1;

    private Picture? unlockTexture;

    public Node? unlockEffect { get; set; }

    public PressedTip? tip { get; set; }

    public void Lock()
    {
        if (Get<PictureWidget>() is { } picture)
        {
            unlockTexture = picture.Picture;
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
        if (unlockEffect is not null) unlockEffect.Active = enable;
    }

    public void EnableBoxCollider(bool enable)
    {
        if (Get<BoxCollider>() is { } collider) collider.On = enable;
    }

    private void ShowParts(bool show)
    {
        if (tip is not null) tip.Node.Active = false;
        foreach (var name in (ReadOnlySpan<string>)["Title", "Interactive"])
            if (Node.Child(name) is { } part) part.Active = show;
        EnableBoxCollider(show);
    }
}
