using System.Numerics;

namespace Orvane.Engine;

public enum ParticleShape { Point, Circle, Box, Edge }

public enum ParticleSpace
{
    /// <summary>Particles go along with their object.</summary>
    Local,

    /// <summary>They stay where they were born.</summary>
    World,
}

/// <summary>A living particle as others may copy it.</summary>
public readonly record struct Particle(Vector2 WorldPosition, float Size, float Angle, Color Color);

/// <summary>Many small pictures that are born, fly and fade. It plays from the start whenever its object is switched on.</summary>
public sealed class Particles : Renderer, IStepped
{
    private const float Radians = MathF.PI / 180;

    private Alive[] alive = [];
    private int count;
    private float time;
    private float owed;
    private bool isPlaying;
    private Picture? picture;

    private struct Alive
    {
        public Vector2 Place;
        public Vector2 Flight;
        public float Age;
        public float Life;
        public float Size;
        public float Angle;
        public float Spin;
        public float Orbit;
    }

    Phase IStepped.Phase => Phase.Particle;

    public Picture? Picture
    {
        get => picture;
        set
        {
            picture = value;
            Redraw();
        }
    }

    public Blend Blend { get; set; }

    /// <summary>Seconds in which particles are born.</summary>
    public float Duration { get; set; } = 1;

    public bool Loop { get; set; }

    public float Delay { get; set; }

    /// <summary>Births a second. May change while it plays.</summary>
    public float Rate { get; set; }

    /// <summary>Multiplies the rate over the duration.</summary>
    public Curve? RateOverTime { get; set; }

    public Burst[] Bursts { get; set; } = [];

    /// <summary>No more than so many at once.</summary>
    public int Max { get; set; } = 100;

    /// <summary>Seconds.</summary>
    public Spread Life { get; set; } = 1;

    /// <summary>Units a second.</summary>
    public Spread Speed { get; set; }

    /// <summary>Direction of flight in degrees; 90 is up.</summary>
    public float Angle { get; set; } = 90;

    /// <summary>How far the direction may differ, to each side.</summary>
    public float Spread { get; set; }

    public ParticleShape Shape { get; set; }

    /// <summary>Width and height of the shape.</summary>
    public Vector2 Area { get; set; }

    /// <summary>Units a second, each second, downwards.</summary>
    public float Gravity { get; set; }

    /// <summary>Height in units.</summary>
    public Spread Size { get; set; } = 20;

    public Curve? SizeOverLife { get; set; }

    public ColorCurve? ColorOverLife { get; set; }

    /// <summary>Turn at birth in degrees.</summary>
    public Spread Turn { get; set; }

    /// <summary>Degrees a second.</summary>
    public Spread Spin { get; set; }

    /// <summary>Degrees a second on a way around the object; only in its own space.</summary>
    public Spread Orbit { get; set; }

    /// <summary>Its distance from the object in shares of that at birth; from 1 to 0 it is drawn in. Only in the object's own space.</summary>
    public Curve? ReachOverLife { get; set; }

    /// <summary>Turned along its flight.</summary>
    public bool Align { get; set; }

    public ParticleSpace Space { get; set; }

    /// <summary>Fades all particles.</summary>
    [NotCopied]
    public Color TintColor { get => Color; set => Color = value; }

    /// <summary>New ones are born, or some still live.</summary>
    public bool IsPlaying => isPlaying || count > 0;

    /// <summary>Seconds since it began.</summary>
    public float Elapsed => time;

    /// <summary>Goes on when it plays already.</summary>
    public void Play()
    {
        if (isPlaying) return;

        isPlaying = true;
        time = 0;
        owed = 0;
    }

    /// <summary>No new ones are born; the living die out.</summary>
    public void Stop() => isPlaying = false;

    /// <summary>Copies of those that live now.</summary>
    public List<Particle> GetParticles()
    {
        var copies = new List<Particle>(count);
        for (var i = 0; i < count; i++)
        {
            ref var one = ref alive[i];
            copies.Add(new Particle(Space == ParticleSpace.World ? one.Place : Node.ToWorld(PlaceOf(one)), SizeOf(one), one.Angle, ColorOf(one)));
        }

        return copies;
    }

    protected override void Enabled()
    {
        base.Enabled();
        count = 0;
        isPlaying = false;
        Play();
    }

    void IStepped.Step(float seconds)
    {
        if (!isPlaying && count == 0) return;

        Fly(seconds);
        if (isPlaying) Bear(seconds);
        Redraw();
    }

    internal override IEnumerable<Picture?> Pictures => [picture];

