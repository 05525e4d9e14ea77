using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Orvane.Engine;

/// <summary>Finds out whether there is a graphics card. A driver that only imitates one is slower than painting.</summary>
internal static unsafe class GraphicsCard
{
    private const int RendererName = 0x1F01;
    private const string Painted = "software";

    [SameInEveryRun] private static readonly string[] imitations = ["llvmpipe", "softpipe", "swrast", "SwiftShader", "Software Rasterizer", "GDI Generic", "Basic Render"];

    public static CardDevice? Open(SDL_Window* window)
    {
        // Whoever names a driver, as the drawing library lets everybody do, gets it.
        var isNamed = !string.IsNullOrEmpty(SDL_GetHint(SDL_HINT_RENDER_DRIVER));
        if (!isNamed && IsSurelyMissing()) return null;

        var renderer = SDL_CreateRenderer(window, (string?)null);
        if (renderer == null) return null;
        if (SDL_GetRendererName(renderer) != Painted && (isNamed || !IsImitation())) return new CardDevice(renderer);

        SDL_DestroyRenderer(renderer);
        return null;
    }

    // Looking for the card's driver takes time, and an imitation takes memory too.
    private static bool IsSurelyMissing() =>
        OperatingSystem.IsLinux() && !Directory.Exists("/dev/dri") && !File.Exists("/dev/nvidiactl") && !File.Exists("/dev/dxg");

    private static bool IsImitation()
    {
        var ask = (delegate* unmanaged<int, byte*>)SDL_GL_GetProcAddress("glGetString");
        if (ask == null || SDL_GL_GetCurrentContext() == null) return false;

        var name = Marshal.PtrToStringUTF8((nint)ask(RendererName)) ?? "";
        return Array.Exists(imitations, imitation => name.Contains(imitation, StringComparison.OrdinalIgnoreCase));
    }
}
