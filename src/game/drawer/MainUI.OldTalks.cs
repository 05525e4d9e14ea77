/*
 * Plays a finished talk again in a bubble of its own. ShowOldDialogue makes room, lets the knight
 * speak his line, and then ends or goes on with one of two answers, each step starting as the
 * callback of the one before. Every way through leads to EndOldDialogue.
 */
using Orvane.Engine;

namespace Orvane;

/// <summary>The knight comes back to a talk that is over. She needn't answer: which of her answers he remembers is left to chance.</summary>
public sealed partial class MainUI
{
    private DialogueBubble? oldDialogueBubble;

    public void ShowOldDialogue(RuleConf_dialogue row)
    {
        if (isTalking || Sheets.Front != this) return;

        // Made at the first old talk and kept for later ones, so it is only hidden at the end.
        if (oldDialogueBubble is null)
        {
            var place = Node.Copy(GM.asset.loadModuleComPrefab("main", "OldTalk"));
            place.SetParent(Node, keepWorld: false);
            oldDialogueBubble = place.Child<DialogueBubble>("bubble")!;
        }

        MakeRoom(row, () =>
        {
            oldDialogueBubble.SetKnightName(KnightTables.Knights.GetKnightByCode(row.Knight_code)?.Knight_name);
            oldDialogueBubble.Show();
            Remember(row, row.Content, row.Face, () =>
            {
                // A row without a choice ends after its first line; otherwise a roll of 0 takes
                // the A texts and any other the B texts.
                if (row.Can_select == 0) EndOldDialogue();
                else if (Dice.Next(0, 2) == 0) Remember(row, row.A_select_content, row.A_select_face, EndOldDialogue);
                else Remember(row, row.B_select_content, row.B_select_face, EndOldDialogue);
            });
        });
    }

    private void Remember(RuleConf_dialogue row, string? words, string? face, Action next) =>
        StartRoutine(Talk.Say(this, oldDialogueBubble!, Look, DialoguePop.GetDialogueDatas(words, row.Sound, face, null), next));

    private void EndOldDialogue()
    {
        oldDialogueBubble!.Hide();
        EndDialogue(null);
    }
}
