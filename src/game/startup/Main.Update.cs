using System.Collections;
using System.Text.Json;
using Orvane.Engine;
using Orvane.Protocol;

namespace Orvane;

/// <summary>Progress of the update, in bytes.</summary>
public sealed class UpdateVO
{
    public long totalSize { get; set; }

    public long doneSize { get; set; }
}

/// <summary>
/// Compares the client and its resources with the newest ones, and downloads the bundles that have changed. The old ones stay in use
/// until the new ones are whole.
/// </summary>
public sealed partial class Main
{
    private const int MostTries = 3;
    private const float TimeBetweenTries = 1;
    private const string TotalSize = "totalSize";

    /// <summary>A friend's world that has fallen silent will hardly answer any more. The player's own one may still be starting.</summary>
    private static readonly TimeSpan patienceWithFriends = TimeSpan.FromSeconds(10);

    private readonly UpdateVO updateVO = new();
    private readonly Queue<string> update = new();
    private Dictionary<string, long> sizeDic = [];
    private AssetManifest? hashes;
    private int curversion;
    private Node? downConfirmGO;

    private static string Bundles => $"{GM.basePath}/{GM.sysPlatform}";

    private string Server => $"{GM.ResURL}{GM.sysPlatform}_{curversion.ToString()}";

    /// <summary>A value of the remote version file; empty when there is none.</summary>
    public static string VersionText(string key) => state.Value.Version is { ValueKind: JsonValueKind.Object } file && file.TryGetProperty(key, out var value) ? value.ToString() : "";

    public void checkUpdate()
    {
        var installed = AssetManager.getResVersion(GM.versionPath)?.Split(';') ?? [];
        GM.downResVersion = Number(installed.ElementAtOrDefault(0));
        GM.downScriptVersion = Number(installed.ElementAtOrDefault(1));
        if (GM.downScriptVersion < GM.scriptVersion)
        {
            // These bundles belong to an older client.
            Forget();
        }

        if (GM.skipVersionCheck || GM.SwitchAccountSkipVesCheck)
        {
            GM.SwitchAccountSkipVesCheck = true;
            UpdateDone();
            return;
        }

        GM.facade.Send(Notices.Update, Config.Notification.StateType.Start);
        checkVersion();
    }

    public void checkVersion() => WWWNet.Send(
        GM.VersionURL,
        Dice.Next(0, int.MaxValue).ToString(),
        text => IfAlive(() => TakeVersion(text)),
        () => IfAlive(() => AskToRetry()),
        ServerSettings.Current.IsFriends ? patienceWithFriends : null);

    /// <summary>The player has agreed to the download.</summary>
    public void sureDownResource()
    {
        downConfirmGO?.Destroy();
        downConfirmGO = null;
        StartRoutine(downLoadResource());
    }

    public void UpdatePercent() => GM.facade.Send(Notices.Update, updateVO);

    private void IfAlive(Action action)
    {
        if (this.Alive()) action();
    }

    private static void Forget()
    {
        Try(static () =>
        {
            if (Directory.Exists(Bundles)) Directory.Delete(Bundles, recursive: true);
        });
        GM.downResVersion = 0;
        GM.asset.Renew();
    }

    private void TakeVersion(string text)
    {
        try
        {
            using var file = JsonDocument.Parse(text);
            state.Value.Version = file.RootElement.Clone();
        }
        catch (JsonException)
        {
            state.Value.Version = null;
        }

        var store = PlatformSDK.platform;
        if (VersionText(store + "_code").Length == 0)
        {
            AskToRetry();
            return;
        }

        var own = VersionText($"{store}_res_{GM.scriptVersion}");
        curversion = Number(own.Length > 0 ? own : VersionText(store + "_res"));
        if (VersionText("test_user") is { Length: > 0 } tester && tester == ViewUtil.getLoginCacheByStr(Config.ReadOnly_userNameCache))
            curversion = Number(VersionText("test_ves"));

        if (GM.scriptVersion < Number(VersionText(store + "_code"))) Dialog(UI).setUpdateGame();
        else checkDownRes();
    }

    private void checkDownRes()
    {
        var isNothingNamed = curversion <= 0;
        curversion = Math.Max(curversion, GM.resVersion);
        // These bundles came from another world, or this one has begun anew.
        if (GM.downResVersion >= curversion && GM.asset.HasOtherRules(VersionText("rules"))) Forget();
        if (isNothingNamed || GM.loadResFormLocal || GM.downResVersion >= curversion) UpdateDone();
        else if (downConfirmGO is null) StartRoutine(downMainfest());
    }

