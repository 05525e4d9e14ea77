/*
 * Plays animations on a tree of bones and draws the pictures that hang on them. A step advances
 * the running play, tells its events and its end, lets a waiting play follow, and then computes
 * one matrix for each bone; filling draws the slots in their order with these matrices. The figure
 * is built lazily: members that need its state call Build first, and new data only marks it as not
 * built. Two pose arrays change places when a play begins, so that the new animation is mixed with
 * the pose before it.
 */
using System.Numerics;

namespace Orvane.Engine;

/// <summary>One play of an animation. Its completion is told once, and not at all when something else takes its place.</summary>
public sealed class SkeletonPlay
{
    internal SkeletonPlay(string name, SkeletonAnimation? animation, bool loop)
    {
        Name = name;
        Animation = animation;
        Loop = loop;
    }

    public string Name { get; }

    public Signal Completed { get; } = new();

    internal SkeletonAnimation? Animation { get; }

    internal bool Loop { get; }

    /// <summary>Seconds since its beginning.</summary>
    public float Time { get; set; }

    internal bool IsCompleted { get; set; }
}

/// <summary>
/// A figure of several parts that moves by the animations of its data. Without data nothing is drawn, which is no error.
/// </summary>
public sealed class Skeleton : Renderer, IStepped
{
    private const float MixTime = 0.12f;
    private const string DefaultSkin = "default";
    private const float Radians = MathF.PI / 180;

    /// <summary>Pixels.</summary>
    private const float LeastStep = 0.5f;

    private readonly List<SkeletonPlay> waiting = [];
    private SkeletonData? data;
    private SkeletonPlay? play;
    /// <summary>
    /// Each bone's pose for the running play; Begin and Advance swap this array with the one below
    /// instead of copying it.
    /// </summary>
    private BonePose[] poses = [];
    private BonePose[] before = [];
    private Matrix3x2[] bones = [];
    /// <summary>
    /// The matrices of the last Fill. CanWait compares with these and not with the last step, so
    /// slow movements add up until they count.
    /// </summary>
    private Matrix3x2[] drawn = [];
    private string skin = DefaultSkin;
    private Color tint = Color.White;
    private Color templateTint = Color.White;
    private Look look;
    /// <summary>
    /// Seconds of mixing that are left; 0 when the running animation stands alone.
    /// </summary>
    private float mixing;
    private bool isBuilt;
    private bool isPosed;

    Phase IStepped.Phase => Phase.Skeleton;

    /// <summary>After a change the figure has to be initialised.</summary>
    public SkeletonData? Data
    {
        get => data;
        set
        {
            if (data == value) return;

            data = value;
            isBuilt = false;
            Redraw();
        }
    }

    public string InitialSkin { get; set; } = DefaultSkin;

    /// <summary>None: the one that the data names.</summary>
    public string? InitialAnimation { get; set; }

    /// <summary>For the initial animation, and for those that are written to <see cref="AnimationName"/>.</summary>
    public bool Loop { get; set; } = true;

    /// <summary>How the whole figure is drawn.</summary>
    public Look Look
    {
        get => look;
        set
        {
            look = value;
            Redraw();
        }
    }

    /// <summary>The tint of a glow or shade; a new initialisation brings the template's back.</summary>
    public Color TintColor
    {
        get => tint;
        set
        {
            tint = value;
            // Only what is written before creation becomes the template's tint, to which
            // Initialise returns.
            if (!HasCreated) templateTint = value;
            Redraw();
        }
    }

    public bool HasTint => look is Look.Glow or Look.Shade;

    /// <summary>A face is a skin.</summary>
    [NotCopied]
    public string Skin
    {
        get => skin;
        set
        {
            // Has to come first: a later build would put the initial skin over the one written
            // here.
            Build();
            if (data is not null && !data.Skins.ContainsKey(value))
            {
                Log.WarnOnce($"{data.Name} has no skin {value}.");
                // ShownBy looks the skin up without a check, so only a name that the data holds
                // may be stored. The default one has to exist there as well.
                value = DefaultSkin;
            }

            skin = value;
            Redraw();
        }
    }

