using System.Collections;
using Orvane.Engine;

namespace Orvane;

/// <summary>
/// A knight looks at the player and speaks: a talk with two answers, something he says to himself, a small theater, or a single line of thanks.
/// Each tap brings the next line. Openers need not close it.
/// </summary>
public sealed class DialoguePop : BasePopWindow
{
    private const int NoChoice = 0;
    private const int Choosing = 1;

    private DialoguePopVO vo = null!;

    public DialoguePopPortrait portrait { get; set; } = null!;

    public Panel dialoguePanel { get; set; } = null!;

    public PictureWidget background { get; set; } = null!;

    public DateDialogueBubble dialogueBubble { get; set; } = null!;

    public DialoguePopChoice choice_A { get; set; } = null!;

    public DialoguePopChoice choice_B { get; set; } = null!;

    public DateDialoguePopAgain again { get; set; } = null!;

    public DateDialoguePopDailyBubble dailyBubble { get; set; } = null!;

    private bool IsReplay => vo.KnightDialogueVO is null;

    private FadingPart[] Parts => [dialogueBubble, choice_A, choice_B, again, dailyBubble];

    public static void Open(DialoguePopVO vo) => Sheets.Open<DialoguePop>(vo, PopBlockerType.TransparentBlocker);

    /// <summary>Cuts a script into its lines.</summary>
    /// <param name="src">The daily line that lends its voice to those that begin with "#".</param>
    public static Queue<DialogueDateVO> GetDialogueDatas(string? contents, string? src, string? defalutFace, string? defalutBG)
    {
        var isVoiced = !string.IsNullOrEmpty(src);
        var voice = isVoiced ? GM.facade.RetrieveProxy<DialogueProxy>(DialogueProxy.NAME)?.GetDailyDialogueByCode(src)?.Sound : null;
        return new Queue<DialogueDateVO>((contents ?? "").Replace("\n", "", StringComparison.Ordinal).Split('|', StringSplitOptions.RemoveEmptyEntries).Select(line =>
        {
            var isSpoken = isVoiced && line.StartsWith(Speech.SoundFlag);
            var (text, face, background) = DialogueMarks.Take(isSpoken ? line.Replace("#", "", StringComparison.Ordinal) : line);
            return new DialogueDateVO(face ?? defalutFace, isSpoken ? voice : null, text, background ?? defalutBG);
        }));
    }

    public override void Initial(object? extra)
    {
        base.Initial(extra);
        portrait.Initial();
        foreach (var part in Parts) part.Initial();
        vo = (DialoguePopVO)extra!;
        // A theater is a dialogue that is always only heard.
        if (vo.Type == DialoguePopVO.DialogueType.Theater) (vo.KnightDialogueVO, vo.Dialogue) = (null, vo.Theater?.EXP_2Dialogue());
    }

    public override void SetDepth(int depth)
    {
        base.SetDepth(depth);
        portrait.SetSortingOrder(depth + 1);
        (dialoguePanel.Depth, dialoguePanel.Order) = (depth + 2, depth + 2);
    }

    public override void Pop()
    {
        base.Pop();
        StopRoutines();
        foreach (var part in Parts) part.Clear();
        var isDaily = vo.Type == DialoguePopVO.DialogueType.Daily;
        SetBG(isDaily ? null : vo.Dialogue?.Bg);
        if ((isDaily ? vo.Daily?.Knight_code : vo.Dialogue?.Knight_code) is { } knight) portrait.SetPortrait(knight, Config.SkinName_Face0);
        portrait.FadeIn();
        StartRoutine(Config.Coroutine.DelayCoroutine(isDaily ? StartDaily : StartDialogue, GetPopDuration()));
    }

    public override void Push()
    {
        base.Push();
        foreach (var part in Parts) part.Hide();
        portrait.FadeOut();
        Speech.BeSilent();
    }

    /// <summary>What was only to be heard again can be left at any time. A talk that waits for an answer is heard out.</summary>
    public override void Back()
    {
        if (!interactive || !IsReplay || vo.Type == DialoguePopVO.DialogueType.Daily) return;

        StopRoutines();
        Leave();
    }

    public void SetBG(string? name)
    {
        background.Picture = string.IsNullOrEmpty(name) ? null : GM.asset.getTexture(name, "storymap");
        background.Node.Active = background.Picture is not null;
    }

    private void StartDialogue()
    {
        if (vo.Dialogue is not { } row || Lines(row.Content, row.Face) is not { Count: > 0 } lines)
        {
            Log.Warning($"The dialogue {vo.Dialogue?.Id} has no lines.");
            QuitDialogue();
            return;
        }

        dialogueBubble.SetKnightName(GM.facade.RetrieveProxy<KnightProxy>(KnightProxy.NAME)?.GetKnightByCode(row.Knight_code)?.Knight_name);
        dialogueBubble.Show();
        StartRoutine(Speak(lines, () => EndScript(row)));
    }

