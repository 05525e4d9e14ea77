using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>Makes a page from its template and registers the mediator that answers for it.</summary>
public abstract class BaseCreateCommand<TView, TMediator> : Command
    where TView : Script
    where TMediator : Mediator, new()
{
    protected virtual string parentName => "UI";

    protected abstract string moduleName { get; }

    protected abstract string prefabName { get; }

    public override void Execute(Notification notification)
    {
        var page = Node.Copy(AssetManager.GetInstance().loadModuleComPrefab(moduleName, prefabName));
        var view = page.Get<TView>() ?? throw new InvalidOperationException($"The template {prefabName} has no {typeof(TView).Name}.");
        var parent = Scene.Find(parentName) ?? throw new InvalidOperationException($"There is no {parentName} to hold {prefabName}.");
        page.SetParent(parent, keepWorld: true);
        page.Scale = Vector3.One;
        page.WorldPosition = Vector3.Zero;
        MvcExpand.EXP_RegisterMediator(ApplicationFacade.Instance, new TMediator { ViewComponent = view });
    }
}

public sealed class CreatePageManagerCommand : BaseCreateCommand<PageManager, PageManagerMediator>
{
    protected override string moduleName => "main";

    protected override string prefabName => "PageManager";
}

public sealed class CreateBackgroundCommand : BaseCreateCommand<Background, BackgroundMediator>
{
    protected override string moduleName => "main";

    protected override string prefabName => "Background";
}

public sealed class CreateMainCommand : BaseCreateCommand<MainUI, MainMediator>
{
    protected override string moduleName => "main";

    protected override string prefabName => "MainPage";
}

public sealed class CreateDateCommand : BaseCreateCommand<DatePage, DateMediator>
{
    protected override string moduleName => "date";

    protected override string prefabName => "DatePage";
}

public sealed class CreateWarpGateCommand : BaseCreateCommand<WarpGateUI, WarpGateMediator>
{
    protected override string moduleName => "warpGate";

    protected override string prefabName => "WarpGatePage";
}

public sealed class CreateShopCommand : BaseCreateCommand<ShopUI, ShopMediator>
{
    protected override string moduleName => "shop";

    protected override string prefabName => "ShopPage";
}

public sealed class CreateKnightOverviewCommand : BaseCreateCommand<KnightOverviewUI_V2, KnightOverviewMediator>
{
    protected override string moduleName => "knightOverview";

    protected override string prefabName => "KnightOverviewPage";
}

public sealed class CreateKnightCommand : BaseCreateCommand<KnightUI, KnightMediator>
{
    protected override string moduleName => "knight";

    protected override string prefabName => "KnightPage";
}

public sealed class CreateGoddessCommand : BaseCreateCommand<GoddessUI, GoddessMediator>
{
    protected override string moduleName => "goddess";

    protected override string prefabName => "GoddessPage";
}

public sealed class CreateCreatePlayerCommand : BaseCreateCommand<CreatePlayerUI, CreatePlayerMediator>
{
    protected override string moduleName => "login";

    protected override string prefabName => "CreatePlayerPage";
}
