namespace Orvane.World;

/// <summary>How a world is started.</summary>
public sealed record WorldOptions
{
    /// <summary>Where everything is kept, by a caller who holds its <see cref="FolderLock"/>; none: the world is forgotten at its end.</summary>
    public string? Folder { get; init; }

    /// <summary>The game's assets with its rules; none: a small set of the world's own.</summary>
    public string? Assets { get; init; }

    public WorldSettings Settings { get; init; } = new();

    public WorldClock Clock { get; init; } = WorldClock.Device;

    /// <summary>Makes chance repeatable.</summary>
    public int? Seed { get; init; }

    /// <summary>Takes a line for each request: what was asked for, by whom, how it ended and how long it took. Never a secret.</summary>
    public Action<string>? Log { get; init; }

    /// <summary>At the very first start: takes name and password of an account made for the player, so that her first tap signs her on.</summary>
    public Action<string, string>? TakeAccount { get; init; }

    /// <summary>Shows the player a phone's code. It must not stand in a log.</summary>
    public Action<string, string> ShowCode { get; init; } = static (_, _) => { };
}
