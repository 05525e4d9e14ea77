/*
 * Sends the player on when a story is checked: to the creation of a character, to the battle
 * target for the body "0", or else to the adventure. STORY_SHOW ends the creation.
 */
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
        MvcExpand.EXP_RegisterObserver(GM.facade.View, MVCConst.CHECKSTORY, Check, this);
        MvcExpand.EXP_RegisterObserver(GM.facade.View, MVCConst.STORY_SHOW, _ => PageManager.CreateDone(), this);
    }

    private static void Check(Notification notification)
    {
        // Asked first, so without a character the body does not matter.
        if (!GameManager.HasCharacter) PageManager.StartCreate();
        else if (notification.Body is "0") GM.facade.Send(MVCConst.SHOW_PK_TARGET);
        else PageManager.GoTo("AdventureMediator");
    }
}

public sealed class StoryCommand : Command
{
    public override void Execute(Notification notification) => ((StoryView)notification.Body!).initView(new Proxy("StoryProxy"));
}
