/*
 * Reads its start through get in Begin, then turns each moment Go receives into a share of one
 * pass and hands the mixed value to set.
 */
namespace Orvane.Engine;

/// <summary>One value between its start and its end, both shown exactly.</summary>
internal sealed class ValueTween<T>(Func<T> get, Action<T> set, T to, float duration, Func<T, T, float, T> mix, Node? node = null) : Tween
{
    private T from = default!;

    internal override double Length => Math.Max(0, duration);

    internal override bool IsOrphan => base.IsOrphan || IsDead(node) || IsDead(set.Target);

    internal override void Begin()
    {
        from = get();
        set(from);
    }

    internal override void Go(double time)
    {
        // A Length of 0 or an infinite time gives Passes, without a division.
        var at = time < Length * Passes ? time / Length : Passes;
        // Capped so the end stays in the last pass: a Yoyo of 2 has at 2, pass 1, share 1, flipped
        // to 0, and ends on from.
        var pass = Math.Min(Math.Floor(at), Passes - 1);
        var share = (float)(at - pass);
        if (LoopKind == LoopKind.Yoyo && pass % 2 == 1) share = 1 - share;

        set(share switch
        {
            0 => from,
            1 => to,
            _ => mix(from, to, Ease.At(share)),
        });
    }

    internal override void Return() => set(from);
}
