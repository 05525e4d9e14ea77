/*
 * Takes the amounts out of Chinese texts with patterns and a small numeral reader, then compares
 * them with the rule tables or with what a running TestGame hands out. Tests of gains go through
 * Keeps, which reads the promise, notes what the player owns, acts, and compares the difference.
 * The other tests match a text against one table column, one setting or one reply. The rule tables
 * are loaded once for the whole class, and the tests only read them.
 */
using System.Text.RegularExpressions;
using Orvane.World;

namespace Orvane.Game.Tests.Whole;

/// <summary>What the game's texts promise in numbers and names, read as a player reads it, and compared with what the world does.</summary>
public sealed partial class PromiseTests
{
    private const string Friend = "青禾";
    /// <summary>
    /// The place of a sign is its value, so 零 must stay first; Promised also puts the string into
    /// its pattern as a set of signs.
    /// </summary>
    private const string Digits = "零一二三四五六七八九";

    private static readonly Tables tables = Content.Load(Content.FindAssets());

    /// <summary>
    /// An amount counts only right before a name, with at most one measure word between, or after
    /// the name and a plus. "体力二十，奥林币五百" therefore promises nothing: its numbers follow the names
    /// without a plus.
    /// </summary>
    [Theory]
    [InlineData("恋爱券", "")]
    [InlineData("每天一百光耀水晶、十张皮肤券。", "money:100;brand:10")]
    [InlineData("体力二十，奥林币五百。", "")]
    [InlineData("两颗觉醒石，三十二个锤子", "dawn_stone:2;item_hammer:32")]
    [InlineData("收礼成功，友情币+5 体力+1", "friend_coin:5;power:1")]
    public void Promises_are_read_like_a_player_reads_them(string text, string amounts) =>
        Assert.Equal(amounts.Split(';', StringSplitOptions.RemoveEmptyEntries).Order(), Promised(text).Select(static one => $"{one.Key}:{one.Value}").Order());

    [Fact]
    public void A_card_brings_each_day_what_it_says()
    {
        using var game = new TestGame(player: static player => player.MonthCardExpiredTime = "2100-01-01 00:00:00");
        var text = tables.All.Conf_itemss!.Find(static row => row.Code == "vip_month")!.Item_desc!;
        // Whoever is new has a festival.
        var times = text.Contains("节日加倍", StringComparison.Ordinal) ? 2 : 1;
        Keeps(game, text, () => game.Ask<string>(new GetMonthCardRewardRQ { Type = GetMonthCardRewardRQ.MonthCard }), times);
    }

    [Fact]
    public void Presents_of_friends_bring_what_is_said()
    {
        using var game = new TestGame().EnterMain();
        game.World.AddPlayer(Friend);
        game.World.Play(Friend, new FriendRQ { Type = FriendRQ.Ask, PlayerId = game.Player.PlayerId });
        var friend = game.Ask<List<FriendRP>>(new FriendRQ { Type = FriendRQ.Requests })!.Single(static one => one.PlayerName == Friend).PlayerId;
        game.Ask<List<FriendRP>>(new FriendRQ { Type = FriendRQ.Answer, PlayerId = friend, Agree = true });
        game.World.Play(Friend, new FriendRQ { Type = FriendRQ.SendGift, PlayerId = game.Player.PlayerId });
        var present = game.Ask<List<FriendRP>>(new FriendRQ { Type = FriendRQ.Gifts })!.Single().GiftId;

        // PlayerId carries the id of the present here, not that of the friend.
        Keeps(game, Config.Readonly.ReceiveGiftSucceedTip, () => game.Ask<List<FriendRP>>(new FriendRQ { Type = FriendRQ.TakeGift, PlayerId = present }));
        Keeps(game, Config.Readonly.SendGiftSucceedTip, () => game.Ask<List<FriendRP>>(new FriendRQ { Type = FriendRQ.SendGift, PlayerId = friend }));
    }

    [Fact]
    public void A_higher_goddess_has_room_for_more_stamina()
    {
        Assert.Contains("升级主角可以提升上限", PressedTip.GetTip(PressedTip.TipType.体力));
        using var game = new TestGame().EnterMain();
        var most = game.Player.MaxPower;
        game.Ask<string>(new LevelUpRQ());
        game.RunUntil(() => game.Player.MaxPower > most);
    }

    [Theory]
    [InlineData(PressedTip.TipType.觉醒石, "dawn_stone")]
    [InlineData(PressedTip.TipType.皮肤券, "brand")]
    public void Who_is_met_again_brings_what_is_said(PressedTip.TipType tip, string code)
    {
        Assert.Contains("再次相遇", PressedTip.GetTip(tip));
        using var game = new TestGame(player: static player => player.Money = 100_000, knights: "SKBoy001");
        // Only a repeated meeting can show the gift, so other answers are passed over. Running out
        // of draws fails the test, as otherwise it would pass without having checked anything.
        for (var draws = 0; draws < 300; draws++)
        {
            if (game.Ask<SkRP>(new SkRQ { Type = SkRQ.ForCrystals }) is not { MeetSkinTimes: > 1 } met) continue;

            Assert.Contains(code, met.ItemCode!.Split(','));
            return;
        }

        Assert.Fail("Nobody was met again.");
    }

    [Fact]
    public void Tasks_ask_for_what_they_say()
    {
        // The part after the first colon is compared as text with the first run of digits in the
        // description, so a condition "a:30" needs a description whose first number is written 30.
        Assert.All(tables.All.Conf_tasks!, static task => Assert.Equal(task.Task_con!.Split(':')[1], Number().Match(task.Task_desc!).Value));
    }

