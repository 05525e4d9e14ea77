using static SDL.SDL3;

namespace Orvane.Engine;

/// <summary>Pages outside the game.</summary>
public static class Web
{
    /// <summary>Opens an address in the player's browser. Only web addresses are opened.</summary>
    public static void Open(string address)
    {
        if (!Uri.TryCreate(address, UriKind.Absolute, out var uri) || uri.Scheme is not ("http" or "https"))
        {
            Log.Warning("Only web addresses can be opened.");
            return;
        }

        if (!Runtime.Current.Options.Stepped) SDL_OpenURL(uri.AbsoluteUri);
    }
}
