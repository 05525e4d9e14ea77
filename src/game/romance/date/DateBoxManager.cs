/*
 * Puts items over the boxes, which are this node's children in index order, with at most one item
 * of each kind per box. EnableItem copies the kind's prefab under the box when it is first needed
 * and afterwards only switches that copy on and off. An item that was not yet showing then gets
 * its depth and its extra text, in that order, through IDateBoxItem. GainFireFly passes a caught
 * firefly on to its own jump, which ends by hiding it for later use.
 */
using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>Something that stands over a box of the date board.</summary>
public interface IDateBoxItem
{
    void SetDepth(int depth);

    void HandleExtra(string? extra);
}

/// <summary>Holds the boxes, and puts fireflies, stalls and statues over them. What was made once is kept and shown again.</summary>
public sealed class DateBoxManager : BaseGO
{
    public const string DateName_FireFly = "FIREFLY";
    public const string DateName_Shop = "SHOP";
    public const string DateName_Statue = "STATUE";

    private readonly Dictionary<string, Kind> kinds = new()
    {
        [DateName_FireFly] = new Kind("DateItemFireFly", new Vector3(0, 55, 0)),
        [DateName_Shop] = new Kind("DateItemShop", new Vector3(0, 72, 0)),
        [DateName_Statue] = new Kind("DateItemStatue", new Vector3(0, 107, 0)),
    };

    private sealed class Kind(string template, Vector3 offset)
    {
        public readonly LazyProperty<Node> Template = new(() => AssetManager.GetInstance().loadModuleComPrefab("date", template));
        public readonly Vector3 Offset = offset;
        /// <summary>
        /// Keyed by box index; hidden items stay in here, so a box never gets a second copy of the
        /// same kind.
        /// </summary>
        public readonly Dictionary<int, Node> Made = [];
    }

    /// <param name="extra">What it is told when it appears.</param>
    public void EnableItem(int index, bool enable, string name, string? extra = null)
    {
        // Only the three names above are known; another one throws here, even when hiding.
        var kind = kinds[name];
        var item = kind.Made.GetValueOrDefault(index);
        if (!enable)
        {
            if (item is not null) item.Active = false;
            return;
        }

        var box = Node.ChildAt(index)!;
        // Must be read before the item is switched on below, or a fresh appearance would look like
        // a repeated call.
        var isThere = item is { Active: true };
        if (item is null)
        {
            kind.Made[index] = item = Node.Copy(kind.Template.property);
            item.SetParent(box, keepWorld: false);
        }

        (item.Position, item.Scale, item.Active) = (kind.Offset, Vector3.One, true);
        // Enabling a visible item again only resets its place and scale; a changed extra is not
        // passed on until the item has been hidden and shown anew.
        if (isThere || item.Get<IDateBoxItem>() is not { } script) return;

        script.SetDepth(box.Get<Widget>()?.Depth ?? 0);
        script.HandleExtra(extra);
    }

    public void GainFireFly(Node target, float jumpPow, int jumpNum, float duration, int index, Action? callback)
    {
        // With no firefly made for this box the callback runs at once, so that whoever waits for
        // it can go on.
        if (kinds[DateName_FireFly].Made.GetValueOrDefault(index)?.Get<DateItemFireFly>() is { } firefly) firefly.Gain(target, jumpPow, jumpNum, duration, callback);
        else callback?.Invoke();
    }

    public void WhenDateClose()
    {
        // Stalls and statues keep their state; only fireflies are hidden.
        foreach (var firefly in kinds[DateName_FireFly].Made.Values) firefly.Active = false;
    }

    protected override void InitialAction() { }
}

/// <summary>A firefly that waits to be caught.</summary>
public sealed class DateItemFireFly : Script, IDateBoxItem
{
    // Over everything that stands on the lake.
    private const int Flying = 44;

    private List<Renderer>? _renderers;

    public void SetDepth(int depth)
    {
        // Collected once, hidden ones included, and reused on later calls.
        foreach (var renderer in _renderers ??= Node.AllBelow<Renderer>(hidden: true)) renderer.SortingOrder = depth;
    }

    public void HandleExtra(string? extra) { }

    public void Gain(Node target, float jumpPow, int jumpNum, float duration, Action? callback)
    {
        // Lasts beyond the flight: the box's own depth returns when EnableItem next shows the
        // firefly.
        SetDepth(Flying);
        Tween.Jump(Node, Node.GetSyncWorldPositionInLocalPositionWith(target.WorldPosition), jumpPow, jumpNum, duration).Then(() =>
        {
            callback?.Invoke();
            Node.Active = false;
        }).Play();
    }
}

/// <summary>A stall with its keeper.</summary>
public sealed class DateItemShop : Script, IDateBoxItem
{
    public Sprite sprite { get; set; } = null!;

    public Panel panel { get; set; } = null!;

    public PressedTip pressedTip { get; set; } = null!;

    public void SetDepth(int depth) => (panel.Order, panel.Depth) = (depth, depth);

    public void HandleExtra(string? extra)
    {
        // An extra that matches no shop leaves the picture and the tip as they were.
        if (DateShopPop.Find(extra) is not { } shop) return;

        sprite.EXP_SetSprite(shop + "_");
        sprite.MakePixelPerfect();
        // The shop's name must also exist in TipType, or Enum.Parse throws.
        pressedTip.SetTip(Enum.Parse<PressedTip.TipType>(shop.ToString()));
        ChessBoard.Instance?.SetDragChessBoardHandler(sprite.Node);
    }
}

/// <summary>A marble heart with a bell for two.</summary>
public sealed class DateItemStatue : Script, IDateBoxItem
{
    public Panel panel { get; set; } = null!;

    public PressedTip pressedTip { get; set; } = null!;

    public void SetDepth(int depth) => (panel.Order, panel.Depth) = (depth, depth);

    public void HandleExtra(string? extra) => ChessBoard.Instance?.SetDragChessBoardHandler(pressedTip.Node);
}
