namespace Orvane.Engine;

public enum LogLevel { Info, Warning, Error }

/// <summary>The game's log: three levels and one switch.</summary>
public static class Log
{
    private static readonly PerRun<State> state = new(() => new State());

    private sealed class State
    {
        public bool Enabled = true;
        public Action<LogLevel, string>? Sink;
        public readonly HashSet<string> Said = [];
        public int Errors;
    }

    /// <summary>Off: nothing below an error is written.</summary>
    public static bool Enabled { get => state.Value.Enabled; set => state.Value.Enabled = value; }

    /// <summary>Takes every written line in place of the console; tests collect them here.</summary>
    public static Action<LogLevel, string>? Sink { get => state.Value.Sink; set => state.Value.Sink = value; }

    /// <summary>Errors written in this run.</summary>
    public static int Errors => state.Value.Errors;

    public static void Info(string text) => Write(LogLevel.Info, text);

    public static void Warning(string text) => Write(LogLevel.Warning, text);

    public static void Error(string text) => Write(LogLevel.Error, text);

    /// <summary>A warning that would come at every frame is written the first time only.</summary>
    public static void WarnOnce(string text)
    {
        var now = state.Value;
        lock (now.Said)
            if (!now.Said.Add(text)) return;

        Write(LogLevel.Warning, text);
    }

    private static void Write(LogLevel level, string text)
    {
        var now = state.Value;
        if (level == LogLevel.Error) Interlocked.Increment(ref now.Errors);
        if (!now.Enabled && level != LogLevel.Error) return;

        try
        {
            if (now.Sink is { } sink) sink(level, text);
            else if (level == LogLevel.Info) Console.Out.WriteLine(text);
            else Console.Error.WriteLine($"{level}: {text}");
        }
        catch (IOException)
        {
            // Many desktops write the console into a file, and the disk is full. Nobody may fail for want of a line.
        }
    }
}
