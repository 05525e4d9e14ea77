using Orvane;
using Orvane.Engine;

namespace myspace;

/// <summary>The map of the adventure.</summary>
public sealed class AdventureView : BaseView, IPage
{
    public const string NAME = "AdventureView";

    void IPage.Open() => Node.Active = true;

    void IPage.Close() => Node.Active = false;

    protected override void Created() => Register(NAME);
}

public sealed class AdventureCommand : Command
{
    public override void Execute(Notification notification)
    {
        var view = (AdventureView)notification.Body!;
        MvcExpand.EXP_RegisterMediator(GM.facade, new Mediator("AdventureMediator", view));
        view.initView(new Proxy("AdventureProxy"));
    }
}
