using static SDL.SDL3;

namespace Orvane.Engine;

/// <summary>What was copied last, here or in another program. A stepped run has a clipboard of its own.</summary>
public static class Clipboard
{
    private static readonly PerRun<Box> box = new(() => new Box());

    private sealed class Box
    {
        public string Text = "";
    }

    public static string Text
    {
        get => Runtime.Current.Options.Stepped ? box.Value.Text : SDL_GetClipboardText() ?? "";
        set
        {
            if (Runtime.Current.Options.Stepped) box.Value.Text = value;
            else if (!SDL_SetClipboardText(value)) Log.Warning($"The clipboard did not take a text ({SDL_GetError()}).");
        }
    }
}
