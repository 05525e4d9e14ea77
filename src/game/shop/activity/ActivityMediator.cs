/*
 * Joins the activity centre together: the command calls the proxy's init as its preparation and
 * builds the mediator, which hands each Notices.PayInfo to the view's flushData to redraw the
 * board.
 */
using Orvane;
using Orvane.Engine;

namespace myspace;

/// <summary>Starts the activity centre.</summary>
public sealed class ActivityCommand() : ModuleCommand<ActivityView, ActivityProxy>(static view => new ActivityMediator(view))
{
    protected override void Prepare(ActivityProxy proxy) => proxy.init();
}

/// <summary>What the activity centre listens to.</summary>
public sealed class ActivityMediator : Mediator<ActivityView>
{
    public const string NAME = "ActivityMediator";

    public ActivityMediator(ActivityView view) : base(NAME, view) => On(Notices.PayInfo, View.flushData);
}
