/*
 * Shows pieces of the interface one at a time and has a picture taken of each. The table pairs a
 * name with an action; Walk runs the actions in table order, gives each a fresh dimmed stage below
 * the UI node, and stops the traveller under the entry's name. An action either hangs a prefab
 * copy on the stage through Put or opens something global, such as a sheet or a notice, which Walk
 * ends afterwards. Changes to the player's data are not undone between entries, so later ones
 * start from what earlier ones left.
 */
using System.Numerics;
using myspace;
using Orvane.Engine;

namespace Orvane.Tour;

/// <summary>
/// What no button of the game opens, laid out one after another so that it can be seen to work.
/// Whoever builds such a thing adds a line.
/// </summary>
internal static class DrawerRoad
{
    /// <summary>
    /// Drawing order of the stage. Panels copied by Put and the renderers of the gate lights get
    /// one more, so at 91 they lie above the dark ground at 90.
    /// </summary>
    private const int Front = 90;

    /// <summary>
    /// An entry that depends on certain knights, gifts or counters has to set them itself before it
    /// builds its view. The name titles the picture, so keep it unique.
    /// </summary>
    private static readonly (string Name, Action<Node> Make)[] things =
    [
        ("alert-box", static stage =>
        {
            var box = Put(stage, "prefabs/comm/alertbox").GetOrAdd<AlertBox>();
            box.init();
            box.ShowTxt("浮在棋盘上的一句话");
        }),
        ("alert", static _ => Sheets.Open<AlertPane>(new AlertVO { content = "要补签这一天吗？" })),
        ("item-tip", static stage =>
        {
            // The tip is given an empty node as its holder, which goes when the stage is
            // destroyed.
            var apple = new Node("held");
            apple.SetParent(stage, keepWorld: false);
            ViewUtil.ShowItemTip(apple, "dawn_stone", true);
        }),
        ("widgets", static stage =>
        {
            var page = Put(stage, "prefabs/comm/TestPage");
            page.Get<TestPage>()!.Open();
            page.Child<NumInputBtn>("number")!.setInfo("round", 1, 9, null);
            page.Child<AlertItem>("reward")!.setInfo(new AlertItemInfo("gold", "300"));
            foreach (var cell in page.Child("cells")!.AllBelow<BaseCell>()) cell.SetContent("夜园");
        }),
        ("stories", static stage =>
        {
            foreach (var isOpen in new[] { true, false })
            {
                var story = Put(stage, "prefabs/comm/StoryItem");
                story.Y = isOpen ? 90 : -90;
                story.Get<StoryItem>()!.SetEnalbe(isOpen, 1);
            }
        }),
        ("presents", static _ =>
        {
            // Replaces the whole gift list. Amounts follow the position: Gift3011 gets 1, Gift3021
            // gets 2, and so on up to 6 for Gift3062.
            GameManager.GetPlayerData()!.Gifts = [.. new[] { "Gift3011", "Gift3021", "Gift3033", "Gift3042", "Gift3051", "Gift3062" }.Select(static (code, i) => new GiftProperty { Code = code, Num = i + 1 })];
            Sheets.Open<GiftPop>(new GiftPopVO(null, null, null));
        }),
        ("red-packet", static _ => HongBaoPop.ShowCGEffect(28)),
        ("faces", static stage => Put(stage, "prefabs/module/main/EmotionViewer")),
        ("row-of-texts", static stage =>
        {
            var row = Put(stage, "prefabs/module/main/DialogueItem").Get<DialogueItem>()!;
            row.Initial();
            row.SetContent("汀舟", 0);
            row.SetContent("位子还在。船还没漏到那儿。", 1);
            row.Show();
        }),
        ("intimacy-in-percent", static stage =>
        {
            GameManager.GetPlayerData()!.Knights = [new KnightProperty { Code = "SKBoy001", IndexShow = 1 }];
            var gauge = Put(stage, "prefabs/module/date/GaugeInPercent").Get<QMD>()!;
            gauge.Initial();
            gauge.Show();
            // The gauge gets its starting numbers first; the notice after it then reports a change
            // to a gauge that is already on show.
            gauge.Cache(0, 10, isRawData: true);
            GM.facade.Send(Notices.HeartValueChange, new HeartVO(0, 60));
        }),
        ("town-with-hearts", static stage =>
        {
            var town = new Node("town").Add<PictureWidget>();
            town.Node.SetParent(stage, keepWorld: false);
            // The picture is borrowed from the date page, so its mediator must be registered and
            // hold a DatePage by now, or this line throws.
            town.Picture = ((DatePage)GM.facade.RetrieveMediator(DateMediator.NAME)!.ViewComponent!).voluntinesBG;
            (town.Width, town.Height, town.Depth) = (900, 1380, 1);
        }),
        ("picture-to-share", static stage =>
        {
            var home = new Node("home").Add<PictureWidget>();
            home.Node.SetParent(stage, keepWorld: false);
            (home.Picture, home.Width, home.Height) = (GM.asset.getTexture("SMap002", "storymap"), 300, 460);
            CGInteractive.View(home);
            // Looked up only after View has been called with the picture; without a viewer in the
            // scene the next line would throw.
            var viewer = Scene.Find<CGInteractive>()!;
            viewer.Show();
            viewer.Btn_Share.Node.Active = viewer.SharePart.Active = true;
        }),
        ("month-card", static _ => Sheets.Open<MoonCardPop>(new MoonCardVO(
            GM.facade.RetrieveProxy<ShopProxy>(ShopProxy.NAME)!.Shop.Rule_item.Find(static row => row.Code == MonthCard.Code)!,
            "money:300;brand:10;dawn_stone:2;star_key:1".EXP_DecryptNeed2NeedVOs()))),
        ("sending", static _ => GM.facade.Send(Notices.SendingBegins)),
        ("knight-level", static stage => Sheets.Open<KnightLVUPConfirmPop>(Walkers(Put(stage, "prefabs/module/knight/KnightPage_backup1")).NextLevel)),
        ("goddess-level", static stage =>
        {
            var room = Put(stage, "prefabs/module/goddess/GoddessPage").Get<GoddessUI>()!;
            room.Open();
            // NextLevel is read from the opened room, so Open has to come first.
            Sheets.Open<GoddessLVUPConfirmPop>(room.NextLevel);
        }),
        ("knight-after-knight", static stage => Walkers(Put(stage, "prefabs/module/knight/KnightPage_backup1"))),
        ("knight-with-stories", static stage =>
        {
            GameManager.GetPlayerData()!.Knights = [new KnightProperty { Code = "SKBoy003", SkinCode = "SKBoy003", KnightLevel = 9, AwakenLevel = 1 }];
            Walkers(Put(stage, "prefabs/module/knight/KnightPage_backup"));
        }),
        ("awakening-in-stars", static _ => Questions.Ask("觉醒", $"觉醒等级：{1.EXP_DecryptAwakeLevel2Content_Knight()}→{2.EXP_DecryptAwakeLevel2Content_Knight()}", static () => { })),
        ("hall-of-curtains", static stage => Put(stage, "prefabs/module/knightoverview/KnightOverviewPage_backup").Get<KnightOverviewUI>()!.Open()),
        ("goddess-skills", static stage =>
        {
            // Three rows, 130 apart. Row 0 gets a skill text and no unlock button state, row 1
            // gets no text but the state set, row 2 gets neither.
            foreach (var awakening in new[] { 0, 1, 2 })
            {
                var row = Put(stage, "prefabs/module/goddess/GoddessSkillItem");
                row.Y = -130 * awakening;
                row.Get<GoddessSkillItem>()!.SetSkill(awakening == 0 ? KnightTables.Awakenings.GetAwakeRule(Config.Readonly.GoddessCode, 0)?.Skill_desc : null);
                row.Get<GoddessSkillItem>()!.SetUnlockBtnState(awakening == 1);
            }
        }),
        ("mood", static stage =>
        {
            var mood = Put(stage, "prefabs/module/main/Mood").Get<Mood>()!;
            mood.duration = 0.5f;
            mood.SetMoodIMG("3");
            mood.SetMood(66);
        }),
        ("free-wishes", static stage =>
        {
            // The counter and the time, four minutes before server time, are set before the prefab
            // is put up, so it starts with them.
            var player = GameManager.GetPlayerData()!;
            (player.TodaySkFreeTimes, player.TodaySkFreeLastTime) = (3, GameManager.ServerTime.AddMinutes(-4).ToString());
            Put(stage, "prefabs/module/warpgate/FreeWishes");
        }),
        ("gate-lights", static stage =>
        {
            var lights = Put(stage, "prefabs/module/warpgate/GateLights").Get<WarpGateEffectManager>()!;
            // Put raises panels only. These renderers carry their own sorting order and would
            // otherwise keep the prefab's, whatever the stage has. Hidden ones are included
            // because the two calls below may show them later.
            foreach (var light in lights.Node.AllBelow<Renderer>(hidden: true)) light.SortingOrder = Front + 1;
            lights.ShowDurative(WarpGateEffectManager.DurativeType.GainLight);
            lights.ShowDisposable(WarpGateEffectManager.DisposableType.GainBloom, 0.6f);
        }),
        ("old-talk", static stage =>
        {
            // This talk appears on the main page itself, so the stage is hidden to take the dark
            // ground away from it.
            stage.Active = false;
            GameManager.GetPlayerData()!.Knights = [new KnightProperty { Code = "SKBoy001", IndexShow = 1, IsMain = 1 }];
            Scene.Find<MainUI>()!.ShowOldDialogue(GM.facade.RetrieveProxy<DialogueProxy>(DialogueProxy.NAME)!.GetAllFetter("SKBoy001")[0]);
        }),
    ];

