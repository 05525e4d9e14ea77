namespace Orvane.World;

/// <summary>
/// One world at a time writes into a folder. Beside the lock stands the address of that world, so that a second program can join it.
/// </summary>
public sealed class FolderLock : IDisposable
{
    private const string LockName = "world.lock";
    private const string AddressName = "world.address";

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
        catch (IOException)
        {
            return null;
        }
    }

    /// <summary>Where the world is that has the folder; none while it has not said so.</summary>
    public static string? AddressIn(string folder)
    {
        try
        {
            return File.ReadAllText(Path.Combine(folder, AddressName));
        }
        catch (IOException)
        {
            return null;
        }
    }

    public void Announce(string address) => File.WriteAllText(Path.Combine(folder, AddressName), address);

    public void Dispose()
    {
        File.Delete(Path.Combine(folder, AddressName));
        held.Dispose();
    }
}
