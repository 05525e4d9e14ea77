using Orvane.Engine;

namespace Orvane;

/// <summary>One knight: his level, his costumes and his skills.</summary>
public sealed class KnightUI : LaterPage;

public sealed class KnightMediator() : Mediator(NAME)
{
    public const string NAME = "KnightMediator";
}

/// <summary>The goddess herself.</summary>
public sealed class GoddessUI : LaterPage;

public sealed class GoddessMediator() : Mediator(Pages.Goddess);

/// <summary>The summoning gate.</summary>
public sealed class WarpGateUI : LaterPage;

public sealed class WarpGateMediator() : Mediator(Pages.Gate);
