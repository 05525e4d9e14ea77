using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>How a knight feels. It shows itself while that changes, and goes again.</summary>
public sealed class Mood : Script
{
    private const int MaxMood = 100;

    [Child("IMG_mood")] private Sprite IMG_mood = null!;
    [Child("TX_moodPercent")] private Label TX_moodPercent = null!;
    [Child("Slider_mood")] private ProgressBar Slider_mood = null!;

    public Widget Widget_Slider { get; set; } = null!;

    /// <summary>Seconds of its way in, of its stay and of its way out.</summary>
    public float duration { get; set; } = 2;

    public void SetMood(int value)
    {
        Tween.Kill(Slider_mood);
        Tween.Value(() => Slider_mood.Value, Show, Math.Clamp((float)value / MaxMood, 0, 1), duration).Id(Slider_mood).Play();
        Fade(1, (1 - Widget_Slider.Alpha) * duration).Then(() => Fade(0, Widget_Slider.Alpha * duration).After(duration).Play()).Play();
    }

    public void SetMoodIMG(string spriteName) => IMG_mood.EXP_SetSprite(spriteName);

    private void Show(float share)
    {
        Slider_mood.Value = share;
        TX_moodPercent.Text = $"{MathF.Ceiling(share * 100)}%";
    }

    private Tween Fade(float alpha, float seconds) => Tween.Value(() => Widget_Slider.Alpha, value => Widget_Slider.Alpha = value, alpha, seconds).Id(Slider_mood);
}

/// <summary>He may answer a hand on him by growing for a moment.</summary>
public sealed partial class MainPortrait
{
    private const float ZoomDuration = 0.3f;

    private static readonly Vector3 ZoomToVector = new(1.04f, 1.04f, 1);
    private static readonly Vector3 ZoomFromVector = Vector3.One;

    public void PressEffect()
    {
        var id = Node.Path + "Press";
        Tween.Kill(id);
        // What has already grown takes less time; the way back is always whole.
        var left = (ZoomToVector.X - Node.Scale.X) / (ZoomToVector.X - ZoomFromVector.X);
        new Sequence().Append(Tween.Scale(Node, ZoomToVector, ZoomDuration * left)).Append(Tween.Scale(Node, ZoomFromVector, ZoomDuration)).Id(id).Play();
    }
}
