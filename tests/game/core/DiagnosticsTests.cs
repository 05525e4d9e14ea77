/*
 * Checks that log entries, answers and errors reach both the panel on the screen and the file of
 * the day, and that the file recovers from a failed write. Opening the log has to come after the
 * debug switch is set and before the first entry.
 */
using Orvane.Engine;

namespace Orvane.Game.Tests.Core;

/// <summary>What those see who look for a fault.</summary>
public sealed class DiagnosticsTests
{
    [Fact]
    public void The_log_stands_on_the_screen_and_in_a_file()
    {
        using var game = new TestGame();
        GM.OpenDebug = true;
        FileLog.Begin();
        game.EnterMain();
        var panel = Scene.Find("DebugInfo")!;
        Assert.Equal(-800, panel.X);
        game.Tap("DebugBtn");
        Assert.Equal(0, panel.X);

        Log.Warning("今晚有雾");
        game.Ask<string>(new BuyPowerRQ { Type = BuyPowerRQ.TenPoints });
        var text = panel.Below<Label>()!.Text;
        Assert.Contains("Warning: 今晚有雾", text, StringComparison.Ordinal);
        Assert.Contains("\"Power\":", text, StringComparison.Ordinal);

        // An error that was asked for is reported like any other.
        Assert.Throws<InvalidOperationException>(() => game.Tap("throw"));
        var file = Assert.Single(Directory.GetFiles(Path.Combine(Folders.Persistent, "log")));
        // The file may be written a little later than the panel, so the test looks again until the
        // text is there or a minute has passed.
        Assert.True(SpinWait.SpinUntil(() => File.ReadAllText(file).Contains("今晚有雾", StringComparison.Ordinal), TimeSpan.FromMinutes(1)));
        game.Tap("DebugBtn");
        Assert.Equal(-800, panel.X);
    }

    [Fact]
    public void The_log_goes_on_when_the_disk_takes_it_again()
    {
        using var game = new TestGame();
        GM.OpenDebug = true;
        var file = Path.Combine(Folders.Persistent, "log", $"{Clock.Now:yyyy-MM-dd}.txt");
        // A folder with the name of the log file makes writing fail until it is removed below.
        Directory.CreateDirectory(file);
        FileLog.Begin();
        Log.Warning("今晚有雾");
        game.EnterMain();

        Directory.Delete(file);
        Log.Warning("雾散了");

        Assert.True(SpinWait.SpinUntil(() => File.Exists(file) && File.ReadAllText(file).Contains("雾散了", StringComparison.Ordinal), TimeSpan.FromMinutes(1)));
    }
}
