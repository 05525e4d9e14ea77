using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>
/// Plays the music, one track at a time with a fade between two, and the sound effects, one source each.
/// It reads no settings: whoever asks for a sound brings its volume.
/// </summary>
public sealed class SoundManager
{
    /// <summary>At home, on the map and on dates.</summary>
    public const string QuietMusic = "YY002";

    public const string BattleMusic = "YY003";

    private const string TapSound = "YX018";
    private const string MusicObject = "_soundManager";
    private const string EffectObject = "_effect_audio_";
    private const float rate = 0.05f;

    private static readonly PerRun<SoundManager> instance = new(() => new SoundManager());

    private readonly Dictionary<string, SoundSource> effects = [];
    private SoundSource? bgsource;
    private Action? stopedCallBack;
    private float musicVolume;

    private SoundManager() { }

    public static SoundManager GetInstance() => instance.Value;

    /// <summary>The music's switch.</summary>
    public bool musicEable { get; set; } = true;

    /// <summary>Changes the music; without a name the current track goes on.</summary>
    /// <param name="path">Folder of the track; the sound folder when empty.</param>
    public void PlayMusic(string? name, float volume = 1, string path = "")
    {
        if (!bgsource.Alive()) bgsource = createbgsound();

        musicVolume = volume;
        if (string.IsNullOrEmpty(name)) name = bgsource.ClipName;
        if (string.IsNullOrEmpty(name)) return;

        if (bgsource.ClipName == name)
        {
            GoOn();
            return;
        }

        var clip = path.Length == 0
            ? AssetManager.GetInstance().loasSound("sound/" + name)
            : AssetManager.GetInstance().loadSound(path + "/" + name, loadFromLocal: true);
        if (clip is null) return;

        stopMusic(() =>
        {
            if (!bgsource.Alive()) return;

            bgsource.Node.WorldPosition = Vector3.Zero;
            bgsource.Clip = clip;
            if (!musicEable) return;

            bgsource.Volume = rate;
            bgsource.Play();
            Timer.invoke(addMute, rate, 0);
        });
    }

    /// <summary>Changes the music, which is as loud as the player wants it.</summary>
    public void PlayTune(string name) => PlayMusic(name, Config.PersistData_soundVolume.Get());

    public void PlayMusic(string? name, bool mute)
    {
        PlayMusic(name);
        SetMusicMute(mute, 1);
    }

    /// <summary>Fades the music out, stops it and then runs the callback.</summary>
    public void stopMusic(Action? callback = null)
    {
        if (!bgsource.Alive()) return;

        stopedCallBack = callback;
        Timer.cancelInvoke(EndFanfare);
        if (!musicEable)
        {
            callback?.Invoke();
            return;
        }

        Timer.cancelInvoke(addMute);
        Timer.invoke(reduceMute, rate, 0);
    }

    /// <summary>The music is silent for an effect. Then the quiet one begins, wherever she is, unless somebody has chosen another meanwhile.</summary>
    public void PlayFanfare(string name)
    {
        pauseMusic();
        // Whatever is heard next comes softly, and at once.
        SetMusicVolume(0);
        Play(name);
        Timer.invoke(EndFanfare, AssetManager.GetInstance().loasSound("sound/" + name)?.Length ?? 0);
    }

    public void pauseMusic()
    {
        if (bgsource.Alive()) bgsource.Pause();
    }

    public void SetMusicMute(bool mute, float volume)
    {
        if (!bgsource.Alive()) return;

        bgsource.Volume = volume;
        bgsource.Mute = mute;
    }

    public float GetMusicVolume() => bgsource.Alive() ? bgsource.Volume : 1;

    /// <summary>How loud the music is from now on. A track on its way out leaves that to the next one, and one on its way in gets there by itself.</summary>
    public void SetMusicVolume(float volume)
    {
        musicVolume = volume;
        if (bgsource.Alive() && Timer.findInvoke(reduceMute) is null && Timer.findInvoke(addMute) is null) bgsource.Volume = volume;
    }

