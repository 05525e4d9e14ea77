namespace Orvane.World;

/// <summary>The mailbox. Only a question for the list gets one: the client takes every list for the newest.</summary>
internal sealed class Mail : Rule<MessageRQ>
{
    private const int FromSystem = 1;

    public static void Send(Turn turn, string title, string content, string reward)
    {
        turn.Me.Mailbox.Mails.Add(new MessageRP
        {
            MessageId = turn.Me.NewId(),
            PlayerId = turn.Me.Id,
            Type = FromSystem,
            Title = title,
            Content = content,
            Reward = reward,
            RewardFlag = reward.Length == 0 ? 1 : 0,
            SendTime = turn.Now.Text(),
        });
        turn.Push(Commands.NEW_MESSAGE);
    }

    protected override Answer Play(MessageRQ request, Turn turn)
    {
        var mails = turn.Me.Mailbox.Mails;
        // What has just come lies on top.
        if (request.Type == MessageRQ.All) return Answer.Of(mails.AsEnumerable().Reverse().ToList());

        var mail = mails.Find(one => one.MessageId == request.Id);
        switch (request.Type)
        {
            case MessageRQ.TakeReward:
                Turn.Require(mail is { RewardFlag: 0 }, Refused.AlreadyTaken);
                turn.Give(mail!.Reward);
                mail.RewardFlag = 1;
                // What has not been read yet stays for its words. With a gift it could never be thrown away.
                if (mail.ReadFlag != 0) mails.Remove(mail);
                else mail.Reward = "";
                break;
            case MessageRQ.Delete:
                if (mail is not null) mails.Remove(mail);
                break;
            case MessageRQ.MarkRead:
                if (mail is not null) mail.ReadFlag = 1;
                break;
            default:
                throw new Refusal(Refused.WrongData);
        }

        return Answer.Done;
    }
}
