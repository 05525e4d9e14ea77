namespace Orvane;

/// <summary>What a knight says on the main page: a talk that has waited for the player, or a single line.</summary>
public sealed class DialogueVO
{
    public enum Select_Type { Null, A, B }

    public KnightDialogueVO? KnightDialogueVO { get; set; }

    public RuleConf_dialogue? Dialogue { get; set; }

    public RuleConf_daily_dialogue? DailyDialogue { get; set; }

    /// <summary>Runs when the talk is over.</summary>
    public Action? Callback { get; set; }
}
