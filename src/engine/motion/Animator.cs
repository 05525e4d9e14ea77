namespace Orvane.Engine;

/// <summary>
/// Plays the states that its template writes down: it moves, fades and switches the objects below its own,
/// and calls the scripts beside it. Each activation begins with the first state.
/// </summary>
public sealed class Animator : Script, IStepped
{
    private const float Tolerance = 1e-5f;

    private readonly Dictionary<AnimatorState, Part[]> parts = [];
    private Rest[]? rest;
    private AnimatorState? current;
    private float time;
    private int called;

    public AnimatorState[] States { get; set; } = [];

    /// <summary>1 plays; at 0 everything stands, and others may move the objects meanwhile.</summary>
    public float Speed { get; set; } = 1;

    /// <summary>Name of the state that plays, or in which it rests.</summary>
    public string State => current?.Name ?? "";

    /// <summary>The state has ended and no other follows by itself.</summary>
    public bool IsOver { get; private set; }

    Phase IStepped.Phase => Phase.Animator;

    /// <summary>Goes over to the state that this trigger leads to. Triggers that lead nowhere are ignored.</summary>
    public void Fire(string trigger)
    {
        var next = Array.Find(States, state => state.Trigger == trigger && (state.From is null ? state != current : state.From == State));
        if (next is not null) Enter(next, 0);
    }

    void IStepped.Step(float seconds)
    {
        if (current is null) Restart();
        if (current is null || IsOver || Speed <= 0) return;

        time += seconds * Speed;
        for (var hops = 0; time >= current.Seconds - Tolerance; hops++)
        {
            var ended = current;
            var left = Math.Max(0, time - ended.Seconds);
            Show(ended.Seconds);
            if (!CallEvents(ended.Seconds)) return;

            // States without length that lead to one another would never let the frame end.
            if (hops > States.Length) return;
            if (ended.Loop) Enter(ended, ended.Seconds > 0 ? left % ended.Seconds : 0);
            else if (Array.Find(States, state => state.Name == ended.Next) is { } next) Enter(next, left);
            else IsOver = true;
            if (IsOver) return;
        }

        Show(time);
        CallEvents(time);
    }

    protected override void Enabled() => Restart();

    private void Restart()
    {
        if (States.Length == 0) return;

        // What a later state has faded or moved is back for the first one.
        if (rest is null) rest = [.. States.SelectMany(Parts).Select(part => new Rest(part.Target, part.Track.Property)).Distinct()];
        else if (Speed > 0) Array.ForEach(rest, static one => one.Restore());

        Enter(States[0], 0);
        if (Speed > 0) Show(0);
    }

    private void Enter(AnimatorState state, float at)
    {
        current = state;
        time = at;
        called = 0;
        IsOver = false;
    }

    private void Show(float at)
    {
        foreach (var part in Parts(current!)) Set(part.Target, part.Track.Property, part.Track.At(at));
    }

    /// <returns>Whether the state still plays: an event may lead to another one or hide the object.</returns>
    private bool CallEvents(float until)
    {
        var state = current!;
        while (called < state.Events.Length && state.Events[called].T <= until + Tolerance)
        {
            var call = state.Events[called++];
            Node.CallByName(call.Call, call.Value);
            if (current != state || !IsActive) return false;
        }

        return true;
    }

    private Part[] Parts(AnimatorState state)
    {
        if (parts.TryGetValue(state, out var found)) return found;

        var bound = new List<Part>();
        foreach (var track in state.Tracks)
        {
            if (Node.Child(track.Path) is { } target) bound.Add(new Part(target, track));
            else Runtime.Report(new MissingMemberException($"The state \"{state.Name}\" moves \"{track.Path}\", which is not there."), this);
        }

        return parts[state] = [.. bound];
    }

    /// <summary>A track and the object that it moves.</summary>
    private sealed record Part(Node Target, AnimatorTrack Track);

    /// <summary>How an object was before any state changed it.</summary>
    private sealed record Rest(Node Target, Keyed Property)
    {
        private readonly KeyedValue value = Get(Target, Property);

        public void Restore() => Set(Target, Property, value);
    }

    private static KeyedValue Get(Node node, Keyed property) => property switch
    {
        Keyed.X => new KeyedValue(node.X),
        Keyed.Y => new KeyedValue(node.Y),
        Keyed.ScaleX => new KeyedValue(node.Scale.X),
        Keyed.ScaleY => new KeyedValue(node.Scale.Y),
        Keyed.Rotation => new KeyedValue(node.Angle),
        Keyed.Alpha => new KeyedValue(Tint.GetAlpha(node)),
        Keyed.Color => new KeyedValue(0, Tint.GetColor(node)),
        Keyed.Active => new KeyedValue(node.Active ? 1 : 0),
        _ => new KeyedValue(0, Text: node.Get<Sprite>()?.sprite),
    };

    private static void Set(Node node, Keyed property, KeyedValue value)
    {
        switch (property)
        {
            case Keyed.X: node.X = value.Number; break;
            case Keyed.Y: node.Y = value.Number; break;
            case Keyed.ScaleX: node.Scale = node.Scale with { X = value.Number }; break;
            case Keyed.ScaleY: node.Scale = node.Scale with { Y = value.Number }; break;
            case Keyed.Rotation: node.Angle = value.Number; break;
            case Keyed.Alpha: Tint.SetAlpha(node, value.Number); break;
            case Keyed.Color: Tint.SetColor(node, value.Color); break;
            case Keyed.Active: node.Active = value.Number > 0; break;
            default:
                if (node.Get<Sprite>() is { } sprite) sprite.sprite = value.Text;
                break;
        }
    }
}
