namespace Orvane.World;

/// <summary>Keeps the step that the tutorial has reached. A restart goes back to the beginning of its stage.</summary>
internal sealed class KeepGuide : Rule<GuideRQ>
{
    protected override Answer Play(GuideRQ request, Turn turn)
    {
        Turn.Require(request.Step is >= 0 and <= WorldSettings.LastGuideStep, Refused.WrongData);
        turn.Player.GuideStep = request.Step;
        return Answer.Done;
    }
}

/// <summary>Gives the player another name: once for nothing, then for crystals.</summary>
internal sealed class Rename : Rule<ChangeNameRQ>
{
    protected override Answer Play(ChangeNameRQ request, Turn turn)
    {
        var name = Names.Check(turn.Realm, request.Name);
        if (turn.Player.ChangedName != 0) turn.Player.Take(Goods.Crystals, Costs.Rename);
        turn.Player.ChangedName = 1;
        turn.Realm.Rename(turn.Me, name);
        return Answer.Done;
    }
}

/// <summary>Tells the server's notice.</summary>
internal sealed class TellNotice : Rule<NoticeRQ>
{
    protected override Answer Play(NoticeRQ request, Turn turn) => Answer.Of(new NoticeRP { Content = turn.Settings.Notice, PubTime = turn.Now.Date.Text() });
}
