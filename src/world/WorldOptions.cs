namespace Orvane.World;

/// <summary>The account that a world makes for the player whose machine it runs on.</summary>
/// <param name="Password">Known only when the account has just been made.</param>
/// <param name="Token">Opens it for some weeks without a password.</param>
public sealed record FirstAccount(string Name, string? Password, string Token);

/// <summary>How a world is started.</summary>
public sealed record WorldOptions
{
    /// <summary>Where everything is kept, by a caller who holds its <see cref="FolderLock"/>; none: the world is forgotten at its end.</summary>
    public string? Folder { get; init; }

    /// <summary>The game's assets with its rules; none: a small set of the world's own.</summary>
    public string? Assets { get; init; }

    /// <summary>Games from elsewhere join, and get these rules as an update.</summary>
    public bool HandsOutRules { get; init; }

    public WorldSettings Settings { get; init; } = new();

    public WorldClock Clock { get; init; } = WorldClock.Device;

    /// <summary>Makes chance repeatable.</summary>
    public int? Seed { get; init; }

    /// <summary>Takes a line for each request: what was asked for, by whom, how it ended and how long it took. Never a secret.</summary>
    public Action<string>? Log { get; init; }

    /// <summary>Takes, at every start, the account that the world has made for its own player, so that her tap signs her on.</summary>
    public Action<FirstAccount>? TakeAccount { get; init; }

    /// <summary>Shows the player a phone's code. It must not stand in a log.</summary>
    public Action<string, string> ShowCode { get; init; } = static (_, _) => { };
}
