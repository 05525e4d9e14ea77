using System.Numerics;

namespace Orvane.Engine;

/// <summary>
/// Shows a part of the world. Each visual is drawn once, by the last active camera that sees it.
/// </summary>
public sealed class Camera : Script
{
    private float size = 1;
    private Vector4 viewport = new(0, 0, 1, 1);
    private int layers = -1;
    private int order;
    private int lowestSorting = int.MinValue;
    private float blur;

    /// <summary>1 shows the whole height of the screen's units, 0.5 half of it.</summary>
    public float Size
    {
        get => size;
        set
        {
            size = value;
            Canvas.Current.Replace();
        }
    }

    /// <summary>Left, bottom, width and height in shares of the screen.</summary>
    public Vector4 Viewport
    {
        get => viewport;
        set
        {
            viewport = value;
            Canvas.Current.Replace();
        }
    }

    /// <summary>The camera whose size, place and viewport this one shares.</summary>
    public Camera? Follows
    {
        get;
        set
        {
            field = value;
            Canvas.Current.Replace();
        }
    }

    /// <summary>The one whose settings say where this one looks.</summary>
    internal Camera Eye => Follows.Alive() ? Follows.Eye : this;

    /// <summary>A bit for each layer that it sees.</summary>
    public int Layers { get => layers; set => Set(ref layers, value); }

    /// <summary>Cameras draw from the lowest to the highest.</summary>
    public int Order { get => order; set => Set(ref order, value); }

    /// <summary>It sees sorting orders from here on.</summary>
    public int LowestSorting { get => lowestSorting; set => Set(ref lowestSorting, value); }

    /// <summary>Kept for those who ask; the picture is flat.</summary>
    public float FieldOfView { get; set; } = 60;

    public float Aspect => Screen.Aspect;

    /// <summary>Radius of the blur over all that it draws; 0 is sharp and costs nothing.</summary>
    internal float Blur
    {
        get => blur;
        set
        {
            if (blur == value) return;

            blur = value;
            Canvas.Current.Regroup();
        }
    }

    /// <summary>The camera whose screen points are meant when none is named.</summary>
    public static Camera? Main
    {
        get
        {
            Camera? main = null;
            foreach (var camera in Canvas.Current.Cameras)
                if (camera.layers == -1 && (main is null || camera.order > main.order)) main = camera;

            return main;
        }
    }

    public Vector3 ScreenToWorld(Vector2 pixel) => new(Canvas.FromPixel(this, pixel), 0);

    public Vector2 WorldToScreen(Vector3 point) => Canvas.ToPixel(this, new Vector2(point.X, point.Y));

    internal bool Sees(int layer, int sorting) => (layers & (1 << layer)) != 0 && sorting >= lowestSorting;

    protected override void Enabled()
    {
        Canvas.Current.Cameras.Add(this);
        Canvas.Current.Reorder();
    }

    protected override void Disabled()
    {
        Canvas.Current.Cameras.Remove(this);
        Canvas.Current.Reorder();
    }

    internal override void Moved() => Canvas.Current.Replace();

    private void Set(ref int field, int value)
    {
        if (field == value) return;

        field = value;
        Canvas.Current.Reorder();
    }
}
