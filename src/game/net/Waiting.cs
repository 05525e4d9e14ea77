/*
 * Subscribes a handler to one named notification on the facade's view, starting in the constructor
 * and ending with Cancle. The view calls the subclass's Receive, which passes the notification on
 * through Handle. DisposableMessageReceiver cancels itself after the handler returns, unless Rearm
 * was called meanwhile.
 */
using Orvane.Engine;

namespace Orvane;

/// <summary>Waits for one notification and hands it to a handler.</summary>
public abstract class BaseMessageReceiver
{
    private readonly HandleDelegate? handler;
    private readonly string? notificationName;
    private bool isRegistered;

    protected BaseMessageReceiver(HandleDelegate? handler, string? notificationName)
    {
        this.handler = handler;
        this.notificationName = notificationName;
        if (!Registe()) Log.Warning($"MessageReceiver for {notificationName} Auto Registe Fail, You Need To Registe Manually Later");
    }

    public delegate void HandleDelegate(Notification notification);

    public bool Registe()
    {
        // A second call while registered fails too, so one receiver can't observe the same
        // notification twice.
        if (handler is null || string.IsNullOrEmpty(notificationName) || isRegistered)
        {
            Log.Warning("MessageReceiver Registe Fail");
            return false;
        }

        MvcExpand.EXP_RegisterObserver(ApplicationFacade.Instance.View, notificationName, Receive, this);
        return isRegistered = true;
    }

    public bool Cancle()
    {
        if (!isRegistered) return false;

        // The name can't be null here, since isRegistered is set only after Registe has checked
        // it.
        MvcExpand.EXP_RemoveObserver(ApplicationFacade.Instance.View, notificationName!, this);
        isRegistered = false;
        return true;
    }

    protected void Handle(Notification notification) => handler?.Invoke(notification);

    protected abstract void Receive(Notification notification);
}

/// <summary>Hears the first notification only.</summary>
public sealed class DisposableMessageReceiver(BaseMessageReceiver.HandleDelegate? handler, string? notificationName) : BaseMessageReceiver(handler, notificationName)
{
    private bool isRearmed;

    /// <summary>Called by its handler: the next notification is to be heard as well.</summary>
    public void Rearm() => isRearmed = true;

    protected override void Receive(Notification notification)
    {
        // The handler runs before the flag is read, so that a Rearm made inside it counts. One
        // Rearm buys one more notification, then it must be called again.
        Handle(notification);
        if (isRearmed) isRearmed = false;
        else Cancle();
    }
}
