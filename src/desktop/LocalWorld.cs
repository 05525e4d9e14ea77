using Orvane.Engine;
using Orvane.Protocol;
using Orvane.World;

namespace Orvane.Desktop;

/// <summary>
/// The game's servers inside the program, so that there is nothing else to install. They start beside the first pictures.
/// With an address, on the command line or in the settings file, the game plays in that world instead.
/// </summary>
public sealed class LocalWorld : IDisposable
{
    private const string Option = "--world";
    private static readonly TimeSpan timeBetweenTries = TimeSpan.FromSeconds(1);
    private static readonly TimeSpan timeBetweenOpenings = TimeSpan.FromSeconds(5);

    private readonly CancellationTokenSource over = new();
    private readonly TaskCompletionSource found = new();
    private readonly Task running;

    private readonly WorldSettings settings;
    private readonly WorldClock clock;

    private LocalWorld(string folder, string? assets, string? remote, WorldSettings settings, WorldClock clock)
    {
        (this.settings, this.clock) = (settings, clock);
        running = Task.Run(() => Run(folder, assets, remote));
    }

    /// <summary>The servers, once they are open; none in a world elsewhere.</summary>
    public WorldHost? Host { get; private set; }

    /// <param name="arguments">Those of the command line.</param>
    /// <param name="settings">Times and prices of the player's own world, where others than the usual ones are wanted.</param>
    /// <param name="clock">Its clock, if that is not the device's.</param>
    /// <exception cref="FormatException">They name a world that can't be one.</exception>
    public static LocalWorld Begin(string[] arguments, WorldSettings? settings = null, WorldClock? clock = null)
    {
        var option = Array.IndexOf(arguments, Option);
        var remote = option >= 0 ? WorldDoors.AddressOf(arguments.ElementAtOrDefault(option + 1) ?? "") : null;
        return new LocalWorld(Path.Combine(Folders.Persistent, "world"), Folders.Packaged, remote, settings ?? new WorldSettings(), clock ?? WorldClock.Device);
    }

    /// <summary>Waits until the game knows where its servers are. They take callers from then on, ready or not.</summary>
    public void Find() => found.Task.Wait();

    public void Dispose()
    {
        over.Cancel();
        running.Wait();
        over.Dispose();
    }

    private async Task Run(string folder, string? assets, string? remote)
    {
        for (var isNews = true; !over.IsCancellationRequested; isNews = false)
        {
            try
            {
                if ((remote ?? KeyFile.Find(KeyFile.Read(folder), "world")) is { } address)
                {
                    Use(WorldDoors.AddressOf(address), folder, isOwn: false);
                    return;
                }

                while (true) await Open(folder, assets).ConfigureAwait(false);
            }
            catch (OperationCanceledException)
            {
                // The game has ended.
            }
            catch (Exception error)
            {
                if (isNews) Log.Error($"The world can't be opened: {error}");
            }

            // A full disk is the player's to mend. She does not have to start anew afterwards.
            found.TrySetResult();
            await Task.Delay(timeBetweenOpenings, over.Token).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
        }
    }

    /// <summary>Opens the player's own world, until another one claims the folder.</summary>
    private async Task Open(string folder, string? assets)
    {
        using var mine = await TakeOrJoin(folder).ConfigureAwait(false);
        using var doors = new WorldDoors(settings);
        Join((doors.Address, doors.GamePort), folder);
        mine.Announce(doors);
        await FirstPicture().WaitAsync(over.Token).ConfigureAwait(false);
        var options = new WorldOptions
        {
            Folder = folder,
            Assets = assets,
            Settings = settings,
            Clock = clock,
            Log = Log.Info,
            TakeAccount = static account =>
            {
                if (!KnownAccounts.Join(account.Name, account.Password ?? "", account.Token)) return;

                // The first tap signs on with it.
                Runtime.Post(static () =>
                {
                    Config.PersistentData_platformName.Set(LoginMediator.DefalutplatformName);
                    GameManager.IsLogout = false;
                });
            },
            // She needs it for longer than a bubble lasts.
            ShowCode = static (phone, code) => Runtime.Post(() => Questions.Tell("验证码", $"{phone} 的验证码是\n{code}")),
        };
        await using var world = await WorldHost.Start(options, doors).ConfigureAwait(false);
        Host = world;
        while (!FolderLock.IsClaimed(folder)) await Task.Delay(timeBetweenTries, over.Token).ConfigureAwait(false);
        Host = null;
    }

    // The first picture has the whole machine to itself. What the game asks for by then waits at the door.
    private static Task FirstPicture()
    {
        var shown = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        Runtime.Post(() => Runtime.Post(shown.SetResult));
        return shown.Task;
    }

    // Whoever opens the game twice plays in the first one's world, and takes it over when that one ends.
    private async Task<FolderLock> TakeOrJoin(string folder)
    {
        while (true)
        {
            if (FolderLock.TryTake(folder) is { } mine) return mine;
            if (FolderLock.AddressIn(folder) is { } world) Join(world, folder);
            // Without an address the game shows itself all the same, and is told later.
            found.TrySetResult();
            await Task.Delay(timeBetweenTries, over.Token).ConfigureAwait(false);
        }
    }

    /// <summary>Whoever played in the world that has just ended goes on in this one.</summary>
    private void Join((string Address, int GamePort) world, string folder)
    {
        Use(world.Address, folder);
        Runtime.Post(() => (LoginMediator.lastAddr, LoginMediator.lastPort) = (new Uri(world.Address).Host, world.GamePort));
    }

    private void Use(string address, string folder, bool isOwn = true)
    {
        var settings = KeyFile.Read(folder);
        ServerSettings.Keys = SharedKeys.Read(settings);
        ServerSettings.Current = new ServerSettings
        {
            Account = address,
            Notice = address,
            Resources = address,
            World = isOwn ? "" : new Uri(address).Authority.Replace(':', '-') + ".",
        };
        if (KeyFile.Find(settings, "channel") is { Length: > 0 } channel) PlatformSDK.platform = channel;
        found.TrySetResult();
    }
}