    private Queue<DialogueDateVO> Lines(string? script, string? face) => GetDialogueDatas(script, vo.Dialogue?.Sound, face, vo.Dialogue?.Bg);

    private IEnumerator Speak(Queue<DialogueDateVO> lines, Action done)
    {
        while (lines.TryDequeue(out var line))
        {
            var gap = dialogueBubble.SetDialogue(line);
            SetBG(line.BG);
            portrait.SetEmotion(line.Face);

            // Whole seconds, so that a hasty second tap skips nothing.
            var since = Clock.Uptime;
            do yield return null;
            while (!Sheets.Reaches(this) || Math.Floor(Clock.Uptime - since) < gap);
        }

        done();
    }

    private void EndScript(RuleConf_dialogue row)
    {
        switch (row.Can_select)
        {
            case NoChoice:
                Answer(row, DialogueVO.Select_Type.Null);
                QuitDialogue();
                break;
            case Choosing:
                ShowChoice(row);
                break;
            default:
                Log.Warning("随机对白表，是否有选项，出错，出现了0、1外的数字");
                QuitDialogue();
                break;
        }
    }

    // ---- two answers

    private void ShowChoice(RuleConf_dialogue row)
    {
        choice_A.TrumpryEnable(IsReplay && (row.A_select_content ?? "").Contains(Speech.SoundFlag));
        choice_B.TrumpryEnable(IsReplay && (row.B_select_content ?? "").Contains(Speech.SoundFlag));
        choice_A.SetChoice(row.A_select_name, () => Choose(row, DialogueVO.Select_Type.A));
        choice_B.SetChoice(row.B_select_name, () => Choose(row, DialogueVO.Select_Type.B));
        choice_A.Show();
        choice_B.Show();
    }

    private void Choose(RuleConf_dialogue row, DialogueVO.Select_Type select)
    {
        Answer(row, select);
        choice_A.Hide();
        choice_B.Hide();
        var isA = select == DialogueVO.Select_Type.A;
        StartRoutine(Speak(isA ? Lines(row.A_select_content, row.A_select_face) : Lines(row.B_select_content, row.B_select_face), () =>
        {
            if (IsReplay)
            {
                ShowAgain();
                return;
            }

            if (Worth(row, select) == Math.Max(row.A_select_add_intimacy, row.B_select_add_intimacy)) FileAway(vo.KnightDialogueVO!);
            QuitDialogue();
        }));
    }

    private static int Worth(RuleConf_dialogue row, DialogueVO.Select_Type select) =>
        select == DialogueVO.Select_Type.A ? row.A_select_add_intimacy : row.B_select_add_intimacy;

    /// <summary>What he liked to hear ends the talk for good; after the other answer he asks again one day.</summary>
    private static void FileAway(KnightDialogueVO talk)
    {
        if (Players.GetIndexKnight() is not { } knight) return;

        // After a lost connection her data are new, and so are the talks in them.
        knight.Dialogues?.RemoveAll(one => one.DialogueCode == talk.DialogueCode);
        var history = knight.HistoryDialogues ??= [];
        history.RemoveAll(one => one.DialogueCode == talk.DialogueCode);
        history.Add(talk);
    }

    private void Answer(RuleConf_dialogue row, DialogueVO.Select_Type select)
    {
        if (vo.KnightDialogueVO is not { } talk) return;

        if (select == DialogueVO.Select_Type.A) talk.DialogueStateA = 1;
        if (select == DialogueVO.Select_Type.B) talk.DialogueStateB = 1;
        new DialogueRQ { KnightCode = row.Knight_code, DialogueId = talk.Id, SelectType = (int)select }.Send();
    }

    // ---- once more?

    private void ShowAgain()
    {
        dialogueBubble.Hide();
        again.SetConfirmAction(() =>
        {
            again.Push();
            After(again.Duration, StartDialogue);
        });
        again.SetCancleAction(() =>
        {
            again.Push();
            QuitDialogue();
        });
        After(dialogueBubble.Duration, again.Pop);
    }

    private void After(float seconds, Action action) => StartRoutine(Config.Coroutine.DelayCoroutine(action, seconds));

    // ---- a single line

    private void StartDaily()
    {
        if (vo.Daily is not { } row || !GetDialogueDatas(row.Content, null, row.Face, null).TryDequeue(out var line))
        {
            Log.Warning($"The line {vo.Daily?.Id} has no words.");
            QuitDialogue();
            return;
        }

        dailyBubble.Show();
        After(dailyBubble.SetDialogue(line with { Src = row.Sound }), QuitDialogue);
    }

    // ---- the end

    private void QuitDialogue()
    {
        Leave();
        vo.Callback?.Invoke();
    }

    private void Leave()
    {
        Close();
        vo.CancleAction?.Invoke();
    }
}
