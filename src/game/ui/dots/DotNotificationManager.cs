/*
 * Keeps a tree of named nodes in which a leaf is something that waits, and lights the dot of a
 * node while a leaf hangs below it. InitialAction builds the fixed nodes and queues four requests
 * but sends none; ActionQueueDequeue starts the chain, and RequestData runs the next one as each
 * finishes. Answers add leaves through AddLeafNode, which redraws the dots. Views given to
 * InitialIDotNotification before the chain ends wait for a notification, later ones are attached
 * at once. AskAgain sends its requests outside the queue and only adds leaves.
 */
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
    /// <summary>
    /// Set when the queue first runs dry and never reset; until then InitialIDotNotification defers
    /// the binding.
    /// </summary>
    private bool isDataInitialDone;

    /// <summary>None before the main scene has been built.</summary>
    public static DotNotificationManager? Instance => only.Now;

    /// <summary>Asks the first question.</summary>
    public void ActionQueueDequeue()
    {
        Log.Info("ActionQueueDequeue");
        // Call this once. A second call while a request is out would take the next action and run
        // two chains on the same queue.
        if (actionQueue.TryDequeue(out var ask)) ask();
    }

    public void EnqueueAction(Request rq, string callbackNotificationName, Action<object?> handler) =>
        actionQueue.Enqueue(() => RequestData(rq, callbackNotificationName, handler));

    /// <summary>Asks a question. Whatever becomes of it, the next one follows, and after the last the dots are bound.</summary>
    public void RequestData(Request rq, string callbackNotificationName, Action<object?> handler)
    {
        // Tells an answer from a failure when the closing callback runs, so that only an
        // unanswered request leads to AskLater.
        var isAnswered = false;
        LoadingManager.Show(callbackNotificationName, notification =>
        {
            isAnswered = true;
            handler(notification.Body);
        }, rq, () =>
        {
            if (!isAnswered) ActivityProxy.AskLater();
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

    /// <summary>Asks once more for what may have come while the line was broken, or was refused at first. Nobody has to wait for it.</summary>
    public void AskAgain()
    {
        Ask<List<FriendRP>>(new FriendRQ { Type = FriendRQ.Requests }, players => AddFriends(RankProxy.RequestDot, players));
        Ask<List<FriendRP>>(new FriendRQ { Type = FriendRQ.Gifts }, players => AddFriends(RankProxy.GiftDot, players));
        // Whoever asks for the board may get another one. An open lake has to show that, and asks by itself.
        if (Scene.Find<DatePage>() is null) Ask<KnightAppointmentRP>(new AppointmentRQ { Type = AppointmentRQ.Board }, date => AddDateEnergy(date?.Power));
        // An open mailbox asks by itself, and what has lain in it since she looked is nothing new.
        if (Scene.Find<MessagePop>() is { IsOpen: true }) return;

        // Mails whose MessageId the player's data already hold are dropped from the answer: with 1
        // and 2 known, an answer of 1, 2 and 3 leaves only 3 for AddMails.
        var known = GM.facade.RetrieveProxy<PlayerProxy>(PlayerProxy.NAME)!.Messages ?? [];
        Ask<List<MessageRP>>(new MessageRQ { Type = MessageRQ.All }, mails => AddMails(mails?.ExceptBy(known.Select(static mail => mail.MessageId), static mail => mail.MessageId)));

        static void Ask<T>(Request request, Action<T?> answered) => NetManager.Send(request, answered, ActivityProxy.AskLater);
    }

    public void AddLeafNode(string[] paths)
    {
        // GetNode gives null for a missing parent, so that throws just as a leaf as parent does. A
        // name that exists keeps its old leaf, so adding it twice changes nothing.
        if (GetNode(Parent(paths)) is not RootDotNotificationNode parent) throw new InvalidOperationException("无法为非根节点增减子节点");

        parent.AddChild(paths[^1], new LeafDotNotificationNode());
        Display();
    }

    public void RemoveLeafNode(string[] paths)
    {
        var parent = GetNode(Parent(paths));
        // Unlike adding, removing under a missing parent is only logged by GetNode and then
        // ignored.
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

        // A node holds one view, so a later one replaces the former, which then gets no more
        // updates. Display brings the new view up to date with leaves that came before it.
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
        // The walk is lazy over the live child dictionaries, so adding a node while it runs can
        // make it throw. Rank, Message and Date come before the two nodes under Rank.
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
        // The tree must stand before Instance is set, or a caller could look for nodes that are
        // not there yet.
        InitialActionQueue();
        only.Now = this;
        Log.Info("DotNotificationManager Initial");
    }

    private void InitialActionQueue()
    {
        var rank = Root(notificationTreeRoot, Rank);
        Root(rank, FriendRequest);
        Root(rank, FriendGift);
        Root(notificationTreeRoot, Message);
        Root(notificationTreeRoot, Date);

        // Both friend requests listen under the same notice name; the queue keeps these two from
        // being out at the same time.
        EnqueueAction(new FriendRQ { Type = FriendRQ.Requests }, Notices.Friends.Name, body => AddFriends(RankProxy.RequestDot, body));
        EnqueueAction(new FriendRQ { Type = FriendRQ.Gifts }, Notices.Friends.Name, body => AddFriends(RankProxy.GiftDot, body));
        EnqueueAction(new MessageRQ { Id = 0, Type = MessageRQ.All }, Notices.Messages.Name, AddMails);
        EnqueueAction(new AppointmentRQ { Type = AppointmentRQ.Board }, Notices.Appointment.Name, body => AddDateEnergy(SerializerExtension.Deserialize<KnightAppointmentRP>(body as byte[])?.Power));
    }

    private static RootDotNotificationNode Root(RootDotNotificationNode parent, string name)
    {
        // The name must be new under this parent: AddChild keeps an existing child, and the node
        // returned here would then hang nowhere.
        var node = new RootDotNotificationNode();
        parent.AddChild(name, node);
        return node;
    }

    private void AddFriends(Func<int, string[]> dot, object? body)
    {
        // Each friend gets a leaf, so with two waiting the dot stays on until both leaves are
        // removed. A null body, or one of another type, adds none.
        foreach (var friend in body as List<FriendRP> ?? []) AddLeafNode(dot(friend.PlayerId));
    }

    private void AddMails(object? body)
    {
        if (body is IEnumerable<MessageRP> mails && mails.Any(static mail => mail.ReadFlag == 0 || mail.RewardFlag == 0)) AddLeafNode([Message, NewMessage]);
    }

    private void AddDateEnergy(int? energy)
    {
        // As a pattern, null is not below the limit, so a missing energy adds the leaf just like
        // one at or above MaxDateEnergy; only a smaller number adds nothing.
        if (energy is not < Config.Readonly.MaxDateEnergy) AddLeafNode([Date, DateEnergy]);
    }

    private static string[] Parent(string[] paths) => paths.EXP_GetChildArray(0, paths.Length - 2);

    private DotNotificationNode? Find(string[] paths)
    {
        DotNotificationNode node = notificationTreeRoot;
        foreach (var name in paths)
        {
            // A leaf contains no key, so a path that goes on past one ends here with null. An
            // empty path gives the top node.
            if (!node.ContainsKey(name)) return null;

            node = node[name]!;
        }

        return node;
    }
}
