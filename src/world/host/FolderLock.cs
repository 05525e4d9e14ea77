using System.Diagnostics;

namespace Orvane.World;

/// <summary>
/// One world at a time writes into a folder. Beside the lock stands the address of that world, so that a second program can join it.
/// A world that was started by itself goes before those that games open on the way: they give the folder up to it.
/// </summary>
public sealed class FolderLock : IDisposable
{
    private const string LockName = "world.lock";
    private const string ClaimName = "world.claim";
    private const string AddressName = "world.address";
    private const int TakenOnLinux = 11;
    private const int TakenOnMac = 35;
    private const int TakenOnWindows = 32;

    /// <summary>A game that looks for a claim holds it for an instant.</summary>
    private static readonly TimeSpan patienceWithLooks = TimeSpan.FromSeconds(0.5);

    /// <summary>A game needs a second or two to see the claim, to finish what it was asked for and to close its world.</summary>
    private static readonly TimeSpan patienceWithGames = TimeSpan.FromSeconds(20);

    private static readonly TimeSpan timeBetweenTries = TimeSpan.FromMilliseconds(50);

    private readonly string folder;
    private readonly FileStream held;
    private readonly FileStream? claim;

    private FolderLock(string folder, FileStream held, FileStream? claim = null) => (this.folder, this.held, this.claim) = (folder, held, claim);

    /// <summary>For a game's own world.</summary>
    /// <returns>None while another program has it or claims it. It is free again as soon as that program is gone, however it went.</returns>
    public static FolderLock? TryTake(string folder) => !IsClaimed(folder) && TryHold(folder, LockName) is { } held ? new FolderLock(folder, held) : null;

    /// <summary>For a world that was started by itself. Games that have the folder give it up.</summary>
    /// <returns>None if another such world has it, or a game that doesn't let go.</returns>
    public static async Task<FolderLock?> Claim(string folder)
    {
        if (await Hold(folder, ClaimName, patienceWithLooks).ConfigureAwait(false) is not { } claim) return null;
        if (await Hold(folder, LockName, patienceWithGames).ConfigureAwait(false) is { } held) return new FolderLock(folder, held, claim);

        claim.Dispose();
        return null;
    }

    /// <summary>A world that was started by itself has the folder or waits for it.</summary>
    public static bool IsClaimed(string folder)
    {
        var path = Path.Combine(folder, ClaimName);
        if (!File.Exists(path)) return false;

        try
        {
            using var look = new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.Read);
            return false;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return IsTaken(error);
        }
    }

    /// <summary>Where the world is that has the folder; none while it has not said so.</summary>
    public static (string Address, int GamePort)? AddressIn(string folder)
    {
        try
        {
            // Some systems let nobody write or delete what somebody else reads.
            using var file = new StreamReader(new FileStream(Path.Combine(folder, AddressName), FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete));
            return file.ReadLine() is { Length: > 0 } address && int.TryParse(file.ReadLine(), out var port) ? (address, port) : null;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    public void Announce(WorldDoors doors) => Tell(doors.Address, $"{doors.GamePort}");

    public void Dispose()
    {
        Tell();
        held.Dispose();
        claim?.Dispose();
    }

    private void Tell(params string[] place)
    {
        try
        {
            var path = Path.Combine(folder, AddressName);
            WorldFile.MakeWritable(path);
            File.WriteAllLines(path, place);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // The disk is full, or the file is somebody else's. Only another game on this machine would have asked.
        }
    }

    private static async Task<FileStream?> Hold(string folder, string name, TimeSpan patience)
    {
        for (var clock = Stopwatch.StartNew(); ; await Task.Delay(timeBetweenTries).ConfigureAwait(false))
        {
            var held = TryHold(folder, name);
            if (held is not null || clock.Elapsed > patience) return held;
        }
    }

    private static FileStream? TryHold(string folder, string name)
    {
        var path = Path.Combine(Directory.CreateDirectory(folder).FullName, name);
        // One that can only be read locks as well. Some network drives lock only what can be written.
        var access = new FileInfo(path) is { Exists: true, IsReadOnly: true } ? FileAccess.Read : FileAccess.ReadWrite;
        try
        {
            return new FileStream(path, FileMode.OpenOrCreate, access, FileShare.None);
        }
        catch (IOException error) when (IsTaken(error))
        {
            return null;
        }
    }

    private static bool IsTaken(Exception error) => (error.HResult & 0xFFFF) is TakenOnLinux or TakenOnMac or TakenOnWindows;
}
