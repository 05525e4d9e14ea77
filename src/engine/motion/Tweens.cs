namespace Orvane.Engine;

/// <summary>All value tweens and sequences that play in this run.</summary>
internal sealed class Tweens
{
    private static readonly PerRun<Tweens> current = new(() => new Tweens());

    private readonly List<Tween> playing = [];

    private Tweens() => Runtime.Current.At(Stage.ValueTweens, Run);

    public static Tweens Current => current.Value;

    public void Add(Tween tween)
    {
        if (tween.IsListed) return;

        tween.IsListed = true;
        playing.Add(tween);
    }

    public void Kill(object id)
    {
        foreach (var tween in playing)
            if (tween.HasId(id)) tween.Kill();
    }

    // One that was played in this very frame has only shown its start value; those played from a callback join at the end.
    private void Run()
    {
        for (var i = 0; i < playing.Count; i++)
        {
            var tween = playing[i];
            if (tween.IsPlaying && tween.BegunInFrame < Runtime.Current.FrameNumber) tween.Step(Clock.Delta);
        }

        playing.RemoveAll(static tween => !(tween.IsListed = tween.IsPlaying));
    }
}
