namespace Orvane.World;

/// <summary>
/// One world at a time writes into a folder. Beside the lock stands the address of that world, so that a second program can join it.
/// </summary>
public sealed class FolderLock : IDisposable
{
    private const string LockName = "world.lock";
    private const string AddressName = "world.address";
    private const int TakenOnLinux = 11;
    private const int TakenOnMac = 35;
    private const int TakenOnWindows = 32;

    private readonly FileStream held;
    private readonly string folder;

    private FolderLock(string folder, FileStream held) => (this.folder, this.held) = (folder, held);

    /// <returns>None while another program has it. It is free again as soon as that program is gone, however it went.</returns>
    public static FolderLock? TryTake(string folder)
    {
        Directory.CreateDirectory(folder);
        try
        {
            return new FolderLock(folder, new FileStream(Path.Combine(folder, LockName), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None));
        }
        catch (IOException error) when ((error.HResult & 0xFFFF) is TakenOnLinux or TakenOnMac or TakenOnWindows)
        {
            return null;
        }
    }

    /// <summary>Where the world is that has the folder; none while it has not said so.</summary>
    public static string? AddressIn(string folder)
    {
        try
        {
            return File.ReadAllText(Path.Combine(folder, AddressName)) is { Length: > 0 } address ? address : null;
        }
        catch (IOException)
        {
            return null;
        }
    }

    public void Announce(string address)
    {
        try
        {
            File.WriteAllText(Path.Combine(folder, AddressName), address);
        }
        catch (IOException)
        {
            // The disk is full. Only a second game on this machine would have asked.
        }
    }

    public void Dispose()
    {
        File.Delete(Path.Combine(folder, AddressName));
        held.Dispose();
    }
}
