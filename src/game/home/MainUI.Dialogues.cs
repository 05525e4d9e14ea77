using System.Collections;
using Orvane.Engine;

namespace Orvane;

/// <summary>The knight talks on the main page: a waiting dialogue with its answers, or a single line. A tap leads from line to line.</summary>
public sealed partial class MainUI
{
    private const string Face0 = "Face0";
    private const int Choosing = 1;

    private readonly Queue<string> dialogueDatas = new();
    private DialogueVO? lastDialogue;

    /// <summary>Who talks may be somebody else than the one who lives here; then he stands here as long as he talks.</summary>
    private string? speaker;

    private static PoshVO TalkBlocker => new(101, PopBlockerType.TransparentBlocker);

    private RuleConf_dialogue LastRow => lastDialogue?.Dialogue ?? throw new InvalidOperationException("Nobody is talking.");

    internal void Talk(DialogueVO talk)
    {
        switch (talk.DialogueState)
        {
            case DialogueVO.DialogueState_Type.Start: StartDialogue(talk); break;
            case DialogueVO.DialogueState_Type.End: EndDialogue(talk.Select); break;
            case DialogueVO.DialogueState_Type.StartDaily: StartDailyDialogue(talk); break;
            case DialogueVO.DialogueState_Type.EndDaily: EndDailyDialogue(talk); break;
        }
    }

    // ---- a dialogue that has waited for the player

    public void StartDialogue(DialogueVO talk)
    {
        BeginTalk(talk, talk.Dialogue?.Knight_code);
        Tween(Begin);
    }

    public void EndDialogue(DialogueVO.Select_Type select)
    {
        var row = LastRow;
        if (row is { Knight_code: { } knight, Id: { } code })
        {
            if (select != DialogueVO.Select_Type.B) Players.SetHistoryDialogueFlagA(code, knight, 1);
            if (select != DialogueVO.Select_Type.A) Players.SetHistoryDialogueFlagB(code, knight, 1);
        }

        if (select == DialogueVO.Select_Type.Null)
        {
            NewDialogueDone();
            return;
        }

        choice_A.Close();
        choice_B.Close();
        var isA = select == DialogueVO.Select_Type.A;
        Speak(newDialogueBubble, isA ? row.A_select_content : row.B_select_content, isA ? row.A_select_face : row.B_select_face, row.Sound, daily: false, NewDialogueDone);
    }

    /// <summary>The lines of a script, each with its voice behind a star.</summary>
    internal static Queue<string> GetDialogueDatas(string? contents, string? srcs, bool daily)
    {
        var voice = string.IsNullOrEmpty(srcs) ? "" : daily ? srcs : GM.facade.RetrieveProxy<DialogueProxy>(DialogueProxy.NAME)?.GetDailyDialogueByCode(srcs)?.Sound ?? "";
        return new Queue<string>((contents ?? "").Replace("\n", "", StringComparison.Ordinal)
            .Split('|', StringSplitOptions.RemoveEmptyEntries)
            .Select(line => $"{line}*{(daily || line.StartsWith('#') ? voice : "")}"));
    }

    // He says one thing at a time.
    private void BeginTalk(DialogueVO talk, string? knight)
    {
        StepForward(knight);
        portrait.dailyBubble.Close(imediately: true);
        GM.facade.Send(Notices.Pop, TalkBlocker);
        lastDialogue = talk;
    }

    private void StepForward(string? knight)
    {
        if (speaker == knight) return;

        speaker = knight;
        DisplayPortrait();
    }

    private void Begin()
    {
        var row = LastRow;
        Speak(newDialogueBubble, row.Content, row.Face, row.Sound, daily: false, AskOrEnd);
    }

