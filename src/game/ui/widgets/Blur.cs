using Orvane.Engine;

namespace Orvane;

/// <summary>Blurs what its camera draws by a radius.</summary>
public sealed class SimpleBlur : Script
{
    private BlurStep? step;
    private float size = 1;

    public float blurSize
    {
        get => size;
        set
        {
            size = value;
            Step.SetFloat(BlurStep.Radius, value);
        }
    }

    private BlurStep Step => step ??= Node.GetOrAdd<BlurStep>();

    protected override void Enabled() => Step.On = true;

    protected override void Disabled() => Step.On = false;
}

/// <summary>Blurs the page behind an overlay, and clears it again.</summary>
public sealed class BlurCamera : Script
{
    private const int FirstPopUp = 100;

    private SimpleBlur blurOptimized = null!;

    /// <summary>Seconds from sharp to fully blurred.</summary>
    public float duration { get; set; } = 0.3f;

    public float targetBlur { get; set; } = 1.6f;

    public void Blur()
    {
        Tween.Kill(this);
        Switch(true);
        Go(targetBlur).Play();
    }

    public void Clean()
    {
        Tween.Kill(this);
        Go(0).Then(() => Switch(false)).Play();
    }

    protected override void Started()
    {
        blurOptimized = Node.GetOrAdd<SimpleBlur>();
        blurOptimized.blurSize = 0;
        blurOptimized.On = false;
        MvcExpand.EXP_RegisterObserver(Notices.BlurPage, Goto, this);
    }

    protected override void Destroyed() => Tween.Kill(this);

    // The main camera draws all there is. Only while the pages are blurred it leaves them to this one.
    private void Switch(bool isBlurred)
    {
        blurOptimized.On = isBlurred;
        if (Camera.Main is { } camera) camera.LowestSorting = isBlurred ? FirstPopUp : int.MinValue;
    }

    private void Goto(bool isBlurred)
    {
        if (isBlurred) Blur();
        else Clean();
    }

    // What is halfway there takes half the time.
    private Tween Go(float target) => Tween.Value(
        () => blurOptimized.blurSize,
        size => blurOptimized.blurSize = size,
        target,
        duration * Math.Abs(target - blurOptimized.blurSize) / targetBlur).Id(this);
}
