/*
 * Plays the invented players towards the player whose request is at work. CatchUp first lets those
 * she has asked say yes once their thinking time is over; then, once per calendar day, it brings a
 * request from a stranger and a present from each invented friend. The changes land in her Social
 * and Today parts, and the client hears of them through the turn's pushes.
 */
namespace Orvane.World;

/// <summary>What friends and neighbours do by themselves.</summary>
internal static class Visits
{
    private static readonly TimeSpan thinkingTime = TimeSpan.FromSeconds(3);

    public static void CatchUp(Turn turn)
    {
        // A copy is walked because Agree takes entries out of Asked. The wait is worked out anew
        // for each entry: 3 s with no invented friend, 9 s with one, 27 s with two, so a yes in
        // this loop can put off the next one.
        foreach (var (id, since) in turn.Me.SeenSocial.Asked.ToArray())
            if (Invented.Find(id) is not null && turn.Now - since >= ThinkingTime(turn.Me.SeenSocial)) Agree(turn, id);

        if (turn.Me.SeenToday is { Visited: true } today && today.Day == turn.Now.Date) return;

        turn.Today.Visited = true;
        var social = turn.Me.Social;
        var strangers = Invented.All.Where(one => !IsKnown(social, one.Id)).ToArray();
        if (strangers.Length > 0)
        {
            // Next excludes its upper bound, so the index fits; an empty array has no index that
            // would, hence the check before.
            var visitor = strangers[turn.Dice.Next(strangers.Length)].Id;
            social.Asking.Add(visitor);
            turn.Push(Commands.FRIEND_APPLY, Row(turn.Realm, visitor));
        }

        foreach (var friend in social.Friends.Where(static id => Invented.Find(id) is not null)) BringPresent(turn, turn.Me, friend);
    }

    /// <summary>The first neighbour says yes at once. The street hears of it, and each one more takes three times as long; the last ones some days.</summary>
    private static TimeSpan ThinkingTime(Social social) => thinkingTime * Math.Pow(3, social.Friends.Count(static id => Invented.Find(id) is not null));

    /// <summary>One present of each friend waits; a new one takes its place.</summary>
    public static void BringPresent(Turn turn, Player to, int from)
    {
        // Removing before adding keeps one present per giver, and the new one has a number of its
        // own.
        to.Social.Presents.RemoveAll(present => present.From == from);
        var present = new Present { Id = to.NewId(), From = from };
        to.Social.Presents.Add(present);
        turn.PushTo(to.Id, Commands.FRIEND_GIFT_RECEIVE, Row(turn.Realm, from, present.Id));
    }

    public static bool IsKnown(Social social, int id) => social.Friends.Contains(id) || social.Asking.Contains(id) || social.Asked.ContainsKey(id);

    /// <summary>Somebody as a row of the friends' lists.</summary>
    public static FriendRP Row(Realm realm, int id, int present = 0)
    {
        // Must come before Find, which would make and cache an empty player for an id without
        // rows.
        if (Invented.Find(id) is { } one)
            return new FriendRP { PlayerId = id, PlayerName = one.Name, PlayerFace = Entrance.NoPicture, Star = one.Stars, MaxBattleLevel = one.Level, GiftId = present };

        var player = realm.Find(id).Seen;
        return new FriendRP
        {
            PlayerId = id,
            PlayerName = player.PlayerName,
            PlayerFace = player.PlayerFace,
            Star = player.BattleLevelStar,
            MaxBattleLevel = Math.Max(1, player.MaxBattleLevel),
            GiftId = present,
        };
    }

    private static void Agree(Turn turn, int id)
    {
        turn.Me.Social.Asked.Remove(id);
        if (turn.Me.Social.Friends.Contains(id)) return;

        turn.Me.Social.Friends.Add(id);
        turn.Push(Commands.FRIEND_AGREE, Row(turn.Realm, id));
    }
}
