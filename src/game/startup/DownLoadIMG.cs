using System.Collections;
using System.Runtime.CompilerServices;
using Orvane.Engine;

namespace Orvane;

/// <summary>
/// Shows the faces of players, cut to the shape of the frame. Each face is downloaded once and then read from the disk.
/// </summary>
public static class DownLoadIMG
{
    public const int Size = 64;

    private const string DirName = "HeadIMG";
    private const string postFix = ".jpg";
    private const string maskIMGName = "Mask";
    private const string defaultIMGName = "Default";
    private const int Animals = 6;
    private const int MostBytes = 2 * 1024 * 1024;
    private const double Patience = 10;

    private static readonly PerRun<Faces> faces = new(() => new Faces());

    /// <summary>
    /// Running is keyed weakly by widget, so an entry doesn't keep a discarded row alive.
    /// </summary>
    private sealed class Faces
    {
        // Rows come and go; what is remembered of them goes with them.
        public readonly ConditionalWeakTable<PictureWidget, Routine> Running = [];
        public Picture? Mask;
        public Picture? Default;
        public bool HasInitial;
    }

    public static void Initial()
    {
        var now = faces.Value;
        now.Mask = GM.asset.getTexture(maskIMGName, "rank");
        now.Default = GM.asset.getTexture(defaultIMGName, "rank");
        now.HasInitial = true;
    }

    public static void StartDownLoad(PictureWidget widget, int playerID, string? url)
    {
        if (!faces.Value.HasInitial) Initial();
        // A row may be given to another player while a download runs; without this, the earlier
        // face could arrive late and cover the new one.
        if (faces.Value.Running.TryGetValue(widget, out var earlier)) earlier.Stop();
        // Stays whenever no face follows: no address, a hidden widget, or a failed download.
        // Player 13 gets Default2, as 13 % 6 + 1 is 2; an id of 0 or less gets the plain default.
        widget.Picture = Unknown(playerID);
        if (string.IsNullOrEmpty(url) || url == ThirdPlatformManager.DEFAULTPLAYERFACE) return;

        if (!widget.IsActive)
        {
            Log.Warning($"{widget} is hidden, so it shows no face.");
            return;
        }

        // The world is part of the name, since the same id may be someone else in another world.
        var file = $"{Folders.Persistent}/{DirName}/{ServerSettings.Current.World}{playerID.ToString()}{postFix}";
        faces.Value.Running.AddOrUpdate(widget, widget.StartRoutine(Show(widget, playerID, file, url)));
    }

    private static IEnumerator Show(PictureWidget widget, int playerID, string file, string url)
    {
        var picture = SafeFile.Bytes(file);
        if (picture is null)
        {
            if (!url.StartsWith("http://", StringComparison.Ordinal) && !url.StartsWith("https://", StringComparison.Ordinal)) url = "http://" + url;
            var request = WebRequest.GetOutside(MostBytes, url);
            var end = Clock.Uptime + Patience;
            while (!request.IsDone && Clock.Uptime < end) yield return null;
            // Leaves before anything is written, so a late, failed or unreadable answer is not
            // kept and the next call tries again.
            if (!request.IsDone || request.HasFailed || !Picture.CanRead(request.Bytes)) yield break;

            picture = request.Bytes;
            // The face is shown from memory, whether or not it could be written.
            SafeFile.TryWrite(file, picture);
        }

        widget.Picture = ProcessImg(Picture.FromFile(Path.GetFileNameWithoutExtension(file), picture));
    }

    /// <summary>Who has no picture is one of six animals, always the same.</summary>
    private static Picture? Unknown(int playerID) =>
        playerID > 0 ? GM.asset.getTexture($"{defaultIMGName}{(playerID % Animals) + 1}", "rank") : faces.Value.Default;

    /// <summary>
    /// Without a mask the picture is shown uncut.
    /// </summary>
    private static Picture ProcessImg(Picture raw) => faces.Value.Mask is { } mask ? ClipIMG.Cut(raw, mask) : raw;
}
