/*
 * Works text fields, buttons, a slider and a drop-down as a user would, by pointer, keys and input
 * method. Touchable and Field build the nodes, Hand supplies the input, and a step of the runtime
 * lets the widgets take it in before a test reads the result. The last test loads a form from a
 * JSON template and finds its handlers in MailForm by name.
 */
using System.Numerics;

namespace Orvane.Engine.Tests.Widgets;

public sealed class FormTests : IDisposable
{
    private readonly Runtime run = new(new RunOptions { Stepped = true, Strict = true, Assets = Project.Assets });

    public void Dispose() => run.Dispose();

    private static Node Touchable(string name, float y, int width = 400, int height = 50)
    {
        var node = new Node(name) { Y = y };
        var widget = node.Add<Widget>();
        (widget.Width, widget.Height) = (width, height);
        node.Add<BoxCollider>().Follow = true;
        return node;
    }

    private static TextInput Field(string name, float y)
    {
        var node = new Node(name) { Y = y };
        var field = node.Add<TextInput>();
        (field.Width, field.Height) = (400, 50);
        node.Add<BoxCollider>().Follow = true;
        return field;
    }

    /// <summary>
    /// Press and release fall into the same step, so a widget has to notice a tap that is over
    /// within one frame.
    /// </summary>
    private void Tap(string name)
    {
        Hand.Down(name);
        Hand.Up();
        run.Step(0.05f);
    }

    [Fact]
    public void A_form_is_filled_and_sent_by_hand()
    {
        var name = Field("name", 100);
        var word = Field("word", 0);
        word.IsPassword = true;
        var send = Touchable("send", -100).Add<Button>();
        send.IsEnabled = false;
        string? sent = null;
        send.onClick.Add(() => sent = $"{name.Value}/{word.Value}");
        // Both fields need this handler, since either may be the last one filled; each time it
        // reads both values.
        name.onChange.Add(_ => send.IsEnabled = name.Value.Length > 0 && word.Value.Length > 0);
        word.onChange.Add(_ => send.IsEnabled = name.Value.Length > 0 && word.Value.Length > 0);

        Tap("name");
        Hand.Compose("xing", 4);
        run.Step();
        // Letters still being composed are not part of the value, so they must not enable the
        // button either.
        Assert.Equal("", name.Value);
        Hand.Compose("", 0);
        Hand.Type("星野");
        // The word is still empty, so the button is disabled and the tap sends nothing.
        Tap("send");
        Assert.Null(sent);

        Tap("word");
        Hand.Type("secret");
        Hand.Press(Key.Backspace);
        Tap("send");

        Assert.Equal("星野/secre", sent);
        Assert.False(word.IsSelected);
    }

    // "|" is the caret; "<" and ">" stand around a selection.
    [Theory]
    [InlineData("ab|", "left left type:x", "x|ab")]
    [InlineData("ab|", "home delete", "|b")]
    [InlineData("一二三|", "shift+left shift+left type:四", "一四|")]
    [InlineData("abc|", "control+a control+x control+v control+v", "abcabc|")]
    [InlineData("ab|", "control+a left type:x", "x|ab")]
    [InlineData("a👨‍👩‍👧|", "backspace", "a|")]
    [InlineData("12345|", "type:678901", "12345678|")]     // eight at most
    [InlineData("a|", "type:b\nc", "ab c|")]
    public void Keys_edit_a_line(string before, string keys, string after)
    {
        var field = Field("field", 0);
        field.Limit = 8;
        // Select puts the caret at the end, which is why the bar stands last in each starting
        // text. The family sign is several code points joined together, yet one backspace takes it
        // away whole.
        field.Value = before.TrimEnd('|');
        field.Select();
        foreach (var key in keys.Split(' ')) Play(key);
        run.Step();

        // Typing a bar at the caret makes its place visible in the value. The limit is lifted
        // before the step that takes the bar in, or a text of eight letters would refuse it.
        Hand.Type("|");
        field.Limit = 0;
        run.Step();
        Assert.Equal(after, field.Value);
    }

    private static void Play(string key)
    {
        if (key.StartsWith("type:", StringComparison.Ordinal))
        {
            Hand.Type(key[5..]);
            return;
        }

        // "shift+left" gives the held key first and the pressed key last. An unknown word throws,
        // so a misspelt row fails. Rows are split at blanks, so typed text cannot contain one.
        var parts = key.Split('+');
        var held = parts.Length == 1 ? KeyHeld.None : Enum.Parse<KeyHeld>(parts[0], ignoreCase: true);
        Hand.Press(Enum.Parse<Key>(parts[^1], ignoreCase: true), held);
    }

