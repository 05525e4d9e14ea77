using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>Everything that flashes, bursts and flies during a battle. Each effect plays by itself and is put away when its time is over.</summary>
internal sealed class EffectManager(Node home, BattleClock film)
{
    private const double Usual = 2;
    private const double Short = 0.5;
    private const float FlightTime = 0.5f;

    // Rows come first, then columns, then the cells of diagonal blasts.
    private const int Columns = 10;
    private const int Cells = 100;

    private readonly NodeStock stock = new(home);
    private readonly HashSet<int> shownBlasts = [];
    private readonly Dictionary<Vector3, (Node Node, BattleClock.Step End)> single = [];

    /// <summary>Effects that are seen now.</summary>
    public int Count => stock.Taken.Count;

    /// <summary>All of them are over at once.</summary>
    public void PutAway()
    {
        stock.BackAll();
        single.Clear();
        clear();
    }

    /// <summary>The next link may show its blasts anew.</summary>
    public void clear() => shownBlasts.Clear();

    /// <summary>An effect without end.</summary>
    public Node getEffGO(string name, Node parent)
    {
        var node = stock.Take(EffectNames.Of(name)[0], parent);
        node.Position = Vector3.Zero;
        node.Active = true;
        return node;
    }

    public void backEffGO(Node node) => stock.Back(node);

    /// <summary>Shows an effect; nothing for a name without one.</summary>
    public void commonEff(Vector3 place, string name, double seconds = Usual)
    {
        foreach (var path in EffectNames.Of(name)) Show(path, place, seconds);
        if (name == "flowerEff" || name.Contains("linkEqu", StringComparison.Ordinal)) GM.sound.Play("YX038", repeat: true);
        if (name.Contains("woodEff", StringComparison.Ordinal)) GM.sound.Play("YX049");
    }

    /// <summary>An obstacle is hit, lands or breaks.</summary>
    public void hinderEff(Vector3 place, string key)
    {
        foreach (var path in EffectNames.Of(key)) Show(path, place, Short);
        GM.sound.Play(key.Contains("linkEqu", StringComparison.Ordinal) ? "YX038" : "YX049");
    }

    /// <summary>The knight's blow at the enemy.</summary>
    public void setEnemyEff(int color, int linkCount)
    {
        if (color is < 1 or > 5) return;

        var grade = Grades.Of(linkCount);
        var parts = EffectNames.Of($"killEnemy_{color}_{grade}");
        GM.sound.Play($"YX0{64 + (3 * color) + grade}");
        if (parts.Length == 1)
        {
            Show(parts[0], null, 2.5);
            return;
        }

        // A storm in three parts.
        foreach (var (part, lowered, start, length) in ((int, int, double, double)[])[(0, 145, 0, 0.8), (1, 160, 0.8, 1.2), (2, 80, 2, 1)])
            film.After(start, () => Show(parts[part], BoardPlaces.Enemy - new Vector3(0, lowered, 0), length));
    }

    /// <summary>Beams from a cell to others.</summary>
    public void flyHinderEff(int from, IReadOnlyList<int> cells)
    {
        var parts = EffectNames.Of("skill_5");
        var start = BoardPlaces.Of(from);
        Show(parts[0], start, 1.5);
        GM.sound.Play("YX048");
        foreach (var cell in cells.Distinct())
        {
            var way = BoardPlaces.Of(cell) - start;
            var beam = Show(parts[1], start, 1);
            beam.Scale = new Vector3(2.5f, 1, way.Length() / BoardPlaces.CellSize / 2);
            beam.Euler = new Vector3(-float.RadiansToDegrees(MathF.Atan2(way.Y, way.X)), 90, 90);
            ShowAnew(parts[2], BoardPlaces.Of(cell), 1.5);
        }
    }

    /// <summary>A whole row or column goes off. Each is shown once a link.</summary>
    public void explosionEff(int cell, bool isRow)
    {
        if (!shownBlasts.Add(isRow ? LevelManager.Row(cell) : LevelManager.Column(cell) + Columns)) return;

        var place = BoardPlaces.Of(cell);
        var parts = EffectNames.Of(isRow ? "bz_2" : "bz_4");
        Show(parts[0], isRow ? place : place with { Y = 50 }, Usual);
        Show(parts[1], place, Usual);
        GM.sound.Play(isRow ? "YX045" : "YX047");
    }

    public void fwExplosionEff(int cell)
    {
        commonEff(BoardPlaces.Of(cell), "fw_3", 1);
        GM.sound.Play("YX046");
    }

    /// <summary>Light runs along both diagonals.</summary>
    public void xExplosionEff(int cell, int reach)
    {
        var (row, column) = (LevelManager.Row(cell), LevelManager.Column(cell));
        for (var ring = 0; ring <= reach; ring++)
        {
            foreach (var (x, y) in (ReadOnlySpan<(int, int)>)[(ring, -ring), (ring, ring), (-ring, ring), (-ring, -ring)])
            {
                if (!LevelManager.IsOnBoard(row + y, column + x) || !shownBlasts.Add(LevelManager.Key(row + y, column + x) + Cells)) continue;

                var place = BoardPlaces.Of(row + y, column + x);
                film.After(ring == 0 ? 0 : 0.2 + (0.1 * ring), () => commonEff(place, "skill_ns", 1.2));
            }
        }

        GM.sound.Play("YX044");
    }

    /// <summary>A ball's light flies to a knight or a goal, and bursts there.</summary>
    public void equFlyPotEff(Vector3 from, Vector3 to, int color)
    {
        var tail = Show(EffectNames.Of("equFlyTail")[0], from, FlightTime + 1);
        if (tail.Below<Trail>(hidden: true) is { } trail) trail.TintColor = BoardPlaces.TailTint(color);
        var head = color is >= 1 and <= 5 ? getEffGO($"equFlyHead{color}", tail) : null;
        var bend = Dice.Next(0, 10) < 5 ? Dice.Next(50, 80) : Dice.Next(-80, -50);
        var rise = to.Y - from.Y;
        PositionTween.Begin(tail, FlightTime, to, rise, bend, rise < 200 ? 0 : rise is > 200 and < 400 ? 1 : 2);
        film.After(FlightTime, () =>
        {
            var burst = Show(EffectNames.Of("equFlyPot")[0], to, 0.5);
            if (burst.Get<Particles>() is { } sparks) sparks.TintColor = BoardPlaces.Tint(color);
            if (head is not null) stock.Back(head);
        });
    }

    /// <summary>The strength of the link has grown.</summary>
    /// <param name="count">Balls in it.</param>
    public void Flash(Vector3 place, int count) => ShowAnew(EffectNames.Of($"linkGrade{Grades.Of(count)}")[0], place, Usual);

    /// <summary>Shows an effect once at a place: where it is still seen, it begins anew.</summary>
    private void ShowAnew(string path, Vector3 place, double seconds)
    {
        var node = single.TryGetValue(place, out var seen) ? seen.Node : stock.Take(path);
        seen.End?.Cancel();
        node.Position = place;
        node.Active = false;
        node.Active = true;
        single[place] = (node, film.After(seconds, () =>
        {
            single.Remove(place);
            stock.Back(node);
        }));
    }

    private Node Show(string path, Vector3? place, double seconds)
    {
        var node = stock.Take(path);
        if (place is { } there) node.Position = there;
        node.Active = true;
        film.After(seconds, () => stock.Back(node));
        return node;
    }
}
