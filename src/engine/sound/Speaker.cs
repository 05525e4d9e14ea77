/*
 * Plays clips through SDL. Say wraps a clip in a Voice, puts it in the shared list and wakes the
 * worker thread, which goes through the list, lets each voice top up its own SDL stream, and
 * closes and removes those that have ended. Game code steers a sound through the Voice it got
 * back, whose methods change its state under that voice's gate. The list has a lock of its own,
 * which is never held together with a gate.
 */
using System.Runtime.InteropServices;
using NVorbis;
using SDL;
using static SDL.SDL3;

namespace Orvane.Engine;

/// <summary>
/// The loudspeaker: one thread decodes what is heard and keeps it a little ahead, so that a busy frame is not heard.
/// Without a device, and in stepped runs, there is none.
/// </summary>
internal sealed unsafe class Speaker : IDisposable
{
    private static readonly PerRun<Speaker?> current = new(Open);

    private readonly SDL_AudioDeviceID device;
    private readonly List<Voice> voices = [];
    /// <summary>
    /// Signals that come before the worker waits again merge into one, which loses nothing because
    /// a pass looks at the whole list.
    /// </summary>
    private readonly AutoResetEvent news = new(false);
    private readonly Thread thread;
    private volatile bool isOver;

    private Speaker(SDL_AudioDeviceID device)
    {
        this.device = device;
        thread = new Thread(Work) { IsBackground = true, Name = "sound" };
        thread.Start();
    }

    public static Speaker? Current => current.Value;

    public Voice Say(SoundClip clip, float volume, bool loop)
    {
        var voice = new Voice(this, clip, volume, loop);
        lock (voices) voices.Add(voice);
        news.Set();
        return voice;
    }

    public void Dispose()
    {
        if (isOver) return;

        // The flag is set before the signal so that the woken worker sees it. After Join the
        // worker feeds no voice, so the streams can be destroyed, then the device they are bound
        // to, and last the event the worker waited on.
        isOver = true;
        news.Set();
        thread.Join();
        foreach (var voice in voices) voice.Close();
        SDL_CloseAudioDevice(device);
        news.Dispose();
    }

    internal void Bind(SDL_AudioStream* stream) => SDL_BindAudioStream(device, stream);

    internal void Wake() => news.Set();

    private static Speaker? Open()
    {
        if (Runtime.Current.Options.Stepped) return null;

        Hush();
        if (SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO))
        {
            // No format is asked for, as each stream converts from its clip's own rate and
            // channels. An id of 0 means failure.
            var device = SDL_OpenAudioDevice(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, null);
            if (device != 0)
            {
                var speaker = new Speaker(device);
                Runtime.Current.At(Stage.End, speaker.Dispose);
                return speaker;
            }
        }

        Log.Info($"There is no loudspeaker, so the game plays silently ({SDL_GetError()}).");
        return null;
    }

    // Where there is no sound card, the system's library would say so on the console in eight lines of its own.
    private static void Hush()
    {
        if (OperatingSystem.IsLinux() && NativeLibrary.TryLoad("libasound.so.2", out var library) && NativeLibrary.TryGetExport(library, "snd_lib_error_set_handler", out var take))
            _ = ((delegate* unmanaged<delegate* unmanaged<void>, int>)take)(&Ignore);
    }

    [UnmanagedCallersOnly]
    private static void Ignore() { }

    private void Work()
    {
        while (!isOver)
        {
            // The timeout tops up the streams when nobody signals; 100 ms is well within the 0.6
            // seconds kept ahead.
            news.WaitOne(100);
            Voice[] now;
            // Feeding may decode a whole clip, so it works on a copy and Say need not wait for the
            // list.
            lock (voices) now = [.. voices];

            foreach (var voice in now)
            {
                if (!Feed(voice)) continue;

                voice.Close();
                lock (voices) voices.Remove(voice);
            }
        }
    }

    /// <returns>Whether the voice has ended.</returns>
    private static bool Feed(Voice voice)
    {
        try
        {
            return voice.Feed();
        }
        catch (Exception error)
        {
            Log.Error($"{voice.Name} can't be played: {error.Message}");
            // Counts as ended, so Work drops this voice and goes on with the others; an exception
            // let through would end the process.
            return true;
        }
    }
}

/// <summary>One clip being heard.</summary>
internal sealed unsafe class Voice(Speaker speaker, SoundClip clip, float volume, bool loop)
{
    private const float SecondsAhead = 0.6f;

