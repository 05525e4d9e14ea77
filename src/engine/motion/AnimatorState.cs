using System.Text.Json;
using System.Text.Json.Serialization;

namespace Orvane.Engine;

/// <summary>How a value leaves its key for the next one.</summary>
public enum KeyEase
{
    Sine,
    Linear,
    In,
    Out,
    Hold,
}

/// <summary>What an animator sets on an object at a moment. What a key leaves out runs on from the key before to the key after.</summary>
public sealed record AnimatorKey
{
    /// <summary>Seconds since the state began.</summary>
    public float T { get; init; }

    public KeyEase Ease { get; init; }

    public float? X { get; init; }

    public float? Y { get; init; }

    /// <summary>Both ways at once.</summary>
    public float? Scale { get; init; }

    public float? ScaleX { get; init; }

    public float? ScaleY { get; init; }

    public float? Rotation { get; init; }

    public float? Alpha { get; init; }

    public string? Color { get; init; }

    public bool? Active { get; init; }

    public string? Sprite { get; init; }
}

/// <summary>A method of the scripts on the animator's object, and when in the state it is called.</summary>
public sealed record AnimatorEvent(float T, string Call, int Value);

/// <summary>
/// A stretch of movement of an <see cref="Animator"/>. When it is over it repeats, leads on to another state or stays as it ended.
/// </summary>
public sealed class AnimatorState : IWritten<AnimatorState>
{
    [SameInEveryRun] private static readonly JsonSerializerOptions form = new()
    {
        PropertyNameCaseInsensitive = true,
        UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow,
        Converters = { new JsonStringEnumConverter() },
    };

    private AnimatorTrack[]? tracks;

    public string Name { get; init; } = "";

    /// <summary>Seconds; without it, the time of the last key.</summary>
    public float? Length { get; init; }

    public bool Loop { get; init; }

    /// <summary>The state that follows by itself.</summary>
    public string? Next { get; init; }

    /// <summary>The trigger that leads here, whatever state is on; with <see cref="From"/>, only from that one.</summary>
    public string? Trigger { get; init; }

    public string? From { get; init; }

    /// <summary>By the path of the object below the animator's own; "" is that one itself.</summary>
    public Dictionary<string, AnimatorKey[]> Keys { get; init; } = [];

    public AnimatorEvent[] Events { get; init; } = [];

    internal float Seconds => Length ?? Tracks.Select(track => track.End).DefaultIfEmpty().Max();

    internal AnimatorTrack[] Tracks => tracks ??= [.. Keys.SelectMany(keys => AnimatorTrack.Of(keys.Key, keys.Value))];

    public static AnimatorState Read(JsonElement json)
    {
        try
        {
            return json.Deserialize<AnimatorState>(form)!;
        }
        catch (JsonException error)
        {
            throw new FormatException($"A state of an animator is written wrongly: {error.Message}", error);
        }
    }
}
