using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>What is written beside him who came: his name, how rare he is, what he says, and that he was met before.</summary>
public sealed class GainUIManager : Script
{
    private const int Margin = 20;

    internal const string MeetAgainSrc = "YX095";

    [Child("name/TXT_name")] private Label TXT_name = null!;
    [Child("name/TXT_skinName")] private Label TXT_skinName = null!;
    [Child("name/IMG_Property")] private Sprite IMG_Property = null!;
    [Child("name")] private PositionTween tween = null!;
    [Child("R")] private PositionTween markR = null!;
    [Child("SR")] private PositionTween markSR = null!;
    [Child("again")] private AlphaTween meetAgainTween = null!;
    [Child("again")] private PositionTween meetAgainPositionTween = null!;
    [Child("line")] private AlphaTween line = null!;
    [Child("line/text")] private Label words = null!;
    [Child("hint")] private Node hint = null!;

    private Routine? mark;

    public enum QualityType { N, R, SR }

    public void SetName(string? name) => TXT_name.Text = name ?? "";

    public void SetSkinName(string? name) => TXT_skinName.Text = string.IsNullOrEmpty(name) ? "" : $"【{name}】";

    public void SetProperty(int type) => IMG_Property.EXP_SetSprite(type.ToString());

    /// <summary>All has been shown: a tap leads back.</summary>
    public void ShowHint(bool isWaiting) => hint.Active = isWaiting;

    /// <summary>Everything stands at the edges of a screen that is wider or narrower than designed.</summary>
    /// <param name="more">Units on each side.</param>
    public void Fit(float more)
    {
        tween.to += new Vector3(more, 0, 0);
        foreach (var one in new[] { markR, markSR }) one.from -= new Vector3(more, 0, 0);
    }

    /// <summary>The banner with his name comes in.</summary>
    public TweenerBase ShowGainUI(bool skip)
    {
        tween.onFinished.Clear();
        tween.Node.Active = true;
        return Play(tween, skip);
    }

    public void HideGainUI() => tween.Vanish();

    /// <summary>What he says, letter by letter.</summary>
    public void Say(string text)
    {
        line.Appear();
        // The camera is near, so that very tall screens see less of the sides.
        words.Width = Math.Min(words.Width, (int)Screen.UnitWidth - (2 * Margin));
        words.Text = "";
        words.StartRoutine(Typewriter.Type(words, text));
    }

    public void EndLine() => line.Vanish();

    /// <summary>The mark of his quality falls into place. Calm is that of the lowest: it has none.</summary>
    public void ShowQuality(QualityType quality, float delay)
    {
        if (MarkOf(quality) is not { } tween) return;

        mark = StartRoutine(Config.Coroutine.DelayCoroutine(() =>
        {
            tween.ResetToOrigin();
            tween.Node.Active = true;
        }, delay));
    }

    public void HideQuality(QualityType quality)
    {
        mark?.Stop();
        if (MarkOf(quality) is not { } tween) return;

        tween.onFinished.Set(() => tween.Node.Active = false);
        tween.PlayForward();
    }

    /// <summary>The strip that tells of a meeting again.</summary>
    public TweenerBase ShowMeetAgain(bool skip)
    {
        meetAgainPositionTween.ResetToOrigin();
        if (!skip) GM.sound.Play(MeetAgainSrc);
        return Play(meetAgainTween, skip);
    }

    /// <summary>It makes room for the things that he has kept.</summary>
    public TweenerBase TransMeetAgain(bool skip) => Play(meetAgainPositionTween, skip);

    public void HideMeetAgain() => meetAgainTween.PlayReverse();

    /// <summary>Seconds that its way in takes.</summary>
    public float GetMeetAgainDuration() => meetAgainTween.duration;

    private PositionTween? MarkOf(QualityType quality) => quality switch
    {
        QualityType.R => markR,
        QualityType.SR => markSR,
        _ => null,
    };

    private static TweenerBase Play(TweenerBase tween, bool skip)
    {
        tween.ResetToOrigin();
        if (skip) tween.SetToFinal();
        else tween.PlayForward();
        return tween;
    }
}
