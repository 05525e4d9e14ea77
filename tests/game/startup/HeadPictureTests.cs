/*
 * Checks which picture a PictureWidget ends up with for player 7 and how often the web is asked
 * for it. The constructor puts a lambda in WebRequest.Table that notes each address in asked and
 * answers with a screenshot or with HTML; the tests then call DownLoadIMG and read the widget's
 * picture name.
 */
using Orvane.Engine;

namespace Orvane.Game.Tests.Startup;

public sealed class HeadPictureTests : IDisposable
{
    private readonly Runtime run = new(new RunOptions { Stepped = true, Strict = true });
    private readonly List<string> asked = [];
    private readonly byte[] face;

    public HeadPictureTests()
    {
        Types.Register(typeof(GM).Assembly);
        face = Runtime.Shot();
        WebRequest.Table = address =>
        {
            asked.Add(address);
            return address.Contains("junk", StringComparison.Ordinal) ? "<html>busy</html>"u8.ToArray() : face;
        };
    }

    public void Dispose() => run.Dispose();

    [Theory]
    [InlineData(null, "Default2", null, 0)]
    [InlineData("DEFAULTPLAYERFACE", "Default2", null, 0)]
    [InlineData("faces/1.png", "7", "http://faces/1.png", 1)]
    [InlineData("https://faces/1.png", "7", "https://faces/1.png", 1)]
    [InlineData("http://faces/junk", "Default2", "http://faces/junk", 2)]
    public void Only_a_picture_is_shown_and_kept(string? url, string shown, string? address, int downloads)
    {
        var widget = new Node("face").Add<PictureWidget>();
        for (var i = 0; i < 2; i++)
        {
            DownLoadIMG.StartDownLoad(widget, 7, url);
            run.Step(0.2f);
            Assert.Equal(shown, widget.Picture?.Name);
        }

        // A face that was fetched once is read from the disk.
        Assert.Equal(Enumerable.Repeat(address, downloads), asked);
    }

    [Fact]
    public void Who_comes_while_the_list_is_hidden_has_a_face_when_it_shows()
    {
        var row = new Node("face") { Active = false };
        var widget = row.Add<PictureWidget>();
        DownLoadIMG.StartDownLoad(widget, 7, null);
        Assert.Equal("Default2", widget.Picture?.Name);
    }
}
