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
        var folder = Directory.CreateDirectory(Path.Combine(Folders.Persistent, "log")).FullName;
        var file = Path.Combine(folder, $"{Clock.Now:yyyy-MM-dd}.txt");
        Log.Sink = (level, text) =>
        {
            var line = $"{Clock.Now:HH:mm:ss.fff} {level}: {text}";
            Console.Error.WriteLine(line);
            waiting.Writer.TryWrite(line);
            Runtime.Post(() => DebugInfo.Log(line));
        };
        _ = Task.Run(async () =>
        {
            await foreach (var line in waiting.Reader.ReadAllAsync().ConfigureAwait(false))
                await File.AppendAllTextAsync(file, line + "\n").ConfigureAwait(false);
        });
    }
}
