/*
 * Recolours an SVG tree in place: the constructor sorts entries into gradients and single colours,
 * and Paint walks the elements once, matching stops by their parent's id and other colours by
 * their whole text.
 */
using System.Xml.Linq;

namespace Orvane.Engine;

/// <summary>Other colours for a drawing: a gradient by its id, any other colour by itself.</summary>
public sealed class PictureColors
{
    private readonly Dictionary<string, string[]> gradients = [];
    private readonly Dictionary<string, string> plain = new(StringComparer.OrdinalIgnoreCase);

    public PictureColors(IReadOnlyDictionary<string, string[]> colors)
    {
        foreach (var (name, values) in colors)
        {
            if (name.StartsWith('#')) plain[name] = values[0];
            else gradients[name] = values;
        }

        // Sorted, so that the order of entries doesn't matter; DrawingSource names its cache file
        // by this key.
        Key = string.Join(';', colors.OrderBy(entry => entry.Key, StringComparer.Ordinal).Select(entry => entry.Key + "=" + string.Join(',', entry.Value)));
    }

    /// <summary>Equal for equal colours.</summary>
    public string Key { get; }

    internal void Paint(XDocument drawing)
    {
        foreach (var element in drawing.Descendants())
        {
            // Stops that a gradient's own entry has painted keep that colour.
            if (element.Name.LocalName == "stop" && element.Parent?.Attribute("id") is { } owner && gradients.TryGetValue(owner.Value, out var stops))
            {
                // The third stop has two before it and takes stops[2]; given only two colours, it
                // keeps its own, even if plain lists that.
                var at = element.ElementsBeforeSelf().Count(other => other.Name.LocalName == "stop");
                if (at < stops.Length) element.SetAttributeValue("stop-color", stops[at]);
                continue;
            }

            // Each value is looked up once, so two colours can trade places.
            foreach (var attribute in element.Attributes())
                if (attribute.Name.LocalName is "fill" or "stroke" or "stop-color" && plain.TryGetValue(attribute.Value, out var other)) attribute.Value = other;
        }
    }
}