    private readonly Lock gate = new();
    /// <summary>
    /// Streamed clips pass through these two buffers; the others are put straight from their
    /// decoded array.
    /// </summary>
    private readonly float[] decoded = new float[clip.IsStreamed ? 8192 : 0];
    private readonly short[] ready = new short[clip.IsStreamed ? 8192 : 0];
    private SDL_AudioStream* stream;
    private VorbisReader? reader;
    private float volume = volume;
    private bool loop = loop;
    private bool isPaused;
    private bool isFilled;
    private bool isEnded;

    public string Name => clip.Name;

    public void SetVolume(float value)
    {
        lock (gate)
        {
            volume = value;
            if (stream != null) SDL_SetAudioStreamGain(stream, value);
        }
    }

    public void SetLoop(bool value)
    {
        // Feed reads this when the clip's end has been queued, so repeats that are already queued
        // are still heard.
        lock (gate) loop = value;
    }

    public void Pause()
    {
        lock (gate)
        {
            isPaused = true;
            // The unbound stream keeps what is queued, so Resume goes on at the same place.
            if (stream != null) SDL_UnbindAudioStream(stream);
        }
    }

    public void Resume()
    {
        lock (gate)
        {
            isPaused = false;
            if (stream != null) speaker.Bind(stream);
        }

        speaker.Wake();
    }

    /// <summary>Ends it now.</summary>
    public void End(bool fadeOut)
    {
        lock (gate)
        {
            // Only a mark: the next Feed reports the end, and the worker then destroys the stream.
            isEnded = true;
            // A cut in the middle of a wave clicks; a silent stream does not.
            if (fadeOut && stream != null) SDL_SetAudioStreamGain(stream, 0);
        }

        speaker.Wake();
    }

    /// <summary>Keeps enough sound ahead of the loudspeaker.</summary>
    /// <returns>Whether it has ended.</returns>
    internal bool Feed()
    {
        // Decoding may take a while, so a change of the volume must not wait for it.
        var whole = clip.IsStreamed ? null : clip.Decode();
        lock (gate)
        {
            // Asked before the pause, so that a voice ended while paused is still removed.
            if (isEnded) return true;
            if (isPaused) return false;
            if (stream == null && !Open()) return true;

            // In bytes, cut to whole frames first: 0.6 seconds at 44100 Hz in stereo are 26460 * 2
            // * 2 = 105840.
            var enough = (int)(SecondsAhead * clip.Rate) * clip.Channels * sizeof(short);
            // A short looping clip is put several times: one of 0.25 seconds goes three times into
            // an empty stream, as 0.5 is still too little.
            while (!isFilled && SDL_GetAudioStreamQueued(stream) < enough)
            {
                if (whole is not null) Put(whole, whole.Length);
                else if (!PutNext()) isFilled = !loop;

                if (whole is not null) isFilled = !loop;
                // Without the flush, the converter could hold back the last samples while it waits
                // for more.
                if (isFilled) SDL_FlushAudioStream(stream);
            }

            // Being filled is not the end: what is queued or already converted must first be taken
            // by the device.
            return isFilled && SDL_GetAudioStreamQueued(stream) == 0 && SDL_GetAudioStreamAvailable(stream) == 0;
        }
    }

    internal void Close()
    {
        lock (gate)
        {
            if (stream != null) SDL_DestroyAudioStream(stream);
            // With the stream gone, later calls from the game find null and leave SDL alone.
            stream = null;
            reader?.Dispose();
            reader = null;
            isEnded = true;
        }
    }

    private bool Open()
    {
        var format = new SDL_AudioSpec { format = SDL_AUDIO_S16, channels = clip.Channels, freq = clip.Rate };
        stream = SDL_CreateAudioStream(&format, null);
        if (stream == null) return false;

        // Set before binding, so that the first samples already have the latest volume.
        SDL_SetAudioStreamGain(stream, volume);
        speaker.Bind(stream);
        return true;
    }

    /// <returns>False when the clip was at its end; the next call begins anew.</returns>
    private bool PutNext()
    {
        reader ??= clip.Open();
        var count = reader.ReadSamples(decoded, 0, decoded.Length);
        if (count == 0)
        {
            reader.SeekTo(0);
            return false;
        }

        for (var i = 0; i < count; i++) ready[i] = SoundClip.ToShort(decoded[i]);
        Put(ready, count);
        return true;
    }

    private void Put(short[] samples, int count)
    {
        // SDL copies the samples, so the array need be pinned only for this call and can be filled
        // again afterwards.
        fixed (short* first = samples) SDL_PutAudioStreamData(stream, (nint)first, count * sizeof(short));
    }
}
