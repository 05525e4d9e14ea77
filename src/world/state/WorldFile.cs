using Microsoft.Data.Sqlite;

namespace Orvane.World;

/// <summary>
/// The world's file on the disk, and the copy beside it. At every moment one of them is whole, and the best one is opened.
/// Both roads that move files, <see cref="Rescue"/> and <see cref="Copy"/>, may be cut off behind each of their steps: the next start
/// finds everybody, and does what was left undone.
/// </summary>
internal static class WorldFile
{
    private const string Spare = ".spare";
    private const string Unfinished = ".new";
    private const int Damaged = 11;
    private const int NoDatabase = 26;
    private const int LeaveChangesAtEnd = 1006;

    /// <summary>SQLite keeps these beside a file, and takes them for those of any other one in its place.</summary>
    private static readonly string[] companions = ["-wal", "-journal", "-shm"];

    /// <summary>What a file has to offer, from little to much.</summary>
    private enum Worth { Nothing, NoPlayers, DamagedPlayers, Players }

    /// <summary>Opens the best there is, or a new file.</summary>
    public static SqliteConnection Open(string path, Journal journal)
    {
        var (file, best) = Choose(path);
        if (file is not null) return file;

        foreach (var _ in Rescue(path, best)) { }
        if (best is not null) journal.Write($"{path} was gone or damaged. The world goes on as it was on {File.GetLastWriteTime(best):yyyy-MM-dd HH:mm}.");
        return Connect(path);
    }

    /// <summary>Leaves a whole copy beside the open file. A damaged one can't be copied, so the copy before stays.</summary>
    public static void Keep(string path, SqliteConnection file, Journal journal)
    {
        try
        {
            foreach (var _ in Copy(path, file)) { }
        }
        catch (Exception error) when (error is SqliteException or IOException or UnauthorizedAccessException)
        {
            journal.Write($"The world could not be copied: {error.Message}");
        }
    }

    /// <summary>The open file if nothing is better, or else the path of what is; neither where nothing can be read.</summary>
    internal static (SqliteConnection? File, string? Best) Choose(string path)
    {
        var (file, worth) = Look(path);
        if (worth == Worth.Players) return (file, null);

        // The changes beside a file may be another one's: somebody has put it there by hand.
        var (alone, copy) = (WorthOf(path), WorthOf(path + Spare));
        if (file is not null)
        {
            if (worth >= alone && worth >= copy) return (file, null);

            Leave(file);
        }

        return (null, copy > alone ? path + Spare : alone > Worth.Nothing ? path : null);
    }

    /// <summary>Gives the best file the place. What lay there goes aside: nobody can play from it, but somebody may still save what is in it.</summary>
    internal static IEnumerable<string> Rescue(string path, string? best)
    {
        var aside = FreeName(path + ".damaged");
        foreach (var companion in companions.Where(companion => HasContent(path + companion)))
        {
            File.Move(path + companion, aside + companion);
            yield return "the file stands for itself";
        }

        if (best == path) yield break;

        if (best is not null)
        {
            // A second one, so that the copy is there on the next bad day, too.
            Make(path + Unfinished, place => File.Copy(best, place));
            yield return "the copy is ready to take the place";
        }

        if (File.Exists(path))
        {
            File.Move(path, aside);
            yield return "the place is free";
        }

        if (best is not null) File.Move(path + Unfinished, path);
    }

    /// <summary>Makes a new copy, and puts it in the place of the last one.</summary>
    internal static IEnumerable<string> Copy(string path, SqliteConnection file)
    {
        var (spare, fresh) = (path + Spare, path + Spare + Unfinished);
        Ask(file, "pragma wal_checkpoint(truncate)");
        yield return "the file is as new as its copy, even if it loses the changes beside it";

        Make(fresh, place => Ask(file, "vacuum into $1", place));
        yield return "the new copy is whole";

        if (File.Exists(spare) && !HasEverybodyOf(spare, file))
        {
            Make(FreeName(spare), place => File.Copy(spare, place));
            yield return "the copy of another world has a name of its own";
        }

        MakeWritable(spare);
        File.Move(fresh, spare, overwrite: true);
    }

    /// <summary>Files that somebody has brought from elsewhere may be marked as read-only, and so are copies of them.</summary>
    public static void MakeWritable(string path)
    {
        if (new FileInfo(path) is { Exists: true, IsReadOnly: true } file) file.IsReadOnly = false;
    }

