/*
 * Feeds Words.Read small texts from a temporary folder and checks the rows it hands out and the
 * errors it reports. The helper Read first writes one gift and three people, then the text under
 * test, and collects rows through the callback. Cases may therefore name only those people and
 * that gift. xUnit makes a new instance for each case, so none sees the files of another.
 */
namespace Orvane.Rules.Tests;

public sealed class WordsTests : IDisposable
{
    /// <summary>
    /// A complete talk with a place and two answers, to which tests append what comes later. The
    /// first answer names no points, the second names 8.
    /// </summary>
    private const string Talk = "[talk 1] [place SMap005]\n– 雨停了。\n坐。\n? 好。\n(glad) 慢点。\n? 不了。 +8\n明天也行。\n";

    private readonly string folder = Directory.CreateTempSubdirectory("words").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Theory]
    [InlineData("stories/09-before.txt", "# 汤\n胡椒: 坐。", "09-before.txt(2): error Rules: people.txt knows nobody")]
    [InlineData("stories/09-before.txt", "椒生 (happy): 坐。", "09-before.txt(1): error Rules: Nobody can look")]
    [InlineData("stories/09-before.txt", "椒生: 去SMap009坐。", "\"SMap\" is a command")]
    [InlineData("stories/09-before.txt", "椒生: $，一二三四五六七八九十，一二三四五六七八九十，一二三四五六七八九十，一二三四五六七八九十。", "52 characters, and there is room for 48")]
    [InlineData("stories/09-before.txt", "[palce SMap009]\n椒生: 坐。", "\"palce\" is none of")]
    [InlineData("stories/08-before.txt", "椒生: 坐。", "The tutorial needs the beginning of level 8")]
    [InlineData("stories/00-after.txt", "椒生: 坐。\n[chapter]", "The opening story has one [name]")]
    [InlineData("stories/soup.txt", "椒生: 坐。", "A story is named after its level")]
    [InlineData("knights/SKBoy001.txt", "[thanks]\n海盐糖: 甜的。", "SKBoy001.txt(2): error Rules: There is no gift")]
    [InlineData("knights/SKBoy001.txt", "[daily]\n2刻钟以后退潮。", "A digit at the beginning")]
    [InlineData("knights/SKBoy001.txt", "[daily]\n$，坐。", "Only stories know her name")]
    [InlineData("knights/SKBoy001.txt", "坐。", "stands in no part")]
    [InlineData("knights/SKBoy001.txt", "[talk 1] [place SMap005]\n坐。\n? 好。\n慢点。", "A talk has two answers")]
    [InlineData("knights/SKBoy001.txt", Talk + "[later 3]\n又来了。", "[later N] names")]
    [InlineData("knights/SKBoy001.txt", "[talk 1]\n坐。\n? 好。\n慢点。\n? 不了。\n也好。", "Where does it happen?")]
    [InlineData("knights/SKBoy001.txt", "[theater 4 客人] [place SMap005]\n坐。", "Theater 4 plays before his picture")]
    [InlineData("knights/SKBoy001.txt", "[alone] [place SMap005]\n亲密度很高。", "No line may begin with")]
    [InlineData("letters.txt", "[letter 伞] [from 渔夫] [when level 2]\n伞还回来了。", "letters.txt(1): error Rules: [gift …] is missing")]
    [InlineData("letters.txt", "[letter 伞] [from 渔夫] [when level 2] [gift gold:5]\n伞[还]回来了。", "letters.txt(1): error Rules: A letter has no square brackets")]
    [InlineData("letters.txt", "# 伞\n伞还回来了。", "letters.txt(2): error Rules: This line stands in no letter")]
    public void A_slip_is_found_with_its_line(string file, string text, string expected) =>
        Assert.Contains(Read(file, text).Errors, error => error.Contains(expected, StringComparison.Ordinal));

    [Fact]
    public void A_talk_becomes_a_script()
    {
        var (rows, errors) = Read("knights/SKBoy001.txt", Talk + "[later]\n又来了。\n[later 2]\n今天行吗？");

        Assert.Empty(errors);
        // Single also proves that the two [later] parts did not become talks with a choice.
        var talk = rows.Single(row => row["Can_select"] == "1");
        // The line with a dash gets "^", the plain one "#Face0", and "|" joins them. Below, (glad)
        // turns into "#Face1", and the answer without points gets 10.
        Assert.Equal("^雨停了。|#Face0坐。", talk["Content"]);
        Assert.Equal(("好。", "#Face1慢点。", "10"), (talk["A_select_name"], talk["A_select_content"], talk["A_select_add_intimacy"]));
        Assert.Equal(("不了。", "8"), (talk["B_select_name"], talk["B_select_add_intimacy"]));
        // A plain [later] waits for the talk alone, so its need is the bare Id. [later 2] waits
        // for the second answer, which adds ":B".
        Assert.Equal(talk["Id"], rows.Single(row => row["Content"] == "又来了。")["Unlock_need"]);
        Assert.Equal($"{talk["Id"]}:B", rows.Single(row => row["Content"] == "今天行吗？")["Unlock_need"]);
    }

    [Fact]
    public void The_two_who_spoke_last_stand_on_the_stage()
    {
        var (rows, errors) = Read("stories/09-before.txt", "椒生: 坐。\n我: 好。\n穆穆: 我也要！\n椒生: 加双筷子。\n[picture CG001]\n– 热气。\n[place SMap009]\n– 夜里。");

        Assert.Empty(errors);
        // A newcomer takes the place of whoever has been silent longer: 穆穆 replaces SKBoy002 on
        // the first side, then 椒生 returns in place of GG001 on the second. The picture empties the
        // stage with "0 0", and the next place brings the same two back.
        Assert.Equal(["SKBoy002 0", "SKBoy002 GG001", "MUMU GG001", "MUMU SKBoy002", "0 0", "MUMU SKBoy002"], rows.Select(row => $"{row["Man_id1"]} {row["Man_id2"]}"));
    }

    /// <summary>
    /// The file is named relative to the words folder. The callback's first argument is dropped, so
    /// all rows share one list and tests must find theirs by its columns.
    /// </summary>
    private (List<Row> Rows, IReadOnlyList<string> Errors) Read(string file, string text)
    {
        Write("tables/gift.csv", "Gift_code,Gift_name\nGift3013,海盐焦糖");
        Write("words/people.txt", "我 GG001\n穆穆 MUMU\n椒生 SKBoy002");
        Write($"words/{file}", text);
        var report = new Report();
        var rows = new List<Row>();
        Words.Read(Path.Combine(folder, "words"), report, (_, row) => rows.Add(row));
        return (rows, report.Errors);
    }

    private void Write(string file, string text)
    {
        var path = Path.Combine(folder, file);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, text);
    }
}
