using Orvane.Engine;

namespace Orvane;

/// <summary>
/// A knight looks at the player and speaks: a talk with two answers, something he says to himself, a small theater, or a single line of thanks.
/// Each tap brings the next line. Openers need not close it.
/// </summary>
public sealed class DialoguePop : BasePopWindow, ITalkStage
{
    private DialoguePopVO vo = null!;

    public DialoguePopPortrait portrait { get; set; } = null!;

    public Panel dialoguePanel { get; set; } = null!;

    public PictureWidget background { get; set; } = null!;

    public DateDialogueBubble dialogueBubble { get; set; } = null!;

    public DialoguePopChoice choice_A { get; set; } = null!;

    public DialoguePopChoice choice_B { get; set; } = null!;

    public DateDialoguePopAgain again { get; set; } = null!;

    public DateDialoguePopDailyBubble dailyBubble { get; set; } = null!;

    SpeechBubble ITalkStage.Bubble => dialogueBubble;

    AnswerButton ITalkStage.AnswerA => choice_A;

    AnswerButton ITalkStage.AnswerB => choice_B;

    OnceMore ITalkStage.Again => again;

    bool ITalkStage.OffersMore => false;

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
        After(GetPopDuration(), Start);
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

    void ITalkStage.Look(DialogueDateVO line)
    {
        SetBG(line.BG);
        portrait.SetEmotion(line.Face);
    }

    public void SetBG(string? name)
    {
        background.Picture = string.IsNullOrEmpty(name) ? null : GM.asset.getTexture(name, "storymap");
        background.Node.Active = background.Picture is not null;
    }

    private void Start()
    {
        if (vo.Type == DialoguePopVO.DialogueType.Daily)
        {
            if (vo.Daily is { } line)
            {
                dailyBubble.Show();
                After(dailyBubble.SetDialogue(line.EXP_2Line()), QuitDialogue);
                return;
            }
        }
        else if (vo.Dialogue is { } row)
        {
            new Talk(this, row, vo.KnightDialogueVO, QuitDialogue).Begin();
            return;
        }

        Log.Warning("There is nothing to say.");
        QuitDialogue();
    }

    private void After(float seconds, Action action) => StartRoutine(Config.Coroutine.DelayCoroutine(action, seconds));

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
