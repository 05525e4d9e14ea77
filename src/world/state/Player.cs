/*
 * Holds what is saved of one player as separately stored parts, which Realm loads, saves and
 * undoes through Parts. A part is read from its bytes when first asked for. The plain properties
 * go through Value, which marks the part as open, so that Save compares and writes it and Undo
 * drops it. The Seen ones hand out the same object without the mark: a change made through them
 * alone is neither saved nor undone.
 */
using System.Text.Json;
using System.Text.Json.Serialization;
using System.Text.Json.Serialization.Metadata;

namespace Orvane.World;

/// <summary>All that is kept of one player.</summary>
internal sealed class Player
{
    // What travels is kept as it travels: it is small, and written at nearly every request.
    private readonly Part<Client> client = new("client", SerializerExtension.Serialize, SerializerExtension.Deserialize<Client>);
    private readonly Part<List<KnightProperty>> knights = new("knights", SerializerExtension.Serialize, SerializerExtension.Deserialize<List<KnightProperty>>);

    private readonly Part<Notes> notes = Text("notes", Forms.Default.Notes);
    private readonly Part<Adventure> adventure = Text("adventure", Forms.Default.Adventure);
    private readonly Part<Today> today = Text("today", Forms.Default.Today);
    private readonly Part<Board> board = Text("board", Forms.Default.Board);
    private readonly Part<Tower> tower = Text("tower", Forms.Default.Tower);
    private readonly Part<Social> social = Text("social", Forms.Default.Social);
    private readonly Part<Mailbox> mailbox = Text("mailbox", Forms.Default.Mailbox);
    private readonly Part<Progress> progress = Text("progress", Forms.Default.Progress);

    /// <summary>
    /// Realm reaches the parts through this list alone, so one that is missing here would be
    /// neither loaded nor saved. Their names are the keys of the saved rows: under a new name a
    /// part would start from its defaults.
    /// </summary>
    public Player(int id) => (Id, Parts) = (id, [client, knights, notes, adventure, today, board, tower, social, mailbox, progress]);

    public int Id { get; }

    public IReadOnlyList<Part> Parts { get; }

    /// <summary>The player as the client sees her, but for her knights.</summary>
    public Client Client { get => client.Value; set => client.Replace(value); }

    public List<KnightProperty> Knights => knights.Value;

    public Notes Notes => notes.Value;

    public Adventure Adventure => adventure.Value;

    public Board Board => board.Value;

    public Tower Tower => tower.Value;

    public Social Social => social.Value;

    public Mailbox Mailbox => mailbox.Value;

    public Progress Progress => progress.Value;

    /// <summary>The day's counts. With a new day they begin at nothing.</summary>
    public Today Today(DateTime now)
    {
        // Any other date starts a fresh object, so counts from 23:59 are gone at 00:01, and
        // Visited is false again. Asking for Value opens the part, even if the day is the same.
        if (today.Value.Day != now.Date) today.Replace(new Today { Day = now.Date });
        return today.Value;
    }

    /// <summary>
    /// Counts up before it returns, so the first number is 1 and 0 stays free to mean no present in
    /// a friend's row. The counter lies in Notes and is undone with them.
    /// </summary>
    public int NewId() => ++Notes.LastId;

    // For those who only look, at many players or at every request.

    public Client Seen => client.Seen;

    public Notes SeenNotes => notes.Seen;

    public Adventure SeenAdventure => adventure.Seen;

    /// <summary>
    /// May still hold an earlier day's counts, since only Today(now) renews them; compare Day
    /// before relying on it.
    /// </summary>
    public Today SeenToday => today.Seen;

    public Progress SeenProgress => progress.Seen;

    public Board SeenBoard => board.Seen;

    public Tower SeenTower => tower.Seen;

    public Social SeenSocial => social.Seen;

    public Mailbox SeenMailbox => mailbox.Seen;

    public IReadOnlyList<KnightProperty> SeenKnights => knights.Seen;

    /// <summary>
    /// The form comes from Forms, so a new class kept this way needs its JsonSerializable line
    /// there. Part makes a new T for empty bytes without calling the reader.
    /// </summary>
    private static Part<T> Text<T>(string name, JsonTypeInfo<T> form) where T : class, new() =>
        new(name, value => JsonSerializer.SerializeToUtf8Bytes(value, form), bytes => JsonSerializer.Deserialize(bytes, form));
}

[JsonSourceGenerationOptions(DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingNull)]
[JsonSerializable(typeof(Notes))]
[JsonSerializable(typeof(Adventure))]
[JsonSerializable(typeof(Today))]
[JsonSerializable(typeof(Board))]
[JsonSerializable(typeof(Tower))]
[JsonSerializable(typeof(Social))]
[JsonSerializable(typeof(Mailbox))]
[JsonSerializable(typeof(Progress))]
internal sealed partial class Forms : JsonSerializerContext;
