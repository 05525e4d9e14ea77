/*
 * Plays the dating side of a simulated visit through requests to the world's rules.
 * ChooseCompanion picks who stands on the main screen, Talk answers waiting dialogues, and Walk
 * moves over the appointment board until nothing is left to move with. Gifts met on the way are
 * weighed for the companion, so he is chosen before the walk.
 */
namespace Orvane.Bench;

/// <summary>Her dates: always with the one who is nearest to telling her everything, and step for step where she can choose.</summary>
internal sealed class Dates(Life life)
{
    private static readonly int[] steps = [1, 2, 3, 4, 5, 6];

    public KnightProperty Companion => life.Knights.Find(static one => one.IndexShow == 1)!;

    public void ChooseCompanion()
    {
        // Knights at top intimacy are left out. Once nobody remains, MaxBy gives null and the main
        // screen stays as it is.
        var next = life.Knights.Where(static one => one.IntimacyLevel < Limits.TopIntimacy).MaxBy(static one => one.IntimacyExp);
        if (next is { IndexShow: 0 }) life.Do(new KnightIndexShowRQ { KnightCode = next.Code, Show = KnightIndexShowRQ.OnMainScreen });
    }

    public void Talk()
    {
        foreach (var knight in life.Knights)
        {
            // The copy lets the loop go on while answers change the knight's own list.
            foreach (var talk in knight.Dialogues!.ToArray())
            {
                var isQuestion = life.Tables.All.Conf_dialogues!.Find(row => row.Id == talk.DialogueCode)?.Can_select == 1;
                int[] answers = isQuestion ? [DialogueRQ.AnswerA, DialogueRQ.AnswerB] : [DialogueRQ.NoChoice];
                // The filter runs lazily before each answer, so B is given only if the talk is
                // still waiting after A.
                foreach (var answer in answers.Where(_ => knight.Dialogues!.Contains(talk)))
                    life.Do(new DialogueRQ { KnightCode = knight.Code, DialogueId = talk.Id, SelectType = answer });
            }
        }
    }

    public void Walk()
    {
        while (true)
        {
            var board = life.Ask<KnightAppointmentRP>(new AppointmentRQ { Type = AppointmentRQ.Board })!;
            // A ticket is for a firefly within reach.
            var step = life.Player.MagicDice == 0 ? 0 : steps.FirstOrDefault(step => board.Map![(board.CurPosition + step) % KnightAppointmentRP.Boxes] is { IsSpecial: 1 } box && !board.Specials!.Contains(box.Id));
            // Step 0 means that no wanted box lies within six steps, or that there is no ticket;
            // then a roll needs power.
            if (step == 0 && board.Power == 0) return;

            var move = life.Ask<KnightAppointmentMoveRP>(new AppointmentRQ { Type = AppointmentRQ.Move, MoveType = step > 0 ? AppointmentRQ.ByMagicDice : AppointmentRQ.ByRoll, To = step })!;
            if (move.EventCode!.StartsWith("SJ", StringComparison.Ordinal)) life.Do(new AppointmentRQ { Type = AppointmentRQ.GiveGift, Gift = Best(move.Reward!.Split(';')) });
            else if (move.EventCode == KnightAppointmentRP.Fetter) Talk();
        }
    }

    /// <summary>
    /// A gift that names the companion among its knights counts with Knight_intimacy, any other
    /// with Intimacy.
    /// </summary>
    private string Best(string[] presents) =>
        presents.MaxBy(present => life.Tables.Gift(present) is var row && (row.Knight_code ?? "").Split(';').Contains(Companion.Code) ? row.Knight_intimacy : row.Intimacy)!;
}
