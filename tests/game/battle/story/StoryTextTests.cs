/*
 * Checks how story text is read and laid out. StoryText.Read is tested by itself for tags, names
 * and line breaks, and the finished layout through TextBox, which puts one ContentShow into a
 * stepped Runtime. A test calls Show, which returns when the words stand in full, and then
 * compares Lines. The last test sends the game's own story rows through the same box.
 */
using Orvane.Engine;

namespace Orvane.Game.Tests.Stories;

public sealed class StoryTextTests
{
    // Written here: "/" begins a line, <50> a size, {…} a colour.
    [Theory]
    [InlineData("一|二\n三", "一/二三")]
    [InlineData("[FF0000]红[-]白", "{[FF0000]}红{}白")]
    [InlineData("绿[00ff0080]", "绿{[00ff0080]}")]
    [InlineData("[size=50]大[/size]小", "<50>大<35>小")]
    [InlineData("[-][size=20]小", "<20>{}小")]
    [InlineData("$来了", "[FF0000]|$|小来了", "[FF0000]|$|小")]
    [InlineData("好[", "好[")]
    [InlineData("好[-", "好[-")]
    [InlineData("好[size=5", "好[size=5")]
    [InlineData("[size=ab]好[size=5]", "[size=ab]好[size=5]")]
    [InlineData("好[/siz", "好[/siz")]
    [InlineData("[12345]好[穆穆]", "[12345]好[穆穆]")]
    [InlineData("", "")]
    public void What_is_no_tag_is_text(string content, string expected, string name = "小兰")
    {
        // Size and ink stand before the letter they begin with, size first whatever the order of
        // the tags: "[-][size=20]小" gives "<20>{}小". An empty {} is the end of a colour. A colour
        // tag at the very end still yields an entry, with no text. The trimmed U+2060 is an
        // invisible word joiner, which the expected strings leave out.
        var shown = string.Concat(StoryText.Read(content, name).Select(static letter =>
            (letter.BeginsLine ? "/" : "") + (letter.Size is { } size ? $"<{size}>" : "") + (letter.Ink is { } ink ? $"{{{ink}}}" : "") + letter.Text.TrimEnd('\u2060')));

        Assert.Equal(expected, shown);
    }

    [Fact]
    public void A_name_full_of_tags_is_seen_as_it_is_written()
    {
        using var box = new TextBox();
        // The name looks like a colour and its end. It must be drawn as eleven visible signs and
        // not take effect as tags.
        box.Show("$", "[FF0000][-]");

        // Apart from a letter, two brackets have no meaning.
        Assert.Equal(Width("FF0000-[x][x]") - Width("xx"), box.Lines.Single().Single().Width, 1.5f);

        // Measures with the size and typeface of the stories. The x in each pair of brackets keeps
        // it from being read as a tag, and the width of "xx" is taken off again.
        static float Width(string text) => Label.Measure(text, StoryText.UsualSize, Typeface.Story).X;
    }

    [Theory]
    [InlineData("一二三四五六七八九十一二三四五六七八九", 19)]
    [InlineData("一二三四五六七八九十一二三四五六七八九十", 18, 2)]   // nobody stands alone
    [InlineData("一二三四五六七八九十一二三四五六七八九。", 17, 3)]   // a mark takes its word along
    [InlineData("一二三四五六七八九十一二三四五六七八“九”", 18, 3)]
    [InlineData("一二三四五六七八九十一二三四五Orvane", 15, 6)]
    [InlineData("一二三四五六七八九十一二三四五六七$", 17, 7)]
    [InlineData("一二三四五六七八九十一二三，五六七八九十一。", 14, 8)]             // and it breathes near its end
    [InlineData("一二三四五六七八九十一二三，五六七八九十一二三四五六七八九十一二三四。", 19, 16)]
    [InlineData("一二三四五六七八九十一，三四五六七八九十一。", 12, 10)]
    [InlineData("一二三四五六七八九，一二三四五六七八九十一。", 19, 3)]                   // too much would stay empty
    [InlineData("一|二", 1, 1)]
    [InlineData("！！！！！！！！！！！！！！！！！！！！！！", 19, 3)]
    public void Lines_end_where_a_reader_expects_it(string content, params int[] letters)
    {
        using var box = new TextBox();
        // The seven-letter name matters for the row with "$": 17 letters and the name make 24, and
        // the line breaks before the name, 17 and 7, instead of splitting it.
        box.Show(content, "一二三四五六七");

        // Counts letters over the labels of a line. "|" only breaks the line and is not counted,
        // so "一|二" gives 1 and 1.
        Assert.Equal(letters, box.Lines.Select(static line => line.Sum(static label => label.Text.Length)));
    }

    [Fact]
    public void An_open_colour_runs_on_into_the_next_lines()
    {
        using var box = new TextBox();
        box.Show("[FF0000]红|红");
        // The colour left open by the text before reaches the second line here, although this text
        // opens none. The "[-]" ends it, so the third text stays plain. The three must share one
        // box.
        box.Show("白|红[-]");
        Assert.Equal(["白", "[FF0000]红[-]"], box.Lines.Select(static line => line.Single().Text));

        box.Show("白|白");
        Assert.Equal(["白", "白"], box.Lines.Select(static line => line.Single().Text));
    }

    [Fact]
    public void Every_line_of_the_game_fits_its_box()
    {
        using var box = new TextBox();
        UUPack.LoadRule(JsonProxy.GetJson());
        // Rows with "0" hold no text to show. The others are tried with a seven-letter name, as
        // "$" widens the line by its length.
        foreach (var row in UUPack.RuleData!.Conf_storys!.Where(static row => row.Content != "0"))
        {
            box.Show(row.Content!, "一二三四五六七");
            Assert.True(box.Lines.Count <= 3, $"{row.Content} takes {box.Lines.Count} lines.");
            Assert.All(box.Lines, line => Assert.True(line.Max(static label => label.Node.X + label.Width) <= 345, row.Content));
        }
    }
}

/// <summary>The text box of the stories, alone.</summary>
internal sealed class TextBox : IDisposable
{
    private readonly Runtime run;
    private readonly ContentShow box;

    /// <summary>
    /// The runtime is started before the prefab is loaded and copied, and init must precede the
    /// first Show.
    /// </summary>
    public TextBox()
    {
        Types.Register(typeof(GM).Assembly);
        run = new Runtime(new RunOptions { Stepped = true, Strict = true });
        box = Node.Copy(GM.asset.loadModuleComPrefab("story", "storymain")).Child("storyCon")!.Add<ContentShow>();
        box.init();
    }

    /// <summary>The labels of the text from above, line by line.</summary>
    public IReadOnlyList<IReadOnlyList<Label>> Lines => [.. box.Node.OnChildren<Label>().Where(static label => label.Node.Active && label.Text.Length > 0)
        .GroupBy(static label => label.Node.Y).OrderByDescending(static line => line.Key).Select(static line => line.ToArray())];

    public void Show(string content, string name = "小兰")
    {
        // The name is set before the text is handed over, since "$" in the content is replaced by
        // it. Calling reset first clears the box but lets an open colour live on.
        GM.playerName = name;
        box.reset();
        box.setInfo(new RuleConf_story { Talk_name = "穆穆", Content = content });
        box.setWordTime();
        // wordShowComplete turns false when the words stand in full; until then Lines would see
        // only part of the text.
        run.RunUntil(() => !box.wordShowComplete(), 1);
    }

    public void Dispose() => run.Dispose();
}
