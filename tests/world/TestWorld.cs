using Orvane.Protocol;

namespace Orvane.World.Tests;

/// <summary>A world with a clock in the test's hand. It can be closed and opened again.</summary>
internal sealed class TestWorld : IDisposable
{
    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("orvane-");
    private readonly long begun = Environment.TickCount64;

    public TestWorld() => Open();

    public WorldSettings Settings { get; init; } = new() { GamePort = 0, WebPort = 0, PasswordRounds = 1, MostFramesASecond = 100_000 };

    public DateTime Now { get; set; } = new(2020, 3, 2, 12, 0, 0);

    public WorldHost Host { get; private set; } = null!;

    public SharedKeys Keys => SharedKeys.Read(Host.KeyText);

    public List<string> Log { get; } = [];

    public void Restart()
    {
        Close();
        Open();
    }

    public void Dispose()
    {
        Close();
        folder.Delete(recursive: true);
    }

    private void Open()
    {
        Host = new WorldHost(new WorldOptions
        {
            Folder = folder.FullName,
            Settings = Settings,
            Clock = new WorldClock(() => Now, () => (Environment.TickCount64 - begun) / 1000.0),
            Seed = 1,
            Log = line =>
            {
                lock (Log) Log.Add(line);
            },
        });
        Host.Start().GetAwaiter().GetResult();
    }

    private void Close() => Host.DisposeAsync().AsTask().GetAwaiter().GetResult();
}