    /// <summary>
    /// The running animation. Writing another name plays it; the running one goes on; an empty name ends it and the pose stays.
    /// </summary>
    [NotCopied]
    public string? AnimationName
    {
        get
        {
            Build();
            return play?.Name;
        }
        set
        {
            if (string.IsNullOrEmpty(value))
            {
                play = null;
                waiting.Clear();
            }
            else if (AnimationName != value)
            {
                Play(value, Loop);
            }
        }
    }

    /// <summary>Events of the animations, with the play's time.</summary>
    public Signal<SkeletonEvent> Event { get; } = new();

    /// <summary>Takes data and initial skin and animation anew. Colour is white and opaque again.</summary>
    /// <param name="overwrite">Else only when it has not been built yet.</param>
    public void Initialise(bool overwrite)
    {
        if (isBuilt && !overwrite) return;

        // Set before anything else, because Skin and Play below call Build, which would otherwise
        // start this method again without end.
        isBuilt = true;
        // Without an earlier pose Begin does not mix, so the first animation starts in its own
        // pose.
        isPosed = false;
        waiting.Clear();
        play = null;
        Color = Color.White;
        tint = templateTint;
        skin = DefaultSkin;
        poses = new BonePose[data?.Bones.Length ?? 0];
        before = new BonePose[poses.Length];
        bones = new Matrix3x2[poses.Length];
        drawn = new Matrix3x2[poses.Length];
        mixing = 0;
        if (data is not null)
        {
            Skin = InitialSkin;
            Play(string.IsNullOrEmpty(InitialAnimation) ? data.Initial : InitialAnimation, Loop);
            mixing = 0;
        }

        Redraw();
    }

    /// <summary>Starts an animation over, also when it runs already.</summary>
    public SkeletonPlay Play(string name, bool loop)
    {
        Build();
        // Plays in the queue are dropped with the current one, and their Completed is not called.
        waiting.Clear();
        return play = Begin(name, loop);
    }

    /// <summary>Plays an animation when the current one ends.</summary>
    public SkeletonPlay PlayNext(string name, bool loop)
    {
        Build();
        // A play that has ended without a loop is still the current one; the next step finds it at
        // its end again and takes the new one from the queue.
        if (play is null) return Play(name, loop);

        var next = new SkeletonPlay(name, Find(name), loop);
        waiting.Add(next);
        return next;
    }

    /// <summary>Brings the pose up to date now, before the first frame too.</summary>
    public void UpdateNow()
    {
        Build();
        Pose();
        Redraw();
    }

    void IStepped.Step(float seconds)
    {
        if (data is null) return;

        Build();
        if (play is null) return;

        Advance(seconds);
        // Mixing runs down before the pose is computed, and the pose has to be new before CanWait
        // compares it.
        mixing = MathF.Max(0, mixing - seconds);
        Pose();
        if (!CanWait()) Redraw();
    }

    /// <summary>
    /// The alpha of colour and tint takes effect here, which is why Fill sets both to 1; otherwise
    /// they would count twice.
    /// </summary>
    internal override float Opacity => HasTint ? Color.A * tint.A : Color.A;

    internal override IEnumerable<Picture?> Pictures => data is null ? [] : Enumerable.Range(0, data.Slots.Length).Select(ShownBy);

    /// <summary>
    /// A black glow adds no light, so the figure counts as plain; Fill leaves out the glowing pass
    /// in the same case.
    /// </summary>
    internal override Look Form => look == Look.Glow && tint.IsBlack ? Look.Plain : look;

    internal override void Fill(QuadWriter quads)
    {
        if (data is null) return;

        Build();
        if (!isPosed) Pose();
        // Kept for CanWait, which measures how far the figure has moved since this drawing.
        bones.CopyTo(drawn, 0);
        var (whole, light) = (Color with { A = 1 }, tint with { A = 1 });
        for (var i = 0; i < data.Slots.Length; i++)
        {
            var slot = data.Slots[i];
            if (ShownBy(i) is not { } picture) continue;

            var color = whole * SlotColor(i);
            quads.Blend = slot.Blend;
            switch (look)
            {
                case Look.Glow:
                    Draw(quads, picture, Look.Plain, slot.Bone, color);
                    if (light.IsBlack) break;

                    // The glow is added on top of the plain picture, weakened by the slot's own
                    // alpha so that a faded part glows less.
                    quads.Blend = Blend.Additive;
                    Draw(quads, picture, Look.Glow, slot.Bone, light.Fade(color.A));
                    break;
                case Look.Shade:
                    Draw(quads, picture, Look.Plain, slot.Bone, color * light);
                    break;
                default:
                    Draw(quads, picture, look, slot.Bone, color);
                    break;
            }
        }

        quads.Blend = Blend.Normal;
    }

