namespace Orvane;

/// <summary>What the dialogue window plays.</summary>
public sealed class DialoguePopVO : CancleVO
{
    public enum DialogueType { Dialogue, Theater, Daily }

    /// <summary>The talk that waits on the knight; none when something is only heard again.</summary>
    public KnightDialogueVO? KnightDialogueVO { get; set; }

    public RuleConf_dialogue? Dialogue { get; set; }

    public RuleConf_daily_dialogue? Daily { get; set; }

    public RuleConf_small_theater? Theater { get; set; }

    /// <summary>Runs when it has been heard to its end.</summary>
    public Action? Callback { get; set; }

    public DialogueType Type { get; set; }
}
