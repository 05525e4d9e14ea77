using System.Runtime.InteropServices;
using System.Text;

namespace Orvane.Desktop;

/// <summary>
/// On Windows a program with a window has no console of its own. The game writes on that of whoever has started it from one,
/// and else says in a small window why it can't play.
/// </summary>
internal static partial class WindowsConsole
{
    private const int OfTheStarter = -1;
    private const int ErrorSign = 0x10;

    private static bool isThere;

    public static void Join()
    {
        if (!OperatingSystem.IsWindows()) return;

        isThere = AttachConsole(OfTheStarter) != 0;
        // The log has Chinese signs.
        Console.OutputEncoding = Encoding.UTF8;
    }

    public static void Tell(string text)
    {
        Console.Error.WriteLine(text);
        if (OperatingSystem.IsWindows() && !isThere) _ = MessageBoxW(0, text, Launcher.Title, ErrorSign);
    }

    [LibraryImport("kernel32.dll")]
    private static partial int AttachConsole(int process);

    [LibraryImport("user32.dll", StringMarshalling = StringMarshalling.Utf16)]
    private static partial int MessageBoxW(nint owner, string text, string title, int kind);
}
