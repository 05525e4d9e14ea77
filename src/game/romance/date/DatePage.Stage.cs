/*
 * Carries out on screen what the evening asks of the page through IDateStage. Steps that take time
 * hand their done callback on to an animation or a wait, which calls it later. StartStep and
 * EndStep bracket a move: DateMediator answers their notices by switching the page's input off and
 * on. From StartStep until Arrive or EndStep, isFollowing keeps the lake turning after him and
 * makes DisplayPlayerDate hold back counts that have grown. Talks and presents end in
 * Notices.HeartValueChange, which carries the knight's level and points.
 */
using System.Numerics;
using NetCore;
using Orvane.Engine;

namespace Orvane;

/// <summary>What the evening brings, as the player sees it.</summary>
public sealed partial class DatePage : IDateStage
{
    /// <summary>Seconds that a talk may take to come.</summary>
    private const float WhisperPatience = 10;
    private const float WhisperGap = 0.1f;

    /// <summary>
    /// The bubble used last, null until the first Tell. It is kept because some events take over
    /// its look.
    /// </summary>
    private DateBubble? bubble;

    bool IDateStage.IsCutOff => !NetCoreClient.Connected;

    string? IDateStage.Logon => UUPack.T_SessionId;

    private Vector3 Knight => qRig.Node.WorldPosition;

    /// <summary>
    /// While Sheets is still asking for this page, refused runs at once and the new request is not
    /// passed on.
    /// </summary>
    void IDateStage.Ask<T>(AppointmentRQ request, Action<T?> answered, Action refused) where T : default
    {
        if (Sheets.IsAsking(this)) refused();
        else Sheets.Ask(this, request, answered, refused);
    }

    void IDateStage.StartStep()
    {
        isFollowing = true;
        GM.facade.Send(Notices.StartStep);
    }

    void IDateStage.EndStep()
    {
        // Has to be cleared before the redraw: while it is set, DisplayPlayerDate skips a count
        // that has grown, so gold going from 100 to 130 would still read 100.
        isFollowing = false;
        DisplayPlayerDate();
        GM.facade.Send(Notices.EndStep);
    }

    void IDateStage.ShowBoard()
    {
        var board = evening.Board!;
        chessBoard.SetVOs(board.Map!);
        chessBoard.Open();
        for (var i = 0; i < DateEvening.Boxes; i++)
        {
            var what = evening.EventAt(i);
            chessBoard.EnableFireFly(i, evening.HasFirefly(board.Map![i]));
            // On another day another shop may stand there.
            chessBoard.EnableShop(i, enable: false, null);
            chessBoard.EnableShop(i, DateShopPop.Find(what?.Code) is not null, what?.Code);
            chessBoard.EnableStatue(i, what?.Event_type == (int)DateEvening.DateEventType.Fetters);
        }

        ShowKnight();
        // Focus reads the figure's X, so ShowKnight has to place him first.
        FocusRig(1);
        chessBoard.SetBottlePercentImediately(evening.BottleShare);
        chessBoard.SetBottleTipNum(evening.HadGainFireFlyNum);
    }

    void IDateStage.TakeBackChoices()
    {
        // Does nothing as long as no question has been asked, since the field starts as an empty
        // action.
        takeBackQuestion();
        if (Scene.Find<GoldFingerPop>() is not { IsOpen: true } cards) return;

        PopManager.Close(cards);
        GM.facade.Send(Notices.ShowBubble, "棋盘有了变化，刚才那一步不算数");
    }

    void IDateStage.ShowEnergy() => DisplayEnergy();

    void IDateStage.Roll(int steps, Action done)
    {
        dialogueBtn.Hide();
        rollCard.Roll(steps, qRig.stepNum.Node, done);
    }

    void IDateStage.Walk(int box, Action done)
    {
        dialogueBtn.Hide();
        qRig.Move(box, imediately: false, HidesHim(box), done);
    }

    /// <summary>
    /// What he has gained shows from here on, but input stays off until EndStep sends its notice.
    /// </summary>
    void IDateStage.Arrive()
    {
        GM.sound.Play("YX106");
        dialogueBtn.Display();
        isFollowing = false;
        DisplayPlayerDate();
    }

    void IDateStage.Tell(RuleConf_event what, string item, string count, Action done)
    {
        // A type 1 event followed by a type 5 stays in voluntinesBubble; if the type 5 comes
        // first, bubble is still null and normalBubble serves.
        bubble = what.Ui_type switch
        {
            0 => normalBubble,
            1 => voluntinesBubble,
            2 => springFestivalBubble,
            // Dressed like the one before.
            _ => bubble ?? normalBubble,
        };
        bubble.Show(what.Event_desc, item, count, done);
    }

