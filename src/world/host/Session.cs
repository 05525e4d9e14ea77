namespace Orvane.World;

/// <summary>One client's conversation with the world, whatever carries its frames. Only the world's loop touches it.</summary>
internal sealed class Session(Action<byte[]> send, Action close, Action welcome, double now)
{
    private readonly List<byte[]> held = [];
    private double heldUntil;

    /// <summary>Seconds of the clock at which it began, and at which the client was last heard.</summary>
    public double Begun { get; } = now;

    public double LastHeard { get; set; } = now;

    /// <summary>Somebody else plays with this account now; the client gets a moment to leave.</summary>
    public double? LeaveBy { get; set; }

    /// <summary>0 until somebody has signed on.</summary>
    public int Account { get; set; }

    /// <summary>It has a place in the world. Who has been replaced has none any more.</summary>
    public bool IsSignedOn => Account != 0 && LeaveBy is null;

    /// <summary>0 while the account has no character.</summary>
    public int Player { get; set; }

    public string Token { get; set; } = "";

    public string UserCode { get; set; } = "";

    public void Send(byte[] frame) => send(frame);

    /// <summary>A push. One that comes while the client still builds its screens waits.</summary>
    public void Push(byte[] frame)
    {
        if (heldUntil > 0) held.Add(frame);
        else send(frame);
    }

    public void HoldPushes(double until) => heldUntil = until;

    public void ReleasePushes(double now = double.MaxValue)
    {
        if (now < heldUntil) return;

        heldUntil = 0;
        foreach (var frame in held) send(frame);
        held.Clear();
    }

    /// <summary>Somebody has signed on.</summary>
    public void Welcome() => welcome();

    public void Close() => close();
}
