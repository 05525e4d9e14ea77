namespace Orvane.Engine;

/// <summary>The device the game runs on.</summary>
public static class Device
{
    private const string IdKey = "device_id";

    /// <summary>Random, made once and kept.</summary>
    public static string Id
    {
        get
        {
            if (Preferences.GetText(IdKey) is { Length: > 0 } known) return known;

            var made = Guid.NewGuid().ToString("N");
            Preferences.Set(IdKey, made);
            return made;
        }
    }
}
