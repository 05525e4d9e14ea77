/*
 * Wraps the one SQLite connection through which the world is read and written. The first Change
 * begins a transaction, later ones join it, and Commit or Rollback ends it; Ask and Rows use the
 * same connection and so see changes not yet committed. Every statement goes through Prepare,
 * which keeps one command per SQL text. Opening and copying the file is left to WorldFile.
 */
using Microsoft.Data.Sqlite;

namespace Orvane.World;

/// <summary>
/// The file that holds everything. Changes gather in one transaction, which <see cref="Commit"/> makes safe against any crash.
/// </summary>
internal sealed class Store : IDisposable
{
    private readonly string? path;
    private readonly Journal journal;
    private readonly SqliteConnection file;
    /// <summary>
    /// Keyed by the SQL text and kept until Dispose, so values belong in parameters: pasted into
    /// the text, they would add a command for each value.
    /// </summary>
    private readonly Dictionary<string, SqliteCommand> commands = [];
    private bool isChanging;

    /// <param name="path">None: everything is forgotten at the end.</param>
    public Store(string? path, Journal? journal = null)
    {
        this.path = path;
        this.journal = journal ?? new Journal(null);
        file = path is null ? WorldFile.Connect(null) : WorldFile.Open(path, this.journal);
        try
        {
            // Runs at every start and leaves existing tables as they are, so a column added here
            // would not reach a file that already has the table.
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
            // A constructor that throws leaves its caller nothing to dispose, so the connection is
            // closed here.
            Dispose();
            throw;
        }
    }

    /// <summary>The first column of the first row.</summary>
    public object? Ask(string sql, params ReadOnlySpan<object?> values) => Prepare(sql, values).ExecuteScalar() is var value and not DBNull ? value : null;

    public List<T> Rows<T>(string sql, Func<SqliteDataReader, T> read, params ReadOnlySpan<object?> values)
    {
        // The list is filled and the reader closed before the return, so the caller may run
        // further statements while walking the result. The read function must take what it needs
        // from the row at once.
        using var rows = Prepare(sql, values).ExecuteReader();
        var list = new List<T>();
        while (rows.Read()) list.Add(read(rows));
        return list;
    }

    public void Change(string sql, params ReadOnlySpan<object?> values)
    {
        // Three changes in a row make one begin and three statements. The flag is set after begin
        // has succeeded, so a failed begin is tried again by the next Change.
        if (!isChanging) Run("begin immediate");
        isChanging = true;
        Prepare(sql, values).ExecuteNonQuery();
    }

    /// <returns>Whether there was anything to be made safe.</returns>
    public bool Commit()
    {
        if (!isChanging) return false;

        // If this throws, the flag stays set and the changes still count as open, until Commit
        // succeeds or Rollback is called.
        Run("commit");
        isChanging = false;
        return true;
    }

    public void Rollback()
    {
        // Lowered first, so that the next Change begins a new transaction. Whether there is one to
        // end is asked of SQLite itself, as a rollback without one is an error.
        isChanging = false;
        // A full disk may have ended the transaction already. One that could not be ended before is ended now.
        if (SQLitePCL.raw.sqlite3_get_autocommit(file.Handle) == 0) Run("rollback");
    }

    /// <inheritdoc cref="WorldFile.Keep"/>
    public void KeepSpare()
    {
        // Call it with no transaction open: SQLite refuses to vacuum inside one, and
        // WorldFile.Keep would just note the failure in the journal. A world in memory has no
        // copy.
        if (path is not null) WorldFile.Keep(path, file, journal);
    }

    public void Dispose()
    {
        foreach (var command in commands.Values) command.Dispose();
        file.Dispose();
    }

    private void Run(string sql) => Prepare(sql, []).ExecuteNonQuery();

    private SqliteCommand Prepare(string sql, ReadOnlySpan<object?> values)
    {
        // The parameters $1, $2 and so on are made on a text's first use, as many as there are
        // values then. Later calls only refill them, so a text must come with the same number of
        // values each time.
        if (!commands.TryGetValue(sql, out var command))
        {
            command = commands[sql] = file.CreateCommand();
            command.CommandText = sql;
            for (var i = 0; i < values.Length; i++) command.Parameters.Add(new SqliteParameter { ParameterName = $"${i + 1}" });
        }

        // SqliteParameter does not take a plain null as a value, so it is sent as DBNull; Ask
        // turns it back on the way out.
        for (var i = 0; i < values.Length; i++) command.Parameters[i].Value = values[i] ?? DBNull.Value;
        return command;
    }
}
