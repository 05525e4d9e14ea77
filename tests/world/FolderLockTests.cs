/*
 * Tests who may hold a folder: TryTake gives a lock at once or null, while Claim waits for the
 * holder to let go. A waiting claim keeps others out, and disposing a lock passes the folder on.
 * The holder then announces her address in it.
 */
namespace Orvane.World.Tests;

/// <summary>Who may open the world of a folder: games on the way, and the world that somebody starts by itself.</summary>
public sealed class FolderLockTests : IDisposable
{
    private readonly DirectoryInfo place = Directory.CreateTempSubdirectory("orvane-");

    private string Folder => place.FullName;

    public void Dispose() => place.Delete(recursive: true);

    [Fact]
    public async Task A_game_gives_the_folder_up_to_a_world_that_was_started_by_itself_and_to_nobody_else()
    {
        var game = FolderLock.TryTake(Folder)!;
        Assert.Null(FolderLock.TryTake(Folder));
        Assert.False(FolderLock.IsClaimed(Folder));

        // Not awaited here, because it cannot finish before the game lets go below.
        var coming = FolderLock.Claim(Folder);
        Assert.True(FolderLock.IsClaimed(Folder));
        // A second claim does not queue behind the first; it ends with null while the game still
        // holds the folder.
        Assert.Null(await FolderLock.Claim(Folder));
        Assert.False(coming.IsCompleted);
        game.Dispose();
        // A second game must not be quicker.
        Assert.Null(FolderLock.TryTake(Folder));

        (await coming)!.Dispose();
        using var again = FolderLock.TryTake(Folder);
        Assert.NotNull(again);
    }

    [Fact]
    public async Task A_game_that_looks_for_a_claim_does_not_stand_in_its_way()
    {
        // Stands for a game that has the claim file open just when the claim begins. The claim
        // must come through once the file is closed.
        var look = new FileStream(Path.Combine(Folder, "world.claim"), FileMode.OpenOrCreate, FileAccess.Read, FileShare.Read);
        var coming = FolderLock.Claim(Folder);
        look.Dispose();
        using var mine = await coming;
        Assert.NotNull(mine);
    }

    [Fact]
    public void Whoever_has_the_folder_says_where_she_is_whatever_lay_there()
    {
        var address = Path.Combine(Folder, "world.address");
        // An empty, read-only file lies where the address belongs, and announcing must still
        // succeed.
        File.WriteAllText(address, "");
        File.SetAttributes(address, FileAttributes.ReadOnly);
        using var mine = FolderLock.TryTake(Folder)!;
        using var doors = new WorldDoors(new WorldSettings { GamePort = 0, WebPort = 0 });
        mine.Announce(doors);
        Assert.Equal((doors.Address, doors.GamePort), FolderLock.AddressIn(Folder));
    }
}
