/*
 * Names the roads that the tour can walk and holds the passages from the title to the home page
 * that other roads start with. A Road joins the action to walk with a window size and, where
 * needed, a guest, a world and a date; the program looks it up in All and hands the action a
 * traveller. The passages wait for a state of the scene, act by taps or by notices sent straight
 * to the game, pause until things settle, and take a picture. Enter is for a player who still has
 * the opening story before her, Return for one who has it behind her.
 */
using System.Numerics;
using Orvane.Engine;
using Orvane.World;

namespace Orvane.Tour;

/// <summary>A way through the game.</summary>
/// <param name="IsShort">Walked before every change that lands.</param>
public sealed record Road(Action<Traveller> Walk, bool IsShort, int Width = 720, int Height = 1280)
{
    /// <summary>Stops that can be asked for by name.</summary>
    public string[] Stops { get; init; } = [];

    /// <summary>Who walks it; without one, a new player.</summary>
    public Guest? Guest { get; init; }

    /// <summary>The world it leads through; none for the usual one.</summary>
    public WorldSettings World { get; init; } = new();

    /// <summary>When it begins, if the clock lies in the traveller's hand.</summary>
    public DateTime? Date { get; init; }

    /// <summary>Whether the tutorial leads the new player; the others have learnt everything.</summary>
    public bool IsGuided { get; init; }
}

