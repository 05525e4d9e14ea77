/*
 * A value that pairs a notification's name with its listener, so that MvcExpand can find a
 * recorded observer again without holding the same instance.
 */
namespace Orvane;

/// <summary>One observer that was registered: the notification's name and the object that listens.</summary>
public sealed class ObserverVO(string? notificationName, object? notifyContext) : IEquatable<ObserverVO>
{
    public string? NotificationName { get; } = notificationName;

    public object? NotifyContext { get; } = notifyContext;

    public static bool operator ==(ObserverVO? a, ObserverVO? b) => a is null ? b is null : a.Equals(b);

    public static bool operator !=(ObserverVO? a, ObserverVO? b) => !(a == b);

    public bool Equals(ObserverVO? other) =>
        other is not null && NotificationName == other.NotificationName && Equals(NotifyContext, other.NotifyContext);

    public override bool Equals(object? obj) => obj switch
    {
        null => false,
        ObserverVO other => Equals(other),
        _ => throw new ArgumentException("Cannot compare ObserverVO objects with objects of type" + obj.GetType().Name),
    };

    public override int GetHashCode()
    {
        // Overflow may wrap, as only equal pairs need equal hashes. The name counts once more than
        // the context, so order matters: hashes 2 and 3 give 5 + 2 + 10 = 17, swapped 5 + 3 + 10 =
        // 18.
        unchecked
        {
            var name = NotificationName?.GetHashCode() ?? 0;
            var sum = name + (NotifyContext?.GetHashCode() ?? 0);
            return sum + name + (sum * (sum - 1) / 2);
        }
    }
}