    // "512=2" clears four cells for each step; "5103" ends in its reach, "510" clears the whole row.
    [Fact]
    public void Skills_reach_as_far_as_they_say()
    {
        var rules = tables.All;
        foreach (var row in rules.Conf_knight_awakens!)
        {
            var skill = rules.Conf_knight_skills!.Find(skill => skill.Skill_code == row.Skill_code)!;
            var effect = skill.Effect!;
            // The second skill stands on a line of its own.
            var lines = row.Skill_desc!.Split('\n');
            var said = Reach().Match(lines[0]) is { Success: true } reach ? Read(reach.Groups[1].Value) : 0;
            // "512=2" splits in two and gives 2 * 4 = 8, "5103" gives its fourth sign, 3, and
            // "510" gives 0, which fits only a first line that names no number of 格.
            var done = effect.Split('=', ';') is [var kind, var steps, ..] ? int.Parse(steps) * (kind == "512" ? 4 : 1) : effect.Length > 3 ? effect[3] - '0' : 0;
            // The key stands on both sides only so that a failure names its row.
            Assert.Equal((row.Key_id, done), (row.Key_id, said));
            Assert.Equal((row.Key_id, skill.Att_effect!.Length > 0), (row.Key_id, lines.Length > 1));
        }
    }

    [Theory]
    [InlineData(-1, false)]
    [InlineData(0, true)]
    public void The_tower_opens_when_the_notice_board_says(int after, bool isOpen)
    {
        var opens = int.Parse(Level().Match(string.Concat(new WorldSettings().News.Select(static one => one.Content))).Groups[1].Value);
        using var game = new TestGame(player: player => player.MaxBattleLevel = opens + after);
        Assert.Equal(isOpen, game.Ask<ActivityLevelRP>(new ActivityBattleRQ { Type = ActivityBattleRQ.Load }) is not null);
    }

    [Fact]
    public void Letters_tell_every_gift_code_and_no_other()
    {
        // Compared both ways: a code missing from the letters fails, and so does any other run of
        // four or more capitals in them. A code may be told in several letters.
        Assert.Equal(new WorldSettings().GiftCodes.Keys.Order(), tables.Letters.SelectMany(static letter => Code().Matches(letter.Content!).Select(static code => code.Value)).Distinct().Order());
    }

    /// <summary>
    /// Expects each promised amount, multiplied by times, as the exact gain: 100 with times 2 must
    /// add 200. A text without any readable amount fails at once, and gains that the text leaves
    /// out go unnoticed.
    /// </summary>
    private static void Keeps(TestGame game, string text, Action act, int times = 1)
    {
        var promised = Promised(text);
        Assert.NotEmpty(promised);
        var before = promised.ToDictionary(static one => one.Key, one => Owned(game, one.Key));
        act();
        game.Step(0.2f);
        Assert.Equal(promised.Select(one => (one.Key, one.Value * times)), promised.Select(one => (one.Key, Owned(game, one.Key) - before[one.Key])));
    }

    /// <summary>
    /// Turns an item code into a property of the player by dropping underscores and ignoring case,
    /// so "dawn_stone" finds DawnStone. A promised item without such a public property, or with one
    /// that is not an int, throws.
    /// </summary>
    private static int Owned(TestGame game, string code) =>
        (int)typeof(Client).GetProperty(code.Replace("_", "", StringComparison.Ordinal), System.Reflection.BindingFlags.IgnoreCase | System.Reflection.BindingFlags.Public | System.Reflection.BindingFlags.Instance)!.GetValue(game.Player)!;

    /// <summary>Finds "十张皮肤券" and "友情币+5".</summary>
    private static Dictionary<string, int> Promised(string text)
    {
        var found = new Dictionary<string, int>();
        foreach (var (code, name) in Config.Map.Item)
        {
            // Both branches fill the same group n, so the caller need not know which one matched.
            // Only the first match for a name counts.
            var amount = Regex.Match(text, $"(?<n>[0-9]+|[{Digits}两十百]+)[张颗把个点枚]?{name}|{name}\\+(?<n>[0-9]+)");
            if (amount.Success) found[code] = Read(amount.Groups["n"].Value);
        }

        return found;
    }

    /// <summary>
    /// Digits wait until a unit multiplies them: in "三十二" the 3 becomes 30 at 十, then 2 is added at
    /// the end, giving 32. A unit without a digit before it counts once, so "十" is 10.
    /// </summary>
    private static int Read(string number)
    {
        if (int.TryParse(number, out var plain)) return plain;

        var (sum, digit) = (0, 0);
        foreach (var sign in number)
        {
            if (sign is '十' or '百') (sum, digit) = (sum + (Math.Max(1, digit) * (sign == '十' ? 10 : 100)), 0);
            else digit = sign == '两' ? 2 : Digits.IndexOf(sign, StringComparison.Ordinal);
        }

        return sum + digit;
    }

    [GeneratedRegex("[0-9]+")]
    private static partial Regex Number();

    [GeneratedRegex("([零一二三四五六七八九两十]+)格")]
    private static partial Regex Reach();

    [GeneratedRegex("第 ?([0-9]+) ?关")]
    private static partial Regex Level();

    [GeneratedRegex("[A-Z]{4,}")]
    private static partial Regex Code();
}
