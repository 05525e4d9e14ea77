using System.Collections.Concurrent;

namespace Orvane.Engine;

/// <summary>
/// Gets assets ready while the game goes on. Pixels and sound are worked out on another thread; what only the main thread may do
/// is done in small pieces, a few each frame.
/// </summary>
internal sealed class WarmUp
{
    private const double SecondsPerFrame = 0.002;

    private static readonly PerRun<WarmUp> current = new(() => new WarmUp());

    private readonly Queue<(string Path, Look Look)> paths = new();
    private readonly Queue<(Picture Picture, Look Look)> pictures = new();
    private readonly Queue<Picture> arriving = new();
    private readonly ConcurrentQueue<Action> works = new();
    private int workers;
    private bool isWaiting;

    public static WarmUp Current => current.Value;

    /// <summary>Nobody looks, so pictures are left alone.</summary>
    public bool IsUnseen { get; set; } = Runtime.Current.Options.Stepped;

    /// <param name="look">Shown beside the plain one.</param>
    public void Add(IEnumerable<string> more, Look look = Look.Plain)
    {
        foreach (var path in more) paths.Enqueue((path, look));
        Continue();
    }

    public void Add(Node node)
    {
        Load(PicturesBelow(node), Look.Plain);
        Continue();
    }

    public void Add(SkeletonData figure)
    {
        Load(figure.Pictures, Look.Plain);
        Continue();
    }

    private static IEnumerable<Picture?> PicturesBelow(Node node) => node.AllBelow<Visual>(hidden: true).SelectMany(static visual => visual.Pictures);

    private void Continue()
    {
        if (isWaiting || paths.Count + pictures.Count + arriving.Count == 0) return;

        isWaiting = true;
        Runtime.Post(() =>
        {
            isWaiting = false;
            for (var end = Clock.Uptime + SecondsPerFrame; Step() && Clock.Uptime <= end;) { }
            Continue();
        });
    }

    /// <returns>Whether there is more to do now.</returns>
    private bool Step()
    {
        if (paths.TryDequeue(out var next))
        {
            Load(next.Path, next.Look);
            return true;
        }

        if (arriving.TryPeek(out var sent) && !sent.IsArriving)
        {
            arriving.Dequeue().Settle();
            return true;
        }

        if (!pictures.TryPeek(out var one) || one.Picture.IsAhead is false) return false;

        pictures.Dequeue();
        // It may have been shown, or the window may have changed, since it was asked for.
        if (one.Picture.IsAhead is null) return true;

        one.Picture.Send(one.Look);
        arriving.Enqueue(one.Picture);
        return true;
    }

    private void Load(string path, Look look)
    {
        var files = Assets.Library.Files;
        if (files.Find(path, AssetFiles.Sounds) is not null) Load(Assets.Sound(path));
        else if (files.Find(path, AssetFiles.Pictures) is not null) Load([Assets.Picture(path)], look);
        else if (path.StartsWith("animation/", StringComparison.OrdinalIgnoreCase)) Load(Assets.Load<SkeletonData>(path)?.Pictures ?? [], look);
        else Load(Assets.Template(path) is { } template ? PicturesBelow(template) : [], look);
    }

    private void Load(SoundClip? sound)
    {
        if (sound is { IsStreamed: false }) Work(() => sound.Decode());
    }

    private void Load(IEnumerable<Picture?> shown, Look look)
    {
        if (IsUnseen) return;

        foreach (var picture in shown)
        {
            if (picture is null || picture.IsDrawnAs(look) || picture.IsAhead is not null) continue;

            var ahead = picture.Ahead();
            Work(() => _ = ahead.Value);
            pictures.Enqueue((picture, look));
        }
    }

    // One thread, so that the game keeps the others.
    private void Work(Action work)
    {
        works.Enqueue(work);
        if (Interlocked.CompareExchange(ref workers, 1, 0) == 0) ThreadPool.UnsafeQueueUserWorkItem(_ => WorkOff(), null);
    }

    private void WorkOff()
    {
        while (works.TryDequeue(out var work))
        {
            try
            {
                work();
            }
            catch (Exception error)
            {
                Log.Warning($"Something could not be made ready: {error.Message}");
            }
        }

        Volatile.Write(ref workers, 0);
        // Something may have come in between.
        if (!works.IsEmpty && Interlocked.CompareExchange(ref workers, 1, 0) == 0) WorkOff();
    }
}
