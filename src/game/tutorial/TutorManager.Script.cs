/*
 * Spells out the lessons as stages, lists of steps that wait for a message or a condition before
 * the next is shown. InitialStepMap builds the whole course at once and hands it to Resume, which
 * leaves out what lies behind the saved step and queues the rest; PieceStage and DateStage build
 * single stages on demand for a second queue. Step numbers tie it together: the one set before a
 * WaitForLink picks the link from the rows in TutorStep, and the closing one of a stage is the
 * entry of stageDone where the next begins. Change these places together.
 */
using static Orvane.Config.TutorExtraMsg;

namespace Orvane;

/// <summary>What is taught, in which order. Nothing here waits longer than its text takes to read.</summary>
public sealed partial class TutorManager
{
    // The buttons of the lower bar.
    private const int Goddess = 1, Knights = 2, Gate = 3, Shop = 4, Date = 5;

    /// <summary>The level whose first links lead Mumu to its cakes, and the step that it begins with.</summary>
    private const int CakeLevel = 8, CakeLesson = 240;

    /// <summary>
    /// Scene.Find looks the button up by this very name, so the spelling has to stay that of the
    /// scene. The messages of its scan and of its tap are built from it too.
    /// </summary>
    private const string Explore = "Search_BTN(GoToAdvanture)";
    /// <summary>
    /// The goddess page and the knight page are both searched for this one name, so the tap that
    /// opens the page has to come before the step that uses it.
    /// </summary>
    private const string LevelUp = "LVUP_BTN";
    private const string FreeTime = "好了，现在是自由活动时间";

    /// <summary>The steps at which the stages begin, and the one at which the last of them is over.</summary>
    private static readonly System.Collections.Immutable.ImmutableArray<int> stageDone =
        [0, 40, 70, 110, 150, 170, 190, 220, 225, CakeLesson, 245, 280, 290, 300, 310, 320, 330];

    // Players' saved steps say where each stage lies, so the tenth keeps its place although it is empty.
    private void InitialStepMap() => Resume(
    [
        Linking(), MovesLeft(), Enemies(), SkillBalls(), GoddessPage(), SuperSkillBalls(), GatePage(), KnightPage(),
        FirstBlow(), [], Cakes(), Grass(), DatePage(), Crystals(), Flowers(), Runes(),
    ]);

    /// <summary>
    /// The numbers 10 to 30 stay below 40, the entry where the next stage begins. Whoever leaves in
    /// between without having won level 1 is put back to 0 by Resume and starts again at the
    /// explore button.
    /// </summary>
    private TutorStageVO Linking() => new(1)
    {
        WaitForScanDone(Explore),
        WaitForClick(Explore, Open, () =>
        {
            // Step 10 has to be set before the battle: it picks the first link, cells 12 13 14,
            // and BattleBegins notes it as the step to which a battle without a victory returns.
            Say("点击[D37A24FF]探索[-]按钮，\n开始你的冒险之旅吧！", Mumu.CheersOn, y: 400);
            SetGuideStep(10);
        }, iconType: WaitForClickIconType.ArrowDown),
        WaitForScanDone("level1"),
        WaitForClick("level1", EnterBattle, nextCallback: GiveFree),
        WaitForBattle(1),
        WaitForLink(() => Say("一次连接[D37A24FF]3个[-]或3个以上[D37A24FF]相同颜色[-]元素球就可以触发元素能量。"), () => SetGuideStep(20)),
        WaitForBlow(),
        WaitForLink(() => Say("[D37A24FF]斜线[-]也可以连接，\n试试更长的连线吧！", Mumu.IsProud), () => SetGuideStep(30)),
        WaitForBlow(),
        WaitForNotice(Named("34"), NoticeType.Mask, () => Say("会发光的元素球\n是“特殊元素球”", Mumu.IsAmazed)),
        WaitForNotice(Named("target1"), NoticeType.Lighten, () => Say("再收集[D37A24FF]2个[-]会发光的[D37A24FF]特殊元素球[-]，就可以过关了！", Mumu.CheersOn), GiveFree),
        WaitForWin(1, () => Learnt(40)),
    };

