using System.Collections;
using System.Globalization;
using System.Text.Json;
using Orvane.Engine;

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
    private const string BundleEnding = ".assetbundle";
    private const string TotalSize = "totalSize";

    private readonly UpdateVO updateVO = new();
    private readonly Queue<string> update = new();
    private Dictionary<string, long> sizeDic = [];
    private int curversion;
    private Node? downConfirmGO;

    private static string Bundles => $"{GM.basePath}/{GM.sysPlatform}";

    private string Server => $"{GM.ResURL}{GM.sysPlatform}_{curversion.ToString(CultureInfo.InvariantCulture)}";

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
            if (Directory.Exists(Bundles)) Directory.Delete(Bundles, recursive: true);
            GM.downResVersion = 0;
        }

        if (GM.skipVersionCheck || GM.SwitchAccountSkipVesCheck)
        {
            GM.SwitchAccountSkipVesCheck = true;
            UpdateDone();
            return;
        }

        GM.facade.Send("S_NET_Update", Config.Notification.StateType.Start);
        checkVersion();
    }

    public void checkVersion() => WWWPost.GETSend(
        $"{GM.VersionURL}?{Dice.Next(0, int.MaxValue).ToString(CultureInfo.InvariantCulture)}",
        text => IfAlive(() => TakeVersion(text)),
        () => IfAlive(() => AskToRetry(checkVersion)));

    /// <summary>The player has agreed to the download.</summary>
    public void sureDownResource()
    {
        downConfirmGO?.Destroy();
        downConfirmGO = null;
        StartRoutine(downLoadResource());
    }

    public void UpdatePercent() => GM.facade.Send("S_NET_Update", updateVO);

    private void IfAlive(Action action)
    {
        if (this.Alive()) action();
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
            AskToRetry(checkVersion);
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
        curversion = Math.Max(curversion, GM.resVersion);
        if (GM.loadResFormLocal || GM.downResVersion >= curversion) UpdateDone();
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
            AskToRetry(() => StartRoutine(downMainfest()));
            yield break;
        }

        sizeDic = sizes.Text.getSizeDic();
        SafeFile.Write($"{Bundles}/new{GM.sysPlatform}", list.Bytes);
        FindChanges(newest);
        if (update.Count == 0)
        {
            saveVersion();
            yield break;
        }

        var dialog = Dialog(Node);
        dialog.setInfo(updateVO.totalSize);
        dialog.SetAction(sureDownResource);
        downConfirmGO = dialog.Node;
    }

    private void FindChanges(AssetManifest newest)
    {
        var installed = Manifest($"{Bundles}/{GM.sysPlatform}");
        var packaged = Manifest($"{Folders.Packaged}/{GM.sysPlatform}/{GM.sysPlatform}");
        update.Clear();
        (updateVO.totalSize, updateVO.doneSize) = (0, 0);
        foreach (var name in newest.Names)
        {
            if ((installed?.HashOf(name) ?? packaged?.HashOf(name)) == newest.HashOf(name)) continue;
            if (!Folders.IsInside(Bundles, name))
            {
                Log.Warning($"The bundle {name} would lie outside the game's folder; it is left out.");
                continue;
            }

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
                var request = WebRequest.Get($"{Server}/{name[..^(name.EndsWith(BundleEnding, StringComparison.Ordinal) ? BundleEnding.Length : 0)]}.zip");
                yield return request;
                if (!request.HasFailed && (!sizeDic.TryGetValue(name, out var size) || size == request.Bytes.Length)) file = request.Bytes;
            }

            if (file is null)
            {
                AskToRetry(() => StartRoutine(downLoadResource()));
                yield break;
            }

            SafeFile.Write($"{Bundles}/{name}", file);
            update.Dequeue();
            updateVO.doneSize += sizeDic.GetValueOrDefault(name);
            UpdatePercent();
        }

        saveVersion();
    }

    // The version comes last: until it stands, the next start checks everything again.
    private void saveVersion()
    {
        File.Move($"{Bundles}/new{GM.sysPlatform}", $"{Bundles}/{GM.sysPlatform}", overwrite: true);
        SafeFile.Write(GM.versionPath, string.Create(CultureInfo.InvariantCulture, $"{curversion};{GM.scriptVersion}\n"));
        UpdateDone();
        GM.resVersion = curversion;
    }

    private static void AskToRetry(Action again)
    {
        var dialog = Dialog(UI);
        dialog.setVersionCheck(() =>
        {
            dialog.Node.Destroy();
            again();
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

    private static int Number(string? text) => int.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : 0;
}
