/*
 * Opens the game's window, chooses how it is drawn, and translates between window coordinates and
 * picture pixels. The constructor opens the device and calls Fit; after that TakeReports handles
 * the queued events and Present draws when the canvas has work. A resize runs in two steps: Place
 * moves and scales device.Frame at once, and Fit gives Screen the new size after the window has
 * rested. ToPixel and ToWindow read the same Frame, so Place must have run on a device before they
 * are used.
 */
using System.Numerics;
using SDL;
using static SDL.SDL3;

namespace Orvane.Engine;

/// <summary>There is nothing to open a window on.</summary>
public sealed class NoDisplayException(string message) : Exception(message);

/// <summary>
/// The game's window. The picture keeps the aspect that it has at the start; resizing only scales it, the rest stays dark.
/// </summary>
internal sealed unsafe class Window : IDisposable
{
    private const int StartWidth = 720;
    private const int StartHeight = 1280;
    /// <summary>
    /// Seconds without another resize event before Fit runs.
    /// </summary>
    private const double RescaleAfter = 0.25;

    private SDL_Window* window;
    private DrawingDevice device;
    /// <summary>
    /// 0 until the first Place, which takes it from the window's size, held between 0.45 and 0.625;
    /// later calls keep it.
    /// </summary>
    private float aspect;
    /// <summary>
    /// Clock.Uptime of the latest resize event; -1 while none is waiting for Fit.
    /// </summary>
    private double resizedAt = -1;

    public Window(string title, int width = 0, int height = 0)
    {
        if (!SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO))
            throw new NoDisplayException(Environment.GetEnvironmentVariable("DISPLAY") is { Length: > 0 } name ? $"The display {name} can't be reached." : "There is no display.");

        SDL_DisableScreenSaver();
        if (width <= 0 || height <= 0) (width, height) = FitDisplay();
        window = SDL_CreateWindow(title, width, height, SDL_WindowFlags.SDL_WINDOW_RESIZABLE | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY);
        if (window == null) throw new InvalidOperationException($"The window can't be opened: {SDL_GetError()}");