    /// <summary>
    /// Step 50 is set at the tap on the level, since the first link after the goals reads its row.
    /// Step 60 has no row. If the battle is lost then, LookAfterBattle restores 50 and the link is
    /// shown again.
    /// </summary>
    private TutorStageVO MovesLeft() => new(2)
    {
        WaitForScanDone("level2"),
        WaitForClick("level2", EnterBattle, () => Say("不愧是被选中的少女，这么快就掌握了封印之力！\n继续冒险吧……", Mumu.IsProud), () => Learnt(50)),
        WaitForBattle(2),
        WaitForLink(nextCallback: () => SetGuideStep(60)),
        WaitForBlow(),
        WaitForNotice(Named("stepTarget"), NoticeType.Mask, () => Say("这是你的[D37A24FF]剩余行动步数[-]，试试看在限定的步数内完成关卡吧。"), GiveFree),
        WaitForWin(2, () => Learnt(70)),
    };

    /// <summary>
    /// Step 80 has no link; 90 and 100 have one each, so the notice about the enemy must end before
    /// the first is asked for. After the second, GoOnAlone sets 110 in memory only. Learnt sends it
    /// after the victory, because a saved 110 would make Resume leave this stage out.
    /// </summary>
    private TutorStageVO Enemies() => new(3)
    {
        WaitForScanDone("level3"),
        WaitForClick("level3", EnterBattle, nextCallback: () => Learnt(80)),
        WaitForBattle(3),
        WaitForNotice(Named("enemyTarget"), NoticeType.Mask, () => Say("[D37A24FF]魔灵[-]出现了！连接元素球\n可以对魔灵造成伤害！", Mumu.IsStartled), () => Learnt(90)),
        WaitForLink(nextCallback: () => SetGuideStep(100)),
        WaitForBlow(),
        WaitForLink(() => Say("连接和[D37A24FF]角色对应属性[-]的元素球，可以造成[D37A24FF]更大的伤害[-]！", Mumu.MeansIt, y: 400), () => GoOnAlone(110)),
        WaitForWin(3, () => Learnt(110)),
    };

    /// <summary>
    /// Step 120 has to be set before the battle, as ForbidsSkillBalls holds from 1 to 119. Row 130
    /// links exactly the eight cells that the text asks for, row 140 three more. The last notice
    /// finds its target through a function, because page is only set when the battle begins.
    /// </summary>
    private TutorStageVO SkillBalls() => new(4, () => UnLock(Goddess))
    {
        WaitForScanDone("level4"),
        WaitForClick("level4", EnterBattle, nextCallback: () => Learnt(120)),
        WaitForBattle(4),
        WaitForNotice(
            Named("superSkillTarget"), NoticeType.Mask,
            () => ShowBall("normalSkillDown", "一次连接至少[D37A24FF]8个元素球[-]\n可以激活1个[D37A24FF]技能球[-]。\n试试看吧……"), () => Learnt(130)),
        WaitForLink(nextCallback: () => SetGuideStep(140)),
        WaitForBlow(),
        WaitForLink(() => Say("将技能球和元素球相连，\n可以触发对应属性的技能。")),
        WaitForMessage(MVCConst.TUTOR_CREATED_TIMESEQU),
        WaitForNotice(
            () => page?.screen.ElementAt(page.screen.LastCounted), NoticeType.Mask,
            () => Say("每个角色都有[D37A24FF]技能额外效果[-]，\n主角的额外技能就是\n给元素球附加“[D37A24FF]多倍效果[-]”。", y: 675), () => GoOnAlone(150)),
        WaitForWin(4, () => Learnt(150)),
        WaitForStory(),
        NoticeUnlock(Goddess),
    };

