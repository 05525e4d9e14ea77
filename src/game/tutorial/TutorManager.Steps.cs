using myspace;
using Orvane.Engine;

namespace Orvane;

/// <summary>The kinds of steps that the script is made of.</summary>
public sealed partial class TutorManager
{
    private const float ScanGap = 0.02f;

    /// <summary>A tap that is younger than what it would end was meant for something else.</summary>
    private const float Settling = 0.4f;

    /// <summary>The goal card falls, the board comes to light.</summary>
    private const float AfterGoals = 0.5f;

    private float quietUntil;

    public enum ArrowDirection_Type { Up, Down, Right, Left }

    public enum NoticeType
    {
        /// <summary>The night opens round it.</summary>
        Mask,

        /// <summary>It stands above the night.</summary>
        Lighten,
    }

    public enum WaitForClickIconType { Click, ArrowUp, ArrowDown, ArrowLeft, ArrowRight }

    /// <summary>Passes on that its object was tapped, whoever else hears of it.</summary>
    private sealed class Tapped : Script, IClickable
    {
        [NotCopied] public Action? Tell { get; set; }

        void IClickable.Clicked() => Tell?.Invoke();
    }

    private static string Text(string what, int level) => $"{MVCConst.PK}{what}{level}";

    /// <summary>Ends with a text that another screen sends by <see cref="SendNotification_TutorGo"/>. Both ends have to name it alike.</summary>
    private static TutorStepVO WaitForMessage(string message, Action? nextCallback = null, Action? action = null) =>
        new(message) { ActionDelegate = action, NextCallback = nextCallback };

    private static TutorStepVO WaitForTure(Func<bool> checkDelegate) => new(checkDelegate);

    private static TutorStepVO JustDoIt(Action action) => new(static () => true) { ActionDelegate = action };

    /// <summary>The goals of a battle have been read.</summary>
    private TutorStepVO WaitForBattle(int level) => WaitForMessage(Text(Config.TutorExtraMsg.BattleStart, level), BattleBegins);

    private static TutorStepVO WaitForWin(int level, Action nextCallback) => WaitForMessage(Text(Config.TutorExtraMsg.Win, level), nextCallback);

    /// <summary>What the link did is over.</summary>
    private static TutorStepVO WaitForBlow() => WaitForMessage(MVCConst.PK + Config.TutorExtraMsg.CanNextLine);

    /// <summary>The story after a victory is over. Then a page opens to her before she taps the next level.</summary>
    private TutorStepVO WaitForStory() => WaitForMessage(MVCConst.TUTOR_STORY_COMPLETE, () => HideBlackBoard(onlyTutor: true));

    /// <summary>Something appears that a later step is about.</summary>
    private TutorStepVO WaitForScanDone(string goName, Action? nextCallback = null) => WaitForScanDone([goName], goName + " ScanDone", nextCallback);

    private TutorStepVO WaitForScanDone(IReadOnlyList<string> names, string message, Action? nextCallback = null) =>
        WaitForMessage(message, nextCallback, () => StartRoutine(Config.Coroutine.DetecteCoroutine(names, message, ScanGap)));

    private TutorStepVO WaitForSeconds(float seconds)
    {
        var message = $"WaitFor {seconds} seconds";
        return WaitForMessage(message, null, () => StartRoutine(Config.Coroutine.DelayCoroutine(() => SendNotification_TutorGo(message), seconds)));
    }

    /// <summary>Only this one thing can be tapped.</summary>
    /// <param name="ExtraOnclick">Done at the very tap.</param>
    private TutorStepVO WaitForClick(
        string btnName, string extraMessage, Action? action = null, Action? nextCallback = null, Action? ExtraOnclick = null, WaitForClickIconType iconType = WaitForClickIconType.Click)
    {
        var message = btnName + extraMessage;
        return new TutorStepVO(message)
        {
            Target = Target,
            ActionDelegate = () =>
            {
                ShowBlackBoard(onlyTutor: true);
                Lighten(Target()!, () =>
                {
                    ExtraOnclick?.Invoke();
                    SendNotification_TutorGo(message);
                });
                switch (iconType)
                {
                    case WaitForClickIconType.ArrowUp: Point(Target, ArrowDirection_Type.Up); break;
                    case WaitForClickIconType.ArrowDown: Point(Target, ArrowDirection_Type.Down); break;
                    case WaitForClickIconType.ArrowLeft: Point(Target, ArrowDirection_Type.Left); break;
                    case WaitForClickIconType.ArrowRight: Point(Target, ArrowDirection_Type.Right); break;
                    default: Click(Target); break;
                }

                action?.Invoke();
            },
            NextCallback = () =>
            {
                HideBlackBoard(onlyTutor: true);
                nextCallback?.Invoke();
            },
        };

        Node? Target() => Scene.Find(btnName) is { } found && CanBeTapped(found) ? found : null;
    }

