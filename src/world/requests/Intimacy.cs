namespace Orvane.World;

/// <summary>Tells how a knight feels.</summary>
internal sealed class Mood : Rule<MoodRQ>
{
    protected override Answer Play(MoodRQ request, Turn turn) => Answer.Of(new MoodRP { Mood = turn.Knight(request.KnightCode).Mood });
}

/// <summary>Ends a talk with a knight. What he liked better to hear ends it for good; after the other answer he asks again.</summary>
internal sealed class EndTalk : Rule<DialogueRQ>
{
    protected override Answer Play(DialogueRQ request, Turn turn)
    {
        var knight = turn.Knight(request.KnightCode);
        // The client can answer twice from two places. The second time nothing changes, and nobody is told off.
        if (knight.Dialogues!.Find(one => one.Id == request.DialogueId) is { } talk) End(turn, knight, talk, request.SelectType);

        return Answer.Of(new DialogueRP { KnightCode = knight.Code, IntimacyLevel = knight.IntimacyLevel, IntimacyExp = knight.IntimacyExp, SelectType = request.SelectType });
    }

    private static void End(Turn turn, KnightProperty knight, KnightDialogueVO talk, int answer)
    {
        var row = turn.Tables.All.Conf_dialogues!.Find(row => row.Id == talk.DialogueCode);
        if (row is { Can_select: 1 })
        {
            if (answer is not (DialogueRQ.AnswerA or DialogueRQ.AnswerB)) return;

            var (gain, other) = answer == DialogueRQ.AnswerA
                ? (row.A_select_add_intimacy, row.B_select_add_intimacy)
                : (row.B_select_add_intimacy, row.A_select_add_intimacy);
            // Whoever finds the better answer later ends up where she would have been at once.
            var given = Math.Max(talk.DialogueStateA * row.A_select_add_intimacy, talk.DialogueStateB * row.B_select_add_intimacy);
            Talks.AddIntimacy(turn, knight, gain - given);
            if (answer == DialogueRQ.AnswerA) talk.DialogueStateA = 1;
            else talk.DialogueStateB = 1;
            if (gain < other) return;
        }
        else
        {
            Talks.AddIntimacy(turn, knight, row?.Add_intimacy ?? 0);
        }

        knight.Dialogues!.Remove(talk);
        knight.HistoryDialogues!.RemoveAll(one => one.DialogueCode == talk.DialogueCode);
        knight.HistoryDialogues.Add(talk);
    }
}

/// <summary>Takes the heart of the main screen.</summary>
internal sealed class TakeHeart : Rule<GetIntimacyRQ>
{
    protected override Answer Play(GetIntimacyRQ request, Turn turn)
    {
        var player = turn.Player;
        Turn.Require(turn.Now - Times.Read(player.LastIntimacyTime) >= turn.Settings.HeartGap, Refused.AlreadyTaken);
        var knight = Talks.Companion(turn);
        Talks.AddIntimacy(turn, knight, turn.Settings.HeartIntimacy);
        // The value stays 0: from 1 on, a client that starts late would wait for a day.
        player.LastIntimacyTime = turn.Now.Text();
        return Answer.Of(new GetIntimacyRP { Knight = knight, LastIntimacyTime = player.LastIntimacyTime, LastIntimacyValue = player.LastIntimacyValue });
    }
}

/// <summary>Gives presents to the main screen's knight.</summary>
internal sealed class GivePresents : Rule<GiftRQ>
{
    /// <summary>What a present is worth to him.</summary>
    public static int Points(Turn turn, string code, KnightProperty knight)
    {
        var row = turn.Tables.Gift(code);
        return (row.Knight_code ?? "").Split(';').Contains(knight.Code) ? row.Knight_intimacy : row.Intimacy;
    }

    protected override Answer Play(GiftRQ request, Turn turn)
    {
        var knight = Talks.Companion(turn);
        Turn.Require(request.Gifts is { Count: > 0 }, Refused.WrongData);
        foreach (var gift in request.Gifts!)
        {
            Turn.Require(gift.Num >= 1 && gift.Code is not null, Refused.WrongData);
            var points = (long)Points(turn, gift.Code!, knight) * gift.Num;
            turn.Player.Take(gift.Code!, gift.Num);
            Talks.AddIntimacy(turn, knight, (int)Math.Min(points, int.MaxValue));
        }

        return Answer.Of(knight);
    }
}