    [Fact]
    public void Escape_ends_a_composition_before_it_is_a_back_key()
    {
        Field("field", 0).Select();
        Hand.Compose("ni", 2);
        run.Step();

        // The composition ends and Escape is pressed within one step, and that Escape still
        // belongs to the composition. The next one counts as the back key.
        Hand.Compose("", 0);
        Hand.Press(Key.Escape);
        run.Step();
        Assert.False(Input.BackWentDown);

        Hand.Press(Key.Escape);
        run.Step();
        Assert.True(Input.BackWentDown);
    }

    [Fact]
    public void A_slider_follows_the_hand_and_tells_real_changes_only()
    {
        var node = Touchable("slider", 0, width: 200);
        var fill = new Node("fill").Add<PictureWidget>();
        fill.Width = 200;
        var slider = node.Add<Slider>();
        slider.Fill = fill;
        var told = new List<float>();
        slider.onChange.Add(told.Add);

        // The slider starts at 0, so this tells nothing. The 2 is cut to 1 and told, and the 1
        // after it changes nothing.
        slider.Value = 0;
        slider.Value = 2;
        slider.Value = 1;
        // The slider spans 260 to 460, so 310 is 0.25 and 410 is 0.75. The release far to the left
        // is held at 0.
        Hand.Down(new Vector2(360 - 50, 640));
        run.Step();
        Hand.Move(new Vector2(360 + 50, 640));
        run.Step();
        Hand.Up(new Vector2(360 - 500, 640));
        run.Step();

        Assert.Equal([1, 0.25f, 0.75f, 0], told);
        Assert.Equal(0, fill.FillAmount);
    }

    [Fact]
    public void A_drop_down_opens_chooses_and_closes()
    {
        var node = Touchable("choice", 0);
        var row = Touchable("row", -50);
        var label = new Node("text").Add<Label>();
        label.Node.SetParent(row, keepWorld: false);
        row.Active = false;
        var choice = node.Add<DropDown>();
        (choice.Item, choice.ItemLabel, choice.Options) = (row.Get<Widget>(), label, ["一", "二", "三"]);

        Tap("choice");
        Assert.True(choice.IsOpen);
        // The rows are 50 high and the first lies at -50, so 100 below the middle is the second
        // option.
        Hand.Down(new Vector2(360, 640 - 100));
        Hand.Up();
        run.Step(0.05f);

        Assert.Equal(("二", false), (choice.Chosen, choice.IsOpen));
        Tap("choice");
        // A press outside is enough to close the list, without a release.
        Hand.Down(new Vector2(10, 10));
        run.Step();
        Assert.False(choice.IsOpen);
    }

    [Fact]
    public void A_form_comes_up_from_its_template_with_its_bindings()
    {
        const string Template = """
            { "components": [{ "type": "MailForm" }], "children": [
                { "name": "Mail", "pos": [0, 80], "components": [
                    { "type": "TextInput", "width": 400, "height": 50, "limit": 30, "onChange": "@:CheckValidation" },
                    { "type": "BoxCollider", "follow": true }] },
                { "name": "Send", "components": [
                    { "type": "Label", "text": "@1 送出", "font": "story", "effect": "outline", "symbols": [["@1", "common", "post"]] },
                    { "type": "Button", "onClick": "@:Send", "pressedColor": "#808080" },
                    { "type": "BoxCollider", "follow": true }] }] }
            """;
        // Has to come before the load, so that the type name "MailForm" in the template can be
        // found.
        Types.Register(typeof(MailForm).Assembly);
        var folder = Directory.CreateTempSubdirectory("orvane");
        File.WriteAllText(Path.Combine(folder.FullName, "form.json"), Template);
        var form = new AssetLibrary(new AssetFolder(folder.FullName)).Load<Node>("form")!.Copy();
        // The form is already copied from the loaded template and works on without its files.
        folder.Delete(recursive: true);

        Tap("Mail");
        Hand.Type("a@b");
        Tap("Send");

        Assert.Equal("checked sent", form.Get<MailForm>()!.Heard);
        Assert.Equal("@1 送出", form.Child<Label>("Send")!.Text);
    }
}

/// <summary>The script of the form above.</summary>
public sealed class MailForm : Script
{
    public string Heard { get; private set; } = "";

    /// <summary>
    /// Called through "@:CheckValidation" in the template, from a widget below this script's node.
    /// A rename here has to be made there too.
    /// </summary>
    private void CheckValidation() => Heard += "checked ";

    private void Send() => Heard += "sent";
}
