using Orvane.Engine;

namespace Orvane;

/// <summary>Writes pictures where the player finds them.</summary>
public static class Save2iOSAlbum
{
    private const int Width = 800;
    private const int Height = 1280;

    /// <returns>The file.</returns>
    public static string SaveToPersist(Picture texture)
    {
        var file = $"{Folders.Persistent}/{Path.GetFileName(texture.Name)}.png";
        SafeFile.Write(file, Encode2PNG(texture).EncodePng());
        Log.Info($"截屏了一张图片: {file}");
        return file;
    }

    /// <summary>The picture at the size of a screen.</summary>
    public static Picture Encode2PNG(Picture raw)
    {
        var from = raw.GetPixels();
        var pixels = new byte[Width * Height * 4];
        for (var row = 0; row < Height; row++)
        {
            for (var column = 0; column < Width; column++)
            {
                var at = ((raw.Height * row / Height * raw.Width) + (raw.Width * column / Width)) * 4;
                var to = ((row * Width) + column) * 4;
                from.AsSpan(at, 3).CopyTo(pixels.AsSpan(to));
                pixels[to + 3] = byte.MaxValue;
            }
        }

        return Picture.FromPixels(raw.Name, Width, Height, pixels);
    }
}

/// <summary>Shares pictures. No service is built in.</summary>
public sealed class ShareHandler
{
    public void ShareToWeiBo(Picture texture) { }

    public void ShareToWX(Picture texture) { }
}

/// <summary>Goes on to the login scene after a pause.</summary>
public sealed class VideoLogo : Script
{
    private const float Pause = 5;

    protected override void Started() => StartRoutine(Config.Coroutine.DelayCoroutine(static () => Scene.Load(Config.SceneName.Login), Pause));
}

/// <summary>Goes on to the login scene after the player had time to read.</summary>
public sealed class HealthTip : Script
{
    /// <summary>Seconds.</summary>
    public int delay { get; set; }

    protected override void Started() => StartRoutine(Config.Coroutine.DelayCoroutine(static () => Scene.Load(Config.SceneName.Login), delay));
}
