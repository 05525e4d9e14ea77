using Orvane.Engine;

namespace Orvane;

/// <summary>Hears every notification until it is cancelled.</summary>
public sealed class ManualMessageReceiver(BaseMessageReceiver.HandleDelegate? handler, string? notificationName) : BaseMessageReceiver(handler, notificationName)
{
    protected override void Receive(Notification notification) => Handle(notification);
}

/// <summary>Has no behaviour: it marks an object.</summary>
public sealed class NotificationManager : Script;

/// <summary>Has no behaviour: it marks an object.</summary>
public sealed class JustBehavior : Script;

/// <summary>For windows that belong to friends and ranks.</summary>
public class RankPopVO : CancleVO;

/// <summary>A notice for the start in the form of a record: what came of the question, and what is to be read.</summary>
public sealed class ASPVO
{
    public string? code { get; set; }

    public string? message { get; set; }

    public NoticeVO? notice { get; set; }
}

public sealed class NoticeVO
{
    public string? content { get; set; }
}
