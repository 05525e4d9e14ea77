using Orvane;
using Orvane.Engine;

namespace myspace;

/// <summary>Starts a module when its view comes up: makes its proxy and its mediator, and hands the proxy to the view.</summary>
public abstract class ModuleCommand<TView, TProxy>(Func<TView, Mediator> makeMediator) : Command
    where TView : BaseView
    where TProxy : Proxy, new()
{
    public sealed override void Execute(Notification notification)
    {
        var view = (TView)notification.Body!;
        var proxy = new TProxy();
        MvcExpand.EXP_RegisterProxy(GM.facade, proxy);
        Prepare(proxy);
        MvcExpand.EXP_RegisterMediator(GM.facade, makeMediator(view));
        view.initView(proxy);
    }

    /// <summary>What the proxy has to know before anybody asks it.</summary>
    protected virtual void Prepare(TProxy proxy) { }
}
