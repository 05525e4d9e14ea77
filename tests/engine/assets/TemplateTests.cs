/*
 * Builds objects from JSON templates and checks references, nested templates and the messages for
 * faults. The component classes at the top are targets for the templates: their properties cover
 * the kinds of value that a template can set, and the tests register them by their assembly. Load
 * writes its text as prefabs/page.json and returns a copy of that template, so messages speak of
 * this file and of a root named page. A run that is not strict logs a fault and builds the rest,
 * while a strict one throws.
 */
using System.Numerics;

namespace Orvane.Engine.Tests.Loading;

public enum Mood { Calm, Merry }

/// <summary>A component with one property of each sort.</summary>
public sealed class Host : Script
{
    public Node? Lid { get; set; }

    public List<Label?> Lines { get; set; } = [];

    /// <summary>
    /// There is no setter, so a template can only connect a method to the signal that is already
    /// here.
    /// </summary>
    public Signal onOpen { get; } = new();

    public Mood Mood { get; set; }

    public int[] Steps { get; set; } = [];

    /// <summary>
    /// The message of this exception has to appear in the fault that the template reports.
    /// </summary>
    public float Narrow { get; set => field = value < 1 ? value : throw new ArgumentException("it must be below 1"); }

    public Picture? Cover { get; set; }

    public int Opened { get; private set; }

    /// <summary>
    /// Called by name from the "onOpen" of a template, so a new name here would break templates
    /// without an error from the compiler.
    /// </summary>
    private void Open() => Opened++;
}

/// <summary>A component that is nothing without its lid.</summary>
public sealed class Jar : Script
{
    /// <summary>
    /// A template has to fill this, because the type does not allow null. Text below does allow it
    /// and may stay empty.
    /// </summary>
    public Node Lid { get; set; } = null!;

    public Label? Text { get; set; }
}

public sealed class Shelf : Script
{
    /// <summary>
    /// Filled from the path below the object of the script. A missing Label there is a fault of the
    /// template, as one of the cases below shows.
    /// </summary>
    [Child("jar/text")] private Label text = null!;

    public string Text => text.Text;
}

public sealed class TemplateTests : SmallAssets
{
    public TemplateTests()
    {
        // Without this, names such as Host and Jar in a template would not be known as component
        // classes.
        Types.Register(typeof(TemplateTests).Assembly);
        Write("atlas/common/star.svg", Square);
        // The tests build on details of this row: the comment at its start, the size 20, the
        // reference to its own child and the two children with the same name.
        Write("prefabs/row.json", """
            // A row of a list.
            { "pos": [0, 5], "components": [{ "type": "Sprite", "atlas": "common", "sprite": "star", "depth": 3 }],
              "children": [
                { "name": "txt", "components": [{ "type": "Label", "text": "hello", "size": 20 }, { "type": "Host", "lid": "@txt" }] },
                { "name": "dot" }, { "name": "dot" } ] }
            """);
    }

    /// <summary>
    /// Writes over the page of an earlier call, so a test that loads twice begins a new run in
    /// between. The path is asked for in other case than the file has.
    /// </summary>
    private Node Load(string json)
    {
        Write("prefabs/page.json", json);
        return Assets.Template("PREFABS/Page")!.Copy();
    }

    [Fact]
    public void References_point_into_the_copy_wherever_they_stand()
    {
        Begin();
        var page = Load("""
            { "components": [{ "type": "Host", "lid": "@box/lid", "lines": ["@box/lid", null], "onOpen": "@:Open", "mood": "merry", "steps": [1, 2], "cover": "atlas/common/star.png" }],
              "children": [{ "name": "box", "active": false, "layer": 8, "tag": "Respawn", "rot": 90, "scale": 2, "children": [{ "name": "lid", "components": [{ "type": "Label" }] }] }] }
            """);

        var host = page.Get<Host>()!;
        var box = page.Child("box")!;
        host.onOpen.Call();
        Assert.Equal(1, host.Opened);
        Assert.Same(box.Child("lid"), host.Lid);
        Assert.Equal([box.Child<Label>("lid"), null], host.Lines);
        Assert.Equal((Mood.Merry, 2, 20), (host.Mood, host.Steps.Length, host.Cover!.Width));
        // One number is enough for both: "rot" turns around z, and "scale" goes to all three axes.
        Assert.Equal((false, 8, "Respawn", 90f, new Vector3(2)), (box.Active, box.Layer, box.Tag, box.Euler.Z, box.Scale));
    }

    [Fact]
    public void A_nested_template_is_changed_by_name_and_stays_itself_elsewhere()
    {
        Begin();
        // The second row changes what it names and keeps the rest. Its first Sprite entry goes to
        // the Sprite the row already has, and the next one, finding no second, adds one. Likewise
        // "dot" changes the first of the two dots, and "more" matches no child and is added at the
        // end.
        var page = Load("""
            { "children": [
                { "name": "first", "use": "prefabs/row" },
                { "name": "second", "use": "prefabs/row", "pos": [0, 50],
                  "components": [{ "type": "Sprite", "depth": 9 }, { "type": "Sprite", "depth": 1 }],
                  "children": [{ "name": "txt", "components": [{ "type": "Label", "text": "changed" }] }, { "name": "dot", "active": false }, { "name": "more" }] } ] }
            """);

        Node first = page.Child("first")!, second = page.Child("second")!;
        Assert.Equal(("hello", "changed", 20), (first.Child<Label>("txt")!.Text, second.Child<Label>("txt")!.Text, second.Child<Label>("txt")!.Size));
        Assert.Equal((5, 50), (first.Y, second.Y));
        Assert.Equal([9, 1], second.All<Sprite>().Select(sprite => sprite.Depth));
        // The entry gave just a depth, so the picture name still comes from the row.
        Assert.Equal("star", second.Get<Sprite>()!.sprite);
        Assert.Equal(["txt", "dot", "dot", "more"], second.Children.Select(child => child.Name));
        Assert.Equal([true, false, true, true], second.Children.Select(child => child.Active));
        // A reference of the nested template means its own root.
        Assert.Same(second.Child("txt"), second.Child<Host>("txt")!.Lid);
    }

