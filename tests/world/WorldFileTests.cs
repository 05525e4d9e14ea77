/*
 * Puts copies of a played world through accidents, stops the rescue or the copying after each of
 * its steps, and then opens the world to see who is still there. The constructor prepares a folder
 * with the world's file, its spare and a -wal file that holds the second player. The accident
 * tests work on snapshots of that folder, so a round can ruin its files and the next starts
 * afresh. Suffer does the damage, IsOver carries out a limited number of steps, and Check judges
 * the outcome.
 */
namespace Orvane.World.Tests;

/// <summary>Accidents with the world's file, and every moment at which the power can go while files are moved.</summary>
public sealed class WorldFileTests : IDisposable
{
    /// <summary>
    /// A prefix of Both, and Check compares by prefix: where First is expected, a world that kept
    /// the second player too is also right.
    /// </summary>
    private const string First = "小兰";
    private const string Both = "小兰 青禾";

    /// <summary>
    /// xUnit makes a new instance for each test case, so no case sees the files of another.
    /// </summary>
    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("orvane-");
    private readonly string evening;
    private int copies;

    // Killed on the second evening: who came then stands in the changes beside the file only.
    public WorldFileTests()
    {
        var path = Path.Combine(folder.CreateSubdirectory("played").FullName, "world.db");
        using (var store = new Store(path))
        {
            // The copy does without the pages that are free again, so the changes of the file don't fit it.
            store.Change("create table old as select zeroblob(40000)");
            // These rows are written while the old table still holds its pages, so dropping it
            // afterwards leaves free pages in the file.
            Join(store, 1, "小兰");
            store.Change("drop table old");
            store.Commit();
            store.KeepSpare();
        }

        using var second = new Store(path);
        Join(second, 2, "青禾");
        // Taken while the second store is open: when the last connection closes, SQLite moves the
        // changes into the file and removes the -wal file.
        evening = Snapshot(path);
    }

    /// <summary>Each also with the changes gone.</summary>
    public static IEnumerable<object[]> Accidents =>
        from accident in new[] { "none", "missing", "empty", "cut", "cut to some bytes", "damaged", "damaged within", "a new world", "the copy, put there by hand", "missing, and the copy read-only" }
        from keepsChanges in new[] { true, false }
        select new object[] { accident, keepsChanges };

    public void Dispose() => folder.Delete(recursive: true);

    [Theory]
    [MemberData(nameof(Accidents))]
    public void Nobody_is_lost_wherever_the_rescue_is_cut(string accident, bool keepsChanges)
    {
        // A rescue of three steps is cut after one, two and three; with cut = 4 it runs to its
        // end, which also ends the loop.
        for (var (cut, isOver) = (1, false); !isOver; cut++)
        {
            var world = Snapshot(evening);
            Suffer(world, accident, keepsChanges);

            var (file, best) = WorldFile.Choose(world);
            file?.Dispose();
            // A file from Choose means that there is nothing to rescue, so one round is enough.
            isOver = file is not null || IsOver(WorldFile.Rescue(world, best), cut);

            // Without the -wal file the second player is lost even if nothing else happened, as
            // the spare is from the first evening.
            Check(world, accident == "none" && keepsChanges ? Both : First);
        }
    }

    [Theory]
    [MemberData(nameof(Accidents))]
    public void Nobody_is_lost_wherever_the_copy_is_cut_before(string accident, bool keepsChanges)
    {
        for (var (cut, isOver) = (1, false); !isOver; cut++)
        {
            var played = Snapshot(evening);
            string world;
            using (var file = WorldFile.Connect(played))
            {
                isOver = IsOver(WorldFile.Copy(played, file), cut);
                // The connection is still open here, so the snapshot shows the files as a power
                // cut after this step would leave them.
                world = Snapshot(played);
            }

            Suffer(world, accident, keepsChanges);

            // With "none" both are demanded even if the -wal file was deleted, so the second
            // player must be stored outside it by the end of the first step. Once the copy is
            // finished, the spare has both, and they must outlive every accident.
            Check(world, accident == "none" || isOver ? Both : First);
        }
    }

    [Fact]
    public void The_copy_of_another_world_is_kept()
    {
        var world = Snapshot(evening);
        File.Delete(world);
        // The spare is out of the way while the other world is made; beside it, the store could
        // bring back the old world instead.
        File.Move(world + ".spare", world + ".away");
        using (var other = new Store(world)) Join(other, 1, "阿七");
        File.Move(world + ".away", world + ".spare");

        Check(world, "阿七");

        // Check has called KeepSpare for the new world, and the old spare must have been set aside
        // under exactly one name. Put in the world's place, it must open as the first player's
        // world.
        File.Move(Assert.Single(Directory.GetFiles(Path.GetDirectoryName(world)!, "world.db.spare-*")), world, overwrite: true);
        Check(world, First);
    }