    public string? currentMusic() => bgsource.Alive() ? bgsource.ClipName : null;

    /// <param name="repeat">Plays even while the same effect is heard.</param>
    public void PlayEffect(string name, Node? at = null, float volume = 1, bool loop = false, bool repeat = false, Action? end = null)
    {
        if (!repeat && hasEffect(name)) return;
        if (AssetManager.GetInstance().loasSound("sound/" + name) is not { } clip) return;

        var source = new Node(EffectObject + name.Replace('/', '_')).Add<SoundSource>();
        if (at.Alive()) source.Node.Position = at.WorldPosition;
        source.Clip = clip;
        source.Volume = volume;
        source.Loop = loop;
        source.Play();
        effects.TryAdd(name, source);
        if (loop) return;

        Timer.invoke(() =>
        {
            source.Node.Destroy();
            // It may have been stopped, and the same effect be heard anew.
            if (effects.GetValueOrDefault(name) == source) effects.Remove(name);
            end?.Invoke();
        }, clip.Length);
    }

    /// <summary>Plays an effect as loud as the player wants it.</summary>
    public void Play(string name, bool repeat = false) => PlayEffect(name, volume: Config.PersistData_effectVolume.Get(), repeat: repeat);

    /// <summary>A tap has been heard.</summary>
    public void PlayTap() => Play(TapSound);

    public void PlayPkEffect(string name, Node? at = null, float volume = 1, Action? end = null) =>
        PlayEffect("pk/" + name, at, volume, end: end);

    public void StopEffect(string name)
    {
        if (effects.Remove(name, out var source) && source.Alive()) source.Node.Destroy();
    }

    public void StopAllEffect()
    {
        foreach (var name in effects.Keys.ToArray()) StopEffect(name);
    }

    // A change of scene takes its effects along, so a name alone does not say that one is heard.
    public bool hasEffect(string name) => effects.TryGetValue(name, out var source) && (source.Alive() || !effects.Remove(name));

    public bool hasPkEffect(string name) => hasEffect("pk/" + name);

    public void Clear()
    {
        if (bgsource.Alive()) bgsource.Node.Destroy();
        StopAllEffect();
    }

    private static SoundSource createbgsound()
    {
        while (Scene.Find<SoundListener>() is { } other) other.Node.Remove(other);

        var player = new Node(MusicObject);
        player.Add<SoundListener>();
        var source = player.Add<SoundSource>();
        source.Loop = true;
        return source;
    }

    // The track that is wanted is still there: perhaps paused, perhaps already fading out in favour of another one.
    private void GoOn()
    {
        if (!musicEable) return;

        var isFadingOut = Timer.findInvoke(reduceMute) is not null;
        if (bgsource!.IsPlaying && !isFadingOut) return;

        Timer.cancelInvoke(reduceMute);
        stopedCallBack = null;
        bgsource.Play();
        Timer.invoke(addMute, rate, 0);
    }

    private void EndFanfare()
    {
        if (bgsource.Alive() && !bgsource.IsPlaying) PlayTune(QuietMusic);
    }

    private void reduceMute()
    {
        if (!bgsource.Alive())
        {
            Timer.cancelInvoke(reduceMute);
            return;
        }

        bgsource.Volume -= rate;
        if (bgsource.Volume > 0) return;

        Timer.cancelInvoke(reduceMute);
        bgsource.Stop();
        var callback = stopedCallBack;
        stopedCallBack = null;
        callback?.Invoke();
    }

    private void addMute()
    {
        if (bgsource.Alive() && bgsource.Volume + rate < musicVolume)
        {
            bgsource.Volume += rate;
            return;
        }

        Timer.cancelInvoke(addMute);
        if (bgsource.Alive()) bgsource.Volume = musicVolume;
    }
}
