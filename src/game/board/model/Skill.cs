namespace Orvane;

/// <summary>The cells that a blast reaches, seen from its ball.</summary>
public enum BlastShape { Row, Column, Cross, Spread, Diagonal }

/// <param name="Reach">How far it goes.</param>
public sealed record Blast(BlastShape Shape, int Reach = Blast.Far)
{
    /// <summary>From edge to edge.</summary>
    public const int Far = LevelManager.Size - 1;

    public bool HasRow => Shape is BlastShape.Row or BlastShape.Cross;

    public bool HasColumn => Shape is BlastShape.Column or BlastShape.Cross;
}

/// <summary>What a knight's skill does on the board. Its text is read once, when he sits down.</summary>
/// <param name="Targets">Single cells anywhere that it hits.</param>
/// <param name="Hits">How often it hits each of them.</param>
/// <param name="HitsItself">The ball's own cell is hit once more.</param>
public sealed record Skill(Blast? Blast = null, int Targets = 0, int Hits = 0, bool HitsItself = false)
{
    public static Skill Row => new(new Blast(BlastShape.Row));

    public static Skill Column => new(new Blast(BlastShape.Column));

    /// <summary>Reads "510" and its kin: a code of three digits, then how far it reaches or what it hits. "514=2;1;515" hits its own cell, too.</summary>
    /// <returns>None for a text without a skill.</returns>
    public static Skill? Read(string? text)
    {
        if (text is not { Length: >= 3 }) return null;

        var rest = text[3..].TrimStart('=').Split(';');
        var reach = PieceKind.Number(rest[0], Orvane.Blast.Far);
        return text[..3] switch
        {
            EquItem.Row_Skill => new Skill(new Blast(BlastShape.Row, reach)),
            EquItem.Col_Skill => new Skill(new Blast(BlastShape.Column, reach)),
            EquItem.Cross_Skill => new Skill(new Blast(BlastShape.Cross, reach)),
            EquItem.Expand_Skill => new Skill(new Blast(BlastShape.Spread, reach)),
            EquItem.X_SKill => new Skill(new Blast(BlastShape.Diagonal, reach)),
            EquItem.DanDian_Skill => new Skill(Targets: PieceKind.Number(rest[0], 1), Hits: PieceKind.Number(rest.ElementAtOrDefault(1), 1), HitsItself: rest.Contains(EquItem.AddHurt_SKill)),
            EquItem.AddHurt_SKill => new Skill(HitsItself: true),
            _ => null,
        };
    }
}

/// <summary>What a skill adds once the board is full again. Read once, too.</summary>
/// <param name="Count">Cells or balls that it chooses; for a skill on its own cell 0.</param>
/// <param name="Amount">Hits on each cell, or what each ball counts more.</param>
public sealed record ExtraSkill(ExtraSkill.Kind What, Skill? Skill = null, int Count = 0, int Amount = 0)
{
    public enum Kind
    {
        /// <summary>The skill acts again where the link has ended.</summary>
        Again,

        /// <summary>It acts on balls drawn at random.</summary>
        OnBalls,

        /// <summary>The same, and chance decides between rows and columns.</summary>
        LinesOnBalls,

        /// <summary>It hits cells drawn at random.</summary>
        OnCells,

        /// <summary>Balls count more than once.</summary>
        Counts,

        /// <summary>The knight strikes again.</summary>
        Strike,
    }

    /// <inheritdoc cref="Orvane.Skill.Read"/>
    public static ExtraSkill? Read(string? text)
    {
        if (text is not { Length: >= 3 }) return null;
        // What else is told belongs to the skill: "514=2;1;521" hits two cells and its own.
        if (text.Contains(EquItem.Extra_AddHurt_Skill)) return new(Kind.Again, Skill.Read(text.Replace(EquItem.Extra_AddHurt_Skill, EquItem.AddHurt_SKill)));

        var numbers = text[3..].Split('=', ';').Where(static part => part.Length > 0).Select(static part => int.Parse(part)).ToArray();
        var first = numbers.ElementAtOrDefault(0);
        Skill Blast(BlastShape shape, int at) => new(new Blast(shape, at < numbers.Length ? numbers[at] : Orvane.Blast.Far));

        return text[..3] switch
        {
            EquItem.Extra_ExploAgainRow_Skill => new(Kind.Again, Blast(BlastShape.Row, 0)),
            EquItem.Extra_ExploAgainCol_Skill => new(Kind.Again, Blast(BlastShape.Column, 0)),
            EquItem.Extra_ExploAgainFF_Skill => new(Kind.Again, Blast(BlastShape.Spread, 0)),
            EquItem.Extra_ExploAgain_Cross_Skill => new(Kind.Again, Blast(BlastShape.Cross, 0)),
            EquItem.Extra_SuiJi_ExploAgain_ColRow_Skill => new(Kind.LinesOnBalls, Blast(BlastShape.Row, 1), first),
            EquItem.Extra_SuiJi_ExploAgain_Cross_Skill => new(Kind.OnBalls, Blast(BlastShape.Cross, 0), first),
            EquItem.Extra_DanDian_Skill => new(Kind.OnCells, Count: Math.Max(1, first), Amount: numbers.Length > 1 ? numbers[1] : 1),
            EquItem.Extra_TimesEqu_Skill => new(Kind.Counts, Count: first, Amount: numbers.ElementAtOrDefault(1)),
            EquItem.Extra_AttAgain_SKill => new(Kind.Strike),
            _ => null,
        };
    }
}
