using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>An opening in the night, one unit wide and high. Its object's size is that of the opening.</summary>
public abstract class Mask : Script
{
    protected const float Thickness = 300;

    /// <summary>Makes room for something so wide and high.</summary>
    public abstract void SetScale(float x, float y);

    /// <summary>In degrees.</summary>
    public void SetRotation(float x, float y, float z) => Node.Euler = new Vector3(x, y, z);
}

public sealed class RectMask : Mask
{
    public override void SetScale(float x, float y) => Node.Scale = new Vector3(x, y, Thickness);
}

public sealed class CircleMask : Mask
{
    public override void SetScale(float x, float y) => Node.Scale = new Vector3(MathF.Max(x, y), MathF.Max(x, y), Thickness);
}

/// <summary>A rectangle with round ends.</summary>
public sealed class RCRectMask : Mask
{
    [Child("Cube")] private Node middle = null!;
    [Child("Sphere_T")] private Node top = null!;
    [Child("Sphere_B")] private Node bottom = null!;

    public override void SetScale(float x, float y)
    {
        Node.Scale = Vector3.One;
        middle.Scale = new Vector3(x, y, Thickness);
        top.Scale = bottom.Scale = new Vector3(x, x, Thickness);
        (top.Y, bottom.Y) = (y / 2, -y / 2);
    }
}
