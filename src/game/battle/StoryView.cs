using Orvane;
using Orvane.Engine;

namespace myspace;

/// <summary>Plays the stories. The first one asks for the player's name.</summary>
public sealed class StoryView : BaseView
{
    public const string NAME = "StoryView";

    protected override void Created()
    {
        Register(NAME);
        MvcExpand.EXP_RegisterObserver(GM.facade.View, MVCConst.CHECKSTORY, _ => PageManager.StartCreate(), this);
        MvcExpand.EXP_RegisterObserver(GM.facade.View, MVCConst.STORY_SHOW, _ => PageManager.CreateDone(), this);
    }
}

public sealed class StoryCommand : Command
{
    public override void Execute(Notification notification) => ((StoryView)notification.Body!).initView(new Proxy("StoryProxy"));
}
