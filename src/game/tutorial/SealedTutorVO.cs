/*
 * Runs a queue of tutorial stages, each a list of steps, as a small state machine driven by Step
 * and Hear. Stages are enqueued first, then StartTutorMode enters the first one; every change of
 * step passes through GoTo, which clears the manager's pointers and lets TryBegin start, skip or
 * hold the step. Running out of steps leads to the next stage, and running out of stages ends the
 * run. Both indexes are -1 while nothing runs, so curStage and curStep are null then.
 */
using Orvane.Engine;

namespace Orvane;

/// <summary>Stages that are played one after the other. Several of these may run at a time; they share one black board and one hand.</summary>
public sealed class SealedTutorVO(string name, TutorManager manager)
{
    /// <summary>What stays away for so long does not come.</summary>
    private const float Patience = 5;

    private readonly List<TutorStageVO> stageQueue = [];
    private float missedFor;

    public int StageIndex { get; private set; } = -1;

    public int StepIndex { get; private set; } = -1;

    public bool isRunning => StageIndex >= 0;

    public TutorStageVO? curStage => stageQueue.ElementAtOrDefault(StageIndex);

    public TutorStepVO? curStep => curStage?.TutorStepVOs.ElementAtOrDefault(StepIndex);

    public void EnqueueStage(TutorStageVO stage) => stageQueue.Add(stage);

    public void StartTutorMode()
    {
        if (isRunning) return;

        Log.Info($"{name}: StartTutorMode");
        NextStage();
    }

    /// <summary>Goes on with this step of the stage, and with those that follow it.</summary>
    public void GoTo(int step)
    {
        StepIndex = step;
        missedFor = 0;
        manager.Clear();
        if (curStep is not { } next)
        {
            NextStage();
            return;
        }

        next.Reset();
        TryBegin(next);
    }

    public void Hear(string text)
    {
        // Whoever has won needs no more lessons about this battle.
        if (curStage is { WinStep: var win } stage && win > StepIndex && stage.TutorStepVOs[win].Message == text) GoTo(win);
        // Read anew after the jump, so the step jumped to hears the very message that it waits
        // for.
        curStep?.Hear(text);
    }

    /// <summary>Once a frame.</summary>
    public void Step()
    {
        if (curStep is not { } step) return;

        if (step.state == TutorStepVO.StateType.Ready)
        {
            TryBegin(step);
        }
        else if (step.CanNextDelegate())
        {
            step.End();
            NextStep();
        }
        else if (step.HasFailed?.Invoke() == true)
        {
            // The step before is reset and has to pass TryBegin again: a failure in step 2 leads
            // back to step 1.
            GoTo(StepIndex - 1);
        }
        else if (IsMissed(step))
        {
            GiveUp(step);
        }
        else if (step.CanHideDelegate?.Invoke() == true)
        {
            step.HideCallback?.Invoke();
        }
        else if (step.CanShowDelegate?.Invoke() == true)
        {
            step.ShowCallback?.Invoke();
        }
    }

    private void NextStage()
    {
        StageIndex++;
        if (curStage is null) EndTutorMode();
        else GoTo(0);
    }

    private void NextStep() => GoTo(StepIndex + 1);

    private void TryBegin(TutorStepVO step)
    {
        // A step that is past moves on at once, so several can be skipped in one call. One that is
        // not due stays Ready and is asked again next frame, without its missing time growing.
        if (step.IsPast?.Invoke() == true) NextStep();
        else if (step.IsDue?.Invoke() == false) return;
        else if (!IsMissed(step)) step.Begin();
        else if (missedFor >= Patience) GiveUp(step);
    }

    /// <summary>
    /// Counts as it answers, so call it once a frame at most. A target seen again sets the time
    /// back to zero; a step without a target is never missed.
    /// </summary>
    private bool IsMissed(TutorStepVO step)
    {
        if (step.Target is null || step.Target() is { ActiveInTree: true })
        {
            missedFor = 0;
            return false;
        }

        missedFor += Clock.Delta;
        return true;
    }

    private void GiveUp(TutorStepVO step)
    {
        if (missedFor < Patience) return;

        Log.Warning($"{name}: what step {StepIndex + 1} of stage {StageIndex + 1} is about stays away; it is left out.");
        // Clear leaves the night and the touch limit in place, so they are lifted here in case the
        // next step has to wait.
        manager.HideBlackBoard(onlyTutor: false);
        NextStep();
    }

    private void EndTutorMode()
    {
        Log.Info($"{name}: EndTutorMode");
        stageQueue.Clear();
        (StageIndex, StepIndex) = (-1, -1);
        manager.HideBlackBoard(onlyTutor: false);
    }
}
