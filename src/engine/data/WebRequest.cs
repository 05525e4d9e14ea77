using System.Text;

namespace Orvane.Engine;

/// <summary>Gets what stands at an address, for routines to wait for. It always ends: with an answer, an error or a time-out.</summary>
public sealed class WebRequest : IWaitable
{
    private const int MostBytes = 256 << 20;
    private const int PieceSize = 64 << 10;

    private static readonly TimeSpan patience = TimeSpan.FromSeconds(30);

    // A large file may take its time, as long as something keeps coming.
    [SameInEveryRun] private static readonly HttpClient client = new() { Timeout = Timeout.InfiniteTimeSpan };

    private static readonly PerRun<State> state = new(() => new State());

    private readonly int mostBytes;
    private byte[] bytes = [];
    private volatile bool isDone;

    private sealed class State
    {
        public Func<string, byte[]?>? Table;
        public int Open;
    }

    private WebRequest(string address, int mostBytes) => (Address, this.mostBytes) = (address, mostBytes);

    /// <summary>Answers in place of the outside world; tests set it.</summary>
    public static Func<string, byte[]?>? Table { get => state.Value.Table; set => state.Value.Table = value; }

    /// <summary>Requests on their way. A stepped run waits for them before its next frame.</summary>
    public static int OpenCount => Volatile.Read(ref state.Value.Open);

    public string Address { get; }

    public bool IsDone => isDone;

    /// <summary>No answer, an error status, or nothing in the answer.</summary>
    public bool HasFailed => isDone && bytes.Length == 0;

    public byte[] Bytes => isDone ? bytes : [];

    public string Text => Encoding.UTF8.GetString(Bytes).TrimStart('\uFEFF');

    /// <summary>The answer as a picture; none when it is none.</summary>
    public Picture? Picture => Drawing.Is(Bytes) || Engine.Picture.CanRead(Bytes) ? Engine.Picture.FromFile(Path.GetFileNameWithoutExtension(Address), Bytes) : null;

    public static WebRequest Get(string address) => GetAtMost(MostBytes, address);

    /// <summary>A longer answer counts as none.</summary>
    public static WebRequest GetAtMost(int mostBytes, string address)
    {
        var request = new WebRequest(address, mostBytes);
        if (Table is { } table) request.End(table(address) is { } answer && answer.Length <= mostBytes ? answer : null);
        else _ = request.Ask(state.Value);
        return request;
    }

    private async Task Ask(State run)
    {
        Interlocked.Increment(ref run.Open);
        byte[]? answer = null;
        try
        {
            answer = await Download().ConfigureAwait(false);
        }
        catch (Exception error)
        {
            // Whatever it is, from a wrong address to a server that falls silent: who waits goes on.
            Log.Info($"No answer from {(Uri.TryCreate(Address, UriKind.Absolute, out var uri) ? uri.Host : "a wrong address")}: {error.GetType().Name}");
        }

        End(answer);
        Interlocked.Decrement(ref run.Open);
    }

    private async Task<byte[]> Download()
    {
        using var silence = new CancellationTokenSource(patience);
        using var response = await client.GetAsync(Address, HttpCompletionOption.ResponseHeadersRead, silence.Token).ConfigureAwait(false);
        response.EnsureSuccessStatusCode();
        await using var stream = await response.Content.ReadAsStreamAsync(silence.Token).ConfigureAwait(false);
        using var whole = new MemoryStream();
        var piece = new byte[PieceSize];
        for (int read; (read = await stream.ReadAsync(piece, silence.Token).ConfigureAwait(false)) > 0; silence.CancelAfter(patience))
        {
            if (whole.Length + read > mostBytes) throw new InvalidDataException("The answer is too large.");

            whole.Write(piece, 0, read);
        }

        return whole.ToArray();
    }

    private void End(byte[]? answer)
    {
        bytes = answer ?? [];
        isDone = true;
    }
}
