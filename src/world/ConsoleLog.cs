using System.Threading.Channels;

namespace Orvane.World;

/// <summary>Writes the console from a thread of its own: one that is stuck keeps nobody waiting, and one that is gone ends nothing.</summary>
internal sealed class ConsoleLog : IAsyncDisposable
{
    private const int MostWaiting = 10_000;
    private static readonly TimeSpan patienceAtEnd = TimeSpan.FromSeconds(1);

    private readonly Channel<string> waiting = Channel.CreateBounded<string>(MostWaiting);
    private readonly Task writing;

    public ConsoleLog() => writing = Task.Run(Write);

    public void Write(string line)
    {
        if (!waiting.Writer.TryWrite(line)) throw new IOException("The console was stuck.");
    }

    public async ValueTask DisposeAsync()
    {
        waiting.Writer.Complete();
        await writing.WaitAsync(patienceAtEnd).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
    }

    private async Task Write()
    {
        var console = new Journal(Console.WriteLine);
        await foreach (var line in waiting.Reader.ReadAllAsync().ConfigureAwait(false)) console.Write(line);
    }
}