    /// <summary>
    /// A large figure is costly to paint and mostly only breathes. As long as nothing of it goes further than the eye can tell, every
    /// second picture does.
    /// </summary>
    private bool CanWait()
    {
        // Every even frame is drawn, so a redraw is held back for one frame at most.
        if (Runtime.Current.FrameNumber % 2 == 0 || Runtime.Current.Window is not { IsPainted: true }) return false;

        // Half a pixel in the units of the bones: at a world scale of 1 and a screen scale of 2 it
        // is a quarter of DrawingUnits.
        var least = LeastStep * SkeletonData.DrawingUnits / (Node.WorldScale.Y * Screen.Scale);
        for (var i = 0; i < data!.Slots.Length; i++)
        {
            // A slot without a bone is drawn with the identity matrix and cannot move with the
            // pose.
            if (data.Slots[i] is not { Bone: >= 0 and var bone } || ShownBy(i) is not { } picture) continue;

            var place = picture.Place;
            // Two opposite corners are tested, in the same coordinates as in Draw, where y points
            // up.
            if (IsFar(new Vector2(place.X, -place.Y)) || IsFar(new Vector2(place.X + place.Z, -place.Y - place.W))) return false;

            bool IsFar(Vector2 corner)
            {
                corner += new Vector2(-data.Origin.X, data.Origin.Y);
                return Vector2.DistanceSquared(Vector2.Transform(corner, bones[bone]), Vector2.Transform(corner, drawn[bone])) > least * least;
            }
        }

        return true;
    }

    private void Draw(QuadWriter quads, Picture picture, Look form, int bone, Color color)
    {
        var region = picture.Raster(form);
        var place = picture.Place;
        var matrix = bone < 0 ? Matrix3x2.Identity : bones[bone];
        // Places count y downwards, the figure upwards from its origin. With origin (100, 200) and
        // place (80, 150, 40, 30), left and right are -20 and 20, top and bottom 50 and 20.
        var (left, right) = (place.X - data!.Origin.X, place.X + place.Z - data.Origin.X);
        var (top, bottom) = (data.Origin.Y - place.Y, data.Origin.Y - place.Y - place.W);
        quads.Add(region, Vector2.Zero, Vector2.One, At(left, bottom), At(right, bottom), At(right, top), At(left, top), color);

        Vector2 At(float x, float y) => Vector2.Transform(new Vector2(x, y), matrix) / SkeletonData.DrawingUnits;
    }

    private void Build()
    {
        if (!isBuilt) Initialise(overwrite: true);
    }

    private SkeletonPlay Begin(string name, bool loop)
    {
        (before, poses) = (poses, before);
        // Before the first pose there is nothing to mix from.
        mixing = isPosed ? MixTime : 0;
        return new SkeletonPlay(name, Find(name), loop);
    }

    private SkeletonAnimation? Find(string name)
    {
        if (data?.Find(name) is { } found) return found;

        if (data is not null) Log.WarnOnce($"{data.Name} has no animation {name}.");
        return null;
    }

    private void Advance(float seconds)
    {
        // Held apart, since listeners of Event may change the current play while this one is being
        // finished.
        var now = play!;
        // A missing animation has length 0, so its play completes in its first step and does not
        // block the queue.
        var length = now.Animation?.Length ?? 0;
        var from = now.Time;
        now.Time += seconds;
        if (now.Animation is { Events.Length: > 0 } animation) Tell(animation, from, now.Time, now.Loop);
        if (now.Time < length - 1e-5f) return;

        // A loop keeps what goes beyond its end: length 1 and time 1.05 go on at 0.05.
        if (now.Loop && length > 0) now.Time %= length;
        else now.Time = length;

        // A looping play also gives way here, at the end of its round. The next one starts from
        // its own time, without the rest of this step.
        if (waiting.Count > 0)
        {
            var next = waiting[0];
            waiting.RemoveAt(0);
            (before, poses) = (poses, before);
            mixing = MixTime;
            play = next;
        }

        // A loop comes by here each round but reports only the first. The call is last, so a
        // listener that plays something else replaces the play just taken from the queue.
        if (now.IsCompleted) return;

        now.IsCompleted = true;
        now.Completed.Call();
    }

