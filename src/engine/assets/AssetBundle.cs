namespace Orvane.Engine;

/// <summary>A downloaded or packaged zip of assets. What was taken from it lives on after its release.</summary>
public sealed class AssetBundle
{
    private AssetLibrary? library;

    // Templates and figures of a bundle may show what the game has anyway.
    private AssetBundle(AssetFiles files) => library = new AssetLibrary(files, Assets.Library);

    /// <summary>Paths of everything inside, lower case, with endings.</summary>
    public IEnumerable<string> Names => library?.Files.Names.Select(static name => name.ToLowerInvariant()) ?? [];

    /// <returns>None when there is no such file, or it is no bundle.</returns>
    public static AssetBundle? FromFile(string file)
    {
        try
        {
            return File.Exists(file) ? FromBytes(File.ReadAllBytes(file)) : null;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The bundle {Path.GetFileName(file)} can't be read: {error.Message}");
            return null;
        }
    }

    /// <returns>None when the bytes are no bundle.</returns>
    public static AssetBundle? FromBytes(byte[] bytes)
    {
        try
        {
            return new AssetBundle(new AssetArchive(new MemoryStream(bytes, writable: false)));
        }
        catch (InvalidDataException)
        {
            Log.Warning("A bundle is damaged, so it is left out.");
            return null;
        }
    }

    /// <summary>An asset by its own name, whatever folder of the bundle it lies in.</summary>
    public T? Load<T>(string name) where T : class => (T?)Load(typeof(T), name);

    /// <summary>Gives the memory back. Nothing more can be taken from it.</summary>
    public void Release() => library = null;

    internal object? Load(Type type, string name)
    {
        foreach (var path in Names)
        {
            var bare = path[..^Path.GetExtension(path).Length];
            if (Path.GetFileName(bare).Equals(name, StringComparison.OrdinalIgnoreCase) && library!.Load(type, bare) is { } found) return found;
        }

        return null;
    }
}
