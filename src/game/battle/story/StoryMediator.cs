using Orvane;
using Orvane.Engine;

namespace myspace;

/// <summary>Starts the module of the stories.</summary>
public sealed class StoryCommand : Command
{
    public override void Execute(Notification notification)
    {
        var view = (StoryView)notification.Body!;
        var proxy = new StoryProxy();
        MvcExpand.EXP_RegisterProxy(GM.facade, proxy);
        proxy.init();
        MvcExpand.EXP_RegisterMediator(GM.facade, new StoryMediator(view));
        view.initView(proxy);
    }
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