    private IEnumerator downMainfest()
    {
        var sizes = WebRequest.Get(Server + "/versionInfo.txt");
        yield return sizes;
        var list = WebRequest.Get($"{Server}/{GM.sysPlatform}.manifest");
        yield return list;
        if (sizes.HasFailed || list.HasFailed || AssetBundle.FromBytes(list.Bytes) is not { } bundle || AssetManifest.From(bundle) is not { } newest)
        {
            AskToRetry();
            yield break;
        }

        sizeDic = sizes.Text.getSizeDic();
        if (!Try(() => SafeFile.Write($"{Bundles}/new{GM.sysPlatform}", list.Bytes)))
        {
            AskToRetry();
            yield break;
        }

        hashes = newest;
        FindChanges(newest);
        if (update.Count == 0)
        {
            saveVersion();
            yield break;
        }

        var dialog = Dialog(Node);
        dialog.setInfo(updateVO.totalSize, News);
        dialog.SetAction(sureDownResource);
        downConfirmGO = dialog.Node;
    }

    private void FindChanges(AssetManifest newest)
    {
        var installed = Manifest($"{Bundles}/{GM.sysPlatform}");
        var packaged = Manifest($"{Folders.Packaged}/{GM.sysPlatform}/{GM.sysPlatform}");
        Dictionary<string, byte[]>? own = null;
        update.Clear();
        (updateVO.totalSize, updateVO.doneSize) = (0, 0);
        foreach (var name in newest.Names)
        {
            if ((installed?.HashOf(name) ?? packaged?.HashOf(name)) == newest.HashOf(name)) continue;

            // Without the ending a name could be that of the list or of the version file.
            if (!Folders.IsInside(Bundles, name) || !name.EndsWith(AssetManager.BundleEnding, StringComparison.Ordinal))
            {
                Log.Warning($"{name} is no name for a bundle; it is left out.");
                continue;
            }

            // An earlier try has brought it.
            if (SafeFile.Bytes($"{Bundles}/{name}") is { } brought && IsWhole(name, brought)) continue;

            // The game came with the same rules. It gets others with its next version, and this world does not.
            if (RuleTexts.AreIn(name) && (own ??= AssetManager.PackagedRules.Pack()).GetValueOrDefault(name) is { } same && IsWhole(name, same) && Try(() => SafeFile.Write($"{Bundles}/{name}", same))) continue;

            update.Enqueue(name);
            updateVO.totalSize += sizeDic.GetValueOrDefault(name);
        }
    }

    private IEnumerator downLoadResource()
    {
        while (update.TryPeek(out var name))
        {
            byte[]? file = null;
            for (var tries = 0; tries < MostTries && file is null; tries++)
            {
                if (tries > 0) yield return new WaitForSeconds(TimeBetweenTries);
                var request = WebRequest.Get($"{Server}/{name[..^AssetManager.BundleEnding.Length]}.zip");
                yield return request;
                if (!request.HasFailed && IsWhole(name, request.Bytes)) file = request.Bytes;
            }

            if (file is null || !Try(() => SafeFile.Write($"{Bundles}/{name}", file)))
            {
                AskToRetry();
                yield break;
            }

            update.Dequeue();
            updateVO.doneSize += sizeDic.GetValueOrDefault(name);
            UpdatePercent();
        }

        saveVersion();
    }

    /// <summary>Only a bundle that is the one the list means takes the place of an older one.</summary>
    private bool IsWhole(string name, byte[] file) =>
        (!sizeDic.TryGetValue(name, out var size) || size == file.Length)
        && string.Equals(hashes?.HashOf(name), Digest.MD5(file), StringComparison.OrdinalIgnoreCase);

    // The version comes last: until it stands, the next start checks everything again.
    private void saveVersion()
    {
        Try(() =>
        {
            File.Move($"{Bundles}/new{GM.sysPlatform}", $"{Bundles}/{GM.sysPlatform}", overwrite: true);
            SafeFile.Write(GM.versionPath, $"{curversion};{GM.scriptVersion}\n");
        });
        GM.asset.Renew();
        UpdateDone();
        GM.resVersion = curversion;
    }

    /// <returns>Whether the disk took it.</returns>
    private static bool Try(Action write)
    {
        try
        {
            write();
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The update can't be kept: {error.Message}");
            return false;
        }
    }

    // Newer bundles may be out by now, so every try begins with the question for the version.
    private void AskToRetry()
    {
        var dialog = Dialog(UI);
        dialog.setVersionCheck(() =>
        {
            dialog.Node.Destroy();
            checkVersion();
        });
    }

    private static Node UI => Scene.Find("UI")!;

    private static DownConfirmPop Dialog(Node parent)
    {
        var dialog = Node.Copy(GM.asset.loadPreLoadPrefab(nameof(DownConfirmPop)));
        ViewUtil.AddChild(parent, dialog, 0, 0);
        return dialog.GetOrAdd<DownConfirmPop>();
    }

    private static AssetManifest? Manifest(string file) => AssetBundle.FromFile(file) is { } bundle ? AssetManifest.From(bundle) : null;

    private static int Number(string? text) => int.TryParse(text, out var number) ? number : 0;
}