    void IDateStage.ShowIntimacy(int exp, int level) => SycnDateAndShowHeart(exp, level, Knight);

    void IDateStage.CatchFirefly(int box, float share, Action done)
    {
        // The two effects run one after the other and done goes to the second; the tutorial is
        // offered without waiting for either.
        chessBoard.GainFireFly(box, () => chessBoard.ShowFireFlyGainEffect(share, done));
        TutorManager.Offer(TutorManager.TuTorName_Date, TutorManager.Key_FirstTimeGainFirefly);
    }

    void IDateStage.EmptyBottle(Action done) => chessBoard.ShowAllGain(() =>
    {
        chessBoard.SetBottleTipNum(0);
        done();
    });

    void IDateStage.EnterShop(RuleConf_event shop, string offer)
    {
        // She may have left, or be in there already.
        if (Node.ActiveInTree && Scene.Find<DateShopPop>() is not { IsOpen: true })
            Sheets.Open<DateShopPop>(new DateShopVO(shop, offer, gift => evening.Give(gift, reply => Thank(gift, reply))), PopBlockerType.TransparentBlocker);
    }

    void IDateStage.Whisper(Action done)
    {
        // Looks for a waiting talk again and again and sends WhisperHasCome once there is one. If
        // a talk is there already, the routine is done on return and its notice has gone out
        // before anybody waited for it, so Listen is called directly instead of showing the wait.
        var looking = StartRoutine(Config.Coroutine.ConditionHandleCoroutine(
            static () => Players.GetIndexDialogueNum(PlayerProxy.KnightDialogueVOType.Fetters) > 0,
            static () => GM.facade.Send(Notices.WhisperHasCome),
            WhisperGap));
        if (!looking.IsDone) LoadingManager.Show(Notices.WhisperHasCome, Listen, ended: End, patience: WhisperPatience);
        else
        {
            Listen();
            End();
        }

        void End()
        {
            // Without this the search would go on after the wait has run out of patience.
            looking.Stop();
            done();
        }
    }

    /// <summary>What the server has said about the index knight's intimacy, for the player's data and for the gauge.</summary>
    private static void SycnDateAndShowHeart(int intimacyExp, int intimacyLevel, Vector3 position)
    {
        // Mind the order of the numbers: points come first in this method's parameters, but the
        // level comes first in HeartVO, and both are int.
        GM.facade.Send(Notices.Intimacy, new DialogueRP { KnightCode = Players.GetIndexKnight()?.Code, IntimacyExp = intimacyExp, IntimacyLevel = intimacyLevel });
        GM.facade.Send(Notices.HeartValueChange, new HeartVO(intimacyLevel, intimacyExp, position));
    }

    /// <summary>He has gone in, or the bell before him would hide his face.</summary>
    private bool HidesHim(int box) => box is DateEvening.FetterIndex_1 + 1 or DateEvening.FetterIndex_2 - 1 || evening.EventAt(box)?.Event_type is (int)DateEvening.DateEventType.Gift or (int)DateEvening.DateEventType.Fetters;

    // ---- a talk with two answers

    private void Listen()
    {
        if (Players.GetOrDequeueIndexDialogue(PlayerProxy.KnightDialogueVOType.Fetters) is not { } talk) return;

        // The gauge moves when he has said all, and the server what it was worth.
        var awaited = 2;
        // Set up before the dialogue opens, so that an early answer from the server is counted
        // too.
        _ = new DisposableMessageReceiver(_ => ShowGain(), Notices.Intimacy.Name);
        DialoguePop.Open(new DialoguePopVO
        {
            KnightDialogueVO = talk,
            Dialogue = GM.facade.RetrieveProxy<DialogueProxy>(DialogueProxy.NAME)?.GetDialogueByCode(talk.DialogueCode),
            Callback = ShowGain,
        });

        void ShowGain()
        {
            // Runs once for the notice and once for the end of the talk, in either order: 2
            // becomes 1, then 0, and only then is the gauge told. Level and points are read from
            // the player's data at that moment.
            if (--awaited == 0 && Players.GetIndexKnight() is { } knight) GM.facade.Send(Notices.HeartValueChange, new HeartVO(knight.IntimacyLevel, knight.IntimacyExp, Knight));
        }
    }

    /// <summary>
    /// The reply already holds the new values, so unlike Listen this waits only for the dialogue's
    /// callback.
    /// </summary>
    private void Thank(string gift, KnightAppointmentGiftRP reply) => DialoguePop.Open(new DialoguePopVO
    {
        Type = DialoguePopVO.DialogueType.Daily,
        Daily = Gifts.GetThanks(gift, Players.GetIndexKnight()?.Code ?? ""),
        Callback = () => SycnDateAndShowHeart(reply.IntimacyExp, reply.IntimacyLevel, Knight),
    });
}
