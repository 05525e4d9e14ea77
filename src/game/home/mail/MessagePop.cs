using Orvane.Engine;

namespace Orvane;

/// <summary>The mailbox: letters that fold, and what lies in them.</summary>
public sealed class MessagePop : BasePopWindow
{
    [Child("empty")] private Node empty = null!;
    [Child("emptyTip")] private Node emptyTip = null!;
    [Child("BTN_Cancle")] private Button BTN_Cancle = null!;

    public Button BTN_GainAll { get; set; } = null!;

    public MessageGridManager gridManager { get; set; } = null!;

    protected override bool ClosesBeside => true;

    private static List<MessageRP> Mails => Players.Messages ?? [];

    public override void SetDepth(int depth)
    {
        base.SetDepth(depth);
        gridManager.SetDepth(depth + 2);
    }

    public override void Pop()
    {
        gridManager.Clear();
        base.Pop();
        DotNotificationManager.Instance?.RemoveLeafNode([DotNotificationManager.Message, DotNotificationManager.NewMessage]);
        GM.sound.Play("letter");
    }

    public override void Draw()
    {
        gridManager.Display(Mails);
        BTN_GainAll.IsEnabled = Mails.Exists(HoldsReward);
        empty.Active = emptyTip.Active = Players.Messages is { Count: 0 };
    }

    public override void Fetch() => Ask<List<MessageRP>>(new MessageRQ { Type = MessageRQ.All }, mails =>
    {
        Show(mails);
        gridManager.EnterRows();
    });

    /// <summary>A letter has come while the box is open, whatever it is waiting for.</summary>
    internal void ShowNew() => NetManager.Send<List<MessageRP>>(new MessageRQ { Type = MessageRQ.All }, Show);

    /// <summary>Something that has not been taken yet.</summary>
    internal static bool HoldsReward(MessageRP mail) => !string.IsNullOrEmpty(mail.Reward) && mail.RewardFlag == 0;

    protected override void Created()
    {
        WhenTapped(BTN_Cancle, Close);
        gridManager.Initial();
        gridManager.Toggled = Toggle;
        gridManager.Taken = mail => Ask(new MessageRQ { Id = mail.MessageId, Type = MessageRQ.TakeReward }, () =>
        {
            PutAway(mail);
            ShowReward(mail.Reward!);
        });
        gridManager.Deleted = mail => Ask(new MessageRQ { Id = mail.MessageId, Type = MessageRQ.Delete }, () =>
        {
            Forget(mail);
            gridManager.Drop(mail, Draw);
        });
        WhenTapped(BTN_GainAll, () => TakeNext(new RewardCounter()));
    }

    // Only the answer to the question for the list is the list.
    private void Show(List<MessageRP>? mails)
    {
        Players.Messages = mails ?? [];
        Draw();
    }

    private void Toggle(MessageRP mail)
    {
        // On its way in or out nobody reads.
        if (!interactive) return;

        if (mail.ReadFlag == 0) NetManager.Send(new MessageRQ { Id = mail.MessageId, Type = MessageRQ.MarkRead });
        mail.ReadFlag = 1;
        gridManager.Toggle(mail);
    }

    // One after the other: whatever the server refuses stays in its letter.
    private void TakeNext(RewardCounter taken)
    {
        if (Mails.Find(HoldsReward) is not { } mail)
        {
            End();
            return;
        }

        Ask(new MessageRQ { Id = mail.MessageId, Type = MessageRQ.TakeReward }, () =>
        {
            taken.Add(mail.Reward!);
            PutAway(mail);
            TakeNext(taken);
        }, End);

        void End()
        {
            if (!taken.IsEmpty) ShowReward(taken.ToString());
        }
    }

    private void PutAway(MessageRP taken)
    {
        // A new letter may have brought the list anew while the server was asked.
        var mail = Mails.Find(one => one.MessageId == taken.MessageId) ?? taken;
        mail.RewardFlag = 1;
        if (mail.ReadFlag == 0)
        {
            // It stays for its words.
            Draw();
            return;
        }

        Forget(mail);
        gridManager.FlyAway(mail, Draw);
    }

    private static void Forget(MessageRP mail) => Mails.RemoveAll(one => one.MessageId == mail.MessageId);

    private static void ShowReward(string reward) => Sheets.Open<myspace.AlertItemsPane>(reward);
}

/// <summary>Adds up rewards, "code:count;code:count", in the order in which their codes first come.</summary>
public sealed class RewardCounter
{
    private readonly List<(string Code, int Count)> result = [];

    public bool IsEmpty => result.Count == 0;

    public void Add(string awardString)
    {
        foreach (var need in awardString.EXP_DecryptNeed2NeedVOs())
        {
            if (!int.TryParse(need.Value, out var count)) continue;

            var at = result.FindIndex(one => one.Code == need.rawName);
            if (at < 0) result.Add((need.rawName, count));
            else result[at] = (need.rawName, result[at].Count + count);
        }
    }

    public override string ToString() => string.Join(';', result.Select(static one => $"{one.Code}:{one.Count}"));
}