        device = Open();
        Fit();
    }

    public static void WaitUntil(double uptime)
    {
        // Uptime is in seconds and SDL waits in nanoseconds: 0.016 left becomes 16,000,000. A time
        // already past must not reach the cast to an unsigned number.
        var left = uptime - Clock.Uptime;
        if (left > 0) SDL_DelayNS((ulong)(left * 1e9));
    }

    /// <summary>Nobody can see it.</summary>
    public bool IsHidden { get; private set; }

    /// <summary>There is no graphics card, and each changed pixel costs.</summary>
    public bool IsPainted => device is PaintedWindow;

    /// <summary>Takes what the system reports; the doings of the player's hand go on to the input.</summary>
    public void TakeReports()
    {
        SDL_Event report;
        while (SDL_PollEvent(&report))
        {
            switch (report.Type)
            {
                case SDL_EventType.SDL_EVENT_QUIT:
                case SDL_EventType.SDL_EVENT_WINDOW_CLOSE_REQUESTED:
                    Runtime.Current.Quit();
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_PIXEL_SIZE_CHANGED:
                case SDL_EventType.SDL_EVENT_WINDOW_RESIZED:
                    // Each further event starts the wait again, so Fit doesn't run while they keep
                    // coming.
                    resizedAt = Clock.Uptime;
                    Place();
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_MINIMIZED:
                case SDL_EventType.SDL_EVENT_WINDOW_HIDDEN:
                    IsHidden = true;
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_RESTORED:
                case SDL_EventType.SDL_EVENT_WINDOW_SHOWN:
                case SDL_EventType.SDL_EVENT_WINDOW_EXPOSED:
                    IsHidden = false;
                    Repaint();
                    break;
                case SDL_EventType.SDL_EVENT_RENDER_TARGETS_RESET:
                    (device as CardDevice)?.DropLayers();
                    Repaint();
                    break;
                case SDL_EventType.SDL_EVENT_RENDER_DEVICE_RESET:
                    (device as CardDevice)?.Restore();
                    Repaint();
                    break;
                case SDL_EventType.SDL_EVENT_RENDER_DEVICE_LOST:
                    (device as CardDevice)?.Restore();
                    device.Dispose();
                    device = Open();
                    // The new device has not been given a Frame yet, so Place has to follow; it
                    // also repaints.
                    Place();
                    break;
                default:
                    WindowInput.Take(report, ToPixel);
                    break;
            }
        }

        // While the window is being pulled the old pictures are stretched; once it rests they are drawn anew, sharp.
        if (resizedAt >= 0 && Clock.Uptime - resizedAt > RescaleAfter) Fit();
        WindowInput.Attend(window, ToWindow);
    }

    /// <summary>Moves or presses the mouse at a point of the picture, as the system would report it.</summary>
    public void PushMouse(SDL_EventType type, Vector2 pixel)
    {
        // The report goes through SDL's queue and ToPixel like a real one, so it must carry window
        // coordinates.
        var place = ToWindow(pixel);
        var report = new SDL_Event();
        if (type == SDL_EventType.SDL_EVENT_MOUSE_MOTION)
        {
            report.motion = new SDL_MouseMotionEvent { type = type, x = place.X, y = place.Y, windowID = SDL_GetWindowID(window) };
        }
        else
        {
            report.button = new SDL_MouseButtonEvent
            {
                type = type, x = place.X, y = place.Y, button = (byte)SDLButton.SDL_BUTTON_LEFT, clicks = 1,
                down = type == SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN, windowID = SDL_GetWindowID(window),
            };
        }

        SDL_PushEvent(&report);
    }

    public void PushKey(SDL_Keycode key)
    {
        var report = new SDL_Event { key = new SDL_KeyboardEvent { type = SDL_EventType.SDL_EVENT_KEY_DOWN, key = key, down = true, windowID = SDL_GetWindowID(window) } };
        SDL_PushEvent(&report);
        // SDL_PushEvent copies the report into the queue, so the same one can be changed and
        // pushed again as the release.
        report.key.type = SDL_EventType.SDL_EVENT_KEY_UP;
        report.key.down = false;
        SDL_PushEvent(&report);
    }

    /// <summary>Nobody looks: the game goes on without drawing.</summary>
    internal bool Rests { get; set; }

    public void Present()
    {
        if (IsHidden || Rests || !Canvas.Current.Work()) return;

        Canvas.Current.Draw(device);
    }

    /// <summary>The picture as it is now, as a PNG file.</summary>
    public byte[] Shot() => device.Shot();

    public void Dispose()
    {
        // The device goes first: PaintedWindow gives back the window's surface and needs the
        // window still open for that.
        device.Dispose();
        if (window != null) SDL_DestroyWindow(window);
        window = null;
    }

    private static (int Width, int Height) FitDisplay()
    {
        SDL_Rect room;
        if (!SDL_GetDisplayUsableBounds(SDL_GetPrimaryDisplay(), &room) || room.h <= 0) return (StartWidth, StartHeight);

        // Of a usable height of 1040, 92% is taken: height 956, width 956 * 720 / 1280 = 537.
        // Multiplying first matters, as 720 / 1280 alone is 0 in whole numbers.
        var height = Math.Min(StartHeight, (int)(room.h * 0.92f));
        return (height * StartWidth / StartHeight, height);
    }

    private DrawingDevice Open()
    {
        if (GraphicsCard.Open(window) is { } card)
        {
            Log.Info($"Drawing with {SDL_GetRendererName(card.Renderer)}.");
            return card;
        }

        Log.Info("Drawing without a graphics card.");
        // The finished picture would else pass through an imitated one.
        if (SDL_GetCurrentVideoDriver() == "x11") SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0"u8);
        return new PaintedWindow(window);
    }

    private void Repaint()
    {
        // PaintedWindow clears isWhole here and so copies the whole picture at its next Draw.
        device.Repaint();
        Canvas.Current.Repaint();
    }

    // The largest picture of the kept aspect that the window holds.
    private void Place()
    {
        int width, height;
        SDL_GetWindowSizeInPixels(window, &width, &height);
        width = Math.Max(1, width);
        height = Math.Max(1, height);
        if (aspect == 0) aspect = Screen.FitAspect((float)width / height);

        // With aspect 0.5625 a window of 1920 x 1280 gives 720 x 1280 with 600 dark pixels on
        // either side; one of 360 x 1280 is limited by its width and gives 360 x 640 at y 320.
        var wide = Math.Min(width, (int)MathF.Round(height * aspect));
        var high = Math.Min(height, (int)MathF.Round(wide / aspect));
        device.Frame = new SDL_Rect { x = (width - wide) / 2, y = (height - high) / 2, w = wide, h = high };
        Repaint();
    }

    private void Fit()
    {
        resizedAt = -1;
        // Place comes first because it sets the Frame whose size Screen takes over. From then on a
        // picture pixel is a window pixel, until the next resize.
        Place();
        Screen.Resize(device.Frame.w, device.Frame.h);
        (device as CardDevice)?.DropLayers();
    }

    /// <summary>
    /// Window units times density are pixels; less the frame's corner and times stretch they are
    /// picture pixels, with y counted from the bottom. With density 2, Frame at 100, 0 and 1000
    /// high, and Screen.Height 500, the point 150, 100 becomes 100, 400. Points on the dark borders
    /// give values outside the picture.
    /// </summary>
    private Vector2 ToPixel(float x, float y)
    {
        var density = SDL_GetWindowPixelDensity(window);
        var stretch = (float)Screen.Height / device.Frame.h;
        return new Vector2(((x * density) - device.Frame.x) * stretch, Screen.Height - (((y * density) - device.Frame.y) * stretch));
    }

    /// <summary>
    /// Undoes ToPixel in reverse order: with the same numbers 100, 400 becomes 150, 100 again.
    /// </summary>
    private Vector2 ToWindow(Vector2 pixel)
    {
        var density = SDL_GetWindowPixelDensity(window);
        var stretch = (float)Screen.Height / device.Frame.h;
        return new Vector2(((pixel.X / stretch) + device.Frame.x) / density, (((Screen.Height - pixel.Y) / stretch) + device.Frame.y) / density);
    }
}
