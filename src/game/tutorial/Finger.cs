using System.Collections;
using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>A hand that taps, or that draws a link over and over.</summary>
public sealed class Finger : Script
{
    private readonly List<Vector3> way = [];

    public PictureWidget texture { get; set; } = null!;

    public Picture? finger1 { get; set; }

    public Picture? finger2 { get; set; }

    /// <summary>Seconds from one picture to the other.</summary>
    public float gap { get; set; } = 0.35f;

    /// <summary>Seconds from one element to the next.</summary>
    public float duration { get; set; } = 0.35f;

    public Ease ease { get; set; } = Ease.Linear;

    /// <summary>At the end of its way it begins again, or goes back.</summary>
    public LoopKind loopType { get; set; }

    /// <summary>The light that it draws; it begins anew with the way.</summary>
    public Node? trail { get; set; }

    public bool HasWay => way.Count > 0;

    public void Trace(IEnumerable<Vector3> places)
    {
        Forget();
        way.AddRange(places);
    }

    public void Forget() => way.Clear();

    protected override void Enabled()
    {
        StartRoutine(Swap());
        if (HasWay) StartRoutine(Draw());
    }

    private IEnumerator Swap()
    {
        while (true)
        {
            texture.Picture = finger1;
            yield return Yielders.GetWaitForSeconds(gap);

            texture.Picture = finger2;
            yield return Yielders.GetWaitForSeconds(gap);
        }
    }

    private IEnumerator Draw()
    {
        while (way.Count > 0)
        {
            if (trail is not null) trail.Active = false;
            Node.Position = way[0];
            if (trail is not null) trail.Active = true;
            for (var i = 1; i < way.Count; i++) yield return Tween.Position(Node, way[i], duration).With(ease).Id(this).Play();

            yield return Yielders.GetWaitForSeconds(duration);
            if (loopType == LoopKind.Yoyo) way.Reverse();
        }
    }

    protected override void Disabled() => Tween.Kill(this);
}