public static class Roads
{
    /// <summary>
    /// The keys and the names in Stops are what the command line accepts. A picture whose name is
    /// missing from Stops, such as "logo", is still taken on a whole walk but cannot be asked for
    /// alone. Entries that share an action differ in window size, guest, world or date. Entries are
    /// set by key, so a repeated key would silently replace the earlier road. The values read
    /// static members of other road classes, whose own initialisers must therefore not read All:
    /// they could find it null.
    /// </summary>
    public static IReadOnlyDictionary<string, Road> All { get; } = new Dictionary<string, Road>
    {
        ["start"] = new(Start, IsShort: true) { Stops = ["title", "create", "main"] },
        ["opening"] = new(Opening, IsShort: false) { Date = MonthRoad.Begins },
        ["opening-tall"] = new(Opening, IsShort: false, 590, 1280) { Date = MonthRoad.Begins },
        ["opening-small"] = new(Opening, IsShort: false, 360, 640) { Date = MonthRoad.Begins },
        ["opening-wide"] = new(Opening, IsShort: false, 1280, 960) { Date = MonthRoad.Begins },
        ["home"] = new(Home, IsShort: false),
        ["home-tall"] = new(Home, IsShort: false, 590, 1280),
        ["home-wide"] = new(Home, IsShort: false, 1280, 960),
        ["accounts"] = new(Accounts, IsShort: false) { Stops = ["login"] },
        ["drawer"] = new(DrawerRoad.Walk, IsShort: false) { Guest = KnightsRoad.Collector },
        ["phone"] = new(PhoneRoad.Walk, IsShort: false) { World = PhoneRoad.World, Date = MonthRoad.Begins },
        ["gate"] = new(GateRoad.Walk, IsShort: false),
        ["gate-knights"] = new(GateRoad.Entrances, IsShort: false),
        ["gate-tall"] = new(GateRoad.Walk, IsShort: false, 590, 1280),
        ["gate-small"] = new(GateRoad.Walk, IsShort: false, 360, 640),
        ["gate-wide"] = new(GateRoad.Walk, IsShort: false, 1280, 960),
        ["social"] = new(SocialRoad.Walk, IsShort: false) { Guest = SocialRoad.Neighbour },
        ["social-small"] = new(SocialRoad.Walk, IsShort: false, 360, 640) { Guest = SocialRoad.Neighbour },
        ["social-tall"] = new(SocialRoad.Walk, IsShort: false, 590, 1280) { Guest = SocialRoad.Neighbour },
        ["social-wide"] = new(SocialRoad.Walk, IsShort: false, 1280, 960) { Guest = SocialRoad.Neighbour },
        ["album"] = new(AlbumRoad.Walk, IsShort: false) { Guest = AlbumRoad.Reader },
        ["album-empty"] = new(AlbumRoad.Empty, IsShort: false) { Guest = AlbumRoad.Newcomer },
        ["album-tall"] = new(AlbumRoad.Walk, IsShort: false, 590, 1280) { Guest = AlbumRoad.Reader },
        ["album-small"] = new(AlbumRoad.Walk, IsShort: false, 360, 640) { Guest = AlbumRoad.Reader },
        ["album-wide"] = new(AlbumRoad.Walk, IsShort: false, 1280, 960) { Guest = AlbumRoad.Reader },
        ["map"] = new(MapRoad.Walk, IsShort: false) { Stops = ["entry"] },
        ["story"] = new(StoryRoad.Walk, IsShort: false),
        ["story-tall"] = new(StoryRoad.Walk, IsShort: false, 590, 1280),
        ["story-wide"] = new(StoryRoad.Walk, IsShort: false, 1280, 960),
        ["second-book"] = new(SecondBookRoad.Walk, IsShort: false) { Guest = SecondBookRoad.Reader, Date = MonthRoad.Begins },
        ["second-book-small"] = new(SecondBookRoad.Walk, IsShort: false, 360, 640) { Guest = SecondBookRoad.Reader, Date = MonthRoad.Begins },
        ["second-book-tall"] = new(SecondBookRoad.Walk, IsShort: false, 590, 1280) { Guest = SecondBookRoad.Reader, Date = MonthRoad.Begins },
        ["second-book-wide"] = new(SecondBookRoad.Walk, IsShort: false, 1280, 960) { Guest = SecondBookRoad.Reader, Date = MonthRoad.Begins },
        ["frame"] = new(Frame, IsShort: false),
        ["panes"] = new(PanesRoad.Walk, IsShort: false) { Stops = ["goals", "pause", "win", "lose"] },
        ["panes-tall"] = new(PanesRoad.Walk, IsShort: false, 590, 1280),
        ["frame-tall"] = new(Frame, IsShort: false, 590, 1280),
        ["month"] = new(MonthRoad.Walk, IsShort: false) { Guest = MonthRoad.Newcomer, Date = MonthRoad.Begins },
        ["first-hour"] = new(FirstHourRoad.Walk, IsShort: false) { IsGuided = true },
        ["first-hour-tall"] = new(FirstHourRoad.Walk, IsShort: false, 590, 1280) { IsGuided = true },
        ["first-hour-wide"] = new(FirstHourRoad.Walk, IsShort: false, 1280, 960) { IsGuided = true },
        ["battle"] = new(BattleRoad.Walk, IsShort: false) { Stops = ["link", "cascade", "skill", "props"] },
        ["auras"] = new(AuraRoad.Walk, IsShort: false) { Stops = ["eight", "fifteen", "statue", "finale", "won"] },
        ["first-battle"] = new(BattleRoad.First, IsShort: false),
        ["film"] = new(FilmRoad.Walk, IsShort: false),
        ["levels"] = new(BattleRoad.Levels, IsShort: false),
        ["battle-tall"] = new(BattleRoad.Look, IsShort: false, 590, 1280),
        ["battle-narrow"] = new(BattleRoad.Look, IsShort: false, 680, 1280),
        ["battle-wide"] = new(BattleRoad.Look, IsShort: false, 1280, 960),
        ["enemies"] = new(BattleRoad.Enemies, IsShort: false) { Stops = ["ice", "vine", "stone", "ink"] },
        ["pieces"] = new(PiecesRoad.Walk, IsShort: false)
        {
            Stops = ["mumu", "monster", "crystal", "colours", "wand", "shuffle", "lamp", "water", "box", "splinters", "universal", "any-colour", "small-statue", "greeting", "flower", "hourglass", "rune"],
            Date = MonthRoad.Begins,
        },
        ["pieces-tall"] = new(PiecesRoad.Look, IsShort: false, 590, 1280) { Date = MonthRoad.Begins },
        ["pieces-small"] = new(PiecesRoad.Look, IsShort: false, 360, 640) { Date = MonthRoad.Begins },
        ["pieces-wide"] = new(PiecesRoad.Look, IsShort: false, 1280, 960) { Date = MonthRoad.Begins },
        ["lessons"] = new(PiecesRoad.Lessons, IsShort: false) { Guest = PiecesRoad.Gardener, Date = MonthRoad.Begins },
        ["lessons-tall"] = new(PiecesRoad.Lessons, IsShort: false, 590, 1280) { Guest = PiecesRoad.Gardener, Date = MonthRoad.Begins },
        ["lessons-small"] = new(PiecesRoad.Lessons, IsShort: false, 360, 640) { Guest = PiecesRoad.Gardener, Date = MonthRoad.Begins },
        ["lessons-wide"] = new(PiecesRoad.Lessons, IsShort: false, 1280, 960) { Guest = PiecesRoad.Gardener, Date = MonthRoad.Begins },
        ["long-link"] = new(BattleRoad.LongLink, IsShort: false) { Stops = ["cutin"] },
        ["home-small"] = new(Home, IsShort: false, 360, 640),
        ["battle-small"] = new(BattleRoad.Walk, IsShort: false, 360, 640),
        ["panes-small"] = new(PanesRoad.Walk, IsShort: false, 360, 640),
        ["map-small"] = new(MapRoad.Walk, IsShort: false, 360, 640),
        ["map-tall"] = new(MapRoad.Walk, IsShort: false, 590, 1280),
        ["map-wide"] = new(MapRoad.Walk, IsShort: false, 1280, 960),
        ["frame-small"] = new(Frame, IsShort: false, 360, 640),
        ["date"] = new(DateRoad.Walk, IsShort: false) { Guest = DateRoad.Two },
        ["date-tall"] = new(DateRoad.LookInside, IsShort: false, 590, 1280) { Guest = DateRoad.Two },
        ["date-wide"] = new(DateRoad.LookInside, IsShort: false, 1280, 960) { Guest = DateRoad.Two },
        ["date-small"] = new(DateRoad.LookInside, IsShort: false, 360, 640) { Guest = DateRoad.Two },
        ["activities"] = new(ActivitiesRoad.Walk, IsShort: false) { Guest = ActivitiesRoad.Neighbour, World = ActivitiesRoad.World },
        ["activities-tall"] = new(ActivitiesRoad.Look, IsShort: false, 590, 1280) { Guest = ActivitiesRoad.Neighbour },
        ["activities-wide"] = new(ActivitiesRoad.Look, IsShort: false, 1280, 960) { Guest = ActivitiesRoad.Neighbour },
        ["activities-small"] = new(ActivitiesRoad.Look, IsShort: false, 360, 640) { Guest = ActivitiesRoad.Neighbour },
        ["shop"] = new(ShopRoad.Walk, IsShort: false) { Guest = ShopRoad.Customer },
        ["shop-tall"] = new(ShopRoad.Look, IsShort: false, 590, 1280) { Guest = ShopRoad.Customer },
        ["shop-wide"] = new(ShopRoad.Look, IsShort: false, 1280, 960) { Guest = ShopRoad.Customer },
        ["shop-small"] = new(ShopRoad.Look, IsShort: false, 360, 640) { Guest = ShopRoad.Customer },
        ["tasks"] = new(TasksRoad.Walk, IsShort: false) { Guest = TasksRoad.Busy },
        ["tasks-tall"] = new(TasksRoad.Walk, IsShort: false, 590, 1280) { Guest = TasksRoad.Busy },
        ["tasks-wide"] = new(TasksRoad.Walk, IsShort: false, 1280, 960) { Guest = TasksRoad.Busy },
        ["tasks-small"] = new(TasksRoad.Walk, IsShort: false, 360, 640) { Guest = TasksRoad.Busy },
        ["kit"] = new(KitRoad.Walk, IsShort: false, KitRoad.Width, KitRoad.Height),
        ["knights"] = new(KnightsRoad.Walk, IsShort: false) { Guest = KnightsRoad.Collector },
        ["knights-small"] = new(KnightsRoad.Walk, IsShort: false, 360, 640) { Guest = KnightsRoad.Collector },
        ["knights-tall"] = new(KnightsRoad.Walk, IsShort: false, 590, 1280) { Guest = KnightsRoad.Collector },
        ["knights-wide"] = new(KnightsRoad.Walk, IsShort: false, 1280, 960) { Guest = KnightsRoad.Collector },
        ["knights-first"] = new(KnightsRoad.First, IsShort: false) { Guest = KnightsRoad.Newcomer },
        ["tower"] = new(TowerRoad.Walk, IsShort: false) { Guest = TowerRoad.Climber },
        ["tower-tall"] = new(TowerRoad.Look, IsShort: false, 590, 1280) { Guest = TowerRoad.Climber },
        ["tower-wide"] = new(TowerRoad.Look, IsShort: false, 1280, 960) { Guest = TowerRoad.Climber },
        ["tower-small"] = new(TowerRoad.Look, IsShort: false, 360, 640) { Guest = TowerRoad.Climber },
        ["frame-wide"] = new(Frame, IsShort: false, 1280, 960),
    };

