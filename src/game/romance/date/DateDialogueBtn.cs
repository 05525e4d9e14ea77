using Orvane.Engine;

namespace Orvane;

/// <summary>Shows that the index knight has something to say to himself, and lets the player overhear it.</summary>
public sealed class DateDialogueBtn : BaseGO
{
    private const PlayerProxy.KnightDialogueVOType Monologue = PlayerProxy.KnightDialogueVOType.Monologue;

    private static PlayerProxy Players => GM.facade.RetrieveProxy<PlayerProxy>(PlayerProxy.NAME)!;

    public void Display() => Node.Active = Players.GetIndexDialogueNum(Monologue) > 0;

    public void Hide() => Node.Active = false;

    public void Onclick()
    {
        // At once, or a second tap would take the next one.
        Hide();
        if (Players.GetOrDequeueIndexDialogue(Monologue) is not { } monologue) return;

        DialoguePop.Open(new DialoguePopVO
        {
            KnightDialogueVO = monologue,
            Dialogue = GM.facade.RetrieveProxy<DialogueProxy>(DialogueProxy.NAME)?.GetDialogueByCode(monologue.DialogueCode),
            Callback = Display,
        });
    }

    protected override void InitialAction() => MvcExpand.EXP_RegisterObserver(Notices.KnightDialogueAdd, Display, this);
}
