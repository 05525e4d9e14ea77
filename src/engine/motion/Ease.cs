namespace Orvane.Engine;

/// <summary>How a value tween spreads its way over its time.</summary>
public enum Ease
{
    /// <summary>Sets off fast and comes to rest softly.</summary>
    OutQuad,
    Linear,

    /// <summary>Soft at both ends.</summary>
    InOutSine,

    /// <summary>Shoots past the end and swings into it.</summary>
    OutElastic,
}

internal static class Eases
{
    private const float Swing = 0.3f;

    public static float At(this Ease ease, float share) => ease switch
    {
        Ease.Linear => share,
        Ease.InOutSine => (1 - MathF.Cos(MathF.PI * share)) / 2,
        Ease.OutElastic => 1 + (MathF.Pow(2, -10 * share) * MathF.Sin((share - (Swing / 4)) * 2 * MathF.PI / Swing)),
        _ => share * (2 - share),
    };
}