    [Fact]
    public void What_a_template_leaves_open_its_user_may_fill()
    {
        Begin();
        Write("prefabs/jar.json", """{ "components": [{ "type": "Jar" }], "children": [{ "name": "lid" }] }""");
        // The jar alone leaves its Lid empty, which is no fault until the page that uses it leaves
        // it empty too. The path is seen from the page, so it starts with "jar".
        var page = Load("""{ "children": [{ "name": "jar", "use": "prefabs/jar", "components": [{ "type": "Jar", "lid": "@jar/lid" }] }] }""");
        Assert.Equal("lid", page.Child("jar")!.Get<Jar>()!.Lid.Name);

        Begin(strict: true);
        var fault = Assert.Throws<TemplateException>(() => Load("""{ "children": [{ "name": "jar", "use": "prefabs/jar" }] }"""));
        // The fault is placed in the page, which should have filled the value, and not in
        // jar.json.
        Assert.Contains("prefabs/page.json, line 1, page/jar[Jar].Lid", fault.Message, StringComparison.Ordinal);
    }

    // Each stands in line 2 of the page, on its object "box".
    [Theory]
    [InlineData("""{ "type": "Lable" }""", "/box: there is no component class Lable; is Label meant?")]
    [InlineData("""{ "type": "Label", "txet": "a" }""", "/box[Label].txet: there is no such property; is Text meant?")]
    [InlineData("""{ "type": "Label", "size": "big" }""", "/box[Label].Size: \"big\" is not")]
    [InlineData("""{ "type": "Label", "color": "red" }""", "/box[Label].Color: \"red\" is no colour")]
    [InlineData("""{ "type": "Host", "mood": "sad" }""", "\"sad\" is none of Calm, Merry")]
    [InlineData("""{ "type": "Host", "steps": 3 }""", "3 is not a list")]
    [InlineData("""{ "type": "Host", "lid": "@bxo" }""", "there is no object \"bxo\" below page; is box meant?")]
    [InlineData("""{ "type": "Host", "lid": "box" }""", "is not a reference")]
    [InlineData("""{ "type": "Host", "lines": ["@box"] }""", "\"box\" has no Label")]
    [InlineData("""{ "type": "Host", "onOpen": "@box:Opne" }""", "no script at \"box\" has a method Opne; is Open meant?")]
    [InlineData("""{ "type": "Host", "cover": "atlas/common/stra" }""", "there is no picture at atlas/common/stra; is atlas/common/star meant?")]
    [InlineData("""{ "type": "Host", "narrow": 3 }""", "[Host].Narrow: it must be below 1")]
    [InlineData("""{ "type": "Sprite", "atlas": "common", "sprite": "stra" }""", "there is no sprite stra in the atlas common; is atlas/common/star meant?")]
    [InlineData("""{ "type": "Jar" }""", "/box[Jar].Lid: it needs a value")]
    [InlineData("""{ "type": "Shelf" }""", "/box[Shelf].text: there is no Label at \"jar/text\"")]
    [InlineData("""{ "typ": "Label" }""", "has a \"type\"")]
    [InlineData("""3""", "has a \"type\"")]
    [InlineData("""{ "type": "Label" }], "chidlren": [1""", "an object has no \"chidlren\"; is children meant?")]
    [InlineData("""{ "type": "Label" }], "pos": [1""", "/box.pos: [1] is not a list of 2 or 3 numbers")]
    [InlineData("""{ "type": "Label" }], "use": "prefabs/rwo", "tag": ["a" """, "there is no template prefabs/rwo; is prefabs/row meant?")]
    [InlineData("""{ "type": "Label" }], "use": "prefabs/page", "children": [""", "templates use each other in a circle")]
    public void A_fault_names_its_place_and_what_was_meant(string component, string told)
    {
        // The text of a case stands between the brackets of "components". Some cases close that
        // list themselves and open another, which the bracket here closes: } ], "pos": [1 becomes
        // a "pos" of [1] on the box.
        var page = $$"""
            { "children": [
              { "name": "box", "components": [{{component}}] }, { "name": "rest", "components": [{ "type": "Label", "text": "here" }] } ] }
            """;
        // A fault in the box must not cost its neighbour: "rest" is still built and has its text.
        Begin(strict: false);
        Assert.Equal("here", Load(page).Child<Label>("rest")!.Text);
        Assert.Contains(Said, text => text.StartsWith("prefabs/page.json, line 2, ", StringComparison.Ordinal) && text.Contains(told, StringComparison.Ordinal));

        Begin(strict: true);
        Assert.Throws<TemplateException>(() => Load(page));
    }

    [Theory]
    [InlineData("{\n\"name\": \"a\"\n\"pos\": 3 }", "line 3")]
    [InlineData("{\n\"pos\": [1, 2],\n\"pos\": [1, 3] }", "pos")]
    [InlineData("", "line 1")]
    public void Broken_text_is_no_template(string text, string told)
    {
        Begin(strict: false);
        Write("prefabs/page.json", text);
        // Text that can not be read gives no template at all, whereas a fault in readable text
        // leaves the rest standing.
        Assert.Null(Assets.Template("prefabs/page"));
        Assert.Contains(told, Said[0]);
    }
}
