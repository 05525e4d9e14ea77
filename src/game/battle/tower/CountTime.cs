using Orvane;
using Orvane.Engine;

namespace myspace;

/// <summary>Counts down to the tower's new floors, by the clock of the device.</summary>
public sealed class CountTime : Script
{
    private DateTime resetTime;
    private bool hasPassed;
    private bool isTold;

    protected override void Created()
    {
        var now = Clock.Now;
        var hours = now.Hour < Limits.TowerHour ? Limits.TowerHour - now.Hour : Limits.TowerHour + 24 - now.Hour;
        resetTime = now.AddHours(hours).AddMinutes(-now.Minute);
    }

    protected override void Enabled()
    {
        // That clock may be ahead of the server's: after the first reset each showing asks anew.
        isTold = false;
        CallRepeatedly(nameof(SetCountDownTXT), 0, 1);
    }

    protected override void Disabled() => StopCalls(nameof(SetCountDownTXT));

    private void SetCountDownTXT()
    {
        while (Clock.Now >= resetTime) (resetTime, hasPassed, isTold) = (resetTime.AddDays(1), true, false);
        // The device's clock was set back.
        while (resetTime > Clock.Now.AddDays(1)) resetTime = resetTime.AddDays(-1);
        if (Get<Label>() is { } label) label.Text = (resetTime - Clock.Now).ToHours();
        if (!hasPassed || isTold) return;

        isTold = true;
        SendUp("resetData");
    }
}
