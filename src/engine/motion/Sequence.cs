namespace Orvane.Engine;

/// <summary>
/// Tweens one after the other. Each reads its start value when its turn comes for the first time, and begins there again
/// when the sequence starts over.
/// </summary>
public sealed class Sequence : Tween
{
    private readonly List<Tween> parts = [];
    private double length;

    private int pass;
    private double passBegan;

    // The part whose turn it is, and when in the pass it set off.
    private int current;
    private double currentBegan;
    private int begun;

    internal override double Length => length;

    internal override bool IsOrphan => base.IsOrphan || parts.Exists(static part => part.IsOrphan);

    /// <summary>Adds a part at the end. It needs no <see cref="Tween.Play"/> of its own.</summary>
    public Sequence Append(Tween part)
    {
        if (part is Sequence) throw new ArgumentException("A sequence is no part of another one: append its parts.", nameof(part));

        part.Kill();
        parts.Add(part);
        length += part.Total;
        return this;
    }

    internal override void Begin()
    {
        (pass, passBegan, current, currentBegan, begun) = (0, 0, 0, 0, 0);
        if (parts.Count > 0) BeginCurrent();
    }

    internal override void Go(double time)
    {
        while (parts.Count > 0)
        {
            var left = time - passBegan;
            var isOver = left >= length - Tolerance;
            if (LoopKind == LoopKind.Yoyo && pass % 2 == 1) GoBack(isOver ? 0 : length - left);
            else GoOn(left);
            if (!isOver || !IsPlaying || pass + 1 == Passes) return;

            pass++;
            passBegan += length;
            if (LoopKind == LoopKind.Restart) Return();
            // An endless sequence that takes no time would never let the frame end.
            if (length <= 0) return;
        }
    }

    internal override void Return()
    {
        for (var i = begun - 1; i >= 0; i--) parts[i].Return();
        (current, currentBegan) = (0, 0);
    }

    private void GoOn(double time)
    {
        for (; current < parts.Count && IsPlaying; current++)
        {
            if (current == begun) BeginCurrent();

            var part = parts[current];
            var left = time - currentBegan;
            if (left < part.Total - Tolerance)
            {
                if (left >= part.Delay) part.Go(left - part.Delay);
                return;
            }

            part.Go(double.PositiveInfinity);
            currentBegan += part.Total;
            part.Complete();
        }
    }

    private void GoBack(double time)
    {
        while (current > 0 && (current == parts.Count || time < currentBegan))
        {
            if (current < parts.Count) parts[current].Return();
            current--;
            currentBegan -= parts[current].Total;
        }

        var part = parts[current];
        var left = time - currentBegan - part.Delay;
        if (left > 0) part.Go(left);
        else part.Return();
    }

    private void BeginCurrent()
    {
        begun++;
        parts[current].Begin();
    }
}
