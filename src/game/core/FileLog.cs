using System.Threading.Channels;
using Orvane.Engine;

namespace Orvane;

/// <summary>
/// Writes the log on the console, on the screen and into a file of the day, which has a thread of its own. It runs only while debugging is switched on.
/// </summary>
public static class FileLog
{
    private static readonly PerRun<Channel<string>?> lines = new(() => null);

    public static void Begin()
    {
        if (!GM.OpenDebug || lines.Value is not null) return;

        var waiting = lines.Value = Channel.CreateUnbounded<string>(new UnboundedChannelOptions { SingleReader = true });
        var file = Path.Combine(Folders.Persistent, "log", $"{Clock.Now:yyyy-MM-dd}.txt");
        Log.Sink = (level, text) =>
        {
            var line = $"{Clock.Now:HH:mm:ss.fff} {level}: {text}";
            waiting.Writer.TryWrite(line);
            Runtime.Post(() => DebugInfo.Log(line));
            // The last, since it may be gone.
            Console.Error.WriteLine(line);
        };
        _ = Task.Run(() => Write(file, waiting.Reader));
    }

    private static async Task Write(string file, ChannelReader<string> waiting)
    {
        var missing = 0;
        await foreach (var line in waiting.ReadAllAsync().ConfigureAwait(false))
        {
            try
            {
                Directory.CreateDirectory(Path.GetDirectoryName(file)!);
                await File.AppendAllTextAsync(file, missing > 0 ? $"{missing} lines are missing here.\n{line}\n" : line + "\n").ConfigureAwait(false);
                missing = 0;
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                // The disk is full. There may be room for a later line.
                missing++;
            }
        }
    }
}
