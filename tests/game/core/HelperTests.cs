/*
 * Checks the small helpers the game shares: reading needs and tables from text, cutting names,
 * merging player changes, keeping settings, clearing the facade and laying out rows. Most are
 * called directly, without a running game.
 */
using Orvane.Engine;

namespace Orvane.Game.Tests.Core;

public sealed class HelperTests : IDisposable
{
    /// <summary>
    /// The test runner makes a new instance for each test, so each has its own runtime and disposes
    /// of it.
    /// </summary>
    private readonly Runtime run = new(new RunOptions { Stepped = true });

    public HelperTests() => Log.Sink = (_, _) => { };

    public void Dispose() => run.Dispose();

    /// <summary>
    /// Empty entries and those without a value are dropped, so "gold" alone gives no need at all.
    /// </summary>
    [Theory]
    [InlineData("gold:100;;fire_stone:5;", "Gold 100, FireStone 5")]
    [InlineData("favor_lv:3;meet_time:2", "IntimacyLevel 3, MeetTimes 2")]
    [InlineData("", "")]
    [InlineData("gold", "")]
    public void A_need_names_what_it_is_compared_with(string text, string expected) =>
        Assert.Equal(expected, string.Join(", ", text.EXP_DecryptNeed2NeedVOs().Select(need => $"{need.FiledNmae} {need.Value}")));

    /// <summary>
    /// The limit counts UTF-16 units, and an emoji takes two. One sign and three emojis make 7, and
    /// a cut at 6 would split the last, so only 5 are kept.
    /// </summary>
    [Theory]
    [InlineData("一二三四五六七", "一二三四五六")]
    [InlineData("一😀😀😀", "一😀😀")]
    [InlineData("小兰", "小兰")]
    public void A_long_name_is_cut_between_letters(string typed, string kept) => Assert.Equal(kept, typed.EXP_Cut(6));

    [Fact]
    public void A_change_without_a_list_leaves_the_players_own()
    {
        var player = new Client { Gold = 5, Gifts = [new GiftProperty { Code = "Gift3011", Num = 2 }] };

        Utils.SyncAWithB(player, new PlayerChangedRP { Gold = 7 });
        Assert.Equal((7, 1), (player.Gold, player.Gifts!.Count));

        // A missing list means no change, but an empty one is a change and clears the player's
        // own.
        Utils.SyncAWithB(player, new PlayerChangedRP { Gifts = [] });
        Assert.Empty(player.Gifts);
    }

    [Fact]
    public void Settings_keep_their_kind_and_survive_a_damaged_entry()
    {
        var isOn = new PersistentData_bool("switch", true);
        var date = new PersistentData_dateTime("day", new DateTime(2020, 1, 2));
        Assert.True(isOn.Get());

        isOn.Set(false);
        date.Set(new DateTime(2021, 3, 4, 5, 6, 7));
        Assert.False(isOn.Get());
        Assert.Equal(new DateTime(2021, 3, 4, 5, 6, 7), date.Get());
        Assert.NotEqual(isOn.Key, new PersistentData_int("switch", 0).Key);

        // Values of the wrong kind are put under the same keys, and reading them must fall back to
        // the default instead of failing.
        Preferences.Set(isOn.Key, 5);
        Preferences.Set(date.Key, "yesterday");
        Assert.True(isOn.Get());
        Assert.Equal(new DateTime(2020, 1, 2), date.Get());
    }

    [Fact]
    public void The_facade_can_be_emptied_of_all_that_was_recorded()
    {
        var facade = ApplicationFacade.Instance;
        var heard = 0;
        MvcExpand.EXP_RegisterProxy(facade, new Proxy("p"));
        // The same name registered twice is recorded once.
        MvcExpand.EXP_RegisterProxy(facade, new Proxy("p"));
        MvcExpand.EXP_RegisterMediator(facade, new Mediator("m"));
        MvcExpand.EXP_RegisterObserver(facade.View, "news", _ => heard++, this);
        // This observer goes past the recorder, so ClearAll doesn't know it. It alone hears the
        // notice, which makes 10 and not 11.
        facade.View.RegisterObserver("news", _ => heard += 10, this);
        Assert.Equal(["p"], MvcExpand.Recorded(MvcExpand.PROXY));

        MvcExpand.ClearAll();
        facade.Send(new Notice("news"));

        Assert.Equal(10, heard);
        Assert.False(facade.HasProxy("p") || facade.HasMediator("m"));
        Assert.Empty(MvcExpand.RecordedObservers);
    }

    [Fact]
    public void A_text_table_answers_by_id_value_and_range()
    {
        var table = new ConfigObject().initConfig("id~from~to~name\r\n1~0~9~low\r\n$2~1~2~comment\r\n~~~\r\n3~10~20~high", "id")!;

        // The first line names the columns. The row starting with '$' and the one without values
        // are skipped, which leaves 1 and 3.
        Assert.Equal(2, table.Count());
        Assert.Equal("10", table.getFieldValue("from", "3"));
        Assert.Equal("3", table.getRowBetween("from", "to", 12)![0]);
        Assert.Null(table.getRow("2"));
    }

    [Theory]
    [InlineData(3, 110, 0, "-110 0 110")]
    [InlineData(4, 110, 0, "-165 -55 55 165")]
    public void A_row_is_laid_out_around_its_centre(int count, int step, int centre, string expected)
    {
        var row = Enumerable.Range(0, count).Select(i => new Node($"{i}")).ToList();

        // The row is centred on its middle, so an even count has no node there: four at 110 apart
        // start at -1.5 * 110 = -165.
        ViewUtil.setMiddlePosX(row, count, step, centre);

        Assert.Equal(expected, string.Join(' ', row.Select(node => node.X)));
    }

    [Fact]
    public void A_password_is_never_kept_in_clear()
    {
        ViewUtil.setLoginCache("password", "moonlight");
        Assert.Equal("moonlight", ViewUtil.getLoginCacheByStr("password"));
        // The word comes back whole when read through the helper, but the file itself must not
        // contain it.
        Assert.DoesNotContain("moonlight", File.ReadAllText(Path.Combine(Folders.Persistent, "cache", "login")), StringComparison.Ordinal);
    }
}
