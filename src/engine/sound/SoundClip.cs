using System.Buffers.Binary;
using NVorbis;

namespace Orvane.Engine;

/// <summary>A sound file. Its length is known at once; it is decoded when it is first heard.</summary>
public sealed class SoundClip
{
    private const float LongestEffect = 12;
    private const int VorbisHead = 28;

    private readonly byte[] data;
    private short[]? samples;

    private SoundClip(string name, byte[] data, int rate, int channels, float length)
    {
        Name = name;
        this.data = data;
        Rate = rate;
        Channels = channels;
        Length = length;
    }

    public string Name { get; }

    /// <summary>Seconds.</summary>
    public float Length { get; }

    internal int Rate { get; }

    internal int Channels { get; }

    /// <summary>Music is decoded while it plays, effects as a whole.</summary>
    internal bool IsStreamed => Length > LongestEffect;

    /// <summary>Reads an Ogg Vorbis file.</summary>
    /// <exception cref="InvalidDataException">It is none.</exception>
    public static SoundClip FromOgg(string name, byte[] data)
    {
        // The first page holds rate and channels, the last one the number of samples.
        var head = data.AsSpan().IndexOf("\u0001vorbis"u8);
        var last = data.AsSpan().LastIndexOf("OggS"u8);
        if (head < 0 || last < 0 || data.Length < head + VorbisHead || data.Length < last + 14) throw new InvalidDataException($"{name} is no Ogg Vorbis sound.");

        var channels = data[head + 11];
        var rate = BinaryPrimitives.ReadInt32LittleEndian(data.AsSpan(head + 12));
        var count = BinaryPrimitives.ReadInt64LittleEndian(data.AsSpan(last + 6));
        if (rate <= 0 || channels == 0) throw new InvalidDataException($"{name} states no sound format.");

        return new SoundClip(name, data, rate, channels, Math.Max(0, (float)count / rate));
    }

    internal VorbisReader Open() => new(new MemoryStream(data, writable: false));

    /// <summary>The whole sound, kept for the next time.</summary>
    internal short[] Decode()
    {
        if (samples is not null) return samples;

        using var reader = Open();
        var all = new List<short>((int)(Length * Rate * Channels) + 1024);
        var some = new float[8192];
        for (int read; (read = reader.ReadSamples(some, 0, some.Length)) > 0;)
            for (var i = 0; i < read; i++) all.Add(ToShort(some[i]));

        return samples = [.. all];
    }

    internal static short ToShort(float value) => (short)(Math.Clamp(value, -1, 1) * short.MaxValue);
}
