namespace Orvane.Engine;

/// <summary>Marks the object that listens. Sounds are not placed, so it only has to be there.</summary>
public sealed class SoundListener : Script;

/// <summary>
/// Plays one clip. Time runs by the game clock, so a sound ends at the same moment with a loudspeaker, without one and in stepped runs.
/// Hiding or destroying its object, or one above it, stops the sound.
/// </summary>
public sealed class SoundSource : Script
{
    private SoundClip? clip;
    private Voice? voice;
    private float volume = 1;
    private bool isMuted;
    private bool isLooping;
    private bool isPlaying;
    private double startedAt;
    private double heard;

    /// <summary>A new clip replaces the old one at once and waits for <see cref="Play"/>.</summary>
    public SoundClip? Clip
    {
        get => clip;
        set
        {
            if (clip == value) return;

            Stop();
            clip = value;
        }
    }

    public string? ClipName => clip?.Name;

    /// <summary>Seconds of the clip; 0 without one.</summary>
    public float Length => clip?.Length ?? 0;

    /// <summary>From 0 to 1. May be written in every frame.</summary>
    public float Volume
    {
        get => volume;
        set
        {
            volume = Math.Clamp(value, 0, 1);
            voice?.SetVolume(Heard);
        }
    }

    public bool Mute
    {
        get => isMuted;
        set
        {
            isMuted = value;
            voice?.SetVolume(Heard);
        }
    }

    public bool Loop
    {
        get => isLooping;
        set
        {
            isLooping = value;
            voice?.SetLoop(value);
        }
    }

    /// <summary>Starts by itself whenever the object is switched on.</summary>
    public bool PlayOnEnable { get; set; }

    public bool IsPlaying => isPlaying && clip is not null && (isLooping || heard + Clock.ExactTime - startedAt < clip.Length);

    private float Heard => isMuted ? 0 : volume;

    /// <summary>From the beginning, or from where it was paused.</summary>
    public void Play()
    {
        if (IsPlaying || !IsActive) return;

        var goesOn = voice is not null && heard > 0 && heard < Length;
        isPlaying = true;
        startedAt = Clock.ExactTime;
        if (clip is null) return;

        if (goesOn)
        {
            voice!.Resume();
            return;
        }

        heard = 0;
        voice?.End(fadeOut: false);
        voice = Speaker.Current?.Say(clip, Heard, isLooping);
    }

    public void Pause()
    {
        if (!IsPlaying) return;

        heard = isLooping ? (heard + Clock.ExactTime - startedAt) % Math.Max(Length, 0.001) : heard + Clock.ExactTime - startedAt;
        isPlaying = false;
        voice?.Pause();
    }

    public void Stop()
    {
        isPlaying = false;
        heard = 0;
        voice?.End(fadeOut: true);
        voice = null;
    }

    protected override void Enabled()
    {
        if (PlayOnEnable) Play();
    }

    protected override void Disabled() => Stop();
}