    [Fact]
    public void A_world_put_there_by_hand_is_not_spoiled_by_what_lay_beside_the_last_one()
    {
        var other = Path.Combine(folder.CreateSubdirectory("other").FullName, "world.db");
        using (var store = new Store(other))
        {
            Join(store, 1, "阿七");
            store.Change("insert into part (player, name, value) values (1, 'album', zeroblob(100000))");
            store.Commit();
        }

        string world;
        using (var store = new Store(Path.Combine(folder.CreateSubdirectory("killed").FullName, "world.db")))
        {
            store.Change("insert into account (id, name, secret) values (1, 'account', '')");
            store.Change("insert into player (id, account, name) values (1, 1, '青禾')");
            store.Commit();
            store.KeepSpare();
            // Committed after the spare was made and copied before the store closes, so the
            // snapshot has changes that belong to this world and not to the one that replaces it
            // below.
            store.Change("insert into part (player, name, value) values (1, 'first', '')");
            store.Commit();
            world = Snapshot(Path.Combine(folder.FullName, "killed", "world.db"));
        }

        File.Copy(other, world, overwrite: true);

        Check(world, "阿七");
    }

    private static void Join(Store store, int id, string name)
    {
        store.Change("insert into account (id, name, secret) values ($1, $2, '')", id, $"account of {name}");
        store.Change("insert into player (id, account, name) values ($1, $1, $2)", id, name);
        for (var part = 0; part < 10; part++) store.Change("insert into part (player, name, value) values ($1, $2, zeroblob(1000))", id, $"{part}");
        store.Commit();
    }

    private static void Suffer(string world, string accident, bool keepsChanges)
    {
        if (!keepsChanges) File.Delete(world + "-wal");
        switch (accident)
        {
            case "missing":
                File.Delete(world);
                break;
            case "missing, and the copy read-only":
                File.Delete(world);
                File.SetAttributes(world + ".spare", FileAttributes.ReadOnly);
                break;
            case "a new world":
                File.Delete(world);
                // Made under another name, so that the store does not meet the spare and the
                // changes that lie beside the lost world.
                new Store(world + ".other").Dispose();
                File.Move(world + ".other", world);
                break;
            case "the copy, put there by hand":
                File.Copy(world + ".spare", world, overwrite: true);
                break;
            // The five accidents that rewrite the bytes. "damaged within" spares the first 4096
            // bytes, so the SQLite header still looks right; 50 bytes are less than that header,
            // which has 100.
            case not "none":
                var bytes = File.ReadAllBytes(world);
                if (accident.StartsWith("damaged", StringComparison.Ordinal)) bytes.AsSpan(accident == "damaged" ? 0 : 4096).Fill(7);
                File.WriteAllBytes(world, bytes[..(accident switch { "empty" => 0, "cut" => bytes.Length / 2, "cut to some bytes" => 50, _ => bytes.Length })]);
                break;
        }
    }

    /// <summary>
    /// Take stops asking after the last allowed step, so what follows it in the sequence is not
    /// carried out. Fewer steps than allowed means that the sequence came to its end.
    /// </summary>
    private static bool IsOver(IEnumerable<string> steps, int cut) => steps.Take(cut).Count() < cut;

    /// <summary>Two evenings: what was left undone is done, and does no harm later.</summary>
    private static void Check(string world, string players)
    {
        // The second round opens what the first one left, with the spare that it has just made.
        for (var i = 0; i < 2; i++)
        {
            using var store = new Store(world);
            Assert.StartsWith(players, string.Join(' ', store.Rows("select name from player order by id", static row => row.GetString(0))));
            Assert.Equal("ok", store.Ask("pragma quick_check"));
            store.KeepSpare();
        }
    }

    /// <summary>The folder as it would be if the power went now.</summary>
    private string Snapshot(string world)
    {
        var copy = folder.CreateSubdirectory($"{++copies}").FullName;
        foreach (var file in Directory.GetFiles(Path.GetDirectoryName(world)!)) File.Copy(file, Path.Combine(copy, Path.GetFileName(file)));
        return Path.Combine(copy, "world.db");
    }
}
