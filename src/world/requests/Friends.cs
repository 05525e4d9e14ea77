/*
 * Answers the friend page: the first requests only read lists, the others change them and reply
 * with an empty list. Friendship is kept on both sides, so Ask, Reply and Remove also edit the
 * other player's Social and push the news there. Ids may also belong to the Invented, who have no
 * state in the realm; each change therefore asks Invented.Find before it touches the other side.
 */
namespace Orvane.World;

/// <summary>Friends, their requests and presents.</summary>
internal sealed class Friends : Rule<FriendRQ>
{
    private const int Most = 199;
    private const int MostRecommended = 10;
    private static readonly TimeSpan restAfterNo = TimeSpan.FromDays(1);

    protected override Answer Play(FriendRQ request, Turn turn)
    {
        var social = turn.Me.Social;
        switch (request.Type)
        {
            case FriendRQ.Requests: return Rows(social.Asking);
            case FriendRQ.Friends: return Rows(social.Friends);
            case FriendRQ.Recommended: return Rows(Strangers(turn).Take(MostRecommended));
            case FriendRQ.Search: return Rows(Search(turn, request.FindString?.Trim()));
            case FriendRQ.Gifts: return Answer.Of(social.Presents.Select(present => Visits.Row(turn.Realm, present.From, present.Id)).ToList());
            // Two lists of player Ids parted by a bar: "12,15|12" means presents sent to 12 and 15
            // and one taken from 12.
            case FriendRQ.GiftsToday: return Answer.Of($"{string.Join(',', turn.Today.PresentsSent)}|{string.Join(',', turn.Today.PresentsTaken)}");
            case FriendRQ.Ask: Ask(turn, request.PlayerId); break;
            case FriendRQ.Answer: Reply(turn, request.PlayerId, request.Agree); break;
            case FriendRQ.Remove: Remove(turn, request.PlayerId); break;
            case FriendRQ.SendGift: SendPresent(turn, request.PlayerId); break;
            case FriendRQ.TakeGift: TakePresent(turn, request.PlayerId); break;
            default: throw new Refusal(Refused.WrongData);
        }

        return Rows([]);

        Answer Rows(IEnumerable<int> ids) => Answer.Of(ids.Select(id => Visits.Row(turn.Realm, id)).ToList());
    }

    /// <summary>
    /// Players of the realm come first, so the invented ones show up only when there are fewer than
    /// ten strangers among them.
    /// </summary>
    private static IEnumerable<int> Strangers(Turn turn) =>
        turn.Realm.Everybody().Select(static player => player.Id)
            .Concat(Invented.All.Select(static one => one.Id))
            .Where(id => id != turn.Me.Id && !Visits.IsKnown(turn.Me.Social, id));

    private static IEnumerable<int> Search(Turn turn, string? text)
    {
        // A number that is nobody's Id is not given up: it is tried as a name next.
        if (int.TryParse(text, out var id) && (Invented.Find(id) is not null || turn.Realm.Exists(id))) return [id];
        if (turn.Realm.FindByName(text) is { } player) return [player.Id];

        return Invented.All.Where(one => one.Name == text).Select(static one => one.Id);
    }

    private static void Ask(Turn turn, int id)
    {
        var social = turn.Me.Social;
        Turn.Require(Invented.Find(id) is not null || turn.Realm.Exists(id), Refused.NoSuchPlayer);
        Turn.Require(id != turn.Me.Id && !social.Friends.Contains(id) && !social.Asked.ContainsKey(id) && social.Friends.Count < Most, Refused.AlreadySent);

        // The other has asked already, so this request counts as a yes. Reply tells the other
        // player, and the push after it tells this one.
        if (social.Asking.Contains(id))
        {
            // Both want the same.
            Reply(turn, id, agree: true);
            turn.Push(Commands.FRIEND_AGREE, Visits.Row(turn.Realm, id));
            return;
        }

        // Declined is written by the other player's Reply. After a no at noon, the next request is
        // accepted from noon of the following day.
        Turn.Require(!social.Declined.TryGetValue(id, out var no) || turn.Now - no >= restAfterNo, Refused.AlreadySent);
        social.Asked[id] = turn.Now;
        // An invented player has no list to enter, so the request is only noted on this side.
        if (Invented.Find(id) is not null) return;

        turn.Realm.Find(id).Social.Asking.Add(turn.Me.Id);
        turn.PushTo(id, Commands.FRIEND_APPLY, Visits.Row(turn.Realm, turn.Me.Id));
    }

    private static void Reply(Turn turn, int id, bool agree)
    {
        var social = turn.Me.Social;
        // Without a waiting request nothing happens, so nobody becomes a friend by an answer
        // alone.
        if (!social.Asking.Remove(id)) return;

        var other = Invented.Find(id) is null ? turn.Realm.Find(id) : null;
        // Clears the asker's mark whatever the answer; otherwise Ask would go on refusing a later
        // request as already sent.
        other?.Social.Asked.Remove(turn.Me.Id);
        if (!agree)
        {
            // Stored with the one who asked, under the Id of the one who declined, where Ask looks
            // for it.
            if (other is not null) other.Social.Declined[turn.Me.Id] = turn.Now;
            return;
        }

        // Both lists need room, as each gains an entry: 198 friends can take one more, 199 cannot.
        Turn.Require(social.Friends.Count < Most && (other is null || other.Social.Friends.Count < Most), Refused.AtLimit);
        social.Friends.Add(id);
        if (other is null) return;

        other.Social.Friends.Add(turn.Me.Id);
        turn.PushTo(id, Commands.FRIEND_AGREE, Visits.Row(turn.Realm, turn.Me.Id));
    }

    private static void Remove(Turn turn, int id)
    {
        if (!turn.Me.Social.Friends.Remove(id)) return;

        // Presents not yet taken vanish with the friendship, here and on the other side.
        turn.Me.Social.Presents.RemoveAll(present => present.From == id);
        if (Invented.Find(id) is not null) return;

        var other = turn.Realm.Find(id).Social;
        other.Friends.Remove(turn.Me.Id);
        other.Presents.RemoveAll(present => present.From == turn.Me.Id);
        turn.PushTo(id, Commands.FRIEND_DELETE, turn.Me.Id);
    }

    private static void SendPresent(Turn turn, int id)
    {
        Turn.Require(turn.Me.Social.Friends.Contains(id), Refused.NoSuchPlayer);
        Turn.Require(!turn.Today.PresentsSent.Contains(id), Refused.AlreadySent);
        // Limits presents to one a day for each friend. The sender earns coins even for an
        // invented friend, who receives nothing.
        turn.Today.PresentsSent.Add(id);
        turn.Player.Give(Goods.FriendCoin, Costs.CoinsForSending);
        if (Invented.Find(id) is null) Visits.BringPresent(turn, turn.Realm.Find(id), turn.Me.Id);
    }

    private static void TakePresent(Turn turn, int id)
    {
        // The Id is that of the present, not of a player, although it arrives in PlayerId.
        var present = turn.Me.Social.Presents.Find(one => one.Id == id) ?? throw new Refusal(Refused.AlreadyTaken);
        turn.Me.Social.Presents.Remove(present);
        // Several presents may come from one friend, but the sender is listed once.
        if (!turn.Today.PresentsTaken.Contains(present.From)) turn.Today.PresentsTaken.Add(present.From);
        turn.Player.Give(Goods.FriendCoin, Costs.CoinsForTaking);
        turn.Player.Give(Goods.Stamina, Costs.StaminaForTaking);
    }
}
