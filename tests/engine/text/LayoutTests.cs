/*
 * Checks where text is broken into lines, how colour tags are read and how wide marks are
 * measured. Lines reads a text, wraps it in one of three ways and builds the shown lines again
 * from the layout's items. Widths count in letters: a Chinese character is 1 wide, so a width of 3
 * holds three of them.
 */
using System.Text;

namespace Orvane.Engine.Tests.Text;

public sealed class LayoutTests : IDisposable
{
    private readonly Runtime run = new(new RunOptions { Stepped = true, Strict = true, Assets = Project.Assets });

    public void Dispose() => run.Dispose();

    /// <summary>The letters that are shown, the lines parted by "|".</summary>
    private static string Lines(string text, float width, bool isCentred = false, bool isRunning = false)
    {
        // Begin to End is a half-open range of items, and Source leads from an item back to its
        // character in the text. Blanks dropped at a break therefore do not show up in the result.
        var layout = new TextLayout();
        layout.Read(text, Typeface.Title);
        if (isCentred) layout.WrapEvenly(width);
        else if (isRunning) layout.WrapRunning(width);
        else layout.Wrap(width);
        return string.Join('|', layout.Lines.ToArray().Select(line =>
        {
            var shown = new StringBuilder();
            for (var i = line.Begin; i < line.End; i++) shown.Append(text[layout.Items[i].Source]);
            return shown.ToString();
        }));
    }

    /// <summary>
    /// A width of 0 means no limit, while 0.5, too narrow for any letter, still puts one letter on
    /// each line.
    /// </summary>
    [Theory]
    [InlineData("今晚的月色很美", 3, "今晚的|月色很|美")]
    [InlineData("月色很美。", 4, "月色很|美。")]              // no full stop at a beginning
    [InlineData("月色很美。走吧", 4.5, "月色很美。|走吧")]    // its blank half needs no room
    [InlineData("他说：“走吧”", 4, "他说：|“走吧”")]          // no opening quote at an end
    [InlineData("美，“走”。”好", 3.5f, "美，|“走”。”|好")]
    [InlineData("我想……好吧", 3, "我|想……|好吧")]
    [InlineData("一共 12860 个", 4, "一共|12860|个")]
    [InlineData("get 1,000 gold", 3.5, "get|1,000|gold")]
    [InlineData("say don’t", 2.8, "say|don’t")]
    [InlineData("一\n\n二", 5, "一||二")]
    [InlineData("一二三", 0, "一二三")]
    [InlineData("一二三", 0.5, "一|二|三")]
    [InlineData("", 5, "")]
    public void Lines_end_where_a_reader_expects_it(string text, float width, string lines) => Assert.Equal(lines, Lines(text, width));

    /// <summary>
    /// Eleven letters at a width of 5 would fill up as 5, 5 and 1; they are evened out to 4, 4 and
    /// 3. Eight stay 5 and 3, since three letters are no orphan.
    /// </summary>
    [Theory]
    [InlineData("要不要再走一段？", 7, "要不要再走|一段？")]
    [InlineData("一二三四五六七八九十一", 5, "一二三四|五六七八|九十一")]
    [InlineData("一二三四五六七八", 5, "一二三四五|六七八")]
    [InlineData("一二三", 5, "一二三")]
    [InlineData("一二三四五\n六", 5, "一二三四五|六")]
    public void Nothing_hangs_alone_under_centred_lines(string text, float width, string lines) => Assert.Equal(lines, Lines(text, width, isCentred: true));

    /// <summary>
    /// A break after a pause is taken when it costs no extra line: the 14 signs of the first row
    /// need two lines at 12 anyway, so they part as 6 and 8.
    /// </summary>
    [Theory]
    [InlineData("最好有人在。他说只是想喊喊。", 12, "最好有人在。|他说只是想喊喊。")]
    [InlineData("小姑娘说，爷爷攥着那头呢。", 10, "小姑娘说，|爷爷攥着那头呢。")]
    [InlineData("他说：“走吧。”风停了。", 9, "他说：“走吧。”|风停了。")]
    [InlineData("好，二三四五六七八九十", 8, "好，二三四五六|七八九十")]                                       // two signs look lost
    [InlineData("一二三四五六七，八九十一二三四五六七。", 8, "一二三四五六七，|八九十一二|三四五六七。")]       // where one line can, it does
    [InlineData("一二三四，五六七。\n一二三四五六，七八九。", 7, "一二三四，|五六七。|一二三四五六，|七八九。")]
    public void Centred_lines_end_where_one_breathes(string text, float width, string lines) => Assert.Equal(lines, Lines(text, width, isCentred: true));

