namespace Orvane.World;

/// <summary>A part of what is kept of a player. The rules change its value as they like; afterwards the change is saved or undone as a whole.</summary>
internal abstract class Part(string name)
{
    public string Name { get; } = name;

    /// <summary>Number of its row in the file; 0 before there is one.</summary>
    public long Row { get; protected set; }

    /// <summary>Writes what has changed.</summary>
    /// <param name="keep">Takes the part with its new bytes, and gives back the number of its row.</param>
    public abstract void Save(Func<Part, byte[], long> keep);

    /// <summary>Forgets what has changed.</summary>
    public abstract void Undo();

    public abstract void Load(long row, byte[] bytes);
}

/// <inheritdoc/>
internal sealed class Part<T>(string name, Func<T, byte[]> write, Func<byte[], T?> read) : Part(name) where T : class, new()
{
    private byte[] saved = [];
    private T? value;
    private bool isOpen;

    /// <summary>For changes. Whoever asks for it pays for a comparison when the request is over.</summary>
    public T Value
    {
        get
        {
            isOpen = true;
            return Seen;
        }
    }

    /// <summary>For those who only look.</summary>
    public T Seen => value ??= saved.Length == 0 ? new T() : read(saved)!;

    public void Replace(T newValue) => (value, isOpen) = (newValue, true);

    public override void Load(long row, byte[] bytes) => (Row, saved) = (row, bytes);

    public override void Save(Func<Part, byte[], long> keep)
    {
        if (!isOpen) return;

        isOpen = false;
        var now = write(value!);
        if (now.AsSpan().SequenceEqual(saved)) return;

        Row = keep(this, now);
        saved = now;
    }

    public override void Undo()
    {
        if (!isOpen) return;

        isOpen = false;
        value = null;
    }
}
