using System.Text.Json;
using Orvane.Engine;
using Orvane.Protocol;

namespace Orvane;

/// <summary>Where the outside parties are. The program sets them at start: its own local world, or a remote one.</summary>
public sealed record ServerSettings
{
    private static readonly PerRun<Holder> holder = new(() => new Holder());

    private sealed class Holder
    {
        public ServerSettings Settings = new();
        public SharedKeys? Keys;
    }

    public static ServerSettings Current { get => holder.Value.Settings; set => holder.Value.Settings = value; }

    /// <summary>What client and servers know of each other and nobody else should.</summary>
    public static SharedKeys Keys
    {
        get => holder.Value.Keys ??= SharedKeys.Read(Assets.Text("config/keys") ?? "{}");
        set => holder.Value.Keys = value;
    }

    /// <summary>Account server, without a slash at the end.</summary>
    public string Account { get; init; } = "http://127.0.0.1:17080";

    /// <summary>Notice server, without a slash at the end.</summary>
    public string Notice { get; init; } = "http://127.0.0.1:17080";

    /// <summary>Resource server, without a slash at the end.</summary>
    public string Resources { get; init; } = "http://127.0.0.1:17080";

    /// <summary>What this device keeps of a world goes by its name. The player's own has none.</summary>
    public string World { get; init; } = "";

    public bool IsFriends => World.Length > 0;

    /// <summary>The servers run on this machine.</summary>
    public bool AreHere => Uri.TryCreate(Account, UriKind.Absolute, out var address) && address.IsLoopback;

    /// <summary>The number that a store knows the game by.</summary>
    public string ChannelApplication { get; init; } = "1000000";

    /// <summary>Reads addresses from a settings text; what it leaves out stays as it is.</summary>
    public static ServerSettings Read(string json) => JsonSerializer.Deserialize<ServerSettings>(json, Options) ?? new ServerSettings();

    [SameInEveryRun]
    private static readonly JsonSerializerOptions Options = new() { PropertyNameCaseInsensitive = true, ReadCommentHandling = JsonCommentHandling.Skip };
}
