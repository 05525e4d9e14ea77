/*
 * Turns each gift of a request into intimacy for the knight from Talks.Companion, at the worth
 * Points finds in the gift's row.
 */
namespace Orvane.World;

/// <summary>Gives presents to the main screen's knight.</summary>
internal sealed class Presents : Rule<GiftRQ>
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
            // Reckoned as long, since 100 gifts worth 30,000,000 each make 3,000,000,000, more
            // than an int holds. The sum is cut to int.MaxValue below.
            var points = (long)Points(turn, gift.Code!, knight) * gift.Num;
            turn.Player.Take(gift.Code!, gift.Num);
            Talks.AddIntimacy(turn, knight, (int)Math.Min(points, int.MaxValue));
        }

        return Answer.Of(knight);
    }
}
