using System.Collections;
using System.Numerics;
using System.Text.Json;
using Orvane.Engine;

namespace Orvane;

/// <summary>An entry of the news.</summary>
/// <param name="Title">On its sign at the side.</param>
/// <param name="NoticeTitle">Above the text; it may be empty.</param>
/// <param name="ImageUrl">Name of its picture; it may be empty.</param>
public sealed record NewsEntry(string Title, string NoticeTitle, string Content, string ImageUrl)
{
    /// <summary>What can't be read is left out.</summary>
    public static List<NewsEntry> Read(string json)
    {
        try
        {
            using var tree = JsonDocument.Parse(json);
            return tree.RootElement is { ValueKind: JsonValueKind.Object } root && root.TryGetProperty("datas", out var list) && list.ValueKind == JsonValueKind.Array
                ? [.. list.EnumerateArray().Where(static entry => entry.ValueKind == JsonValueKind.Object).Select(static entry =>
                    new NewsEntry(Text(entry, "title"), Text(entry, "noticeTitle"), Text(entry, "content"), Text(entry, "imageUrl")))]
                : [];
        }
        catch (JsonException)
        {
            return [];
        }
    }

    private static string Text(JsonElement entry, string name) => entry.TryGetProperty(name, out var value) && value.ValueKind == JsonValueKind.String ? value.GetString()! : "";
}

/// <summary>A headline on a ribbon, a picture, a few words.</summary>
public sealed class NewsPane : Script
{
    private const int PictureWidth = 520;
    private const int TextX = -229;
    private const int Gap = 24;
    private const string Indent = "    ";

    [Child("title")] private Label titleLabel = null!;
    [Child("titleBG")] private Sprite titleBG = null!;
    [Child("scrollPane")] private ScrollView scrollView = null!;
    [Child("scrollPane/label")] private Label contentLabel = null!;
    [Child("scrollPane/img")] private PictureWidget img = null!;

    /// <summary>The name of the picture that belongs here.</summary>
    public string imgName { get; private set; } = "";

    public void setInfo(string title, string info, string imgName)
    {
        this.imgName = imgName;
        titleLabel.Text = title;
        contentLabel.Text = Indent + info.Replace("\\n", "\n" + Indent, StringComparison.Ordinal);
        ShowPicture();
    }

    /// <summary>Fetches its picture by itself, past whatever lies between here and the server.</summary>
    public IEnumerator Fetch()
    {
        var name = imgName;
        yield return NewsPictures.GetNews(name, $"?{Dice.Next(0, int.MaxValue)}");
        if (name == imgName) ShowPicture();
    }

    private void ShowPicture()
    {
        img.Picture = NewsPictures.Load(imgName);
        setUIPos();
    }

    private void setUIPos()
    {
        var hasTitle = titleLabel.Text.Length > 0;
        titleBG.Node.Active = hasTitle;
        titleBG.Width = titleLabel.Width + 160;
        scrollView.ResetPosition();
        var panel = scrollView.Get<Panel>()!;
        panel.ClipRect = new Vector4(0, 0, 613, hasTitle ? 612 : 732);
        panel.ClipOffset = new Vector2(28, hasTitle ? -99 : -69);

        var top = hasTitle ? 200 : 278;
        img.Node.Active = img.Picture is not null;
        if (img.Picture is { } picture)
        {
            img.Node.Position = new Vector3(28, top, 0);
            img.Width = Math.Min(PictureWidth, picture.Width);
            img.Height = picture.Height * img.Width / picture.Width;
            top -= img.Height + Gap;
        }

        contentLabel.Node.Position = new Vector3(TextX, top, 0);
    }
}