    private void Tell(SkeletonAnimation animation, float from, float to, bool loop)
    {
        foreach (var one in animation.Events)
        {
            var isDue = one.Time >= from && one.Time < to;
            // Events at the start of the next round belong to this step too: with length 1 and a
            // step from 0.95 to 1.05, one at 0.02 is due, as it lies before 0.05.
            if (!isDue && loop && to >= animation.Length) isDue = one.Time < to - animation.Length;
            if (isDue) Event.Call(one);
        }
    }

    private void Pose()
    {
        isPosed = true;
        if (data is null) return;

        if (play is { Animation: { } animation })
        {
            // Tracks need not cover all bones; those without one must not keep values from an
            // earlier pose in this swapped array.
            Array.Fill(poses, BonePose.Still);
            foreach (var track in animation.BoneTracks) poses[track.Bone] = track.At(play.Time);
        }
        else if (play is not null)
        {
            // An animation that is missing leaves the pose as it was.
            before.CopyTo(poses, 0);
        }

        for (var i = 0; i < bones.Length; i++)
        {
            var bone = data.Bones[i];
            // The share of the old pose falls from 1 to 0; with 0.06 seconds left it is a half.
            // The result is stored in poses, so a play that begins meanwhile mixes on from the
            // pose as shown.
            if (mixing > 0) poses[i] = BonePose.Mix(poses[i], before[i], mixing / MixTime);
            var pose = poses[i];
            // Scale and turn are taken around the bone's own point, then it is moved. Scales
            // multiply the bone's resting pose, angles and moves add to it.
            var matrix = Matrix3x2.CreateScale(pose.Scale * bone.Pose.Scale, bone.At)
                * Matrix3x2.CreateRotation((pose.Angle + bone.Pose.Angle) * Radians, bone.At)
                * Matrix3x2.CreateTranslation(pose.Move + bone.Pose.Move);
            // Parents have to stand before their children in the data, since the parent's matrix
            // must already be this step's.
            bones[i] = bone.Parent < 0 ? matrix : matrix * bones[bone.Parent];
        }
    }

    private Picture? ShownBy(int slot)
    {
        // The latest key at or before the play's time decides, and its picture may be null, which
        // hides the slot. With keys at 0 and 0.5, time 0.3 takes the first.
        if (play is { Animation: { } animation })
        {
            foreach (var track in animation.SlotTracks)
            {
                if (track.Slot != slot) continue;

                for (var i = track.Pictures.Length - 1; i >= 0; i--)
                {
                    if (track.Pictures[i].Time > play.Time) continue;
                    // Such a key hands the choice back to the skins below.
                    if (track.Pictures[i].IsSkins) break;

                    return track.Pictures[i].Picture;
                }
            }
        }

        // The chosen skin goes first, then the default skin, then the slot's own picture.
        return data!.Skins[skin].TryGetValue(slot, out var picture) || data.Skins[DefaultSkin].TryGetValue(slot, out picture)
            ? picture
            : data.Slots[slot].Picture;
    }

    private Color SlotColor(int slot)
    {
        if (play is not { Animation: { } animation }) return Color.White;

        foreach (var track in animation.SlotTracks)
        {
            if (track.Slot != slot || track.Colors.Length == 0) continue;

            var keys = track.Colors;
            var next = 0;
            while (next < keys.Length && keys[next].Time <= play.Time) next++;
            // Outside the keys the first or last colour holds.
            if (next == 0) return keys[0].Color;
            if (next == keys.Length) return keys[^1].Color;

            // Keys at 0.2 and 0.6 and time 0.3 give 0.25. The next key lies after the play's time
            // and the previous one does not, so the divisor is above zero.
            var share = (play.Time - keys[next - 1].Time) / (keys[next].Time - keys[next - 1].Time);
            return Color.Mix(keys[next - 1].Color, keys[next].Color, share);
        }

        return Color.White;
    }
}