    private void AskOrEnd()
    {
        var row = LastRow;
        var id = lastDialogue!.KnightDialogueVO?.Id ?? 0;
        if (row.Can_select == Choosing)
        {
            choice_A.SetChoice(row.A_select_name, row.Knight_code, id, (int)DialogueVO.Select_Type.A);
            choice_B.SetChoice(row.B_select_name, row.Knight_code, id, (int)DialogueVO.Select_Type.B);
            choice_A.Show();
            choice_B.Show();
            return;
        }

        if (!isLocal) new DialogueRQ { KnightCode = row.Knight_code, DialogueId = id, SelectType = 0 }.Send();
        GM.facade.Send(Notices.Dialogue, new DialogueVO { DialogueState = DialogueVO.DialogueState_Type.End });
    }

    private void NewDialogueDone()
    {
        portrait.SetEmotion(Face0);
        isLocal = false;
        newDialogueBubble.Close();
        if (LastRow.Can_select != Choosing)
        {
            TalkIsOver();
            return;
        }

        // It may be heard again, without any effect on the server's side.
        again.SetConfirmAction(() =>
        {
            isLocal = true;
            LeavePrompt(Begin);
        });
        again.SetCancleAction(() => LeavePrompt(TalkIsOver));
        After(newDialogueBubble.Duration, again.Pop);
    }

    private void LeavePrompt(Action next)
    {
        again.Push();
        After(again.duration, next);
    }

    private void TalkIsOver() => After(0, () =>
    {
        GM.facade.Send(Notices.Push, TalkBlocker);
        if (!hasPlayed) Tween();
        StepForward(null);
        lastDialogue?.Callback?.Invoke();
        BGFadeIn();
    });

    // ---- a single line

    public void StartDailyDialogue(DialogueVO talk)
    {
        // She may have gone on meanwhile, to another page or into a story; nobody would be there to tap the talk away.
        if (Sheets.Front != this || !Interactive || !hasPlayed) return;

        var line = talk.DailyDialogue!;
        talk.Dialogue = new RuleConf_dialogue { Can_select = 0, Content = line.Content, Face = line.Face, Sound = line.Sound };
        BeginTalk(talk, line.Knight_code);
        Tween();
        Speak(oldDialogueBubble, line.Content, line.Face, line.Sound, daily: true, () => GM.facade.Send(
            Notices.Dialogue, new DialogueVO { DialogueState = DialogueVO.DialogueState_Type.EndDaily, Callback = talk.Callback }));
    }

    public void EndDailyDialogue(DialogueVO talk)
    {
        GM.facade.Send(Notices.Push, TalkBlocker);
        Tween();
        portrait.SetEmotion(Face0);
        StepForward(null);
        talk.Callback?.Invoke();
        oldDialogueBubble.Close();
        BGFadeIn();
    }

    internal static RuleConf_daily_dialogue? DailyLine(string knightCode)
    {
        try
        {
            return GM.facade.RetrieveProxy<DialogueProxy>(DialogueProxy.NAME)?.GetADailyDialogueByKnightCode(knightCode);
        }
        catch (InvalidOperationException error)
        {
            Log.Warning($"{knightCode}: {error.Message}");
            return null;
        }
    }

    // ---- lines, one after the other

    /// <param name="face">Where a line does not name one of its own.</param>
    private void Speak(DialogueBubble bubble, string? contents, string? face, string? srcs, bool daily, Action done)
    {
        dialogueDatas.Clear();
        foreach (var line in GetDialogueDatas(contents, srcs, daily)) dialogueDatas.Enqueue(line);
        if (dialogueDatas.Count > 0) StartRoutine(SpeakCoroutine(bubble, face, done));
        else done();
    }

    private IEnumerator SpeakCoroutine(DialogueBubble bubble, string? face, Action done)
    {
        bubble.Show();
        while (dialogueDatas.TryDequeue(out var line))
        {
            var (words, voice) = Typewriter.Cut(line);
            var (text, own, _) = DialogueMarks.Take(words);
            portrait.SetEmotion(own ?? face);
            var until = Clock.Uptime + Math.Max(bubble.Duration, bubble.SetDialogue($"{text}*{voice}"));
            do yield return null;
            while (Clock.Uptime < until || !Sheets.Reaches(this));
        }

        done();
    }

    private void After(float seconds, Action action) => StartRoutine(Config.Coroutine.DelayCoroutine(action, seconds));
}
