/*
 * Runs RuleBook.Read over the real assets, which must give neither errors nor warnings, and over
 * temporary copies in which one piece of text was replaced, where a certain message must appear.
 * SourceFolder makes the copies, so the real assets are only read. The cases lean on exact text in
 * those assets: once an edit removes a searched string, SourceFolder.With fails before a rule is
 * checked. The last test hands the CSV reader a string and needs no folder.
 */
namespace Orvane.Rules.Tests;

public class RuleBookTests
{
    [Fact]
    public void The_game_s_own_rules_are_sound_and_survive_packing()
    {
        var report = new Report();
        var book = RuleBook.Read(SourceFolder.Assets, report);

        Assert.Empty(report.Errors);
        Assert.Empty(report.Warnings); // pictures and sounds that the tables name
        // The assertions below look at the unpacked copies, so a value lost on the way fails here
        // even if the book held it.
        var rules = ConfigText.Unpack<RuleModelVO>(ConfigText.Pack(book.Rules));
        var maps = ConfigText.Unpack<MapInfoVO>(ConfigText.Pack(book.Maps));
        Assert.Equal(rules.Conf_road_levels!.Count, maps.BottomMap!.Count);

        // Attack and price of a costume that was written in one short line.
        Assert.Equal(120, rules.Conf_knight_levels!.Find(row => row.Key_id == "GG00102_3")!.Attack);
        Assert.Equal("gold:100;water_stone:1", rules.Conf_knight_levels.Find(row => row.Key_id == "SKBoy00102_1")!.Need);
        Assert.Equal("5113", rules.Conf_knight_skills!.Find(row => row.Skill_code == "SKBoy001_1")!.Effect);
    }

    // Levels change with every balancing, so their lines are named by what stands in them.
    [Theory]
    [InlineData("tables/gift.csv", "SKBoy005;SKBoy007", "SKBoy055", "tables/gift.csv(2): error Rules: Knight_code")]
    [InlineData("tables/drop.csv", "gold:600;star_key:1,0", "gold:600;starkey:1,0", "tables/drop.csv(2): error Rules: Success_drop")]
    [InlineData("tables/drop.csv", "49..60", "49..58", "Levels: No row says what level 59 gives")]
    [InlineData("tables/event.csv", "还是热的。", "还是热的，热得像刚刚有人把它从口袋里拿出来。", "tables/event.csv(2): error Rules: Event_desc")]
    [InlineData("tables/exchange.csv", "3,star_key,1,10000", "3,star_key,1,9000", "tables/exchange.csv(9): error Rules: Rate")]
    [InlineData("tables/enemy_skill.csv", "3051,2,30", "3051,2,35", "tables/enemy_skill.csv(2): error Rules: Cost_power")]
    [InlineData("tables/hinder.csv", ",Skill_id,", ",Relive_id,", "error Rules: Relive_id")]
    [InlineData("tables/world_map_category.csv", ",4,6", ",5,6", "tables/world_map_category.csv(3): error Rules: Start_level")]
    [InlineData("tables/bright_book_cate.csv", "main_level:10", "main_level:42", "error Rules: Level_id: After level 10")]
    [InlineData("words/letters.txt", "[when 钟 1]", "[when 鈡 1]", "error Rules: \"鈡\" is none of")]
    [InlineData("words/letters.txt", "[when SKBoy003 2]", "[when SKBoy003 5]", "\"SKBoy003 5\" never comes")]
    [InlineData("words/letters.txt", "Gift3073:1", "Gift3999:1", "Reward: Nobody can own")]
    [InlineData("levels/01.txt", ". . 1 . a", ". . 2 . a", "levels/01.txt(lesson): error Rules: lesson")]
    [InlineData("levels/14.txt", "w", ".", "levels/14.txt(goals): error Rules: goals")]
    [InlineData("levels/22.txt", "V", "?", "levels/22.txt(. V): error Rules: 3")]
    [InlineData("levels/09.txt", "道歉", "抱歉", "levels/09.txt(enemies): error Rules: enemies")]
    public void A_slip_is_found_with_its_place(string file, string old, string @new, string expected)
    {
        if (file.StartsWith("levels/", StringComparison.Ordinal))
        {
            // For levels the brackets hold a mark instead of a line number. The slice starts one
            // past the file name to skip "(", so "levels/01.txt(lesson)" gives "lesson".
            var mark = expected[(file.Length + 1)..expected.IndexOf(')', StringComparison.Ordinal)];
            var lines = File.ReadAllLines(Path.Combine(SourceFolder.Assets, "rules", file));
            // The mark becomes the number, counted from 1, of the first line that holds it and is
            // no "#" line. Contains comes first, so line[0] is not asked of an empty line. The
            // lines are those of the unspoilt asset, so a replacement must not move them.
            expected = expected.Replace($"({mark})", $"({Array.FindIndex(lines, line => line.Contains(mark, StringComparison.Ordinal) && line[0] != '#') + 1})", StringComparison.Ordinal);
        }

        using var folder = new SourceFolder().With(file, old, @new);

        Assert.Contains(folder.Errors(), error => error.Contains(expected, StringComparison.Ordinal));
    }

    [Fact]
    public void A_board_without_a_link_is_found()
    {
        // Two colours like the squares of chess would still touch at the corners, so it takes four.
        const string board = "elements\n1 2 1 2 1 2 1 2\n3 4 3 4 3 4 3 4\n1 2 1 2 1 2 1 2\n3 4 3 4 3 4 3 4\n1 2 1 2 1 2 1 2\n3 4 3 4 3 4 3 4\n1 2 1 2 1 2 1 2\n3 4 3 4 3 4 3 4\n\nground";
        // The board goes in front of the word it replaces and ends with that word, so the "ground"
        // heading survives.
        using var folder = new SourceFolder().With("levels/12.txt", "ground", board);

        Assert.Contains(folder.Errors(), error => error.Contains("offer no link", StringComparison.Ordinal));
    }

    [Fact]
    public void Tables_are_read_as_spreadsheets_write_them()
    {
        var report = new Report();
        // One string holds a byte order mark, a comma inside quotes, doubled quotes, an empty line
        // and a row with one cell too many.
        var rows = Csv.Read("\uFEFFCode,Text\r\na,\"one, two\"\r\n\r\nb,\"say \"\"hi\"\"\"\r\nc,x,lost\r\n", "t.csv", report);

        Assert.Equal(["one, two", "say \"hi\"", "x"], rows.Select(row => row["Text"]));
        Assert.Equal([2, 4, 5], rows.Select(row => row.Line));
        // The surplus cell "lost" is the one error; its row is still read.
        Assert.Contains("t.csv(5)", Assert.Single(report.Errors));
    }
}
