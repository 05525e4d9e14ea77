/*
 * Keeps one Player object per id in memory and stands between the rules and the Store. Find loads
 * a player's parts on first use, and the rules then change them in memory. Save hands the changes
 * to the Store's transaction, which still has to be committed; Undo drops them instead. If writing
 * fails, Forget empties the memory so that the next Find reads the file again.
 */
namespace Orvane.World;

/// <summary>All players of the world, and what its rules share. Everything here runs in the world's loop.</summary>
internal sealed class Realm(Store store, Lazy<Tables> tables, SharedKeys keys, WorldSettings settings, Random dice)
{
    private readonly Dictionary<int, Player> players = [];
    /// <summary>
    /// Statements for the player table wait here until Save, so that Undo can drop them before the
    /// Store sees them.
    /// </summary>
    private readonly List<Action> changes = [];

    public Tables Tables => tables.Value;

    public SharedKeys Keys => keys;

    public WorldSettings Settings => settings;

    public Random Dice => dice;

    public bool Exists(int player) => store.Ask("select 1 from player where id = $1", player) is not null;

    public Player Find(int id)
    {
        // Everyone who asks for an id shares this object, and so sees changes that are not saved
        // yet. Whether the id exists isn't checked: an unknown one yields a player with default
        // parts.
        if (players.TryGetValue(id, out var known)) return known;

        var player = players[id] = new Player(id);
        foreach (var (row, name, value) in store.Rows("select id, name, value from part where player = $1", static row => (row.GetInt64(0), row.GetString(1), (byte[])row[2]), id))
            player.Parts.FirstOrDefault(part => part.Name == name)?.Load(row, value);

        return player;
    }

    /// <summary>
    /// SQLite's integers arrive as long, so the pattern also sorts out null, when no row has the
    /// name. It searches the table, where a new name stands only after Save.
    /// </summary>
    public Player? FindByName(string? name) => store.Ask("select id from player where name = $1", name) is long id ? Find((int)id) : null;

    public Player? OfAccount(int account) => store.Ask("select id from player where account = $1", account) is long id ? Find((int)id) : null;

    public List<Player> Everybody() => [.. store.Rows("select id from player", static row => row.GetInt32(0)).Select(Find)];

    public bool IsFree(string name) => store.Ask("select 1 from player where name = $1", name) is null && !Invented.Names.Contains(name);

    public Player Create(int account, string name)
    {
        // On an empty table max gives null, and the first id comes from the settings; otherwise a
        // highest id of 41 leads to 42.
        var id = store.Ask("select max(id) from player") is long last ? (int)last + 1 : settings.FirstPlayerId;
        changes.Add(() => store.Change("insert into player (id, account, name) values ($1, $2, $3)", id, account, name));
        return players[id] = new Player(id);
    }

    public void Rename(Player player, string name)
    {
        // The name is kept twice, in the table for searches and in the client part for the game.
        // Both are written by the same Save or dropped by the same Undo.
        changes.Add(() => store.Change("update player set name = $1 where id = $2", name, player.Id));
        player.Client.PlayerName = name;
    }

    /// <summary>Keeps what the rules have changed.</summary>
    public void Save()
    {
        foreach (var change in changes) change();
        changes.Clear();
        foreach (var (id, player) in players)
            foreach (var part in player.Parts) part.Save((part, value) => Keep(id, part, value));
    }

    /// <summary>Takes back what the rules have changed since the last time it was kept.</summary>
    public void Undo()
    {
        changes.Clear();
        foreach (var player in players.Values)
            foreach (var part in player.Parts) part.Undo();
    }

    /// <summary>The file is the truth: after a change that it did not take, everything is read anew.</summary>
    public void Forget()
    {
        // Undo would not do after a failed Save: parts already handled are no longer marked as
        // open, and some take their new bytes for saved. Player objects fetched before this are
        // stale.
        changes.Clear();
        players.Clear();
    }

    private long Keep(int player, Part part, byte[] value)
    {
        // Row 0 means that no row exists yet. The new number must be asked for before any other
        // insert on this connection; Part remembers it, so the next save updates the row.
        if (part.Row == 0)
        {
            store.Change("insert into part (player, name, value) values ($1, $2, $3)", player, part.Name, value);
            return (long)store.Ask("select last_insert_rowid()")!;
        }

        store.Change("update part set value = $1 where id = $2", value, part.Row);
        return part.Row;
    }
}
