using Orvane.Engine;

namespace Orvane;

/// <summary>The client's facade. It is the layer's global facade too, so both names lead to the same object.</summary>
public sealed class ApplicationFacade : Facade
{
    private ApplicationFacade() { }

    public static new ApplicationFacade Instance => (ApplicationFacade)Install(static () => new ApplicationFacade());

    /// <summary>Binds a module's command class to "startup". Each module view does so just before its own <see cref="Startup"/>.</summary>
    public static void registerCommand(string name)
    {
        if (Types.Find("myspace." + name) is { } type)
            MvcExpand.EXP_RegisterCommand(Instance, MVCConst.STARTUP, () => (Command)Activator.CreateInstance(type)!);
        else
            Instance.RemoveCommand(MVCConst.STARTUP);
    }

    /// <summary>Runs the command last bound: it registers the module's proxy and mediator.</summary>
    public static void Startup(object view) => Instance.Send(Notices.Startup, view);
}
