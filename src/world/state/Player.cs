using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Orvane.World;

/// <summary>All that is kept of one player.</summary>
internal sealed class Player
{
    private static readonly Forms forms = new(new JsonSerializerOptions
    {
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
        DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingNull,
    });

    private readonly Part<Self> self = new("self", forms.Self);
    private readonly Part<List<KnightProperty>> knights = new("knights", forms.ListKnightProperty);
    private readonly Part<Adventure> adventure = new("adventure", forms.Adventure);
    private readonly Part<Today> today = new("today", forms.Today);
    private readonly Part<Board> board = new("board", forms.Board);
    private readonly Part<Tower> tower = new("tower", forms.Tower);
    private readonly Part<Social> social = new("social", forms.Social);
    private readonly Part<Mailbox> mailbox = new("mailbox", forms.Mailbox);
    private readonly Part<Progress> progress = new("progress", forms.Progress);

    public Player(int id) => (Id, Parts) = (id, [self, knights, adventure, today, board, tower, social, mailbox, progress]);

    public int Id { get; }

    public IReadOnlyList<Part> Parts { get; }

    public Self Self => self.Value;

    public Client Client => self.Value.Client;

    public List<KnightProperty> Knights => knights.Value;

    public Adventure Adventure => adventure.Value;

    public Board Board => board.Value;

    public Tower Tower => tower.Value;

    public Social Social => social.Value;

    public Mailbox Mailbox => mailbox.Value;

    public Progress Progress => progress.Value;

    /// <summary>The day's counts. With a new day they begin at nothing.</summary>
    public Today Today(DateTime now)
    {
        if (today.Value.Day != now.Date) today.Replace(new Today { Day = now.Date });
        return today.Value;
    }

    public int NewId() => ++Self.LastId;

    // For those who only look, at many players or at every request.

    public Client Seen => self.Seen.Client;

    public Adventure SeenAdventure => adventure.Seen;

    public Today SeenToday => today.Seen;

    public Board SeenBoard => board.Seen;

    public Tower SeenTower => tower.Seen;

    public Social SeenSocial => social.Seen;
}

[JsonSerializable(typeof(Self))]
[JsonSerializable(typeof(List<KnightProperty>))]
[JsonSerializable(typeof(Adventure))]
[JsonSerializable(typeof(Today))]
[JsonSerializable(typeof(Board))]
[JsonSerializable(typeof(Tower))]
[JsonSerializable(typeof(Social))]
[JsonSerializable(typeof(Mailbox))]
[JsonSerializable(typeof(Progress))]
internal sealed partial class Forms : JsonSerializerContext;
