/*
 * Answers a press with a pooled spark, and with a tap sound if something clickable lies under it.
 * The manager polls the input each frame and parents and shows the spark, which then places itself
 * at the pointer and hides when its own sound has run its length. ClickedRig works apart from
 * them, through OnPressed.
 */
using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>A spark wherever the player taps, and a sound where the tap is heard.</summary>
public sealed class ClickEffectManager : BaseGO
{
    private readonly Pool<ClickEffect> effectPool = new("main", nameof(ClickEffect));

    /// <summary>
    /// A disabled button counts as silent, although it is clickable.
    /// </summary>
    private static bool IsHeard(Vector2 pixel) =>
        Input.IsMeant(pixel) && Input.Over(pixel) is { } under && under.Get<IClickable>() is not null and not Button { IsEnabled: false };

    protected override void InitialAction() { }

    protected override void EveryFrame()
    {
        // With clickSound off the spark stays away too, not just the sound.
        if (!GM.clickSound || !Input.WentDown) return;

        var effect = effectPool.GetItem();
        effect.SetParent(Node);
        effect.Show();
        if (IsHeard(Input.Position)) GM.sound.PlayTap();
    }
}

/// <summary>One spark. It lives as long as its sound.</summary>
public sealed class ClickEffect : BasePoolItem
{
    private SoundSource? audioSource;

    public override void Show()
    {
        base.Show();
        Node.WorldPosition = Camera.Main?.ScreenToWorld(Input.Position) ?? Vector3.Zero;
        if (audioSource is null) return;

        audioSource.Volume = Config.PersistData_effectVolume.Get();
        audioSource.Play();
        StartRoutine(Config.Coroutine.DelayCoroutine(Hide, audioSource.Length));
    }

    protected override void InitialAction() => audioSource = Get<SoundSource>();
}

/// <summary>A small figure that reacts when it is pressed, and then idles again.</summary>
public sealed class ClickedRig : Script
{
    public string DefaultName { get; set; } = "standby";

    public void OnPressed()
    {
        // A press during another animation is ignored, so reactions never interrupt each other.
        if (Get<Skeleton>() is not { Data: { } data } figure || figure.AnimationName != DefaultName) return;

        var others = data.Animations.Where(animation => animation.Name != DefaultName).ToArray();
        if (others.Length == 0) return;

        figure.Play(others[Dice.Next(0, others.Length - 1)].Name, loop: false);
        // Queued behind the reaction; back in DefaultName, the figure accepts presses again.
        figure.PlayNext(DefaultName, loop: true);
    }
}
