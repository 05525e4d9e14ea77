/*
 * Holds small scripts that steer effects: some set the order in which renderers are drawn, others
 * show, hide or fade an effect. The order is set either on call, by ReSort, or anew in every
 * frame. The Effect classes share Show and Hide but differ in how they hide: by a trigger to one
 * or several animators, or by switching the node off.
 */
using Orvane.Engine;

namespace Orvane;

/// <summary>Lets an animation move its effect between the layers.</summary>
public sealed class ParticleLayerReSort : Script
{
    public void ReSort(int targetOrder)
    {
        if (Get<Renderer>() is { } renderer) renderer.SortingOrder = targetOrder;
    }
}

/// <summary>Lets an animation move each of its effects between the layers.</summary>
public sealed class ParticleLayerReSort_2 : Script
{
    public List<Renderer> Particles { get; set; } = [];

    public void ReSort_0(int order) => ReSort(0, order);

    public void ReSort_1(int order) => ReSort(1, order);

    public void ReSort_2(int order) => ReSort(2, order);

    private void ReSort(int at, int order)
    {
        // A place past the end of the list is passed over, so an animation may call ReSort_2
        // though only two effects are set.
        if (at < Particles.Count) Particles[at].SortingOrder = order;
    }
}

/// <summary>Passes before and behind its parent as it circles it.</summary>
public sealed class ParticleLayerReSort_3 : Script
{
    private const int Behind = 1;
    private const int Before = 4;

    protected override void EveryFrame()
    {
        // A smaller Z than the parent's gives 1, an equal or larger one gives 4.
        if (Get<Renderer>() is { } renderer && Node.Parent is { } parent)
            renderer.SortingOrder = Node.WorldPosition.Z < parent.WorldPosition.Z ? Behind : Before;
    }
}

/// <summary>Keeps all effects below it above the widgets of their order.</summary>
public sealed class RenderPartical : Script
{
    private const int ParticleQueue = 3100;

    protected override void EveryFrame()
    {
        // Looked up in every frame, so renderers that are added later or get another queue are
        // caught too.
        foreach (var renderer in Node.AllBelow<Renderer>(hidden: true))
            if (renderer.Queue != ParticleQueue) renderer.Queue = ParticleQueue;
    }
}

public sealed class MultiAnimatorEffect : CommonAnimatorEffect
{
    private List<Animator>? animators;

    public override void Hide()
    {
        // The animators are gathered at the first Hide and kept, so one that is added afterwards
        // gets no trigger.
        foreach (var animator in animators ??= Node.AllBelow<Animator>()) animator.Fire(FadeOut);
    }
}

public class CommonAnimatorEffect : Effect
{
    protected const string FadeOut = nameof(FadeOut);

    public override void Show() => Node.Restart();

    /// <summary>
    /// The node stays active here; only the trigger is fired, and without an Animator nothing
    /// happens.
    /// </summary>
    public override void Hide() => Get<Animator>()?.Fire(FadeOut);
}

public sealed class CommonParticleEffect : Effect
{
    public override void Show() => Node.Restart();

    public override void Hide() => Node.Active = false;
}

/// <summary>Fades all parts of an effect together.</summary>
public sealed class ParticleTweenAlpha : Script
{
    private List<Renderer> _particles = [];

    /// <summary>Seconds for the whole way.</summary>
    public float duration { get; set; } = 1;

    /// <summary>
    /// An empty result isn't held on to: the search is repeated until there are parts, and from
    /// then on the list stays.
    /// </summary>
    private List<Renderer> Parts => _particles.Count > 0 ? _particles : _particles = Node.AllBelow<Renderer>();

    public void FadeIn() => FadeTo(1);

    public void FadeOut() => FadeTo(0);

    public void FadeTo(float targetAlpha)
    {
        // The tween carries this script as its id, so a new fade ends the running one and both
        // don't write the alpha at once.
        Tween.Kill(this);
        if (Parts.Count == 0) return;

        var now = Parts[0].Color.A;
        // The time shrinks with the way that is left, measured on the first part: from 0.25 to 1
        // with a duration of 2 it takes 0.75 * 2 = 1.5 seconds.
        Tween.Value(() => Parts[0].Color.A, alpha =>
        {
            var color = Parts[0].Color with { A = alpha };
            foreach (var part in Parts) part.Color = color;
        }, targetAlpha, Math.Abs(now - targetAlpha) * duration).Id(this).Play();
    }
}
