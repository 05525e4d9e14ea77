/*
 * Gives each test a temporary folder of its own, with helpers to fill it, to start a run on it and
 * to pack a zip. A test normally calls Write for its files, then Begin, and reads from Said what
 * was logged above the level Info. Dispose ends the run that is still current and then removes the
 * folder.
 */
using System.IO.Compression;

namespace Orvane.Engine.Tests.Loading;

/// <summary>A run whose assets are a few files of its own.</summary>
public abstract class SmallAssets : IDisposable
{
    protected const string Square = """<svg xmlns="http://www.w3.org/2000/svg" width="20" height="10"><path fill="#FF0000" d="M0 0h20v10h-20z"/></svg>""";

    private readonly string folder = Directory.CreateTempSubdirectory("assets").FullName;

    protected List<string> Said { get; } = [];

    public void Dispose()
    {
        // The run goes first because it works on the folder that is deleted next.
        if (Runtime.IsRunning) Runtime.Current.Dispose();
        Directory.Delete(folder, recursive: true);
        GC.SuppressFinalize(this);
    }

    protected void Write(string path, string text)
    {
        var file = Path.Combine(folder, path);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, text);
    }

    protected Runtime Begin(bool strict = true, bool stepped = true)
    {
        // A run that is not stepped keeps its own data below the same folder, so it goes away with
        // the assets.
        var run = new Runtime(new RunOptions { Stepped = stepped, Strict = strict, Assets = folder, PersistentFolder = stepped ? null : Path.Combine(folder, "own") });
        Log.Sink = (level, text) =>
        {
            // Said is not emptied here, so a second Begin in one test adds to the same list.
            if (level != LogLevel.Info) Said.Add(text);
        };
        return run;
    }

    protected static byte[] Zip(params (string Path, string Text)[] files)
    {
        using var memory = new MemoryStream();
        // The archive writes its index when it is disposed, so this block has to end before the
        // bytes are taken.
        using (var zip = new ZipArchive(memory, ZipArchiveMode.Create, leaveOpen: true))
        {
            foreach (var (path, text) in files)
            {
                // An archive being created allows one open entry at a time, so the writer is
                // closed at the end of each pass.
                using var writer = new StreamWriter(zip.CreateEntry(path).Open());
                writer.Write(text);
            }
        }

        return memory.ToArray();
    }
}
