using System.Collections;
using Orvane.Engine;

namespace Orvane;

/// <summary>The screen on which somebody talks.</summary>
public interface ITalkStage : ISheet
{
    SpeechBubble Bubble { get; }

    AnswerButton AnswerA { get; }

    AnswerButton AnswerB { get; }

    OnceMore Again { get; }

    /// <summary>A talk that was answered can be heard once more right away.</summary>
    bool OffersMore { get; }

    /// <summary>He looks as the line wants him to, before the place that it names.</summary>
    void Look(DialogueDateVO line);

    Routine StartRoutine(IEnumerator steps);
}

/// <summary>A talk from its first line to its last. Each tap that reaches it brings the next line.</summary>
/// <param name="waiting">None: it is only heard again, and the server is told nothing.</param>
/// <param name="done">Runs once, however the talk ends.</param>
public sealed class Talk(ITalkStage stage, RuleConf_dialogue row, KnightDialogueVO? waiting, Action done)
{
    private const int Choosing = 1;

    private bool isUntold;

    private KnightProperty? Knight => GM.facade.RetrieveProxy<PlayerProxy>(PlayerProxy.NAME)?.GetPlayerKnightByCode(row.Knight_code);

    public void Begin()
    {
        if (Lines(row.Content, row.Face) is not { Count: > 0 } lines)
        {
            Log.Warning($"The dialogue {row.Id} has no lines.");
            done();
            return;
        }

        stage.Bubble.SetKnightName(GM.facade.RetrieveProxy<KnightProxy>(KnightProxy.NAME)?.GetKnightByCode(row.Knight_code)?.Knight_name);
        stage.Bubble.Show();
        Speak(lines, () =>
        {
            if (row.Can_select == Choosing)
            {
                Offer(stage.AnswerA, row.A_select_name, DialogueVO.Select_Type.A, row.A_select_content, row.A_select_face);
                Offer(stage.AnswerB, row.B_select_name, DialogueVO.Select_Type.B, row.B_select_content, row.B_select_face);
                return;
            }

            Tell(DialogueVO.Select_Type.Null);
            FileAway();
            done();
        });
    }

    private Queue<DialogueDateVO> Lines(string? script, string? face) => DialoguePop.GetDialogueDatas(script, row.Sound, face, row.Bg);

    /// <summary>Line by line. Each tap that reaches the sheet brings the next one.</summary>
    internal static IEnumerator Say(ISheet sheet, SpeechBubble bubble, Action<DialogueDateVO> look, Queue<DialogueDateVO> lines, Action next)
    {
        while (lines.TryDequeue(out var line))
        {
            look(line);
            var until = Clock.Uptime + bubble.SetDialogue(line);
            do yield return null;
            while (!Sheets.Reaches(sheet) || Clock.Uptime < until);
        }

        next();
    }

    private void Speak(Queue<DialogueDateVO> lines, Action next) => stage.StartRoutine(Say(stage, stage.Bubble, stage.Look, lines, next));

    private void Offer(AnswerButton answer, string? name, DialogueVO.Select_Type select, string? reply, string? face)
    {
        answer.TrumpryEnable(waiting is null && (reply ?? "").Contains(Speech.SoundFlag));
        answer.SetChoice(name, () =>
        {
            Tell(select);
            stage.AnswerA.Hide();
            stage.AnswerB.Hide();
            Speak(Lines(reply, face), () => End(select));
        });
        answer.Show();
    }

    private void End(DialogueVO.Select_Type select)
    {
        var (gain, other) = select == DialogueVO.Select_Type.A
            ? (row.A_select_add_intimacy, row.B_select_add_intimacy)
            : (row.B_select_add_intimacy, row.A_select_add_intimacy);
        if (gain >= other) FileAway();
        if (waiting is not null && !stage.OffersMore)
        {
            done();
            return;
        }

        stage.Bubble.Hide();
        stage.Again.SetConfirmAction(() => LeaveQuestion(new Talk(stage, row, null, done).Begin));
        stage.Again.SetCancleAction(() => LeaveQuestion(done));
        After(stage.Bubble.Duration, stage.Again.Pop);
    }

    private void LeaveQuestion(Action next)
    {
        stage.Again.Push();
        After(stage.Again.Duration, next);
    }

    private void After(float seconds, Action action) => stage.StartRoutine(Config.Coroutine.DelayCoroutine(action, seconds));

    private void Tell(DialogueVO.Select_Type select)
    {
        if (waiting is null) return;

        var before = (waiting.DialogueStateA, waiting.DialogueStateB);
        if (select == DialogueVO.Select_Type.A) waiting.DialogueStateA = 1;
        if (select == DialogueVO.Select_Type.B) waiting.DialogueStateB = 1;
        NetManager.Send(new DialogueRQ { KnightCode = row.Knight_code, DialogueId = waiting.Id, SelectType = (int)select }, errorCallback: _ =>
        {
            (waiting.DialogueStateA, waiting.DialogueStateB) = before;
            AskAgain(waiting);
        });
    }

    /// <summary>Her answer was refused, or went into a dead line: he has not heard it, however far the talk has come.</summary>
    private void AskAgain(KnightDialogueVO talk)
    {
        isUntold = true;
        if (Knight is not { } knight) return;

        knight.HistoryDialogues?.Remove(talk);
        var queue = knight.Dialogues ??= [];
        if (!queue.Exists(one => one.DialogueCode == talk.DialogueCode)) queue.Add(talk);
        GM.facade.Send(Notices.KnightDialogueAdd);
    }

    /// <summary>What he liked to hear ends the talk for good; after the other answer he asks again.</summary>
    private void FileAway()
    {
        if (waiting is null || isUntold || Knight is not { } knight) return;

        // After a lost connection her data are new, and so are the talks in them.
        knight.Dialogues?.RemoveAll(one => one.DialogueCode == waiting.DialogueCode);
        var history = knight.HistoryDialogues ??= [];
        history.RemoveAll(one => one.DialogueCode == waiting.DialogueCode);
        history.Add(waiting);
    }
}
