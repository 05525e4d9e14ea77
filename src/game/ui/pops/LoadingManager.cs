using Orvane.Engine;

namespace Orvane;

/// <summary>
/// Shows the spinner while screens wait, if that takes longer than a moment. Every wait ends: with its notification, with a refusal,
/// with the connection or with the player's patience; then the page can be used again.
/// </summary>
public sealed class LoadingManager : BaseGO
{
    private const float Patience = 30;
    internal const string TooLong = "网络有点慢，请稍后再试";

    private static readonly Only<LoadingManager> only = new();

    private readonly List<Wait> waits = [];
    private Routine? delayed;
    private bool isShown;

    private sealed class Wait
    {
        public required Action<Notification> Handler;
        public required DisposableMessageReceiver? Receiver;
        public required Action? Ended;
        public required Request? Request;
        public required double Until;
        public Notification? Heard;
        public bool IsAnswered;
    }

    public static LoadingManager? Instance => only.Now;

    public bool IsWaiting => waits.Count > 0;

    /// <summary>Waits for a notification.</summary>
    /// <param name="request">The request whose answer brings it: the wait also ends when that one is refused or lost.</param>
    /// <param name="ended">Runs whenever the wait is over, with or without success, after the handler.</param>
    /// <param name="patience">Seconds.</param>
    public static void Show(string notification, Action<Notification> handler, Request? request = null, Action? ended = null, float patience = Patience) =>
        Instance?.Begin(notification, handler, request, ended, patience);

    public static void Show<T>(Notice<T> notice, Action<T> handler, Request? request = null, Action? ended = null, float patience = Patience) =>
        Show(notice.Name, notification => handler((T)notification.Body!), request, ended, patience);

    public static void Show(Notice notice, Action handler, Request? request = null, Action? ended = null, float patience = Patience) =>
        Show(notice.Name, _ => handler(), request, ended, patience);

    /// <summary>Waits for the answer to a request that is about to go out, whatever it is.</summary>
    public static void Show(Request request) => Instance?.Begin(null, static _ => { }, request, null, Patience);

    /// <summary>Ends all waits without their handlers: the scene they belong to is gone.</summary>
    public void EndAll()
    {
        foreach (var wait in waits.ToArray()) End(wait);
    }

    protected override void InitialAction() => only.Now = this;

    protected override void Created() => Initial();

    protected override void EveryFrame()
    {
        if (waits.Find(static wait => Clock.Uptime > wait.Until) is not { } late) return;

        End(late);
        GM.facade.Send(Notices.ShowBubble, TooLong);
    }

    private void Begin(string? notification, Action<Notification> handler, Request? request, Action? ended, float patience)
    {
        Wait wait = null!;
        wait = new Wait
        {
            Handler = handler,
            Receiver = notification is null ? null : new DisposableMessageReceiver(heard => Hear(wait, heard), notification),
            Ended = ended,
            Request = request,
            Until = Clock.Uptime + patience,
        };
        waits.Add(wait);
        if (request is not null) NetManager.Instance.Ended.Add(Answered);
        if (!isShown && delayed is not { IsDone: false }) delayed = StartRoutine(Config.Coroutine.DelayCoroutine(ShowSpinner, Config.ReadOnly_ShowLoadingDelay));
    }

    private void Hear(Wait wait, Notification heard)
    {
        wait.Heard = heard;
        if (wait.Request is null || wait.IsAnswered) Succeed(wait);
        // The same news may come again before the answer; the latest counts.
        else wait.Receiver!.Rearm();
    }

    private void Answered((Request Request, NetOutcome Outcome) end)
    {
        foreach (var wait in waits.FindAll(wait => wait.Request == end.Request))
        {
            wait.IsAnswered = end.Outcome == NetOutcome.Answered && wait.Receiver is not null;
            if (!wait.IsAnswered) End(wait);
            else if (wait.Heard is not null) Succeed(wait);
        }
    }

    private void Succeed(Wait wait)
    {
        var ended = wait.Ended;
        wait.Ended = null;
        End(wait);
        Runtime.Guard(wait.Handler, wait.Heard!);
        ended?.Invoke();
    }

    private void End(Wait wait)
    {
        if (!waits.Remove(wait)) return;

        wait.Receiver?.Cancle();
        if (waits.Count == 0) HideSpinner();
        wait.Ended?.Invoke();
    }

    private void ShowSpinner()
    {
        if (waits.Count == 0) return;

        isShown = true;
        NetManager.Instance.CloseManager.EnableReconnectEffect(true, false);
    }

    private void HideSpinner()
    {
        delayed?.Stop();
        if (!isShown) return;

        isShown = false;
        NetManager.Instance.CloseManager.EnableReconnectEffect(false, false);
    }
}
