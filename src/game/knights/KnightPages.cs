namespace Orvane;

/// <summary>All knights of the player.</summary>
public sealed class KnightOverviewUI_V2 : LaterPage;

public sealed class KnightOverviewMediator() : Engine.Mediator("KnightOverviewMediator");

/// <summary>One knight: his level, his costumes and his skills.</summary>
public sealed class KnightUI : LaterPage;

public sealed class KnightMediator() : Engine.Mediator("KnightMediator");

/// <summary>The goddess herself.</summary>
public sealed class GoddessUI : LaterPage;

public sealed class GoddessMediator() : Engine.Mediator("GoddessMediator");

/// <summary>The summoning gate.</summary>
public sealed class WarpGateUI : LaterPage;

public sealed class WarpGateMediator() : Engine.Mediator("WarpGateMediator");