    /// <summary>
    /// In the first row 八 and its full stop would stand alone, so 七 is taken down from the full
    /// line.
    /// </summary>
    [Theory]
    [InlineData("一二三四五六七八。", 7, "一二三四五六|七八。")]
    [InlineData("一二三四五六七八九。", 7, "一二三四五六七|八九。")]
    [InlineData("一二三四五六七八。\n九", 7, "一二三四五六|七八。|九")]
    [InlineData("一二三四五六，七。", 7, "一二三四五|六，七。")]
    [InlineData("月色很美", 3, "月色很|美")]                // nobody can spare one
    public void No_letter_ends_a_text_alone(string text, float width, string lines) => Assert.Equal(lines, Lines(text, width, isRunning: true));

    [Theory]
    [InlineData("一二三四五，六七八。", 7, "一二三四五，|六七八。")]
    [InlineData("一二三，四五六七八。", 7, "一二三，四五六|七八。")]                  // too much would stay empty
    [InlineData("一二三四五，六七八九十一二。", 7, "一二三四五，六|七八九十一二。")]  // it would take a line more
    [InlineData("一二三四五。六七八九十一，二三四", 8, "一二三四五。六七|八九十一，二三四")]
    public void A_text_that_runs_on_breaks_at_a_pause_near_the_end_of_a_line(string text, float width, string lines) => Assert.Equal(lines, Lines(text, width, isRunning: true));

    // Each letter with its colour; "-" is the label's own.
    [Theory]
    [InlineData("a[FF0000]b[-]c", "a- bFF0000FF c-")]
    [InlineData("[ff0000]a[00FF0080]b[-]c[-]d", "aFF0000FF b00FF0080 cFF0000FF d-")]
    [InlineData("[-]a", "a-")]
    [InlineData("[FF0000]a\nb", "aFF0000FF \nFF0000FF bFF0000FF")]
    [InlineData("[123]a[b]", "[- 1- 2- 3- ]- a- [- b- ]-")]
    [InlineData("[GG0000]", "[- G- G- 0- 0- 0- 0- ]-")]
    [InlineData("a[FF00", "a-")]                               // typed letter by letter
    [InlineData("a[FF0000", "a-")]
    [InlineData("a[-", "a-")]
    public void Tags_colour_and_take_no_room(string text, string letters)
    {
        var layout = new TextLayout();
        layout.Read(text, Typeface.Title);

        // Ink is an index into the layout's colours, and a negative one means the label's own. A
        // closing tag returns to the colour before it, so nested tags unwind one by one. Brackets
        // without a valid colour stay as text.
        Assert.Equal(letters, string.Join(' ', layout.Items.ToArray().Select(item => text[item.Source] + (item.Ink < 0 ? "-" : Hex(layout.Ink(item.Ink))))));
    }

    /// <summary>
    /// Rounds before the cast, which would cut 127.99 down to 127 and give 7F instead of 80.
    /// </summary>
    private static string Hex(Color color) =>
        string.Concat(new[] { color.R, color.G, color.B, color.A }.Select(part => ((int)MathF.Round(part * 255)).ToString("X2")));

    [Fact]
    public void Two_marks_side_by_side_leave_no_hole()
    {
        // A closing mark fills half its square. When two meet, the blank half between them goes,
        // so three signs take 2.5, but the dots of an ellipsis keep their full width.
        Assert.Equal(2, Label.Measure("好。", 1).X, 0.01f);
        Assert.Equal(2.5f, Label.Measure("好。」", 1).X, 0.01f);
        Assert.Equal(3, Label.Measure("……好", 1).X, 0.01f);
    }

    [Fact]
    public void Quotes_are_as_wide_round_coloured_words() =>
        Assert.Equal(Label.Measure("一把“星钥”好", 1, Typeface.Story), Label.Measure("一把“[D37A24]星钥[-]”好", 1, Typeface.Story));
}
