/*
 * Shows an amount of crystals in a packet window. ShowCGEffect sends Notices.Pop with a
 * HongBaoPopVO, Initial restarts the animation and fills in the amount, and a tap on openBtn
 * starts ShowGain. That routine waits for the gain to appear and for a touch, then calls
 * CancleAction, which sends Notices.Push for the same window.
 */
using System.Collections;
using System.Numerics;
using Orvane.Engine;

namespace Orvane;

public sealed class HongBaoPopVO
{
    /// <summary>Crystals in the packet.</summary>
    public int money { get; init; }

    public Action? CancleAction { get; set; }
}

/// <summary>A red packet as a window: opened, it shows its crystals until the next touch.</summary>
public sealed class HongBaoPop : BasePopWindow
{
    private HongBaoPopVO vo = new();

    [Child("packet/dian")] private Node openBtn = null!;
    [Child("GainItem")] private WarpGateItem gainItem = null!;
    [Child("sparks")] private Node sparks = null!;

    public static void ShowCGEffect(int num)
    {
        var vo = new HongBaoPopVO { money = num };
        var window = new PoshVO(105, PopBlockerType.BlackBlocker, nameof(HongBaoPop), vo);
        // Can be set only now: the action needs the window, and the window is built around vo.
        vo.CancleAction = () => GM.facade.Send(Notices.Push, window);
        GM.facade.Send(Notices.Pop, window);
    }

    public override void Initial(object? extra)
    {
        base.Initial(extra);
        vo = (HongBaoPopVO)extra!;
        // The last one may have been closed while it opened.
        StopRoutines();
        gainItem.Clear();
        if (Get<Animator>() is not { } animator) return;

        animator.On = false;
        animator.On = true;
        gainItem.SetItem("money", vo.money);
    }

    public override void Pop()
    {
        base.Pop();
        sparks.Active = true;
    }

    public override void Push()
    {
        sparks.Active = false;
        Get<Animator>()?.Fire("Push");
        base.Push();
    }

    protected override void Created() => WhenTapped(openBtn, () =>
    {
        // Any state but standby ignores the tap, so ShowGain starts only from a packet that stands
        // ready.
        if (Get<Animator>() is not { State: "standby" } animator) return;

        animator.Fire("Open");
        StartRoutine(ShowGain());
    });

    private IEnumerator ShowGain()
    {
        yield return new WaitForSeconds(1);
        var isShown = false;
        gainItem.Show(skip: false, 0, Vector3.One, () => isShown = true);
        while (!isShown || !Input.WentDown) yield return null;
        gainItem.Hide();
        // The window may have been closed during the waits, and then there is nothing left to
        // push.
        if (IsOpen) vo.CancleAction?.Invoke();
    }
}