    /// <summary>
    /// Step 170 is saved at the level-up, before the closing words. Whoever leaves during those
    /// goes on with level 5, whose first link is row 170.
    /// </summary>
    private TutorStageVO GoddessPage() => new()
    {
        WaitForTure(IsMainScreenShown),
        WaitForClick("GoToGoddess", EnterBattle),
        WaitForClick(LevelUp, Config.TutorExtraMsg.Click, () => Say("提升你的[D37A24FF]等级[-]\n可以提升你的[D37A24FF]攻击力[-]，\n还可以增加[D37A24FF]体力上限[-]。", y: 600), () => SetGuideStep(170)),
        WaitForSeconds(1),
        WaitForNotice(null, NoticeType.Lighten, () => Say(FreeTime, Mumu.IsTouched)),
        JustDoIt(GiveFree),
    };

    /// <summary>
    /// Row 170 links sixteen cells, one more than the fifteen asked for. At 180 SkillBallCell names
    /// cell 12, where the next link, 12 22 32, begins. The notice about the key waits for the
    /// rewards and counts as past once the victory pane is no longer open. 190 is saved before it,
    /// so after a restart Resume opens the gate without the effect.
    /// </summary>
    private TutorStageVO SuperSkillBalls() => new(5, () => UnLock(Gate))
    {
        WaitForScanDone("level5"),
        WaitForClick("level5", EnterBattle, nextCallback: GiveFree),
        WaitForBattle(5),
        WaitForNotice(
            Named("superSkillTarget"), NoticeType.Mask,
            () => ShowBall("superSkillDown", "一次连接至少[D37A24FF]15个元素球[-]\n可以激活1个[D37A24FF]超级技能球[-]，\n威力无比，试试就知道了！")),
        WaitForLink(nextCallback: () => SetGuideStep(180)),
        WaitForBlow(),
        WaitForLink(() => Say("[D37A24FF]超级技能球[-]可让与其相连的[D37A24FF]所有同色元素球[-]施放技能效果！", Mumu.MeansIt, y: -45), () => GoOnAlone(190)),
        WaitForWin(5, () => Learnt(190)),
        WaitForNotice(
            Spot(100, -336), NoticeType.Mask, () => Say("你获得了一把“[D37A24FF]星门之钥[-]”，\n可以用来打开星门。", Mumu.IsAmazed), GiveFree,
            ArrowDirection_Type.Down, isDue: AreRewardsOut, isPast: HasLeftVictory),
        WaitForStory(),
        NoticeUnlock(Gate),
    };

    /// <summary>
    /// Step 220 is saved at the very tap on the wish, before its message is sent. The next step
    /// waits for a knight in the player's data and for a gate that is enabled or gone; it counts as
    /// failed when the line is back, no knight came and the keys still suffice. ChooseFirstKnight
    /// then makes the first knight the main one before she is led back.
    /// </summary>
    private TutorStageVO GatePage() => new(0, () =>
    {
        // Resume calls this for a player who is past the stage. InitialAction locks the knight
        // page at every start, so without it that page would stay closed to her.
        UnLock(Shop);
        UnLock(Knights);
    })
    {
        // A missing mediator, or a view that is not MainUI, counts as not shown: the step just
        // goes on waiting.
        WaitForTure(IsMainScreenShown),
        WaitForClick("GoToGate", EnterBattle, nextCallback: GiveFree),
        WaitForClick("GainKnightItem_BTN", EnterBattle, () => Say("使用刚才过关获得的星门之钥，来进行月之祈愿吧！", Mumu.CheersOn), GiveFree, () => SetGuideStep(220)),
        new TutorStepVO(HasFirstKnight) { HasFailed = IsWishUnheard, NextCallback = ChooseFirstKnight },
        WaitForClick("Back_BTN", Config.TutorExtraMsg.Click),
        NoticeUnlock(Knights),
    };

