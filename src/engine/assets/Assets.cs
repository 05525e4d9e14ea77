namespace Orvane.Engine;

/// <summary>Finds and loads pictures, templates, texts, sounds and figures by their paths. Everything is cached; what is missing is none.</summary>
public static partial class Assets
{
    /// <summary>The template itself, not a copy.</summary>
    public static Node? Template(string path) => null;

    public static Picture? Sprite(string atlas, string name) => null;
}