    /// <summary>
    /// Until waits for a thing to be there, and the fixed wait after it gives it time to settle
    /// before the picture. The "create" stop listed for this road is taken inside Enter, not here.
    /// </summary>
    public static void Start(Traveller traveller)
    {
        traveller.Until("the logo", static () => Scene.Find("sign") is not null);
        traveller.Wait(1.1f);
        traveller.Stop("logo");
        traveller.Until("the notice screen", static () => Scene.Find<FCM>() is not null);
        traveller.Wait(0.8f);
        traveller.Stop("notice-screen");
        // The pattern asks for more than presence: the title may already be in the scene while its
        // node is not shown, and a picture then would miss it. While nothing is found, the pattern
        // fails and the wait goes on.
        traveller.Until("the title", static () => Scene.Find<LoginEnterTip>() is { Node.ActiveInTree: true });
        traveller.Wait(0.8f);
        traveller.Stop("title");
        Enter(traveller);
        traveller.Stop("main");
    }

    /// <summary>The two films of the start, the notice and the title, ten pictures a second. No picture is empty, and none jumps.</summary>
    private static void Opening(Traveller traveller)
    {
        // Filming starts only once the logo's node exists, so the time before it uses up none of
        // the 70 pictures.
        traveller.Until("the logo", static () => Scene.Find("sign") is not null);
        traveller.Film("frame", 70, 0.075f);
    }

