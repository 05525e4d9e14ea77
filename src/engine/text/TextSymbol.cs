namespace Orvane.Engine;

/// <summary>A picture that stands in a line of text for a piece of that text.</summary>
internal sealed record TextSymbol(string Text, Region Region, float Advance);
