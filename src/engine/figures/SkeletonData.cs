using System.Numerics;

namespace Orvane.Engine;

/// <summary>What a figure consists of and how it can move. Figures with the same data share it.</summary>
public sealed class SkeletonData
{
    /// <summary>Drawing units to one unit of a figure: a figure under scale 100 has the size it was drawn in.</summary>
    internal const float DrawingUnits = 100;

    public required string Name { get; init; }

    public IReadOnlyCollection<string> SkinNames => Skins.Keys;

    /// <summary>In the order of the file, which some screens go by.</summary>
    public IReadOnlyList<SkeletonAnimation> Animations => AnimationList;

    internal SkeletonAnimation[] AnimationList { get; init; } = [];

    internal SkeletonBone[] Bones { get; init; } = [];

    internal SkeletonSlot[] Slots { get; init; } = [];

    /// <summary>What each skin shows, by slot. A slot that it leaves out shows what it shows by itself.</summary>
    internal Dictionary<string, Dictionary<int, Picture?>> Skins { get; init; } = [];

    internal string Initial { get; init; } = "";

    internal Vector2 Origin { get; init; }

    /// <summary>Everything it can show, in any skin and animation.</summary>
    internal IEnumerable<Picture?> Pictures =>
        Slots.Select(slot => slot.Picture)
            .Concat(Skins.Values.SelectMany(skin => skin.Values))
            .Concat(AnimationList.SelectMany(animation => animation.SlotTracks).SelectMany(track => track.Pictures).Select(key => key.Picture));

    public SkeletonAnimation? Find(string name) => Array.Find(AnimationList, animation => animation.Name == name);
}

/// <summary>A movement with its length in seconds.</summary>
public sealed class SkeletonAnimation
{
    public required string Name { get; init; }

    public required float Length { get; init; }

    internal BoneTrack[] BoneTracks { get; init; } = [];

    internal SlotTrack[] SlotTracks { get; init; } = [];

    internal SkeletonEvent[] Events { get; init; } = [];
}

/// <summary>A moment of an animation that others hear of.</summary>
public readonly record struct SkeletonEvent(float Time, string Name);

internal sealed record SkeletonBone(string Name, int Parent, Vector2 At, BonePose Pose);

internal sealed record SkeletonSlot(string Name, int Bone, Picture? Picture, Blend Blend);

/// <summary>How a bone has moved away from where it was drawn.</summary>
internal struct BonePose
{
    public Vector2 Move;
    public float Angle;
    public Vector2 Scale;

    [SameInEveryRun] public static readonly BonePose Still = new() { Scale = Vector2.One };

    public static BonePose Mix(in BonePose a, in BonePose b, float share) => new()
    {
        Move = Vector2.Lerp(a.Move, b.Move, share),
        Angle = float.Lerp(a.Angle, b.Angle, share),
        Scale = Vector2.Lerp(a.Scale, b.Scale, share),
    };
}

internal readonly record struct ValueKey(float Time, float Value, KeyEase Ease);

/// <summary>The keys of one bone, a list for each value; none where the value rests.</summary>
internal sealed class BoneTrack
{
    public required int Bone { get; init; }

    public ValueKey[]? X { get; init; }

    public ValueKey[]? Y { get; init; }

    public ValueKey[]? Angle { get; init; }

    public ValueKey[]? ScaleX { get; init; }

    public ValueKey[]? ScaleY { get; init; }

    public BonePose At(float time) => new()
    {
        Move = new Vector2(Value(X, time, 0), Value(Y, time, 0)),
        Angle = Value(Angle, time, 0),
        Scale = new Vector2(Value(ScaleX, time, 1), Value(ScaleY, time, 1)),
    };

    internal static float Value(ValueKey[]? keys, float time, float rest)
    {
        if (keys is null || keys.Length == 0) return rest;
        if (time <= keys[0].Time) return keys[0].Value;
        if (time >= keys[^1].Time) return keys[^1].Value;

        var next = 1;
        while (keys[next].Time <= time) next++;

        var (from, to) = (keys[next - 1], keys[next]);
        var share = (time - from.Time) / (to.Time - from.Time);
        return float.Lerp(from.Value, to.Value, AnimatorTrack.At(from.Ease, share));
    }
}

/// <summary>What a slot shows and in which colour, over time.</summary>
internal sealed class SlotTrack
{
    public required int Slot { get; init; }

    /// <summary>A key without a picture of its own goes back to the skin's; an empty one shows nothing.</summary>
    public required (float Time, bool IsSkins, Picture? Picture)[] Pictures { get; init; }

    public required (float Time, Color Color)[] Colors { get; init; }
}
