using System.Text.Json;

namespace Orvane.Engine;

/// <summary>A sprite that stands in a line of text for a piece of that text.</summary>
public sealed record TextSymbol(string Text, string Atlas, string Sprite) : IWritten<TextSymbol>
{
    /// <summary>A little higher than the letters: pictures have blank rims.</summary>
    internal const float Height = 1.2f;

    internal Picture? Picture => Assets.Sprite(Atlas, Sprite);

    /// <summary>In shares of the type size.</summary>
    internal float Width => Picture is { Height: > 0 } picture ? Height * picture.Width / picture.Height : 0;

    /// <summary>Templates write ["@1", "common", "star"].</summary>
    public static TextSymbol Read(JsonElement json) =>
        json.ValueKind == JsonValueKind.Array && json.GetArrayLength() == 3 && json[0].GetString() is { Length: > 0 } text
            ? new TextSymbol(text, json[1].GetString() ?? "", json[2].GetString() ?? "")
            : throw new FormatException("A symbol is written as [text, atlas, sprite].");
}
