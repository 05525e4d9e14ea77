/*
 * Exercises four separate helpers: the debug output of the network client, finger handlers on a
 * node, the crash window and the reading of a notice from JSON. The tests share no state of their
 * own; the first three run inside an entered game, while the last needs nothing but the
 * serializer.
 */
using System.Text.Json;
using NetCore;
using Orvane.Engine;

namespace Orvane.Game.Tests.Drawer;

/// <summary>Small things that nothing in the game asks for today.</summary>
public sealed class UnaskedTests
{
    [Fact]
    public void The_connection_tells_its_sink_what_comes_and_goes()
    {
        using var game = new TestGame().EnterMain();
        // A concurrent queue lets the client write from another thread while the test reads the
        // lines.
        var lines = new System.Collections.Concurrent.ConcurrentQueue<string>();
        NetCoreClient.DebugInfo = lines.Enqueue;
        NetCoreClient.Connect("127.0.0.1", game.World.GamePort);
        // The long step gives the heartbeat time to be sent; the wait after it is for a "get "
        // line.
        game.Step(11);
        game.RunUntil(() => lines.Any(static line => line.StartsWith("get ", StringComparison.Ordinal)));

        Assert.Contains("get ipaddress:127.0.0.1", lines);
        Assert.Contains(lines, static line => line.StartsWith("send heart:", StringComparison.Ordinal));
        Assert.Contains(lines, static line => line.StartsWith("received message,size:", StringComparison.Ordinal));
        Assert.Contains("code:100", lines);
        Assert.Contains(lines, static line => line.StartsWith("rec heart:", StringComparison.Ordinal) && line.Contains(',', StringComparison.Ordinal));
    }

    [Fact]
    public void Handlers_of_a_finger_take_the_place_of_earlier_ones()
    {
        using var game = new TestGame().EnterMain();
        var heard = "";
        var button = Node.Copy(GM.asset.loadCommPrefab("TestPage")).AllBelow<Sprite>()[0].Node;
        // With no handler at all there is nothing to return.
        Assert.Null(ViewUtil.AddEventTrigger(button, null));
        ViewUtil.AddEventTrigger(button, null, () => heard += "old ");
        // The handlers are passed as over, down and up but are called below as down, over and up,
        // so a mix-up would show in the text. "old " must be missing, because the second call
        // replaces the earlier down handler. The returned handler is the last one, for release.
        var last = ViewUtil.AddEventTrigger(button, () => heard += "over ", () => heard += "down ", () => heard += "up");

        var trigger = button.Get<EventTrigger>()!;
        Assert.Same(trigger.onRelease, last);
        ((IPressable)trigger).Pressed(true);
        ((IDragOver)trigger).DraggedOver();
        ((IPressable)trigger).Pressed(false);
        Assert.Equal("down over up", heard);
    }

    [Fact]
    public void A_report_of_a_crash_needs_no_tween()
    {
        using var game = new TestGame().EnterMain();
        var window = new Node("crash");
        // The window starts inactive so that Pop has something to change.
        window.Active = false;
        var (panel, report) = (window.Add<Panel>(), window.Add<CrashReportPop>());
        report.Initial(null);
        report.SetDepth(120);
        report.Pop();
        // One call of SetDepth has to set both the depth and the order of the panel.
        Assert.Equal((true, 120, 120), (window.Active, panel.Depth, panel.Order));
        report.Push();
        Assert.False(window.Active);
    }

    /// <summary>
    /// The content lies one level deeper, so the notice must be read as an object and not as plain
    /// text.
    /// </summary>
    [Fact]
    public void A_notice_can_come_as_a_record() =>
        Assert.Equal("开门了", JsonSerializer.Deserialize<ASPVO>("""{"code":"0","message":"","notice":{"content":"开门了"}}""")!.notice!.content);
}