    public static void Walk(Traveller traveller)
    {
        // Switched on before the road is entered and left on; the last tap of this walk goes to
        // the debug button.
        GM.OpenDebug = true;
        FileLog.Begin();
        Roads.Return(traveller);
        foreach (var (name, make) in things)
        {
            var stage = new Node("drawer");
            stage.SetParent(Scene.Find("UI"), keepWorld: false);
            stage.Add<Panel>().Order = Front;
            // The ground is 85 percent opaque, so the page behind stays faintly visible. It hangs
            // on the stage and is destroyed with it.
            var dark = new Node("dark").Add<Sprite>();
            dark.Node.SetParent(stage, keepWorld: false);
            (dark.atlas, dark.sprite, dark.Width, dark.Height, dark.Color) = ("common", "white", 2400, 1600, new Color(0.07f, 0.05f, 0.18f, 0.85f));
            make(stage);
            traveller.Wait(1);
            traveller.Stop(name);
            // Destroying the stage removes only what hangs below it. Sheets, tips and the sending
            // notice start through global calls, so their end is signalled here after every entry,
            // needed or not. Leave one out and its view could stand in the next picture.
            GM.facade.Send(Notices.SendingEnds);
            ItemTip.HideAtTime();
            GM.facade.Send(Notices.HideAllPops);
            stage.Destroy();
            traveller.Wait(0.5f);
        }

        traveller.Tap("DebugBtn");
        traveller.Wait(0.5f);
        traveller.Stop("debug");
    }

    /// <summary>
    /// Hangs a copy of a template in the middle of the stage and returns it for further setting up.
    /// All its panels, hidden ones too, get the same order above the ground, so differences of
    /// order between them are lost.
    /// </summary>
    private static Node Put(Node stage, string template)
    {
        var copy = Node.Copy(Assets.Template(template));
        copy.SetParent(stage, keepWorld: false);
        copy.Position = Vector3.Zero;
        foreach (var panel in copy.AllBelow<Panel>(hidden: true)) panel.Order = Front + 1;
        return copy;
    }

    /// <summary>
    /// Fills a knight page and opens it, in that order, so that Open finds the knights. The room is
    /// returned because the knight-level entry reads NextLevel from it. The page's own node must
    /// carry the component.
    /// </summary>
    private static KnightUI_backup1 Walkers(Node page)
    {
        var room = page.Get<KnightUI_backup1>()!;
        room.SetKnights(new KnightUIDateVO(KnightTables.Knights.AllKnights, 2));
        room.Open();
        return room;
    }
}
