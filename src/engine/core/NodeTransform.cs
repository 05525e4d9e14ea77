/*
 * Keeps a node's place, turn and size relative to its parent and derives the world matrix from
 * them on demand. A change through a setter marks the node and its descendants as stale and tells
 * their scripts; the next read of the world matrix rebuilds it from the parent chain. World points
 * go back into local space through the inverse matrix, with a way round scales of 0. When a node
 * changes its parent but should stay where it is seen, its world pose is split into local turn,
 * size and place again.
 */
using System.Numerics;

namespace Orvane.Engine;

/// <summary>Place, turn and size. Transforms are real 3D ones; the picture drops z.</summary>
public sealed partial class Node
{
    private const float Radians = MathF.PI / 180;

    private Vector3 position;
    private Vector3 scale = Vector3.One;
    private Vector3 euler;
    /// <summary>
    /// Valid only while isStale is false; read it through World.
    /// </summary>
    private Matrix4x4 world = Matrix4x4.Identity;

    // A node that waits for its matrix has only waiting descendants, so marking can stop there.
    private bool isStale = true;

    /// <summary>Place in the parent's space.</summary>
    public Vector3 Position
    {
        get => position;
        set
        {
            // An equal value ends here, so scripts don't hear of a move that changes nothing.
            if (position == value) return;

            position = value;
            MarkMoved();
        }
    }

    public float X { get => position.X; set => Position = position with { X = value }; }

    public float Y { get => position.Y; set => Position = position with { Y = value }; }

    public float Z { get => position.Z; set => Position = position with { Z = value }; }

    public Vector3 Scale
    {
        get => scale;
        set
        {
            if (scale == value) return;

            scale = value;
            MarkMoved();
        }
    }

    /// <summary>Turn in degrees, about z first, then x, then y. Counter-clockwise.</summary>
    public Vector3 Euler
    {
        get => euler;
        set
        {
            if (euler == value) return;

            euler = value;
            MarkMoved();
        }
    }

    /// <summary>Turn in the plane.</summary>
    public float Angle { get => euler.Z; set => Euler = euler with { Z = value }; }

    public Vector3 WorldPosition
    {
        get => World.Translation;
        set => Position = Parent is null ? value : Parent.ToLocal(value);
    }

    /// <summary>The size as seen: the scales of all above multiplied.</summary>
    public Vector3 WorldScale
    {
        get
        {
            var matrix = World;
            // With turns about z, undoing the turn leaves the sizes on the diagonal: a scale of 2
            // under a parent of 3 gives 6.
            var turnedBack = matrix * Matrix4x4.CreateFromQuaternion(Quaternion.Inverse(WorldRotation));
            return new Vector3(turnedBack.M11, turnedBack.M22, turnedBack.M33);
        }
    }

    /// <summary>From this object's space to the world.</summary>
    public Matrix4x4 World
    {
        get
        {
            if (!isStale) return world;

            // Vectors are rows, so the local matrix comes first. Reading Parent.World refreshes
            // the parents before this node counts as fresh, which keeps the rule that a stale node
            // has no fresh descendants.
            world = Parent is null ? LocalMatrix(scale) : LocalMatrix(scale) * Parent.World;
            isStale = false;
            return world;
        }
    }

    public Vector3 ToWorld(Vector3 local) => Vector3.Transform(local, World);

    public Vector2 ToWorld(Vector2 local)
    {
        var point = Vector3.Transform(new Vector3(local, 0), World);
        return new Vector2(point.X, point.Y);
    }

    /// <summary>Takes a world point into this object's space. A scale of 0 counts as 1.</summary>
    public Vector3 ToLocal(Vector3 point)
    {
        if (Matrix4x4.Invert(World, out var inverse)) return Vector3.Transform(point, inverse);

        // A scale of 0 leaves no inverse. The point then goes down parent by parent, and this
        // level is undone with 1 for 0: a node at x 5 with scale (0, 1, 1) takes world x 7 to 2.
        var above = Parent is null ? point : Parent.ToLocal(point);
        return Matrix4x4.Invert(LocalMatrix(Solid(scale)), out inverse) ? Vector3.Transform(above, inverse) : above;
    }

    private Quaternion WorldRotation => Parent is null ? ToRotation(euler) : ToRotation(euler) * Parent.WorldRotation;

    private readonly record struct Pose(Vector3 Position, Quaternion Rotation, Matrix4x4 Matrix);

    /// <summary>All that makes the object look as it does, whatever it hangs on.</summary>
    private Pose WorldPose
    {
        // Read it under the old parent and assign it under the new one, as SetParent does; all
        // three values depend on the parents.
        get => new(WorldPosition, WorldRotation, World);
        set
        {
            var above = Parent?.World ?? Matrix4x4.Identity;
            // A parent flattened in z would have no inverse; with 1 here its x and y can still be
            // undone. If the inversion fails even so, turn and scale keep their local values and
            // only the place is set.
            if (above.M33 == 0) above.M33 = 1;
            if (Matrix4x4.Invert(above, out var inverse))
            {
                var local = value.Matrix * inverse;
                if (IsFlat(local)) TakeFlat(local);
                else TakeTurned(local, Parent is null ? value.Rotation : value.Rotation * Quaternion.Inverse(Parent.WorldRotation));
            }

            // The fields are written directly, so that scripts hear of one move and not of three.
            position = Parent is null ? value.Position : Parent.ToLocal(value.Position);
            MarkMoved();
        }
    }

