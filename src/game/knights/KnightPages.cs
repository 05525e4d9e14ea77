/*
 * Ties the summoning gate's mediator to Pages.Gate; the page adds nothing to LaterPage.
 */
namespace Orvane;

/// <summary>The summoning gate.</summary>
public sealed class WarpGateUI : LaterPage;

public sealed class WarpGateMediator() : Engine.Mediator(Pages.Gate);
