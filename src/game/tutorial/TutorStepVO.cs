using System.Collections;
using Orvane.Engine;

namespace Orvane;

/// <summary>One thing that the tutorial shows, and what ends it.</summary>
public sealed class TutorStepVO
{
    public enum StateType { Ready, Running, Done }

    private bool hasHeard;

    public TutorStepVO(Func<bool> canNext) => CanNextDelegate = canNext;

    /// <summary>Ends when the game sends this text. What was sent before the step began doesn't count.</summary>
    public TutorStepVO(string message)
    {
        Message = message;
        CanNextDelegate = () => hasHeard;
    }

    public string? Message { get; }

    /// <summary>Finds what the step is about. It is looked for until it is there, and given up when it stays away.</summary>
    public Func<Node?>? Target { get; init; }

    /// <summary>Nothing is shown before.</summary>
    public Func<bool>? IsDue { get; init; }

    /// <summary>The moment for it has gone.</summary>
    public Func<bool>? IsPast { get; init; }

    /// <summary>What the step before it began has come to nothing: that one is shown again.</summary>
    public Func<bool>? HasFailed { get; init; }

    /// <summary>What it shows.</summary>
    public Action? ActionDelegate { get; init; }

    public Func<bool> CanNextDelegate { get; }

    /// <summary>What follows from it.</summary>
    public Action? NextCallback { get; init; }

    /// <summary>What it shows leaves the screen for a while.</summary>
    public Func<bool>? CanHideDelegate { get; init; }

    /// <summary>It comes back.</summary>
    public Func<bool>? CanShowDelegate { get; init; }

    public Action? HideCallback { get; init; }

    public Action? ShowCallback { get; init; }

    public StateType state { get; private set; }

    public void Begin()
    {
        (state, hasHeard) = (StateType.Running, false);
        ActionDelegate?.Invoke();
    }

    public void End()
    {
        state = StateType.Done;
        NextCallback?.Invoke();
    }

    public void Reset() => state = StateType.Ready;

    public void Hear(string text) => hasHeard |= state == StateType.Running && text == Message;
}

/// <summary>Steps that belong together: a level, or a page. Whoever leaves it half-way begins it again.</summary>
/// <param name="level">The level that it teaches; 0: none.</param>
/// <param name="DoneAction">What it would have left behind, for those who have it behind them.</param>
public sealed class TutorStageVO(int level = 0, Action? DoneAction = null) : IEnumerable<TutorStepVO>
{
    private readonly List<TutorStepVO> steps = [];
    private readonly Dictionary<TutorStepVO, TutorStepVO> inserted = [];

    public Action? DoneAction { get; } = DoneAction;

    public IReadOnlyList<TutorStepVO> TutorStepVOs => steps;

    /// <summary>Where it waits for its battle.</summary>
    public int BattleStep => Waiting(Config.TutorExtraMsg.BattleStart);

    /// <summary>Where it waits for the victory.</summary>
    public int WinStep => Waiting(Config.TutorExtraMsg.Win);

    public bool IsBehind(int passedLevel) => level > 0 && level <= passedLevel;

    public void Add(TutorStepVO step) => steps.Add(step);

    /// <summary>Lets a step that is made on the way follow another one, instead of the one that did when the stage was played before.</summary>
    public void Insert(TutorStepVO after, TutorStepVO step)
    {
        if (inserted.Remove(after, out var old)) steps.Remove(old);
        inserted[after] = step;
        steps.Insert(steps.IndexOf(after) + 1, step);
    }

    public IEnumerator<TutorStepVO> GetEnumerator() => steps.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    private int Waiting(string what) => steps.FindIndex(step => step.Message == $"Pk{what}{level}");
}
