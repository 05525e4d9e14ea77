using System.IO.Compression;
using System.Text;
using myspace;
using Orvane.Engine;

namespace Orvane.Game.Tests.Shop;

public sealed class ActivityTests
{
    [Fact]
    public void Todays_sign_in_is_taken_once_and_its_dot_goes_out()
    {
        using var game = Open();
        game.Tap("month_signin");
        game.Step(0.5f);
        var today = Scene.Find<SignPane>()!.Node.AllBelow<SignItem>().Find(static item => item.state == SignItem.State.Today)!;
        Assert.True(Scene.Find("month_signin")!.Get<ListBtn>()!.redPot);
        for (var i = 0; i < 2; i++)
        {
            Hand.Down(today.Node);
            game.Step();
            Hand.Up();
            game.Step();
        }

        game.RunUntil(static () => Scene.Find<AlertItemsPane>() is { interactive: true });
        Assert.Equal(SignItem.State.Signed, today.state);
        Assert.False(Scene.Find("month_signin")!.Get<ListBtn>()!.redPot);
    }

    [Fact]
    public void News_with_bad_pictures_can_be_read_and_harm_nothing()
    {
        string[] pictures = ["missing", "huge", "broken", "../../x", "newsbg_good"];
        using var game = Open(address => address.Contains("/notice/", StringComparison.Ordinal)
            ? Encoding.UTF8.GetBytes($$"""{"datas":[{{string.Join(',', pictures.Select(static name => $$"""{"title":"{{name}}","noticeTitle":"{{name}}","content":"text","imageUrl":"{{name}}"}"""))}},7]}""")
            : Path.GetFileNameWithoutExtension(address) switch
            {
                "huge" => new byte[6 << 20],
                "broken" => Packed("broken", "<svg"),
                "x" => Packed("x", Drawing),
                "newsbg_good" => Packed("newsbg_good", Drawing),
                _ => null,
            });
        game.Tap("newsBtn");
        game.Step(0.5f);
        for (var i = 0; i < pictures.Length; i++)
        {
            game.Tap($"news_partner{i + 1}");
            game.Step(0.2f);
            var pane = Scene.Find<NewsPane>()!.Node;
            Assert.Equal(pictures[i], pane.Child<Label>("title")!.Text);
            Assert.Equal(pictures[i] == "newsbg_good", pane.Child("scrollPane/img")!.Active);
        }

        Assert.Equal(["newsbg_good.assetbundle"], Directory.GetFiles($"{GM.basePath}/{GM.sysPlatform}", "*.assetbundle").Select(Path.GetFileName));
    }

    private const string Drawing = """<svg xmlns="http://www.w3.org/2000/svg" width="52" height="28"><rect width="52" height="28" fill="#123456"/></svg>""";

    private static TestGame Open(Func<string, byte[]?>? web = null)
    {
        var game = new TestGame { IgnoresFaults = web is not null }.EnterMain();
        WebRequest.Table = web;
        game.Tap("BTN_Activity");
        game.RunUntil(static () => Scene.Find<ActivityView>() is { IsOpen: true } board && !Sheets.IsAsking(board) && Scene.Find("month_signin") is not null);
        game.Step(0.5f);
        return game;
    }

    private static byte[] Packed(string name, string drawing)
    {
        using var bundle = new MemoryStream();
        using (var zip = new ZipArchive(bundle, ZipArchiveMode.Create, leaveOpen: true))
        using (var entry = zip.CreateEntry(name + ".svg").Open()) entry.Write(Encoding.UTF8.GetBytes(drawing));
        using var packed = new MemoryStream();
        using (var gzip = new GZipStream(packed, CompressionMode.Compress)) gzip.Write(bundle.ToArray());
        return packed.ToArray();
    }
}