    /// <summary>
    /// 225 is saved at the level-up and is also the row of the link in level 6. A restart after it
    /// skips only the hint about the book and the closing words.
    /// </summary>
    private TutorStageVO KnightPage() => new()
    {
        WaitForTure(IsMainScreenShown),
        WaitForClick("GoToKnight", EnterBattle),
        WaitForClick("Knight_IMG", Config.TutorExtraMsg.Click),
        WaitForClick(LevelUp, Config.TutorExtraMsg.Click, () => Say("提升骑士[D37A24FF]等级[-]\n可以提升骑士的[D37A24FF]攻击力[-]。", y: 600), () => SetGuideStep(225)),
        WaitForSeconds(1),
        WaitForNotice(Named("BookOfLight"), NoticeType.Mask, () => Say("点击“光明之书”\n可以查看更多信息哦！", Mumu.CheersOn), GiveFree),
        WaitForNotice(null, NoticeType.Lighten, () => Say(FreeTime, Mumu.IsTouched)),
        JustDoIt(GiveFree),
    };

    /// <summary>
    /// No button is lit here: she finds level 6 herself. Its link is row 225, and a lost battle
    /// returns to that number although GoOnAlone has already moved on to 240.
    /// </summary>
    private TutorStageVO FirstBlow() => new(6)
    {
        WaitForBattle(6),
        WaitForLink(nextCallback: () => GoOnAlone(CakeLesson)),
        WaitForWin(6, () => Learnt(CakeLesson)),
    };

    /// <summary>
    /// Resume enters this stage with 245, which has no link, so BattleBegins sets 240 whenever
    /// level 8 starts. Each of the four links begins in the cell where the one before ended: 11 to
    /// 13, 13 to 36, 36 to 34, 34 to 31. Moving one end means moving the next start.
    /// </summary>
    private TutorStageVO Cakes() => new(CakeLevel)
    {
        WaitForBattle(CakeLevel),
        WaitForTip(() => Say("这一关你需要带我\n移动到有蛋糕的格子，\n我会跟随你的连线移动哦！", Mumu.SmellsCake), onlyTutor: true),
        WaitForLink(nextCallback: () => SetGuideStep(250)),
        WaitForBlow(),
        WaitForLink(nextCallback: () => SetGuideStep(260)),
        WaitForBlow(),
        WaitForLink(() => Say("快到了！有个紫色的蛋糕！\n用紫色元素球跟它相连\n就可以吃到了。", Mumu.SmellsCake), () => SetGuideStep(270)),
        WaitForBlow(),
        WaitForLink(() => Say("快到了！有个红色的蛋糕！\n用红色元素球跟它相连\n就可以吃到了。", Mumu.SmellsCake), GiveFree),
        WaitForWin(CakeLevel, () => Learnt(280)),
    };

    /// <summary>
    /// No link follows the tip, hence onlyTutor is false. A lost battle goes back to its first
    /// step, so the tip is given again.
    /// </summary>
    private TutorStageVO Grass() => new(10, () => UnLock(Date))
    {
        WaitForBattle(10),
        WaitForTip(() => Say("这一关的目标是清除\n元素球下方的[D37A24FF]草地[-]，找到所有\n藏在下面的[D37A24FF]女神像[-]。"), onlyTutor: false),
        WaitForWin(10, () => Learnt(290)),
        WaitForStory(),
        NoticeUnlock(Date),
    };

    /// <summary>
    /// Step 300 is saved at the tap on the card button, and level 21 takes its link from that row.
    /// </summary>
    private TutorStageVO DatePage() => new()
    {
        WaitForTure(IsMainScreenShown),
        WaitForClick("GoToDate", EnterBattle),
        WaitForNotice(null, NoticeType.Lighten, () => Say("你和骑士的奇妙故事\n将在这里发生。", Mumu.IsTouched)),
        WaitForClick(
            "PickCard_BTN", EnterBattle, () => Say("抽取数字卡牌，骑士将会\n在棋盘中移动，试试看吧。", Mumu.CheersOn, y: 200), () => Learnt(300),
            iconType: WaitForClickIconType.ArrowDown),
    };

    /// <summary>
    /// The link is row 300, 01 11 22 23 33. It is found whether she comes straight from the date
    /// page or Resume starts here, since stageDone holds 300 for this stage too.
    /// </summary>
    private TutorStageVO Crystals() => new(21)
    {
        WaitForBattle(21),
        WaitForLink(() => Say("这一关需要用同色元素球\n来[D37A24FF]恢复水晶能量[-]。"), () => Learnt(315)),
        WaitForWin(21, () => Learnt(310)),
    };

