/*
 * Copies a page template, puts the copy under a named object of the scene and registers a new
 * mediator that holds the page's view. Execute does all the work, and the commands below it only
 * supply the types, the module and the template name. A template without the view, or a scene
 * without the parent, stops it with an exception before a mediator is registered.
 */
using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>Makes a page from its template and registers the mediator that answers for it.</summary>
public abstract class BaseCreateCommand<TView, TMediator>(string moduleName, string prefabName) : Command
    where TView : Script
    where TMediator : Mediator, new()
{
    protected virtual string parentName => "UI";

    public override void Execute(Notification notification)
    {
        var page = Node.Copy(AssetManager.GetInstance().loadModuleComPrefab(moduleName, prefabName));
        var view = page.Get<TView>() ?? throw new InvalidOperationException($"The template {prefabName} has no {typeof(TView).Name}.");
        var parent = Scene.Find(parentName) ?? throw new InvalidOperationException($"There is no {parentName} to hold {prefabName}.");
        page.SetParent(parent, keepWorld: true);
        page.Scale = Vector3.One;
        // Scale is set relative to the parent and position in the world, which overrides what
        // keepWorld kept of both.
        page.WorldPosition = Vector3.Zero;
        // ViewComponent is set after the mediator's constructor has run, so a constructor must not
        // read it; PageManagerMediator, for one, reads it only when a notice comes.
        MvcExpand.EXP_RegisterMediator(ApplicationFacade.Instance, new TMediator { ViewComponent = view });
    }
}

public sealed class CreatePageManagerCommand() : BaseCreateCommand<PageManager, PageManagerMediator>("main", "PageManager");

public sealed class CreateBackgroundCommand() : BaseCreateCommand<Background, BackgroundMediator>("main", "Background");

public sealed class CreateMainCommand() : BaseCreateCommand<MainUI, MainMediator>("main", "MainPage");

public sealed class CreateDateCommand() : BaseCreateCommand<DatePage, DateMediator>("date", "DatePage");

public sealed class CreateWarpGateCommand() : BaseCreateCommand<WarpGateUI, WarpGateMediator>("warpGate", "WarpGatePage");

public sealed class CreateShopCommand() : BaseCreateCommand<ShopUI, ShopMediator>("shop", "ShopPage");

public sealed class CreateKnightOverviewCommand() : BaseCreateCommand<KnightOverviewUI_V2, KnightOverviewMediator>("knightOverview", "KnightOverviewPage");

public sealed class CreateKnightCommand() : BaseCreateCommand<KnightUI, KnightMediator>("knight", "KnightPage");

public sealed class CreateGoddessCommand() : BaseCreateCommand<GoddessUI, GoddessMediator>("goddess", "GoddessPage");

public sealed class CreateCreatePlayerCommand() : BaseCreateCommand<CreatePlayerUI, CreatePlayerMediator>("login", "CreatePlayerPage");
