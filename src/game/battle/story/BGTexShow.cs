using System.Collections;
using System.IO.Compression;
using Orvane.Engine;

namespace Orvane;

/// <summary>A picture behind a story. It changes only when another one is asked for.</summary>
public sealed class BGTexShow : Script
{
    private const int MostTries = 3;
    private const int PieceSize = 2048;
    private const string Packed = ".zip";

    private Action? callBack;

    /// <summary>The name of the picture that was asked for last.</summary>
    public string curName { get; private set; } = "";

    public PictureWidget tex { get; private set; } = null!;

    /// <param name="callBack">Loads the new picture and lets it appear.</param>
    public void setTexAlpha(string texName, string texFileName, Action? callBack)
    {
        this.callBack = callBack;
        setTex(texName, texFileName);
    }

    public void setTex(string texName, string texFileName)
    {
        if (texName == curName) return;

        callBack?.Invoke();
        curName = texName;
    }

    public void setMainTexture(string texName, string texFileName)
    {
        curName = texName;
        tex.Picture = Folders.IsInside($"{GM.basePath}/{texFileName}", texName) ? GM.asset.getTexture(texName, texFileName) : null;
    }

    public void Clear()
    {
        curName = "";
        tex.Picture = null;
    }

    /// <summary>
    /// Gets a picture from the resource server, to be found among the downloaded bundles from then on.
    /// Whatever happens, the story goes on: the action comes in the end.
    /// </summary>
    public IEnumerator DownLoadTex(string texName, string texFileName)
    {
        var folder = $"{GM.basePath}/{GM.sysPlatform}/downres/{texFileName}";
        var name = texName.ToLowerInvariant();
        if (Folders.IsInside(folder, name))
        {
            for (var tries = 0; tries < MostTries; tries++)
            {
                var request = WebRequest.Get($"{GM.ResURL}{GM.sysPlatform}_{GM.resVersion}/downres/{texFileName}/{name}{Packed}");
                yield return request;
                if (request.HasFailed) continue;

                Keep($"{folder}/{name}", request.Bytes);
                break;
            }
        }
        else
        {
            Log.Warning($"{name} is no name for a picture.");
        }

        callBack?.Invoke();
    }

    /// <returns>Whether the whole file could be unpacked.</returns>
    public static bool DecompressFileGZIP(string inFile, string outFile)
    {
        try
        {
            using var packed = new GZipStream(File.OpenRead(inFile), CompressionMode.Decompress);
            using var plain = File.Create(outFile);
            packed.CopyTo(plain, PieceSize);
            return true;
        }
        catch (Exception error) when (error is IOException or InvalidDataException or UnauthorizedAccessException)
        {
            Log.Warning($"{Path.GetFileName(inFile)} can't be unpacked: {error.Message}");
            return false;
        }
    }

    protected override void Created() => tex = Node.GetOrAdd<PictureWidget>();

    private static void Keep(string path, byte[] bytes)
    {
        try
        {
            SafeFile.Write(path + Packed, bytes);
            // Half a bundle would be taken for a whole one at the next start.
            if (!DecompressFileGZIP(path + Packed, path + AssetManager.BundleEnding)) File.Delete(path + AssetManager.BundleEnding);
            File.Delete(path + Packed);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"A picture can't be kept: {error.Message}");
        }
    }
}