    internal override void Fill(QuadWriter quads)
    {
        if (picture is null) return;

        var region = picture.Raster(Look.Plain);
        var wide = picture.Width / (float)Math.Max(1, picture.Height);
        quads.Blend = Blend;
        for (var i = 0; i < count; i++)
        {
            ref var one = ref alive[i];
            var size = SizeOf(one) / 2;
            if (size <= 0) continue;

            var place = Space == ParticleSpace.World ? Local(one.Place) : PlaceOf(one);
            var angle = Align && one.Flight != Vector2.Zero ? MathF.Atan2(one.Flight.Y, one.Flight.X) - (MathF.PI / 2) : one.Angle * Radians;
            if (angle == 0)
            {
                quads.Add(region, place.X - (size * wide), place.Y - size, place.X + (size * wide), place.Y + size, Color * ColorOf(one));
                continue;
            }

            var (sin, cos) = MathF.SinCos(angle);
            var right = new Vector2(cos, sin) * size * wide;
            var up = new Vector2(-sin, cos) * size;
            quads.Add(region, Vector2.Zero, Vector2.One, place - right - up, place + right - up, place + right + up, place - right + up, Color * ColorOf(one));
        }

        quads.Blend = Blend.Normal;
    }

    private Vector2 Local(Vector2 world)
    {
        var place = Node.ToLocal(new Vector3(world, 0));
        return new Vector2(place.X, place.Y);
    }

    private void Fly(float seconds)
    {
        for (var i = 0; i < count; i++)
        {
            ref var one = ref alive[i];
            one.Age += seconds;
            if (one.Age >= one.Life)
            {
                alive[i--] = alive[--count];
                continue;
            }

            one.Flight.Y -= Gravity * seconds;
            one.Place += one.Flight * seconds;
            one.Angle += one.Spin * seconds;
        }
    }

    private void Bear(float seconds)
    {
        var from = time - Delay;
        time += seconds;
        var to = time - Delay;
        if (to < 0) return;

        foreach (var burst in Bursts)
            if (burst.Time >= Math.Max(0, from) && burst.Time < to) Bear(burst.Count);

        owed += Rate * (RateOverTime?.At(Math.Clamp(to / Duration, 0, 1)) ?? 1) * seconds;
        Bear((int)owed);
        owed -= (int)owed;
        if (to < Duration) return;

        if (Loop) time = Delay + (to % Duration);
        else isPlaying = false;
    }

    private void Bear(int births)
    {
        for (; births > 0 && count < Max; births--)
        {
            if (count == alive.Length) Array.Resize(ref alive, Math.Min(Max, Math.Max(8, count * 2)));
            alive[count++] = Born();
        }
    }

    private Alive Born()
    {
        var (place, away) = Birthplace();
        var direction = Shape == ParticleShape.Circle && Spread >= 180 ? away : (Angle + Dice.Next(-Spread, Spread)) * Radians;
        var (sin, cos) = MathF.SinCos(direction);
        var flight = new Vector2(cos, sin) * Speed.Draw();
        if (Space == ParticleSpace.World)
        {
            var origin = Node.ToWorld(place);
            flight = Node.ToWorld(place + flight) - origin;
            place = origin;
        }

        return new Alive { Place = place, Flight = flight, Life = Life.Draw(), Size = Size.Draw(), Angle = Turn.Draw(), Spin = Spin.Draw(), Orbit = Orbit.Draw() };
    }

    private (Vector2 Place, float Away) Birthplace()
    {
        var half = Area / 2;
        switch (Shape)
        {
            case ParticleShape.Circle:
                var around = Dice.Next(0, MathF.Tau);
                var (sin, cos) = MathF.SinCos(around);
                return (new Vector2(cos, sin) * half * MathF.Sqrt(Dice.Share()), around);
            case ParticleShape.Box:
                return (new Vector2(Dice.Next(-half.X, half.X), Dice.Next(-half.Y, half.Y)), 0);
            case ParticleShape.Edge:
                return (new Vector2(Dice.Next(-half.X, half.X), 0), 0);
            default:
                return (Vector2.Zero, 0);
        }
    }

    private Vector2 PlaceOf(in Alive one)
    {
        var place = one.Place * (ReachOverLife?.At(one.Age / one.Life) ?? 1);
        return one.Orbit == 0 ? place : Vector2.Transform(place, Matrix3x2.CreateRotation(one.Orbit * one.Age * Radians));
    }

    private float SizeOf(in Alive one) => one.Size * (SizeOverLife?.At(one.Age / one.Life) ?? 1);

    private Color ColorOf(in Alive one) => ColorOverLife?.At(one.Age / one.Life) ?? Color.White;
}
