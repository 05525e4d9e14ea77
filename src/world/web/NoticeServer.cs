/*
 * Serves news as JSON and takes in signed battle reports, through a table of handlers keyed by
 * path. The news is worked out afresh for each request from the settings and the clock. A report
 * must pass the signature check before it enters a bounded queue, which requests share under its
 * own lock.
 */
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Nodes;
using Microsoft.AspNetCore.Http;

namespace Orvane.World;

/// <summary>Tells the news, and collects what clients report of their battles.</summary>
internal sealed class NoticeServer(SharedKeys keys, WorldSettings settings, WorldClock clock)
{
    private const int ReportsKept = 100;
    private static readonly JsonSerializerOptions form = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    private readonly Queue<string> reports = new();

    public Dictionary<string, WebAnswer> Answers => new()
    {
        ["/notice/start"] = _ => Text(settings.Notice.Length == 0 ? [] : new JsonObject { ["datas"] = new JsonObject { ["content"] = settings.Notice } }),
        ["/notice/gamelist"] = _ => Text(new JsonObject
        {
            ["datas"] = new JsonArray([.. TodaysNews.Select(static news => new JsonObject
            {
                ["title"] = news.Title,
                ["noticeTitle"] = news.Headline,
                ["content"] = news.Content,
                ["imageUrl"] = news.Place.Length > 0 ? ResourceServer.PlacePicture + news.Place : "",
            })]),
        }),
        ["/battlelog/add"] = TakeReport,
    };

    private IEnumerable<(string Title, string Headline, string Content, string Place)> TodaysNews
    {
        get
        {
            var (all, day) = (settings.News, DateOnly.FromDateTime(clock.Now).DayNumber);
            // The day number sets the start and the remainder wraps it: with 5 news, 2 a day and
            // day 9, indices 9 and 10 give items 4 and 0. An empty list makes the count zero, so
            // no remainder is taken.
            return Enumerable.Range(day, Math.Min(settings.NewsADay, all.Count)).Select(i => all[i % all.Count]);
        }
    }

    private static Task<string?> Text(JsonObject json) => Task.FromResult<string?>(json.ToJsonString(form));

    private async Task<string?> TakeReport(HttpRequest request)
    {
        var text = await new StreamReader(request.Body).ReadToEndAsync().ConfigureAwait(false);
        if (!IsSigned(text)) throw new BadHttpRequestException("The report is not signed.");

        lock (reports)
        {
            reports.Enqueue(text);
            // The 101st report pushes out the oldest.
            if (reports.Count > ReportsKept) reports.Dequeue();
        }

        return "1";
    }

    private bool IsSigned(string text)
    {
        try
        {
            var report = JsonNode.Parse(text)!.AsObject();
            // The inner digest is lowercased before it is hashed again; the outer one is compared
            // exactly as Digest.MD5 writes it.
            return Read("key") == keys.LogKey && Read("sign") == Digest.MD5(Digest.MD5(Read("pid") + Read("logTime") + keys.LogSalt).ToLowerInvariant());

            string? Read(string name) => report[name]?.GetValue<string>();
        }
        catch (Exception error) when (error is JsonException or InvalidOperationException or NullReferenceException)
        {
            // Broken JSON, a root that is no object or a field that is no string counts as
            // unsigned, so the client gets 400 instead of 500.
            return false;
        }
    }
}