    /// <summary>A database file with the world's settings; in memory without a path.</summary>
    public static SqliteConnection Connect(string? path)
    {
        var file = Connect(path ?? ":memory:", SqliteOpenMode.ReadWriteCreate);
        try
        {
            using var settings = file.CreateCommand();
            settings.CommandText = "pragma locking_mode = exclusive; pragma journal_mode = wal; pragma synchronous = full; pragma fullfsync = on;";
            settings.ExecuteNonQuery();
            return file;
        }
        catch
        {
            Leave(file);
            throw;
        }
    }

    /// <summary>Closes a file as it was found. Else SQLite would write the changes beside it over it, even those of another one.</summary>
    private static void Leave(SqliteConnection file)
    {
        _ = SQLitePCL.raw.sqlite3_db_config(file.Handle, LeaveChangesAtEnd, 1, out _);
        file.Dispose();
    }

    private static SqliteConnection Connect(string source, SqliteOpenMode mode)
    {
        var file = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = source, Mode = mode, Pooling = false }.ToString());
        file.Open();
        return file;
    }

    // SQLite would make a file where there is none, and throw away the changes beside an empty one.
    private static bool HasContent(string path) => new FileInfo(path) is { Exists: true, Length: > 0 };

    /// <summary>Opens a file with the changes beside it.</summary>
    private static (SqliteConnection? File, Worth Worth) Look(string path)
    {
        if (!HasContent(path)) return (null, Worth.Nothing);

        SqliteConnection? file = null;
        try
        {
            file = Connect(path);
            return (file, WorthOf(file));
        }
        catch (SqliteException error)
        {
            if (file is not null) Leave(file);
            if (IsDamage(error)) return (null, Worth.Nothing);
            throw;
        }
    }

    /// <summary>What a file is worth by itself. It is only read.</summary>
    private static Worth WorthOf(string path)
    {
        if (!HasContent(path)) return Worth.Nothing;

        try
        {
            using var file = Connect($"{new Uri(Path.GetFullPath(path)).AbsoluteUri}?immutable=1", SqliteOpenMode.ReadOnly);
            return WorthOf(file);
        }
        catch (SqliteException error) when (IsDamage(error))
        {
            return Worth.Nothing;
        }
    }

    // Only a look into the file tells whether it is one, and whole.
    private static Worth WorthOf(SqliteConnection file)
    {
        var hasPlayers = Ask(file, "select 1 from sqlite_schema where name = 'player'") is not null && Ask(file, "select 1 from player") is not null;
        return (Ask(file, "pragma quick_check(1)") is "ok", hasPlayers) switch
        {
            (true, true) => Worth.Players,
            (false, true) => Worth.DamagedPlayers,
            (true, false) => Worth.NoPlayers,
            _ => Worth.Nothing,
        };
    }

    private static bool IsDamage(SqliteException error) => error.SqliteErrorCode is Damaged or NoDatabase;

    /// <summary>Whether the open file began as this copy. Nobody ever leaves a world.</summary>
    private static bool HasEverybodyOf(string copy, SqliteConnection file)
    {
        if (WorthOf(copy) == Worth.Nothing) return false;

        Ask(file, "attach $1 as copy", copy);
        try
        {
            return Ask(file, "select 1 from copy.account as old where not exists (select 1 from main.account where id = old.id and name = old.name)") is null;
        }
        catch (SqliteException error) when (IsDamage(error))
        {
            return false;
        }
        finally
        {
            Ask(file, "detach copy");
        }
    }

    /// <summary>The name with the first number that nothing in the folder has.</summary>
    private static string FreeName(string path)
    {
        for (var number = 1; ; number++)
            if (Directory.GetFiles(Path.GetDirectoryName(Path.GetFullPath(path))!, $"{Path.GetFileName(path)}-{number}*").Length == 0) return $"{path}-{number}";
    }

    /// <summary>Makes a file that is whole and on the disk. Half a one would only take the last of a full disk.</summary>
    private static void Make(string path, Action<string> write)
    {
        try
        {
            // An earlier try may have been cut off.
            MakeWritable(path);
            File.Delete(path);
            write(path);
            MakeWritable(path);
            using var made = new FileStream(path, FileMode.Open, FileAccess.Write);
            made.Flush(flushToDisk: true);
        }
        catch
        {
            File.Delete(path);
            throw;
        }
    }

    private static object? Ask(SqliteConnection file, string sql, string? value = null)
    {
        using var question = file.CreateCommand();
        question.CommandText = sql;
        if (value is not null) question.Parameters.AddWithValue("$1", value);
        return question.ExecuteScalar();
    }
}
