/*
 * Builds rankings in which real players stand beside those of Invented.All. OfTower adds up one
 * day's tower marks, while Play answers for the whole server or for one level. The Row methods
 * bring both kinds of player into one shape, and Sort then orders, cuts and numbers the rows in
 * place.
 */
namespace Orvane.World;

/// <summary>Tells a ranking.</summary>
internal sealed class Ranking : Rule<SortRQ>
{
    private const int Most = 200;
    private const int AmongFriends = 1;
    private const int OnServer = 2;

    /// <summary>The tower's best scores of the day.</summary>
    public static List<SortRP> OfTower(Turn turn)
    {
        var today = turn.Me.Tower.Ladder;
        // A ladder of another day is left out, as is one without a mark above 0. Marks are added
        // as long and cut to int.MaxValue.
        var rows = turn.Realm.Everybody().Where(player => player.SeenTower.Ladder is var ladder && ladder.Day == today.Day && ladder.Marks.Max() > 0)
            .Select(static player => Row(player.Seen, (int)Math.Min(player.SeenTower.Ladder.Marks.Sum(static mark => (long)mark), int.MaxValue)));
        // The neighbours climb, too, and not the same way every day.
        var neighbours = Invented.All.Where(static one => one.Level >= 30)
            .Select(one => Row(one, today.Levels.Sum(level => one.Mark(level + today.Day.Day, ThreeStars(turn, level)))));
        return Sort(rows.Concat(neighbours.Where(static row => row.LevelMark > 0)), OnServer);
    }

    protected override Answer Play(SortRQ request, Turn turn)
    {
        switch (request.Type)
        {
            case SortRQ.WholeServer:
                // With every mark at 0, the stars decide the order.
                return Answer.Of(Sort(turn.Realm.Everybody().Select(static player => Row(player.Seen, 0)).Concat(Invented.All.Select(static one => Row(one, 0))), OnServer));
            case SortRQ.OneLevel:
                Turn.Require(int.TryParse(request.LevelCode, out var level), Refused.WrongData);
                // Listed at once, because the rows are gone through twice: for the server and for
                // the friends.
                var rows = OfLevel(turn, level).ToList();
                // Sort writes rank and type into the rows it gets. Without copies, a friend's
                // place among friends would overwrite the place on the server. The player counts
                // among the friends.
                var friends = rows.Where(row => row.PlayerId == turn.Me.Id || turn.Me.Social.Friends.Contains(row.PlayerId)).Select(static row => Copy(row));
                return Answer.Of(Sort(rows, OnServer, Most / 2).Concat(Sort(friends, AmongFriends, Most / 2)).ToList());
            default: throw new Refusal(Refused.WrongData);
        }
    }

    private static IEnumerable<SortRP> OfLevel(Turn turn, int level) => turn.Realm.Everybody()
        .Select(player => Row(player.Seen, player.SeenAdventure.Levels.GetValueOrDefault(level)?.Mark ?? 0))
        .Concat(Invented.All.Select(one => Row(one, one.Mark(level, ThreeStars(turn, level)))))
        .Where(static row => row.LevelMark > 0);

    /// <summary>
    /// The last of the level's marks: "1000,2000,3000" gives 3000. A level that is not in the
    /// tables is refused by Battles.Level.
    /// </summary>
    private static int ThreeStars(Turn turn, int level) => int.Parse(Battles.Level(turn, level).Star_mark!.Split(',')[^1]);

    private static List<SortRP> Sort(IEnumerable<SortRP> rows, int type, int most = Most)
    {
        // The id settles what mark and stars leave equal, so the order does not depend on how the
        // rows came in. Equal rows still get different ranks.
        var sorted = rows.OrderByDescending(static row => row.LevelMark).ThenByDescending(static row => row.Star).ThenBy(static row => row.PlayerId).Take(most).ToList();
        for (var i = 0; i < sorted.Count; i++) (sorted[i].Sort, sorted[i].Type) = (i + 1, type);
        return sorted;
    }

    private static SortRP Row(Client player, int mark) => new()
    {
        PlayerId = player.PlayerId,
        PlayerName = player.PlayerName,
        PlayerFace = player.PlayerFace,
        Star = player.BattleLevelStar,
        MaxBattleLevel = Math.Max(1, player.MaxBattleLevel),
        LevelMark = mark,
    };

    private static SortRP Row(Invented one, int mark) =>
        new() { PlayerId = one.Id, PlayerName = one.Name, PlayerFace = Entrance.NoPicture, Star = one.Stars, MaxBattleLevel = one.Level, LevelMark = mark };

    private static SortRP Copy(SortRP row) => new()
    {
        PlayerId = row.PlayerId,
        PlayerName = row.PlayerName,
        PlayerFace = row.PlayerFace,
        Star = row.Star,
        MaxBattleLevel = row.MaxBattleLevel,
        LevelMark = row.LevelMark,
    };
}
