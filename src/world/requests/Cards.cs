/*
 * Keeps month and week cards and pays their daily reward. A card's end is stored as text on the
 * player, and the days' claims in turn.Today.Cards. CardReward asks Cards whether a card runs and
 * is unclaimed, then marks it before giving the goods.
 */
namespace Orvane.World;

/// <summary>Month and week cards: a reward on each of their days.</summary>
internal static class Cards
{
    private static readonly int[] all = [GetMonthCardRewardRQ.MonthCard, GetMonthCardRewardRQ.WeekCard];

    public static bool IsDue(Turn turn, int card) => IsRunning(turn, card) && !turn.Today.Cards.Contains(card);

    /// <summary>
    /// The end must lie after the present moment; a card that ends exactly now has run out.
    /// </summary>
    public static bool IsRunning(Turn turn, int card) => Ends(turn.Player, card) > turn.Now;

    /// <summary>
    /// Lists cards claimed today together with those that do not run.
    /// </summary>
    public static List<int> NotDue(Turn turn) => [.. all.Where(card => !IsDue(turn, card))];

    /// <summary>A card that still runs is only made longer.</summary>
    public static void Extend(Turn turn, int card, int days)
    {
        var player = turn.Player;
        // Days are added to the old end while the card runs, else to now: 30 days bought with 5
        // left make 35.
        var ends = (IsRunning(turn, card) ? Ends(player, card) : turn.Now).AddDays(days).Text();
        if (card == GetMonthCardRewardRQ.MonthCard) player.MonthCardExpiredTime = ends;
        else player.WeekCardExpiredTime = ends;
    }

    private static DateTime Ends(Client player, int card) =>
        Times.Read(card == GetMonthCardRewardRQ.MonthCard ? player.MonthCardExpiredTime : player.WeekCardExpiredTime);
}

/// <summary>Takes the day's reward of a card, or tells which cards have none.</summary>
internal sealed class CardReward : Rule<GetMonthCardRewardRQ>
{
    protected override Answer Play(GetMonthCardRewardRQ request, Turn turn)
    {
        if (request.Type == GetMonthCardRewardRQ.State) return Answer.Of(Cards.NotDue(turn));

        Turn.Require(request.Type is GetMonthCardRewardRQ.MonthCard or GetMonthCardRewardRQ.WeekCard, Refused.WrongData);
        // Checked before IsDue, which is false for a missing card too and would give the wrong
        // reason.
        if (!Cards.IsRunning(turn, request.Type)) throw new Refusal(Refused.NotReached, "手上没有这张卡，先买一张吧");

        Turn.Require(Cards.IsDue(turn, request.Type), Refused.AlreadyTaken);
        turn.Today.Cards.Add(request.Type);
        turn.Give(Festival.IsOn(turn) ? Costs.CardDayInFestival : Costs.CardDay);
        return Answer.Done;
    }
}

/// <summary>Tells how long the cards run.</summary>
internal sealed class CardExpiry : Rule<UpdateMonthCardRQ>
{
    protected override Answer Play(UpdateMonthCardRQ request, Turn turn) => Answer.Of($"{turn.Player.MonthCardExpiredTime},{turn.Player.WeekCardExpiredTime}");
}
