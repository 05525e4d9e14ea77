using Orvane.Engine;

namespace Orvane;

/// <summary>Kinds of steps that no lesson is made of yet.</summary>
public sealed partial class TutorManager
{
    /// <summary>The next step is made when its turn has come, with what is known by then.</summary>
    internal static TutorStepVO InsertInstant(TutorStageVO stage, Func<TutorStepVO> create) => Insert(stage, static () => true, create);

    /// <summary>The first of the conditions to hold decides which step is next.</summary>
    internal static TutorStepVO Branch(IReadOnlyList<Func<bool>> checkers, IReadOnlyList<TutorStepVO> steps, TutorStageVO stage)
    {
        if (checkers.Count != steps.Count) throw new ArgumentException("分支数与条件数不一致", nameof(steps));

        var chosen = -1;
        TutorStepVO branch = null!;
        return branch = Insert(stage, () => (chosen = checkers.TakeWhile(static holds => !holds()).Count()) < checkers.Count, () =>
        {
            Log.Info($"insert in:{stage.TakeWhile(step => step != branch).Count() + 1} with index:{chosen}");
            return steps[chosen];
        });
    }

    /// <summary>One of several things appears.</summary>
    internal TutorStepVO WaitForScanDone(IReadOnlyList<string> names) => WaitForScanDone(names, "ScanDone" + string.Concat(names.Select(static name => "_" + name)));

    private static TutorStepVO Insert(TutorStageVO stage, Func<bool> canNext, Func<TutorStepVO> create)
    {
        TutorStepVO step = null!;
        step = new TutorStepVO(canNext) { NextCallback = () => stage.Insert(step, create()) };
        stage.Add(step);
        return step;
    }
}
