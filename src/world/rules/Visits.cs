namespace Orvane.World;

/// <summary>What friends and neighbours do by themselves.</summary>
internal static class Visits
{
    private static readonly TimeSpan ThinkingTime = TimeSpan.FromSeconds(3);

    public static void CatchUp(Turn turn)
    {
        var social = turn.Me.Social;
        foreach (var (id, since) in social.Asked.ToArray())
        {
            if (Invented.Find(id) is null || turn.Now - since < ThinkingTime) continue;

            social.Asked.Remove(id);
            if (social.Friends.Contains(id)) continue;

            social.Friends.Add(id);
            turn.Push(Commands.FRIEND_AGREE, Row(turn.Realm, id));
        }

        if (turn.Today.Visited) return;

        turn.Today.Visited = true;
        var strangers = Invented.All.Where(one => !IsKnown(social, one.Id)).ToArray();
        if (strangers.Length > 0)
        {
            var visitor = strangers[turn.Dice.Next(strangers.Length)].Id;
            social.Asking.Add(visitor);
            turn.Push(Commands.FRIEND_APPLY, Row(turn.Realm, visitor));
        }

        foreach (var friend in social.Friends.Where(static id => Invented.Find(id) is not null)) BringPresent(turn, turn.Me, friend);
    }

    /// <summary>One present of each friend waits; a new one takes its place.</summary>
    public static void BringPresent(Turn turn, Player to, int from)
    {
        to.Social.Presents.RemoveAll(present => present.From == from);
        var present = new Present { Id = to.NewId(), From = from };
        to.Social.Presents.Add(present);
        turn.PushTo(to.Id, Commands.FRIEND_GIFT_RECEIVE, Row(turn.Realm, from, present.Id));
    }

    public static bool IsKnown(Social social, int id) => social.Friends.Contains(id) || social.Asking.Contains(id) || social.Asked.ContainsKey(id);

    /// <summary>Somebody as a row of the friends' lists.</summary>
    public static FriendRP Row(Realm realm, int id, int present = 0)
    {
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
}
