using System.Text;

namespace Orvane.Engine;

/// <summary>Gets what stands at an address, for routines to wait for. It always ends: with an answer, an error or a time-out.</summary>
public sealed class WebRequest : IWaitable
{
    private const double Patience = 30;

    [SameInEveryRun] private static readonly HttpClient client = new() { Timeout = TimeSpan.FromSeconds(Patience) };

    private static readonly PerRun<Answers> answers = new(() => new Answers());

    private volatile byte[]? bytes;
    private volatile bool isDone;

    private sealed class Answers
    {
        public Func<string, byte[]?>? Table;
    }

    private WebRequest(string address) => Address = address;

    /// <summary>Answers in place of the outside world; tests set it.</summary>
    public static Func<string, byte[]?>? Table { get => answers.Value.Table; set => answers.Value.Table = value; }

    public string Address { get; }

    public bool IsDone => isDone;

    /// <summary>No answer, an error status, or nothing in the answer.</summary>
    public bool HasFailed => isDone && bytes is null or [];

    public byte[] Bytes => bytes ?? [];

    public string Text => Encoding.UTF8.GetString(Bytes);

    /// <summary>The answer as a picture; none when it is none.</summary>
    public Picture? Picture => HasFailed || !isDone ? null : Engine.Picture.FromFile(Path.GetFileNameWithoutExtension(Address), Bytes);

    public static WebRequest Get(string address)
    {
        var request = new WebRequest(address);
        if (Table is { } table)
        {
            request.bytes = table(address);
            request.isDone = true;
        }
        else
        {
            _ = request.Ask();
        }

        return request;
    }

    private async Task Ask()
    {
        try
        {
            bytes = await client.GetByteArrayAsync(Address).ConfigureAwait(false);
        }
        catch (Exception error) when (error is HttpRequestException or OperationCanceledException or UriFormatException or InvalidOperationException)
        {
            Log.Info($"No answer from {Uri.TryCreate(Address, UriKind.Absolute, out var uri) switch { true => uri!.Host, false => "a wrong address" }}.");
        }

        isDone = true;
    }
}
