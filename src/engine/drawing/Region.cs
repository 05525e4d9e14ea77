namespace Orvane.Engine;

/// <summary>A picture's place on an atlas page.</summary>
public sealed class Region;
