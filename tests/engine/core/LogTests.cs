/*
 * Checks that Log.Error survives a console that refuses the line, and still counts the error.
 */
namespace Orvane.Engine.Tests.Core;

public sealed class LogTests
{
    private sealed class FullDisk : StringWriter
    {
        public override void WriteLine(string? value) => throw new IOException("No space left on device");
    }

    // Many desktops write the console into a file.
    [Fact]
    public void A_line_that_finds_no_room_stops_nothing()
    {
        using var run = new Runtime(new RunOptions { Stepped = true });
        var console = Console.Error;
        Console.SetError(new FullDisk());
        try
        {
            Log.Error("lost");
        }
        finally
        {
            // Console.Error belongs to the whole process, so it is put back even when the call
            // throws, before later tests write to it.
            Console.SetError(console);
        }

        Assert.Equal(1, Log.Errors);
    }
}