    /// <summary>The first knight on the home page, what he says and asks, and the game's second start.</summary>
    private static void Home(Traveller traveller)
    {
        Enter(traveller);
        // A new player may have no knight yet, so one is asked for. The wait below must come
        // before the rest, since the talk further down reads Knights[0].
        NetManager.Send(new SkRQ { Type = SkRQ.ForCrystals });
        traveller.Until("a knight", static () => GameManager.GetPlayerData()?.Knights is { Count: > 0 });
        // The knight has reached the player data by now; this notice tells the interface to show
        // what has changed.
        GM.facade.Send(Notices.UpdateUI, [Notices.UpdateUI.Name]);
        traveller.Wait(2);
        traveller.Stop("knight");
        // Half the width and half the height reach the knight in each window size that this road
        // is walked in; fixed pixels would fit only one.
        traveller.TapAt(new Vector2(Screen.Width / 2f, Screen.Height / 2f));
        traveller.Wait(1.5f);
        traveller.Stop("line");
        // The spoken line has to be gone before the talk is opened, or its bubble would still be
        // there in the next pictures.
        traveller.Until("the end of the line", static () => Scene.Find<DailyDialogueBubble>() is null);
        // Takes the first fetter of the list and makes it the knight's only dialogue, so that the
        // button below opens a talk that leads to a question. If the proxy is missing or the list
        // is empty, the pattern fails and the knight keeps the dialogues he has.
        if (GM.facade.RetrieveProxy<DialogueProxy>(DialogueProxy.NAME)?.GetAllFetter("SKBoy001") is [var question, ..])
            GameManager.GetPlayerData()!.Knights![0].Dialogues = [new KnightDialogueVO { DialogueCode = question.Id }];
        traveller.Tap("dialogueBtn");
        traveller.Wait(2.5f);
        traveller.Stop("talk");
        // Taps through the talk until a choice appears or the talk closes. The choice is looked
        // for before each tap, so that no tap answers it by chance. After 20 taps, about 16
        // seconds of waiting, the loop gives up without an error and the picture shows whatever is
        // there.
        for (var taps = 0; taps < 20 && Scene.Find<Choice>() is null && Scene.Find<DialogueBubble>() is not null; taps++)
        {
            traveller.TapAt(new Vector2(Screen.Width / 2f, Screen.Height / 2f));
            traveller.Wait(0.8f);
        }

        traveller.Wait(0.5f);
        traveller.Stop("answer");

        // The second start takes one tap.
        ComeBack(traveller);
    }

    /// <summary>Quits the game, starts it again and goes home.</summary>
    internal static void ComeBack(Traveller traveller)
    {
        traveller.Restart();
        traveller.Until("the title", static () => Scene.Find<LoginEnterTip>() is { Node.ActiveInTree: true });
        traveller.Wait(0.8f);
        traveller.Stop("title-again");
        traveller.TapAt(new Vector2(Screen.Width / 2f, Screen.Height / 3f));
        // Goes straight from the title to the home page, with no wait for a story or for the
        // naming. This holds only for a player who has finished the opening, as Home has through
        // Enter.
        traveller.Until("the home page", static () => Scene.Find<MainUI>() is { Interactive: true });
    }

