using Orvane.Engine;

namespace Orvane;

/// <summary>The knight talks on the main page: what has waited for the player, or a single line.</summary>
public sealed partial class MainUI : ITalkStage
{
    private bool isTalking;

    /// <summary>Who talks or is given something may be somebody else than the one who lives here; then he stands here meanwhile.</summary>
    private string? visitor;

    SpeechBubble ITalkStage.Bubble => newDialogueBubble;

    AnswerButton ITalkStage.AnswerA => choice_A;

    AnswerButton ITalkStage.AnswerB => choice_B;

    OnceMore ITalkStage.Again => again;

    bool ITalkStage.OffersMore => true;

    private static PoshVO TalkBlocker => new(101, PopBlockerType.TransparentBlocker);

    public void StartDialogue(DialogueVO talk)
    {
        if (isTalking) return;

        // She may have gone on meanwhile, to another page or into a story; nobody would be there to tap the talk away.
        if (Sheets.Front != this || (talk.Dialogue ?? talk.DailyDialogue?.EXP_2Dialogue()) is not { } row)
        {
            Receive(null);
            return;
        }

        MakeRoom(row, new Talk(this, row, talk.KnightDialogueVO, () => EndDialogue(talk.Callback)).Begin);
    }

    void ITalkStage.Look(DialogueDateVO line) => Look(line);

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

    /// <param name="knightCode">None: the one who lives here is back.</param>
    private void Receive(string? knightCode)
    {
        visitor = knightCode;
        DisplayPortrait();
    }

    private void Look(DialogueDateVO line) => portrait.SetEmotion(line.Face);

    /// <summary>Nothing but him is on the screen when the talk begins.</summary>
    private void MakeRoom(RuleConf_dialogue row, Action begin)
    {
        isTalking = true;
        Receive(row.Knight_code);
        portrait.dailyBubble.Clear();
        GM.facade.Send(Notices.Pop, TalkBlocker);
        Tween(begin);
    }

    private void EndDialogue(Action? callback)
    {
        (isTalking, visitor) = (false, null);
        GM.facade.Send(Notices.Push, TalkBlocker);
        newDialogueBubble.Hide();
        portrait.SetEmotion(Config.SkinName_Face0);
        Display();
        Tween();
        Speech.BeSilent();
        callback?.Invoke();
    }
}
