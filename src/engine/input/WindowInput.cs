using System.Numerics;
using SDL;
using static SDL.SDL3;

namespace Orvane.Engine;

/// <summary>Translates what the window reports into the doings of a hand, and tells the system's input method where the caret is.</summary>
internal static unsafe class WindowInput
{
    [SameInEveryRun] private static readonly Dictionary<SDL_Keycode, Key> keys = new()
    {
        [SDL_Keycode.SDLK_ESCAPE] = Key.Escape,
        [SDL_Keycode.SDLK_AC_BACK] = Key.Escape,
        [SDL_Keycode.SDLK_RETURN] = Key.Enter,
        [SDL_Keycode.SDLK_KP_ENTER] = Key.Enter,
        [SDL_Keycode.SDLK_TAB] = Key.Tab,
        [SDL_Keycode.SDLK_BACKSPACE] = Key.Backspace,
        [SDL_Keycode.SDLK_DELETE] = Key.Delete,
        [SDL_Keycode.SDLK_LEFT] = Key.Left,
        [SDL_Keycode.SDLK_RIGHT] = Key.Right,
        [SDL_Keycode.SDLK_UP] = Key.Up,
        [SDL_Keycode.SDLK_DOWN] = Key.Down,
        [SDL_Keycode.SDLK_HOME] = Key.Home,
        [SDL_Keycode.SDLK_END] = Key.End,
        [SDL_Keycode.SDLK_A] = Key.A,
        [SDL_Keycode.SDLK_C] = Key.C,
        [SDL_Keycode.SDLK_V] = Key.V,
        [SDL_Keycode.SDLK_X] = Key.X,
    };

    /// <param name="toPixel">From a point of the window, as the system counts, to the screen's pixels from its lower left corner.</param>
    public static void Take(in SDL_Event report, Func<float, float, Vector2> toPixel)
    {
        switch (report.Type)
        {
            case SDL_EventType.SDL_EVENT_MOUSE_MOTION:
                Hand.Move(toPixel(report.motion.x, report.motion.y));
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN when report.button.Button == SDLButton.SDL_BUTTON_LEFT:
                Hand.Down(toPixel(report.button.x, report.button.y));
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP when report.button.Button == SDLButton.SDL_BUTTON_LEFT:
                Hand.Up(toPixel(report.button.x, report.button.y));
                break;
            case SDL_EventType.SDL_EVENT_KEY_DOWN when keys.TryGetValue(report.key.key, out var key):
                // A held key repeats in a text, but nobody wants to leave five pages at once.
                if (key != Key.Escape || !report.key.repeat) Hand.Press(key, Held(report.key.mod));
                break;
            case SDL_EventType.SDL_EVENT_TEXT_INPUT:
                Hand.Type(report.text.GetText() ?? "");
                break;
            case SDL_EventType.SDL_EVENT_TEXT_EDITING:
                var text = report.edit.GetText() ?? "";
                Hand.Compose(text, CaretIn(text, report.edit.start, report.edit.length));
                break;
        }
    }

    /// <summary>Switches the input method on while a text field has the focus. Called once a frame.</summary>
    /// <param name="toWindow">From the screen's pixels back to the window's own points.</param>
    public static void Attend(SDL_Window* window, Func<Vector2, Vector2> toWindow)
    {
        var isOn = (bool)SDL_TextInputActive(window);
        if (Input.Selected is not { } node || node.Get<ITypedInto>() is not { } field)
        {
            if (isOn) SDL_StopTextInput(window);
            return;
        }

        var caret = toWindow(Sight.Pixel(node, node.ToWorld(field.Caret)));
        var area = new SDL_Rect { x = (int)caret.X, y = (int)caret.Y - CaretHeight, w = 1, h = CaretHeight };
        SDL_SetTextInputArea(window, &area, 0);
        if (!isOn) SDL_StartTextInput(window);
    }

    private const int CaretHeight = 24;

    private static KeyHeld Held(SDL_Keymod mod) =>
        ((mod & SDL_Keymod.SDL_KMOD_SHIFT) != 0 ? KeyHeld.Shift : KeyHeld.None)
        | ((mod & (SDL_Keymod.SDL_KMOD_CTRL | SDL_Keymod.SDL_KMOD_GUI)) != 0 ? KeyHeld.Control : KeyHeld.None);

    // The system counts whole characters, and says nothing when it doesn't know.
    private static int CaretIn(string text, int start, int length)
    {
        if (start < 0) return text.Length;

        var place = 0;
        for (var left = start + Math.Max(0, length); left > 0 && place < text.Length; left--)
            place += char.IsSurrogatePair(text, place) ? 2 : 1;
        return place;
    }
}
