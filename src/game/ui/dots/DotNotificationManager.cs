using System.Collections;
using Orvane.Engine;

namespace Orvane;

/// <summary>
/// Knows what waits for the player, as a tree of names. Four questions to the server, one after another, fill it;
/// the buttons' dots follow it from then on.
/// </summary>
public sealed class DotNotificationManager : BaseGO, IEnumerable<DotNotificationNode>
{
    public const string Rank = "DotNotification_Rank";
    public const string FriendRequest = "DotNotification_FriendRequest";
    public const string FriendGift = "DotNotification_FriendGift";
    public const string Message = "DotNotification_Message";
    public const string NewMessage = "Orvane_NewMessage_Push";
    public const string Date = "DotNotification_Date";
    public const string DateEnergy = "DotNotification_Leaf_DateEnergy";
    public const string DataInitialDoneNotificationName = "DotNotification_Notification_DataInitialDone";

    private static readonly Only<DotNotificationManager> only = new();

    private readonly RootDotNotificationNode notificationTreeRoot = new();
    private readonly Queue<Action> actionQueue = new();
    private bool isDataInitialDone;

    /// <summary>None before the main scene has been built.</summary>
    public static DotNotificationManager? Instance => only.Now;

    /// <summary>Asks the first question.</summary>
    public void ActionQueueDequeue()
    {
        Log.Info("ActionQueueDequeue");
        if (actionQueue.TryDequeue(out var ask)) ask();
    }

    public void EnqueueAction(Request rq, string callbackNotificationName, Action<object?> handler) =>
        actionQueue.Enqueue(() => RequestData(rq, callbackNotificationName, handler));

    /// <summary>Asks a question. Whatever becomes of it, the next one follows, and after the last the dots are bound.</summary>
    public void RequestData(Request rq, string callbackNotificationName, Action<object?> handler)
    {
        LoadingManager.Show(callbackNotificationName, notification => handler(notification.Body), rq, () =>
        {
            if (actionQueue.TryDequeue(out var next))
            {
                next();
                return;
            }

            isDataInitialDone = true;
            GM.facade.Send(Notices.DotsReady);
        });
        rq.Send();
    }

    public void AddLeafNode(string[] paths)
    {
        if (GetNode(Parent(paths)) is not RootDotNotificationNode parent) throw new InvalidOperationException("无法为非根节点增减子节点");

        parent.AddChild(paths[^1], new LeafDotNotificationNode());
        Display();
    }

    public void RemoveLeafNode(string[] paths)
    {
        var parent = GetNode(Parent(paths));
        if (parent is null) return;
        if (parent is not RootDotNotificationNode root) throw new InvalidOperationException("无法为非根节点增减子节点");

        if (root.RemoveChild(paths[^1])) Display();
    }

    /// <summary>Binds a dot now, or as soon as the first questions are answered.</summary>
    public void InitialIDotNotification(IDotNotication view, string[] paths)
    {
        if (isDataInitialDone) AttachToRootNode(view, paths);
        else _ = new DisposableMessageReceiver(_ => AttachToRootNode(view, paths), DataInitialDoneNotificationName);
    }

    public void AttachToRootNode(IDotNotication view, string[] paths)
    {
        if (GetNode(paths) is not RootDotNotificationNode node) throw new InvalidOperationException("对应节点不是根节点");

        node.NotificationGO = view;
        node.Display();
    }

    public DotNotificationNode? GetNode(string[] paths)
    {
        if (Find(paths) is { } found) return found;

        Log.Error("找不到对应路径下的节点" + string.Concat(paths.Select(name => "/" + name)));
        return null;
    }

    public bool IsNodeExist(string[] paths) => Find(paths) is not null;

    public void Display()
    {
        foreach (var node in this)
            if (node is RootDotNotificationNode root) root.Display();
    }

    /// <summary>Level by level, without the top.</summary>
    public IEnumerator<DotNotificationNode> GetEnumerator()
    {
        var waiting = new Queue<RootDotNotificationNode>([notificationTreeRoot]);
        while (waiting.TryDequeue(out var parent))
        {
            foreach (var node in parent)
            {
                if (node is RootDotNotificationNode root) waiting.Enqueue(root);
                yield return node;
            }
        }
    }

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    protected override void InitialAction()
    {
        InitialActionQueue();
        only.Now = this;
        Log.Info("DotNotificationManager Initial");
    }

    private void InitialActionQueue()
    {
        var rank = Root(notificationTreeRoot, Rank);
        var requests = Root(rank, FriendRequest);
        var gifts = Root(rank, FriendGift);
        var mails = Root(notificationTreeRoot, Message);
        var date = Root(notificationTreeRoot, Date);

        EnqueueAction(new FriendRQ { Type = FriendRQ.Requests }, Notices.Friends.Name, body => AddFriends(requests, body));
        EnqueueAction(new FriendRQ { Type = FriendRQ.Gifts }, Notices.Friends.Name, body => AddFriends(gifts, body));
        EnqueueAction(new MessageRQ { Id = 0, Type = MessageRQ.All }, Notices.Messages.Name, body =>
        {
            if (body is List<MessageRP> list && list.Exists(mail => mail.ReadFlag == 0 || mail.RewardFlag == 0))
                mails.AddChild(NewMessage, new LeafDotNotificationNode());
        });
        EnqueueAction(new AppointmentRQ { Type = AppointmentRQ.Board }, Notices.Appointment.Name, body =>
        {
            if (SerializerExtension.Deserialize<KnightAppointmentRP>(body as byte[]) is { Power: < Config.Readonly.MaxDateEnergy }) return;

            date.AddChild(DateEnergy, new LeafDotNotificationNode());
        });
    }

    private static RootDotNotificationNode Root(RootDotNotificationNode parent, string name)
    {
        var node = new RootDotNotificationNode();
        parent.AddChild(name, node);
        return node;
    }

    private static void AddFriends(RootDotNotificationNode node, object? body)
    {
        if (body is not List<FriendRP> friends) return;

        foreach (var friend in friends) node.AddChild(friend.PlayerId.ToString(), new LeafDotNotificationNode());
    }

    private static string[] Parent(string[] paths) => paths.EXP_GetChildArray(0, paths.Length - 2);

    private DotNotificationNode? Find(string[] paths)
    {
        DotNotificationNode node = notificationTreeRoot;
        foreach (var name in paths)
        {
            if (!node.ContainsKey(name)) return null;

            node = node[name]!;
        }

        return node;
    }
}
