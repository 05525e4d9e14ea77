using Microsoft.Data.Sqlite;

namespace Orvane.World;

/// <summary>
/// The file that holds everything. Changes gather in one transaction, which <see cref="Commit"/> makes safe against any crash.
/// </summary>
internal sealed class Store : IDisposable
{
    private const int Damaged = 11;
    private const int NoDatabase = 26;
    private const string Changes = "-wal";
    private const string Spare = ".spare";

    private readonly string? path;
    private readonly SqliteConnection file;
    private readonly Dictionary<string, SqliteCommand> commands = [];
    private bool isChanging;

    public Store(string? path)
    {
        (this.path, file) = (path, Open(path));
        try
        {
            Run("""
                create table if not exists account (
                    id integer primary key, name text not null unique collate nocase, email text unique collate nocase,
                    secret text not null);
                create table if not exists token (
                    hash blob primary key, account integer not null, isChannel integer not null, ends text not null) without rowid;
                create table if not exists player (
                    id integer primary key, account integer not null unique, name text not null unique);
                create table if not exists part (
                    id integer primary key, player integer not null, name text not null, value blob not null, unique (player, name));
                """);
        }
        catch
        {
            Dispose();
            throw;
        }
    }

    /// <summary>A database file with the world's settings; in memory without a path.</summary>
    public static SqliteConnection Open(string? path)
    {
        try
        {
            return OpenFile(path);
        }
        catch (SqliteException error) when (path is not null && error.SqliteErrorCode is Damaged or NoDatabase)
        {
            // Nobody can play from a damaged file, but somebody may still save what is in it. The game goes on from the end of the last evening.
            var aside = $"{path}.damaged-{WorldClock.Device.Now:yyyyMMddHHmmss}";
            File.Move(path!, aside);
            if (File.Exists(path + Changes)) File.Move(path + Changes, aside + Changes);
            if (File.Exists(path + Spare)) File.Move(path + Spare, path!);
            return OpenFile(path);
        }
    }

    /// <summary>The first column of the first row.</summary>
    public object? Ask(string sql, params ReadOnlySpan<object?> values) => Prepare(sql, values).ExecuteScalar() is var value and not DBNull ? value : null;

    public List<T> Rows<T>(string sql, Func<SqliteDataReader, T> read, params ReadOnlySpan<object?> values)
    {
        using var rows = Prepare(sql, values).ExecuteReader();
        var list = new List<T>();
        while (rows.Read()) list.Add(read(rows));
        return list;
    }

    public void Change(string sql, params ReadOnlySpan<object?> values)
    {
        if (!isChanging) Run("begin immediate");
        isChanging = true;
        Prepare(sql, values).ExecuteNonQuery();
    }

    /// <returns>Whether there was anything to be made safe.</returns>
    public bool Commit()
    {
        if (!isChanging) return false;

        Run("commit");
        isChanging = false;
        return true;
    }

    public void Rollback()
    {
        if (!isChanging) return;

        isChanging = false;
        // A full disk may have ended the transaction already.
        if (SQLitePCL.raw.sqlite3_get_autocommit(file.Handle) == 0) Run("rollback");
    }

    /// <summary>Leaves a whole copy beside the file. A damaged one can't be copied, so the copy before stays.</summary>
    public void KeepSpare()
    {
        if (path is null) return;

        var fresh = path + Spare + ".new";
        try
        {
            File.Delete(fresh);
            Prepare("vacuum into $1", [fresh]).ExecuteNonQuery();
            using (var copy = new FileStream(fresh, FileMode.Open, FileAccess.Write)) copy.Flush(flushToDisk: true);
            File.Move(fresh, path + Spare, overwrite: true);
        }
        catch (Exception error) when (error is SqliteException or IOException or UnauthorizedAccessException)
        {
            // The disk is full, or worse. Half a copy would only take the last of it.
            File.Delete(fresh);
        }
    }

    public void Dispose()
    {
        foreach (var command in commands.Values) command.Dispose();
        file.Dispose();
    }

    private static SqliteConnection OpenFile(string? path)
    {
        var file = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = path ?? ":memory:", Pooling = false }.ToString());
        try
        {
            file.Open();
            using var settings = file.CreateCommand();
            settings.CommandText = "pragma locking_mode = exclusive; pragma journal_mode = wal; pragma synchronous = full; pragma fullfsync = on;";
            settings.ExecuteNonQuery();
            // Only a look into the file tells whether it is one, and whole. Without a spare one there is nothing better.
            settings.CommandText = "pragma quick_check(1)";
            if (settings.ExecuteScalar() is not "ok" && File.Exists(path + Spare)) throw new SqliteException("The file is damaged.", Damaged);
            return file;
        }
        catch
        {
            file.Dispose();
            throw;
        }
    }

    private void Run(string sql) => Prepare(sql, []).ExecuteNonQuery();

    private SqliteCommand Prepare(string sql, ReadOnlySpan<object?> values)
    {
        if (!commands.TryGetValue(sql, out var command))
        {
            command = commands[sql] = file.CreateCommand();
            command.CommandText = sql;
            for (var i = 0; i < values.Length; i++) command.Parameters.Add(new SqliteParameter { ParameterName = $"${i + 1}" });
        }

        for (var i = 0; i < values.Length; i++) command.Parameters[i].Value = values[i] ?? DBNull.Value;
        return command;
    }
}