    /// <summary>What a player sees who comes with another account.</summary>
    private static void Accounts(Traveller traveller)
    {
        traveller.Until("the title", static () => Scene.Find<LoginEnterTip>() is { Node.ActiveInTree: true });
        // Nothing is downloaded: the notices alone drive the update display from Start through
        // progress to End.
        GM.facade.Send(Notices.Update, Config.Notification.StateType.Start);
        // A shift by 20 multiplies by 1,048,576, so this is 5,242,880 of 12,582,912 bytes, or 5 of
        // 12 MB and a bar at about 42 per cent.
        GM.facade.Send(Notices.Update, new UpdateVO { totalSize = 12 << 20, doneSize = 5 << 20 });
        traveller.Wait(1);
        traveller.Stop("update");
        // The dialog is copied from its prefab and hung under the UI node by hand, not opened by a
        // Pop notice. That is why this method also has to destroy it.
        var dialog = Node.Copy(GM.asset.loadPreLoadPrefab(nameof(DownConfirmPop)));
        ViewUtil.AddChild(Scene.Find("UI")!, dialog, 0, 0);
        dialog.GetOrAdd<DownConfirmPop>().setInfo(12 << 20);
        traveller.Wait(0.5f);
        traveller.Stop("update-size");
        // The same dialog is turned from the question about the size into the one about trying
        // again. The callback is empty, since only the look is wanted.
        dialog.GetOrAdd<DownConfirmPop>().setVersionCheck(static () => { });
        traveller.Wait(0.5f);
        traveller.Stop("update-retry");
        // Removed before the notice opens, so that it does not stand in the pictures that follow.
        dialog.Destroy();
        GM.facade.Send(Notices.Update, Config.Notification.StateType.End);
        // The notice is made first and gets its Extra afterwards, because the confirm action
        // refers to the notice itself: it sends the same object with Push when the button is
        // tapped.
        var notice = new PoshVO(101, PopBlockerType.BlackBlocker, "ASPNoticePop");
        notice.Extra = new ConfirmVO
        {
            Content = "今晚的夜园照常点灯。\\n\\n· 信箱里有灯婆婆寄来的小包裹\\n· 梦神之境每天清晨六点换上新的三关\\n· 约会棋盘上多了两只爱躲猫猫的萤火虫\\n\\n慢慢看，夜很长。",
            ConfirmAction = () => GM.facade.Send(Notices.Push, notice),
        };
        GM.facade.Send(Notices.Pop, notice);
        traveller.Wait(0.8f);
        traveller.Stop("notice");
        traveller.Tap("BTN_confirm");
        traveller.Wait(0.8f);
        traveller.Tap("BTN");
        // The login page must take input, not just exist, before the taps on its buttons below.
        traveller.Until("the login page", static () => Scene.Find<TavroLogin>() is { Interactive: true });
        traveller.Wait(0.8f);
        traveller.Stop("login");
        traveller.Tap("BTN_OtherWayToLogin");
        traveller.Wait(0.8f);
        traveller.Stop("register");
        traveller.Tap("BTN_Protocol");
        traveller.Wait(0.8f);
        traveller.Stop("agreement");
    }

    /// <summary>From the title to the home page, for a guest who has been here before.</summary>
    public static void Return(Traveller traveller)
    {
        traveller.Until("the title", static () => Scene.Find<LoginEnterTip>() is { Node.ActiveInTree: true });
        traveller.TapAt(new Vector2(Screen.Width / 2f, Screen.Height / 3f));
        // Both conditions are needed: the page can take input while a request is still under way.
        // If there is no LoadingManager yet, the pattern fails and the wait goes on.
        traveller.Until("the home page", static () => Scene.Find<MainUI>() is { Interactive: true } && LoadingManager.Instance is { IsWaiting: false });
        traveller.Wait(1);
        // Asked a second time after the pause, because a request that starts only once the page is
        // up would bring the dots back and put them into the caller's first picture.
        traveller.Until("the dots", static () => LoadingManager.Instance is { IsWaiting: false });
    }

