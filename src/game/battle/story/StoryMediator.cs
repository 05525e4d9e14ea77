/*
 * Connects story notices to the story view and fills the story table when the module is prepared.
 * Both show notices bring up the background before the story, and hiding clears the view first.
 */
using Orvane;
using Orvane.Engine;

namespace myspace;

/// <summary>Starts the module of the stories.</summary>
public sealed class StoryCommand() : ModuleCommand<StoryView, StoryProxy>(static view => new StoryMediator(view))
{
    /// <summary>
    /// The proxy empties its table before grouping the rows, so preparing again doesn't double any
    /// lines.
    /// </summary>
    protected override void Prepare(StoryProxy proxy) => proxy.init();
}

/// <summary>Ties the player of the stories to those who ask for one.</summary>
public sealed class StoryMediator : Mediator<StoryView>
{
    public const string NAME = "StoryMediator";

    public StoryMediator(StoryView view) : base(NAME, view)
    {
        On(Notices.CheckStory, body => View.checkStory(body));
        On(Notices.StoryShowPart, part =>
        {
            View.showBaclTexGO();
            View.showPartStory(part!);
        });
        On(Notices.StoryShow, needGoNext =>
        {
            View.showBaclTexGO();
            View.showStoryView(needGoNext);
        });
        On(Notices.StoryHide, () =>
        {
            View.Clear();
            View.hideStoryView();
        });
    }
}