    private static bool IsFlat(in Matrix4x4 local) =>
        MathF.Abs(local.M13) + MathF.Abs(local.M23) + MathF.Abs(local.M31) + MathF.Abs(local.M32) < 1e-4f && local.M33 >= 0;

    // A mirrored object has a negative x scale, as code writes it.
    private void TakeFlat(in Matrix4x4 local)
    {
        // A negative determinant means mirrored. The sign is put on x, so a scale of (1, -1) comes
        // back as (-1, 1) with a turn of 180: the picture is the same, the numbers are not.
        var mirror = (local.M11 * local.M22) - (local.M12 * local.M21) < 0 ? -1 : 1;
        euler = new Vector3(0, 0, Full(MathF.Atan2(local.M12 * mirror, local.M11 * mirror) / Radians));
        scale = new Vector3(
            mirror * MathF.Sqrt((local.M11 * local.M11) + (local.M12 * local.M12)),
            MathF.Sqrt((local.M21 * local.M21) + (local.M22 * local.M22)),
            local.M33);
    }

    private void TakeTurned(in Matrix4x4 local, Quaternion rotation)
    {
        euler = ToEuler(rotation);
        var straight = local * Matrix4x4.CreateFromQuaternion(Quaternion.Inverse(rotation));
        // Only the diagonal is kept; shear can't be expressed by a scale and is lost.
        scale = new Vector3(straight.M11, straight.M22, straight.M33);
    }

    private static Vector3 Solid(Vector3 scale) =>
        new(scale.X == 0 ? 1 : scale.X, scale.Y == 0 ? 1 : scale.Y, scale.Z == 0 ? 1 : scale.Z);

    /// <summary>
    /// The scale is a parameter so that ToLocal can pass one without zeros.
    /// </summary>
    private Matrix4x4 LocalMatrix(Vector3 scale)
    {
        if (euler == Vector3.Zero)
        {
            return new Matrix4x4(
                scale.X, 0, 0, 0,
                0, scale.Y, 0, 0,
                0, 0, scale.Z, 0,
                position.X, position.Y, position.Z, 1);
        }

        var matrix = Matrix4x4.CreateScale(scale) * Matrix4x4.CreateRotationZ(euler.Z * Radians);
        if (euler.X != 0) matrix *= Matrix4x4.CreateRotationX(euler.X * Radians);
        if (euler.Y != 0) matrix *= Matrix4x4.CreateRotationY(euler.Y * Radians);
        // Set last, so that the node's own scale and turn don't act on its place.
        matrix.Translation = position;
        return matrix;
    }

    /// <summary>
    /// The order z, x, y must match LocalMatrix and ToEuler, or angles change on their way through
    /// a quaternion.
    /// </summary>
    private static Quaternion ToRotation(Vector3 euler) => euler == Vector3.Zero
        ? Quaternion.Identity
        : Quaternion.CreateFromRotationMatrix(
            Matrix4x4.CreateRotationZ(euler.Z * Radians) * Matrix4x4.CreateRotationX(euler.X * Radians) * Matrix4x4.CreateRotationY(euler.Y * Radians));

    private static Vector3 ToEuler(Quaternion rotation)
    {
        // A turn about z alone needs no matrix: the quaternion holds half the angle, so -45
        // doubled is -90 and comes out as 270.
        if (rotation.X == 0 && rotation.Y == 0)
            return new Vector3(0, 0, Full(2 * MathF.Atan2(rotation.Z, rotation.W) / Radians));

        // Row vectors, turned about z, then x, then y: M = Z · X · Y.
        var m = Matrix4x4.CreateFromQuaternion(rotation);
        // Rounding can push the value just past 1, where Asin would give NaN.
        var x = MathF.Asin(Math.Clamp(-m.M32, -1, 1));
        // Near x = ±90 the turns about y and z fall together and can't be told apart, so y becomes
        // 0 and z takes the whole turn.
        return MathF.Abs(m.M32) < 0.99999f
            ? new Vector3(x / Radians, Full(MathF.Atan2(m.M31, m.M33) / Radians), Full(MathF.Atan2(m.M12, m.M22) / Radians))
            : new Vector3(x / Radians, 0, Full(MathF.Atan2(-m.M21, m.M11) / Radians));
    }

    /// <summary>
    /// Adds one turn at most, enough for the angles computed here: -90 becomes 270.
    /// </summary>
    private static float Full(float degrees) => degrees < 0 ? degrees + 360 : degrees;

    private void MarkMoved()
    {
        // Scripts hear of the first move only, until World is read again and the node is fresh.
        if (isStale) return;

        isStale = true;
        foreach (var script in scripts) script.Moved();
        foreach (var child in children) child.MarkMoved();
    }
}
