using System.Collections;
using Orvane.Engine;

namespace Orvane;

/// <summary>Every twelve hours the index knight gives a heart.</summary>
public sealed partial class MainUI
{
    private Routine? counting;

    // The button is gone from the tap on: one heart, one request.
    private void ClickHeart()
    {
        BTN_Heart.Node.Active = false;
        var request = new GetIntimacyRQ();
        var heard = new DisposableMessageReceiver(_ => ReceiveHeart(), Notices.ReceiveHeart.Name);
        NetManager.Send(request, null, _ =>
        {
            heard.Cancle();
            StartHeartCount();
        });
    }

    private void ReceiveHeart()
    {
        StartHeartCount();
        if (Players.GetIndexKnight()?.Code is { } code && DailyLine(code) is { } line)
            GM.facade.Send(Notices.Dialogue, new DialogueVO { DailyDialogue = line });
    }

    private void StartHeartCount()
    {
        counting?.Stop();
        counting = NetManager.Instance.StartRoutine(HeartCoroutine());
    }

    /// <summary>Shows the heart when its time has come. Hosted outside the page, since it runs on while the page is hidden.</summary>
    private IEnumerator HeartCoroutine()
    {
        string? last = null;
        var next = DateTime.MaxValue;
        while (this.Alive())
        {
            if (GameManager.GetPlayerData() is { } player)
            {
                var now = GameManager.ServerTime;
                if (next == DateTime.MaxValue || player.LastIntimacyTime != last) next = NextHeart(player, now);
                last = player.LastIntimacyTime;
                if (next <= now)
                {
                    BTN_Heart.Node.Active = true;
                    yield break;
                }
            }

            yield return Yielders.GetWaitForSeconds(1);
        }
    }

    /// <summary>Twelve hours after the last heart; a day after it when the count starts later than that with a heart in store.</summary>
    public static DateTime NextHeart(Client player, DateTime now)
    {
        if (!DateTime.TryParse(player.LastIntimacyTime, out var last)) return DateTime.MinValue;

        var gap = Config.Readonly.HeartGap;
        return last + (player.LastIntimacyValue >= 1 && now - last > gap ? 2 * gap : gap);
    }
}