    /// <summary>From the title through the opening story to the home page.</summary>
    public static void Enter(Traveller traveller)
    {
        // The order of the waits follows the opening: title, story, naming, second story, chapter
        // card, home page. Each wait asks for what the next step touches, so leaving one out would
        // send a tap to the wrong page.
        traveller.Until("the title", static () => Scene.Find<LoginEnterTip>() is { Node.ActiveInTree: true });
        traveller.TapAt(new Vector2(Screen.Width / 2f, Screen.Height / 3f));
        traveller.Until("the opening story", static () => Scene.Find<myspace.StoryView>() is not null);
        traveller.Wait(2);
        traveller.Stop("opening");
        StoryRoad.Skim(traveller, "the naming page", static () => Scene.Find<CreatePlayerUI>() is { Interactive: true });
        traveller.Wait(1);
        traveller.Stop("create");
        // Nothing is typed, so the name that the page offers is confirmed as it is.
        traveller.Tap("BTN_Confirm");
        traveller.Until("the story after the naming", static () => Scene.Find<myspace.StoryView>() is not null);
        traveller.Wait(2);
        traveller.Stop("named");
        // The second story is skimmed only as far as the chapter card, which has to be tapped away
        // before the story can end.
        StoryRoad.Skim(traveller, "the first chapter", static () => Scene.Find<myspace.ChapterUnlock>() is not null);
        traveller.Wait(2);
        traveller.Stop("chapter");
        traveller.TapAt(StoryRoad.Box);
        // First the story has to be gone, then the home page has to take input. Otherwise the
        // caller's first tap could still land on the story.
        traveller.Until("the end of the opening", static () => Scene.Find<myspace.StoryView>() is null);
        traveller.Until("the home page", static () => Scene.Find<MainUI>() is { Interactive: true });
        traveller.Wait(1.5f);
    }

    private static void Frame(Traveller traveller)
    {
        Enter(traveller);
        traveller.Stop("home");
        // Each string is both the button to tap and the name of the picture. GoToMain comes last,
        // so that the pops below open over the home page.
        foreach (var page in (ReadOnlySpan<string>)["GoToGoddess", "GoToKnight", "GoToMain"])
        {
            traveller.Tap(page);
            traveller.Wait(0.8f);
            traveller.Stop(page);
        }

        // The pops are not closed between rounds, so they pile up and the last picture has all
        // three. The title counts the layers from the depth: (101 - 99) / 2 is 1, 103 gives 2 and
        // 105 gives 3. The middle one alone has two buttons.
        foreach (var (depth, text) in new[] { (101, "先说完，再打。"), (103, "夜还很长，灯也很多。要不要再走一段？"), (105, "这一页，是你写的。") })
        {
            GM.facade.Send(Notices.Pop, new PoshVO(depth, PopBlockerType.BlackBlocker, "ConfirmPop", new ConfirmVO
            {
                Title = $"第{(depth - 99) / 2}层",
                Content = text,
                PopStyle = depth == 103 ? ConfirmVO.PopStyle_Type.Double : ConfirmVO.PopStyle_Type.Single,
            }));
            traveller.Wait(0.5f);
            traveller.Stop($"pop-{depth}");
        }

        // Clears the three layers, so that the rewards stand alone.
        GM.facade.Send(Notices.HideAllPops);
        // The rewards travel as one string: pairs of item and amount joined by a colon and parted
        // by semicolons, here five of them.
        GM.facade.Send(Notices.Pop, new PoshVO(101, PopBlockerType.BlackBlocker, "AlertItemsPane", "gold:600;star_key:1;money:20;water_stone:2;dawn_stone:1"));
        traveller.Wait(0.5f);
        traveller.Stop("rewards");
        GM.facade.Send(Notices.HideAllPops);
        var list = Tools.LongList.Make();
        traveller.Wait(0.3f);
        traveller.Stop("list");
        var middle = new Vector2(Screen.Width, Screen.Height) / 2;
        // Each swipe covers 550 in height, from 250 on one side of the middle to 300 on the other.
        // On a screen 640 high it runs from 70 to 620 and so stays inside even the smallest
        // window.
        for (var i = 0; i < 6; i++) traveller.Swipe(middle - new Vector2(0, 250), middle + new Vector2(0, 300), 3);
        traveller.Stop("list-flung");
        // The list was made directly and not through a notice, so it is taken down by hand, from
        // the parent of its view.
        list.View.Node.Parent!.Destroy();
    }
}
