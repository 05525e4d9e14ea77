using System.Diagnostics;

namespace Orvane.Bench;

/// <summary>A display for the programs that are measured in their window: the one that is there, or else a virtual one.</summary>
internal sealed class Display : IDisposable
{
    private const string Name = "DISPLAY";

    private readonly Process? server;

    private Display(string kind, Process? server) => (Kind, this.server) = (kind, server);

    /// <summary>What the window is shown on. On "none" it is a piece of memory, and showing it costs nothing.</summary>
    public string Kind { get; }

    public static Display Open()
    {
        if (!OperatingSystem.IsLinux() || Environment.GetEnvironmentVariable(Name) is not null || Environment.GetEnvironmentVariable("WAYLAND_DISPLAY") is not null)
            return new Display("real", null);

        try
        {
            // It finds a free number by itself, and tells it when it is ready.
            var server = Process.Start(new ProcessStartInfo("Xvfb", ["-displayfd", "1", "-screen", "0", "1280x1400x24", "-nolisten", "tcp"])
            {
                RedirectStandardOutput = true,
                RedirectStandardError = true,
            })!;
            if (server.StandardOutput.ReadLine() is { Length: > 0 } number)
            {
                Environment.SetEnvironmentVariable(Name, $":{number}");
                return new Display("virtual", server);
            }
        }
        catch (System.ComponentModel.Win32Exception)
        {
            // There is no Xvfb.
        }

        return new Display("none", null);
    }

    public void Dispose()
    {
        if (server is null) return;

        Environment.SetEnvironmentVariable(Name, null);
        server.Kill();
        server.WaitForExit();
        server.Dispose();
    }
}