    private static bool CanBeTapped(Node node) => node.Get<Button>() is not { IsEnabled: false } && node.Above<BasePage>() is not { Interactive: false };

    /// <summary>Something to look at, until she taps anywhere.</summary>
    private TutorStepVO WaitForNotice(
        Func<Node?>? target, NoticeType noticeType, Action? action = null, Action? nextCallback = null,
        ArrowDirection_Type arrow = ArrowDirection_Type.Up, float noticeTime = Settling, Func<bool>? isDue = null, Func<bool>? isPast = null)
    {
        var since = 0f;
        return new TutorStepVO(() => IsTapped() && Clock.Time - since > noticeTime)
        {
            Target = target,
            IsDue = () => IsQuiet() && isDue?.Invoke() != false,
            IsPast = isPast,
            ActionDelegate = () =>
            {
                action?.Invoke();
                since = Clock.Time;
                ShowBlackBoard(onlyTutor: true, target is null ? ThinNight : Night);
                if (target is null) return;

                if (noticeType == NoticeType.Mask) FocusOn(target, MaskType.Circle);
                else Lighten(target()!);
                Point(target, arrow);
            },
            NextCallback = () =>
            {
                HideBlackBoard(onlyTutor: true);
                nextCallback?.Invoke();
            },
        };
    }

    /// <summary>Mumu says something, and the screen stays as bright as it is.</summary>
    /// <param name="onlyTutor">A link follows that is still to be shown.</param>
    private TutorStepVO WaitForTip(Action say, bool onlyTutor)
    {
        var since = 0f;
        return new TutorStepVO(() => IsTapped() && Clock.Time - since > Settling)
        {
            IsDue = IsQuiet,
            ActionDelegate = () =>
            {
                since = Clock.Time;
                HideBlackBoard(onlyTutor);
                say();
            },
        };
    }

    /// <summary>She draws the link that the lesson asks for.</summary>
    private TutorStepVO WaitForLink(Action? action = null, Action? nextCallback = null) => new(MVCConst.PK + Config.TutorExtraMsg.LineDone)
    {
        IsDue = IsQuiet,
        // Hand, way and speech leave the screen to a finger that is on it.
        CanHideDelegate = static () => Input.WentDown,
        CanShowDelegate = () => Input.WentUp && IsQuiet(),
        HideCallback = () => ShowWay(false),
        ShowCallback = () => ShowWay(true),
        ActionDelegate = () =>
        {
            HideBlackBoard(onlyTutor: true);
            if (lesson?.Guide.Way is { } cells && Scene.Find<BoardTouch>() is { } board) ShowLink(cells, board);
            else GiveFree();
            action?.Invoke();
        },
        NextCallback = () =>
        {
            HideBlackBoard(onlyTutor: true);
            nextCallback?.Invoke();
        },
    };

    /// <summary>A page opens to her.</summary>
    private TutorStepVO NoticeUnlock(int index)
    {
        var button = pageGotoBTNs[index];
        var isUnlocked = false;
        return WaitForNotice(
            () =>
            {
                // What is to be seen is hidden until now.
                if (!isUnlocked)
                {
                    isUnlocked = true;
                    button.EnalbeUnlockEffect(true);
                    button.UnLock(true);
                }

                return Scene.Find($"{button.Node.Name}_unlockEffectt");
            },
            NoticeType.Mask,
            nextCallback: () => button.EnalbeUnlockEffect(false),
            arrow: ArrowDirection_Type.Down,
            noticeTime: 1,
            isDue: static () => PageManager.Instance is { Interactive: true });
    }

    /// <summary>Anywhere; or she has pressed the back key.</summary>
    private static bool IsTapped() => Input.WentDown || Input.BackWentDown;

    /// <summary>Nothing moves that she would rather look at.</summary>
    private bool IsQuiet() => Clock.Time >= quietUntil && lesson is not { IsWon: false, Board.canClickHandler: false };

    /// <summary>An object that can be seen. Elements of the board are known by row and column.</summary>
    private Func<Node?> Named(string name) => name is [>= '0' and <= '7', >= '0' and <= '7']
        ? () => page?.screen.ElementAt(TutorStep.Cell(name))
        : () => Scene.Find(name);
}
