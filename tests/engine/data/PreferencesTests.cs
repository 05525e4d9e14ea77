/*
 * Checks that Preferences keeps its values over a restart, a write cut short and a file that can
 * not be written. Each Begin on the same folder stands for a new start of the program, and
 * disposing that run ends it. The values lie in a single file, which the tests cut or replace
 * directly.
 */
namespace Orvane.Engine.Tests.Data;

public sealed class PreferencesTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("preferences").FullName;

    public void Dispose()
    {
        if (Runtime.IsRunning) Runtime.Current.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    private Runtime Begin() => new(new RunOptions { Stepped = true, Strict = true, PersistentFolder = folder });

    [Fact]
    public void Values_keep_their_kind_over_a_restart()
    {
        using (Begin())
        {
            Preferences.Set("whole", int.MinValue);
            Preferences.Set("share", 0.1f);
            Preferences.Set("text", "星\n\"2\"");
            Preferences.Set("text", "星\n\"3\"");
        }

        using var run = Begin();
        Assert.Equal((int.MinValue, 0.1f, "星\n\"3\""), (Preferences.GetInt("whole"), Preferences.GetFloat("share"), Preferences.GetText("text")));
        // A value of another kind counts as missing: "text" asked for as a whole number gives the
        // 7 passed in.
        Assert.Equal((7, 0.5f, null, false), (Preferences.GetInt("text", 7), Preferences.GetFloat("none", 0.5f), Preferences.GetText("none"), Preferences.Has("none")));
    }

    // The program may be killed after any byte of a write.
    [Fact]
    public void A_write_cut_short_leaves_the_old_value_and_the_next_one_counts()
    {
        using (Begin())
        {
            Preferences.Set("sound", 3);
            Preferences.Set("name", "小兰");
        }

        var file = Assert.Single(Directory.GetFiles(folder));
        var before = File.ReadAllBytes(file);
        using (Begin()) Preferences.Set("sound", 45);

        var after = File.ReadAllBytes(file);
        // Plays a stop after each byte of the last write, from none of it to all of it.
        for (var length = before.Length; length <= after.Length; length++)
        {
            File.WriteAllBytes(file, after[..length]);
            // A half written file beside the real one must neither be read nor stand in the way.
            File.WriteAllText(file + ".new", "[\"sou");
            using (Begin())
            {
                Assert.Equal("小兰", Preferences.GetText("name"));
                // The new value counts as soon as at most the last byte is missing; before that
                // the old 3 has to return.
                Assert.Equal(length >= after.Length - 1 ? 45 : 3, Preferences.GetInt("sound"));
                Preferences.Set("sound", 6);
            }

            // The 6 was written after the cut remainder, which must not spoil it.
            using (Begin()) Assert.Equal((6, "小兰"), (Preferences.GetInt("sound"), Preferences.GetText("name")));
        }
    }

    [Fact]
    public void What_a_full_disk_refused_is_stored_with_the_next_change()
    {
        using (Begin())
        {
            Preferences.Set("name", "小兰");
            var file = Assert.Single(Directory.GetFiles(folder));
            File.Delete(file);
            // A folder with the name of the file makes writing fail, much as a full disk would.
            Directory.CreateDirectory(file);
            Preferences.Set("sound", 3);
            Directory.Delete(file);
            // The old file is gone, so this change has to bring the name and the refused sound
            // along with it.
            Preferences.Set("music", 4);
        }

        using var run = Begin();
        Assert.Equal(("小兰", 3, 4), (Preferences.GetText("name"), Preferences.GetInt("sound"), Preferences.GetInt("music")));
    }
}
