namespace Orvane.Engine;

/// <summary>Marks a list whose last entry is followed by the first. Whoever turns its pages asks for it.</summary>
public sealed class WrapContent : Script;
