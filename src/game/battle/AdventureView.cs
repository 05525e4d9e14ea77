using Orvane;
using Orvane.Engine;

namespace myspace;

/// <summary>The map of the adventure.</summary>
public sealed class AdventureView : BaseView, IPage
{
    public const string NAME = "AdventureView";

    private bool isOpen;

    void IPage.Open() => Node.Active = isOpen = true;

    void IPage.Close() => Node.Active = isOpen = false;

    protected override void Created() => Register(NAME);

    // The module is made with the scene; the map shows when the player goes there.
    protected override void Started() => Node.Active = isOpen;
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