    /// <summary>
    /// The message carries the level, so this stage waits while she plays the levels between 21 and
    /// 73. Lessons about new pieces still reach her meanwhile, as they run in the other queue.
    /// </summary>
    private TutorStageVO Flowers() => new(73)
    {
        WaitForBattle(73),
        WaitForNotice(
            Spot(127, -560), NoticeType.Mask,
            () => Say("[D37A24FF]有毒的花[-]，如果在一次行动中\n没有任何一朵花被消除，\n就会再长出一朵。太可怕了……", Mumu.IsStartled, y: 200), GiveFree, ArrowDirection_Type.Down),
        WaitForWin(73, () => Learnt(320)),
    };

    /// <summary>
    /// Without a target the notice only draws the thin night and returns, so Mask changes nothing
    /// here. 330 is the last entry of stageDone: from then on Resume queues no stage.
    /// </summary>
    private TutorStageVO Runes() => new(101)
    {
        WaitForBattle(101),
        WaitForNotice(null, NoticeType.Mask, () => Say("这一关是需要消除\n这些[D37A24FF]底层符文[-]，只要[D37A24FF]同色元素[-]球\n落到符文上即可消除。"), GiveFree),
        WaitForWin(101, () => Learnt(330)),
    };

    // ---- when a battle brings a piece that she has not met, until she has won it

    private TutorStageVO? PieceStage(string text) => PkProxy.MaxLevel switch
    {
        < 15 when text == Text(BattleStart, 15) => [WaitForTip(() => Say("[D37A24FF]木箱[-]挡住了路。\n在[D37A24FF]旁边[-]连线[D37A24FF]两次[-]就能打开它！"), onlyTutor: false)],
        < 44 when text == Text(BattleStart, 44) => [WaitForTip(() => Say("经过[D37A24FF]万能球[-]，一条连线可以换成[D37A24FF]另一种颜色[-]。甜的咸的都要！", Mumu.SmellsCake), onlyTutor: false)],
        < 85 when text == Text(BattleStart, 85) => [WaitForTip(() => Say("[D37A24FF]沙漏[-]里是别人没用完的工夫。\n在[D37A24FF]旁边[-]连线，就多[D37A24FF]两步[-]！", Mumu.IsAmazed), onlyTutor: false)],
        _ => null,
    };

    // ---- once on each device, when it happens. It may happen again before there is time for the lesson.

    private TutorStageVO? DateStage(string key) => key switch
    {
        Key_FirstTimeGainFirefly when !Config.PersistData_firstGainFireFly.Get() =>
        [
            WaitForNotice(
                Named("Bottle"), NoticeType.Lighten,
                () => Say("每天收集到棋盘中[D37A24FF]所有的\n萤火虫[-]，可以获得大量亲密度\n[D37A24FF]奖励[-]，还能获得觉醒石哦！", Mumu.IsAmazed),
                static () => Config.PersistData_firstGainFireFly.Set(true), isDue: HasDateRest, isPast: Config.PersistData_firstGainFireFly.Get),
        ],
        Key_FirstTimeAddFavor when !Config.PersistData_firstAddFavor.Get() =>
        [
            WaitForNotice(Named("QMD"), NoticeType.Lighten, () => Say("你和他的[D37A24FF]亲密度[-]提升了。", Mumu.IsTouched), isDue: HasDateRest, isPast: Config.PersistData_firstAddFavor.Get),
            WaitForNotice(
                Named("Biography & Theater BTN"), NoticeType.Lighten, () => Say("亲密度每增长一个阶段，\n都会激活一个[D37A24FF]小剧场[-]。"),
                static () => Config.PersistData_firstAddFavor.Set(true), ArrowDirection_Type.Down, isPast: Config.PersistData_firstAddFavor.Get),
        ],
        _ => null,
    };

    /// <summary>The diary has been read, and he stands still.</summary>
    private static bool HasDateRest() => Sheets.Front is Orvane.DatePage;
}
