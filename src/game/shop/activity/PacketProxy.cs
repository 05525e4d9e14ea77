using Orvane.Engine;

namespace Orvane;

/// <summary>Red packets: three a day, some hours apart. All goes by the server's clock.</summary>
public sealed class PacketProxy() : Proxy(NAME)
{
    public const string NAME = "PacketProxy";

    private const string TimeForm = "yyyy-MM-dd HH:mm:ss";

    /// <summary>Seconds between two looks at the clock. The machine may sleep until the next packet is due.</summary>
    private const float Watch = 10;

    private static readonly PerRun<Packets> packets = new(() => new Packets());

    private sealed class Packets
    {
        public int Opened;
        public string? Last;
        public bool HasAward;
    }

    /// <summary>Packets opened today.</summary>
    public static int hasGetTime => packets.Value.Opened;

    public static string? lastGetTime => packets.Value.Last;

    /// <summary>One can be opened now.</summary>
    public static bool hasPacketAward => packets.Value.HasAward;

    public static DateTime lastGetDateTime => DateTime.TryParse(lastGetTime, out var time) ? time : DateTime.MinValue;

    /// <summary>The next player begins anew.</summary>
    public static void Clear()
    {
        packets.Value = new Packets();
        Timer.cancelInvoke(flushAwardState);
    }

    public static void checkPacketAward() => NetManager.Send(new ActivityRQ { Type = ActivityRQ.RedPacketState }, reply =>
    {
        packets.Value.Last = SerializerExtension.Deserialize<string>(reply.Body);
        packets.Value.Opened = reply.InfoCode;
        flushAwardState();
    });

    /// <summary>A packet was opened just now.</summary>
    public static void Take()
    {
        packets.Value.Opened++;
        packets.Value.Last = GameManager.ServerTime.ToString(TimeForm);
        flushAwardState();
    }

    /// <summary>Shows or hides the button and its dot, and plans when to do so again.</summary>
    public static void flushAwardState()
    {
        var now = GameManager.ServerTime;
        var next = lastGetTime is null ? now : lastGetDateTime + Waits.RedPacket;
        // The festival may have ended since this was planned.
        var isOffered = ActivityProxy.HasNewYearAct && hasGetTime < Limits.RedPacketsADay;
        packets.Value.HasAward = isOffered && next <= now;
        GM.facade.Send(Notices.ActivityButton, ["packet_btn", isOffered ? "true" : "false", hasPacketAward ? "true" : "false"]);
        if (isOffered && next > now) Timer.invoke(flushAwardState, Watch);
    }
}
