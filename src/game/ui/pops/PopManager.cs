using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>
/// Shows and hides every pop-up of the client: a blocker on an odd depth and the window on the even one above it.
/// Both are made at their first request and kept.
/// </summary>
public sealed class PopManager : BaseGO
{
    private const int FirstDepth = 101;

    // Lists and strips inside a window have panels above its own.
    private const int DepthsOfAWindow = 10;

    private static readonly Only<PopManager> only = new();

    private readonly Dictionary<string, PopItem> Pops = [];
    private Panel panel = null!;
    private int minDepth;

    /// <summary>The depth over everything that is open.</summary>
    internal static int FreeDepth => (only.Now?.Pops.Values ?? Enumerable.Empty<PopItem>())
        .Where(static item => item.Window is ISheet { IsOpen: true }).Select(static item => item.Request!.Depth + DepthsOfAWindow).Append(FirstDepth).Max();

    /// <summary>A window with what lies under it.</summary>
    public sealed class PopItem(IPopWindow? window, IBlocker? blocker)
    {
        public IPopWindow? Window => window;

        public IBlocker? Blocker => blocker;

        /// <summary>Who asked for it last.</summary>
        public PoshVO? Request { get; set; }

        public void Pop()
        {
            window?.Pop();
            blocker?.Show();
        }

        public void Push()
        {
            window?.Push();
            blocker?.Hide();
        }

        public void Initial(object? extra)
        {
            window?.Initial(extra);
            blocker?.Initial();
        }

        public void SetDepth(int depth)
        {
            window?.SetDepth(depth + 1);
            blocker?.SetDepth(depth);
        }

        /// <summary>At once, without a tween.</summary>
        public void Enable(bool enable)
        {
            if (window is Script shown) shown.Node.Active = enable;
            if (blocker is Script below) below.Node.Active = enable;
        }
    }

    public static string GetPopItemUID(int depth, PopBlockerType type, string? windowName) => $"{depth}_{type}_{windowName}";

    /// <summary>Takes a window away again, whoever opened it.</summary>
    internal static void Close(IPopWindow window)
    {
        if (only.Now?.ItemOf(window)?.Request is { } request) GM.facade.Send(Notices.Push, request);
    }

    /// <summary>Whether that blocker belongs to that window.</summary>
    internal static bool IsUnder(IBlocker blocker, IPopWindow window) => only.Now?.ItemOf(window)?.Blocker == blocker;

    /// <summary>Hides everything that was ever shown.</summary>
    public void HideAll()
    {
        foreach (var item in Pops.Values) item.Push();
    }

    // Observers of the layer itself: they stay when the login scene empties the facade.
    protected override void InitialAction()
    {
        only.Now = this;
        panel = Node.OnChildren<Panel>().FirstOrDefault() ?? Node.Below<Panel>(hidden: true) ?? throw new InvalidOperationException("The pop-up layer needs a panel.");
        minDepth = panel.Depth;
        var view = ApplicationFacade.Instance.View;
        view.RegisterObserver(Notices.Pop, request => With(request, static item => item.Pop()), this);
        view.RegisterObserver(Notices.Push, Push, this);
        view.RegisterObserver(Notices.EnablePop, request => With(request, static item => item.Enable(true)), this);
        view.RegisterObserver(Notices.DisablePop, request => With(request, static item => item.Enable(false)), this);
        view.RegisterObserver(Notices.HideAllPops, HideAll, this);
        view.RegisterObserver(Notices.UpdateUI, static _ => Sheets.Draw(), this);
    }

    protected override void EveryFrame() => Sheets.Step();

    private PopItem? ItemOf(IPopWindow window) => Pops.Values.FirstOrDefault(item => item.Window == window);

    private void With(PoshVO request, Action<PopItem> action)
    {
        if (TryRead(request, out var depth) && GetPopItem(depth, request) is { } item) action(item);
    }

    private void Push(PoshVO request)
    {
        if (!TryRead(request, out var depth)) return;

        var key = GetPopItemUID(depth, request.PopBlockerType, request.PopWindowName);
        if (Pops.TryGetValue(key, out var item)) item.Push();
        else Log.Warning("Do nothing, error push " + key);
    }

    private bool TryRead(PoshVO request, out int depth)
    {
        depth = request.Depth % 2 == 0 ? request.Depth - 1 : request.Depth;
        if (request.Depth > minDepth) return true;

        Log.Error($"Depth of blocker & popWindow must greater than {minDepth}");
        return false;
    }

    private PopItem? GetPopItem(int depth, PoshVO request)
    {
        var (type, windowName, extra) = (request.PopBlockerType, request.PopWindowName, request.Extra);
        var key = GetPopItemUID(depth, type, windowName);
        if (Pops.TryGetValue(key, out var known))
        {
            known.Request = request;
            known.Initial(extra);
            return known;
        }

        // Both templates first: a blocker without its window could never be taken away again.
        var window = windowName is null ? null : AssetManager.GetInstance().loadModuleComPrefab("popWindow", windowName);
        var blocker = Enum.IsDefined(type) ? AssetManager.GetInstance().loadModuleComPrefab("blocker", type.ToString()) : null;
        if ((windowName is not null && window is null) || blocker is null) return null;

        var item = new PopItem(window is null ? null : Create<IPopWindow>(window), Create<IBlocker>(blocker)) { Request = request };
        item.Initial(extra);
        item.SetDepth(depth);
        return Pops[key] = item;
    }

    private T Create<T>(Node template) where T : class
    {
        var copy = template.Copy();
        copy.SetParent(panel.Node, keepWorld: true);
        copy.WorldPosition = Vector3.Zero;
        copy.Scale = Vector3.One;
        return copy.Get<T>() ?? throw new InvalidOperationException($"The template {template.Name} has no {typeof(T).Name}.");
    }
}
