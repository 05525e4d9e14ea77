using Orvane.Engine;

namespace Orvane;

/// <summary>What a knight says on the main page, and how far the talk has come.</summary>
public sealed class DialogueVO
{
    public enum DialogueState_Type { Start, End, StartDaily, EndDaily }

    public enum Select_Type { Null, A, B, Count }

    public KnightDialogueVO? KnightDialogueVO { get; set; }

    public RuleConf_dialogue? Dialogue { get; set; }

    public RuleConf_daily_dialogue? DailyDialogue { get; set; }

    public DialogueState_Type DialogueState { get; set; }

    public Select_Type Select { get; set; }

    /// <summary>Runs when the talk is over.</summary>
    public Action? Callback { get; set; }

    public static Select_Type GetRandomSelect() => (Select_Type)Dice.Next((int)Select_Type.A, (int)Select_Type.Count);
}
