using Orvane.Engine;

namespace Orvane;

/// <summary>Something that opens and closes: a page, a window, a pane over one of them.</summary>
public interface ISheet
{
    /// <summary>From the beginning of its way in to the beginning of its way out.</summary>
    bool IsOpen { get; }

    /// <summary>The back key is meant for it while it lies in front. A part of a page leaves it to its page.</summary>
    bool TakesBack => true;

    /// <summary>What is still on its way in does not take the taps that were meant for what lies below.</summary>
    bool TakesTaps => IsOpen;

    /// <summary>The back key, while nothing lies over it.</summary>
    void Back();

    /// <summary>The player's data have changed.</summary>
    void Draw() { }

    /// <summary>Asks for what is not among the player's data. The line was broken, so nobody has told what became of it.</summary>
    void Fetch() { }
}

/// <summary>
/// What lies open, who is in front, and who waits for an answer. Nobody keeps a list of it that could be wrong:
/// the front sheet is the one that the player sees in front.
/// </summary>
public static class Sheets
{
    /// <summary>Nobody means what the second of two quick presses would do.</summary>
    internal const double DoublePress = 0.3;

    /// <summary>Those of an unsure finger lie up to a second apart.</summary>
    internal const double SlowDoublePress = 1;

    private static readonly PerRun<List<ISheet>> asking = new(() => []);
    private static readonly PerRun<double> quietUntil = new(() => 0);

    public static ISheet? Front => Scene.Front<ISheet>(static sheet => sheet is { IsOpen: true, TakesBack: true });

    /// <summary>
    /// A tap anywhere, and meant for the sheet: nothing that is open lies over it, no lesson holds the touches, and it is no slow second tap
    /// on what has led there.
    /// </summary>
    public static bool Reaches(ISheet sheet) =>
        Input.WentDown && !Input.MayBeSecondTap(Input.Position) && TutorManager.AndroidBackBtnInteractive && Scene.Front<ISheet>(one => one == sheet || one is { IsOpen: true, TakesBack: true }) == sheet;

    /// <summary>Opens a window over whatever is in front. It draws itself and closes itself.</summary>
    /// <param name="extra">Handed to the window.</param>
    public static void Open<T>(object? extra = null, PopBlockerType blocker = PopBlockerType.BlackBlocker)
        where T : BasePopWindow => Open(typeof(T).Name, extra, blocker);

    /// <inheritdoc cref="Open{T}"/>
    internal static void Open(string window, object? extra = null, PopBlockerType blocker = PopBlockerType.BlackBlocker) =>
        GM.facade.Send(Notices.Pop, new PoshVO(PopManager.FreeDepth, blocker, window, extra));

    /// <summary>While one goes, nobody has seen yet what lies below it.</summary>
    internal static bool IsOneLeaving => Scene.All<ISheet>().Exists(IsLeaving);

    public static bool IsAsking(ISheet sheet) => asking.Value.Contains(sheet);

    /// <summary>
    /// Asks the server for a sheet, one request at a time; a second one meanwhile is ignored. The spinner shows when it takes long.
    /// Answered, refused, lost or too late: the sheet can always be used again before its handler runs.
    /// </summary>
    /// <param name="refused">The player has been told why.</param>
    public static void Ask<T>(ISheet sheet, Request request, Action<T?> answered, Action? refused = null) =>
        Begin(sheet, request, over => NetManager.Send<T>(request, reply => over(() => answered(reply)), () => over(refused)));

    /// <inheritdoc cref="Ask{T}"/>
    public static void Ask(ISheet sheet, Request request, Action? answered = null, Action? refused = null) =>
        Begin(sheet, request, over => NetManager.Send(request, _ => over(answered), _ => over(refused)));

    /// <summary>A tap on the object does something while the sheet is open and waits for no answer.</summary>
    public static void WhenTapped(ISheet sheet, Node target, Action action)
    {
        if (target.Get<Button>() is { } button) button.onClick.Set(Act);
        else ViewUtil.AddClickListener(target, _ => Act());

        void Act()
        {
            if (sheet.TakesTaps && !IsAsking(sheet)) action();
        }
    }

    /// <summary>The second half of a double tap neither undoes what the first has opened, nor pays again.</summary>
    internal static Action NotTwice(Action action, double pause = DoublePress)
    {
        var quietUntil = 0d;
        return () =>
        {
            if (Clock.ExactTime < quietUntil) return;

            quietUntil = Clock.ExactTime + pause;
            action();
        };
    }

    /// <summary>Once a frame, by the object that outlives all scenes.</summary>
    internal static void Step()
    {
        if (!AndroidBackBtn.Condition() || Front is not { } front) return;

        Input.TakeBack();
        if (IsAsking(front) || Clock.ExactTime < quietUntil.Value || IsOneLeaving) return;

        quietUntil.Value = Clock.ExactTime + DoublePress;
        front.Back();
    }

    /// <summary>Has every open sheet show the player's data as they are now.</summary>
    /// <param name="bars">The bars above and below the pages, too.</param>
    public static void Redraw(bool bars = false) => ApplicationFacade.Instance.Send(Notices.UpdateUI, bars ? [PageManagerMediator.NAME] : []);

    internal static void Draw() => Tell(static sheet => sheet.Draw());

    internal static void Fetch() => Tell(static sheet => sheet.Fetch());

    private static void Tell(Action<ISheet> what)
    {
        foreach (var sheet in Scene.All<ISheet>())
            if (sheet.IsOpen) Runtime.Guard(what, sheet);
    }

    private static bool IsLeaving(ISheet sheet) => !sheet.IsOpen && sheet is Script { Node: var node } && node.All<TweenerBase>().Any(static tween => tween is { On: true, style: TweenStyle.Once });

    private static void Begin(ISheet sheet, Request request, Action<Action<Action?>> send)
    {
        if (IsAsking(sheet)) return;

        asking.Value.Add(sheet);
        LoadingManager.Show(request);
        send(next =>
        {
            asking.Value.Remove(sheet);
            // The answer to a sheet that went with its scene concerns nobody.
            if (sheet is not Script script || script.Alive()) next?.Invoke();
        });
    }
}
