using Orvane;
using Orvane.Engine;

namespace myspace;

/// <summary>Starts the activity centre.</summary>
public sealed class ActivityCommand : Command
{
    public override void Execute(Notification notification)
    {
        var view = (ActivityView)notification.Body!;
        var proxy = new ActivityProxy();
        MvcExpand.EXP_RegisterProxy(GM.facade, proxy);
        proxy.init();
        MvcExpand.EXP_RegisterMediator(GM.facade, new ActivityMediator(view));
        view.initView(proxy);
    }
}

/// <summary>What the activity centre listens to.</summary>
public sealed class ActivityMediator : Mediator<ActivityView>
{
    public const string NAME = "ActivityMediator";

    public ActivityMediator(ActivityView view) : base(NAME, view)
    {
        On(Notices.PayInfo, info => View.flushData(info));
        On(Notices.CardChange, () => View.flushCard());
    }
}
