namespace Orvane;

/// <summary>One line of a dialogue.</summary>
/// <param name="Face">How the knight looks while he says it.</param>
/// <param name="Src">His voice; none for a silent line.</param>
/// <param name="BG">The picture behind him; none.</param>
public sealed record DialogueDateVO(string? Face, string? Src, string Content, string? BG);
