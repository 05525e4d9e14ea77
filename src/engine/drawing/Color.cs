/*
 * Holds a colour as four floats, with alpha apart from the other parts, and reads it from hex
 * text; nothing here clamps the parts to their range.
 */
using System.Globalization;

namespace Orvane.Engine;

/// <summary>A colour with parts from 0 to 1.</summary>
public readonly record struct Color(float R, float G, float B, float A = 1)
{
    public static readonly Color White = new(1, 1, 1);
    public static readonly Color Black = new(0, 0, 0);
    /// <summary>
    /// White without alpha, so mixing it with White changes alpha alone.
    /// </summary>
    public static readonly Color Clear = new(1, 1, 1, 0);

    /// <summary>Reads "RRGGBB" or "RRGGBBAA", with or without "#".</summary>
    public static Color Parse(string text) =>
        TryParse(text, out var color) ? color : throw new FormatException($"\"{text}\" is no colour: write #RRGGBB or #RRGGBBAA.");

    public static bool TryParse(ReadOnlySpan<char> text, out Color color)
    {
        text = text.TrimStart('#');
        color = White;
        // On failure the caller gets White along with false.
        if (text.Length is not (6 or 8) || !uint.TryParse(text, NumberStyles.AllowHexSpecifier, null, out var value)) return false;

        // Six digits get full alpha, so both lengths unpack alike: FF8000 becomes FF8000FF, which
        // gives 1, 0.502, 0, 1.
        if (text.Length == 6) value = (value << 8) | 0xFF;
        color = new Color((value >> 24) / 255f, ((value >> 16) & 255) / 255f, ((value >> 8) & 255) / 255f, (value & 255) / 255f);
        return true;
    }

    public static Color operator *(Color a, Color b) => new(a.R * b.R, a.G * b.G, a.B * b.B, a.A * b.A);

    /// <summary>
    /// The share is not clamped: 0 gives a, 1 gives b, and 2 goes as far again beyond b.
    /// </summary>
    public static Color Mix(Color a, Color b, float share) =>
        new(a.R + ((b.R - a.R) * share), a.G + ((b.G - a.G) * share), a.B + ((b.B - a.B) * share), a.A + ((b.A - a.A) * share));

    /// <summary>As light it changes nothing.</summary>
    public bool IsBlack => R <= 0 && G <= 0 && B <= 0;

    public Color Fade(float alpha) => this with { A = A * alpha };
}
