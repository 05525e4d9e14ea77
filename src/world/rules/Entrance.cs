/*
 * Creates the record of a new player and, at each sign-on, brings a known one up to the present
 * and hands her state to the client. Begin fills the record once, and Advance raises it for tests.
 * SignOn first pulls back times that lie in the future, then opens a new day if the date has
 * changed, and only then lets Passing and Letters work, because they measure from those times and
 * notes. The knights are kept in turn.Me.Knights and only lent to the player for a while.
 */
using System.Security.Cryptography;

namespace Orvane.World;

/// <summary>Makes new players, and lets known ones in.</summary>
internal static class Entrance
{
    public const string NoPicture = "DEFAULTPLAYERFACE";

    public static void Begin(Turn turn, string userCode, string name)
    {
        var never = Times.Never.Text();
        // The lists start empty, not null, because Goods searches Gifts and Skins without a check.
        // The stamina clock starts now, unlike the other times, so that growth counts from the
        // moment the player is made.
        turn.Me.Client = new Client
        {
            PlayerId = turn.Me.Id,
            PlayerCode = userCode,
            PlayerName = name,
            PlayerGameId = $"{turn.Me.Id}",
            PlayerLevel = 1,
            GuideStep = turn.Settings.GuideStep,
            MaxPower = turn.Settings.MostPower,
            SelectedSkills = [],
            SkinCode = Tables.Goddess,
            Attack = turn.Tables.Attack(Tables.Goddess, 1, 0),
            LastSkFreeTime = never,
            LastSkKeyTime = never,
            TodaySkFreeLastTime = never,
            MonthCardExpiredTime = never,
            WeekCardExpiredTime = never,
            LastPowerRecyleTime = turn.Now.Text(),
            LastIntimacyTime = never,
            ExchangeRefresh = 1,
            ExchangeItems = [],
            Skills = [],
            Skins = [new SkinProperty { SkinCode = Tables.Goddess, MeetTimes = 1 }],
            Gifts = [],
            Tasks = [],
        };
        turn.Give(turn.Settings.Beginning);
    }

    /// <summary>For tests: makes a new player what she would be later in the game.</summary>
    /// <param name="prepare">Changes her and her knights as it likes. What follows from levels, skins and points is reckoned afterwards.</param>
    public static void Advance(Turn turn, Action<Client>? prepare, IEnumerable<string> knights)
    {
        var (player, levels) = (turn.Player, turn.Me.Adventure.Levels);
        foreach (var knight in knights) Wardrobe.Add(turn, knight);
        // prepare is handed only the player, so the knights hang on her while it runs.
        player.Knights = turn.Me.Knights;
        prepare?.Invoke(player);
        player.Knights = null;
        Wardrobe.SetAttack(turn);
        foreach (var knight in turn.Me.Knights)
        {
            // The level follows from the points, so a level that prepare has set itself is
            // overwritten here.
            knight.IntimacyLevel = turn.Tables.IntimacyLevel(knight.Code, knight.IntimacyExp);
            Wardrobe.SetAttack(turn.Tables, knight);
        }

        // With a MaxBattleLevel of 4, levels 1 to 4 get three stars each, replacing what was
        // there, and the sum below is 12 if no other levels are kept.
        for (var level = 1; level <= player.MaxBattleLevel; level++) levels[level] = new Best { Times = 1, Mark = 10_000, Star = 3 };
        player.BattleLevelStar = levels.Values.Sum(static level => level.Star);
    }

    public static Answer SignOn(Turn turn, string? face)
    {
        var player = turn.Player;
        player.PlayerFace = string.IsNullOrEmpty(face) ? NoPicture : face;
        SetClocksRight(turn);
        if (turn.Me.SeenNotes.Day != turn.Now.Date) BeginDay(turn);
        // Widening comes before the growth, because growth stops at MaxPower: in the other order,
        // a long absence would fill her only to the old limit.
        Passing.WidenStamina(turn);
        Passing.CatchUp(turn);
        Letters.Bring(turn);

        player.ServerTime = turn.Now.Text();
        player.SessionId = Convert.ToHexString(RandomNumberGenerator.GetBytes(16));
        // Her knights are kept apart, and join her for the journey only.
        player.Knights = turn.Me.Knights;
        // Serialized at once, so the reply keeps the knights and the server time that the next
        // line takes off the player again.
        var answer = Answer.Of(new LogonRP { Result = LogonRP.LoggedOn, Client = player });
        (player.Knights, player.ServerTime) = (null, null);
        return answer;
    }

    private static void BeginDay(Turn turn)
    {
        var (player, notes, today) = (turn.Player, turn.Me.Notes, turn.Now.Date);
        // Has to be reckoned before Day is overwritten. Last seen on the 3rd and back on the 4th
        // gives 1, and the run of days grows; back on the 6th gives 3, and the run starts again at
        // 1, as it does on her first day.
        notes.Away = notes.Day == default ? 0 : (today - notes.Day).Days;
        notes.Days++;
        notes.Day = today;
        player.ContinueLoginDays = notes.Away == 1 ? player.ContinueLoginDays + 1 : 1;
        DailyTasks.Deal(turn);
        Festival.PutAway(turn);
        Talks.BeginDay(turn);
    }

    // If the device's clock was ahead for a while, nobody shall wait until it gets there again.
    private static void SetClocksRight(Turn turn)
    {
        var (player, now) = (turn.Player, turn.Now);
        player.LastPowerRecyleTime = NotAhead(player.LastPowerRecyleTime);
        player.LastSkFreeTime = NotAhead(player.LastSkFreeTime);
        player.LastIntimacyTime = NotAhead(player.LastIntimacyTime);
        if (turn.Me.Board.EnergyTime > now) turn.Me.Board.EnergyTime = now;

        var (progress, social, letters) = (turn.Me.Progress, turn.Me.Social, turn.Me.Mailbox.Letters);
        if (progress.RedPacket > now) progress.RedPacket = now;
        if (progress.LoginDay > now) progress.LoginDay = now.Date;
        // A flight to the west brings the last day of a month back, too; that one is not a clock's fault.
        if (progress.SignMonth > now.AddDays(1)) (progress.SignMonth, progress.SignedDays) = (now.Date.AddDays(1 - now.Day), [.. Enumerable.Range(1, now.Day)]);
        foreach (var (other, _) in social.Asked.Where(asked => asked.Value > now)) social.Asked[other] = now;
        foreach (var (other, _) in social.Declined.Where(declined => declined.Value > now)) social.Declined[other] = now;
        // Written as a bare date, because Letters counts the letters of a day by comparing with
        // today's date.
        foreach (var (title, _) in letters.Where(letter => letter.Value > now)) letters[title] = now.Date;

        string NotAhead(string? time) => Times.Read(time) > now ? now.Text() : time!;
    }
}
