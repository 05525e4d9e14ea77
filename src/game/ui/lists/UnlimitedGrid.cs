using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>One entry of a long list, with its place in the content.</summary>
public abstract class BaseUnlimitedItemVO
{
    public int ID { get; set; }

    /// <summary>x, y, width and height; width and height may be negative.</summary>
    public Vector4 rect { get; set; }

    internal Vector2 Centre => new(rect.X + (rect.Z / 2), rect.Y + (rect.W / 2));

    public abstract void SetData(object data);
}

/// <summary>An object that shows one entry after another.</summary>
public abstract class BaseUnlimitedItem : BaseGO
{
    private BaseUnlimitedItemVO? vo;

    public int ID => vo?.ID ?? -1;

    public BaseUnlimitedItemVO? GetVO() => vo;

    public virtual void SetVO(BaseUnlimitedItemVO vo)
    {
        this.vo = vo;
        Display();
    }

    public virtual void Display()
    {
        Node.Active = true;
        Node.Position = new Vector3(vo!.rect.X, vo.rect.Y, 0);
    }
}

/// <summary>
/// Shows a list of any length with a handful of objects: an entry that comes into view gets the object of the one farthest outside.
/// </summary>
public abstract class BaseUnlimitedGrid : BaseGO
{
    private const int FewEntries = 9;

    private readonly List<BaseUnlimitedItem> items = [];
    private readonly List<BaseUnlimitedItemVO> hadShowedVOs = [];
    private Vector2 startPoint;

    /// <summary>Where an entry lies against the view.</summary>
    public enum ExceedingState { Unexceeding, Left, Right, Top, Bottom, Inactive }

    /// <summary>How many objects the list has. As many as can be in view at once, and one more.</summary>
    public int InitialItemNum { get; set; } = 1;

    public int XGap { get; set; }

    public int YGap { get; set; }

    protected List<BaseUnlimitedItemVO> itemVOs { get; set; } = [];

    protected float startX => startPoint.X;

    protected float startY => startPoint.Y;

    protected abstract string moduleName { get; }

    protected abstract string prefabName { get; }

    // The edges of the view, in the content's coordinates.
    protected abstract float ViewWidth { get; }

    protected abstract float ViewHeight { get; }

    protected abstract float leftX { get; }

    protected abstract float rightX { get; }

    protected abstract float topY { get; }

    protected abstract float bottomY { get; }

    /// <summary>Gives an object to every entry that has come into view.</summary>
    public void Display()
    {
        var should = GetShouldShowVOs();
        foreach (var entry in should)
        {
            if (hadShowedVOs.Contains(entry)) continue;

            var item = GetAItem(out _);
            // What a hidden object showed last may be shown by another one by now.
            if (item.Node.Active && item.GetVO() is { } before) hadShowedVOs.Remove(before);
            hadShowedVOs.Insert(0, entry);
            item.SetVO(entry);
            foreach (var area in item.Node.AllBelow<DragArea>()) area.On = IsLong(should.Count);
        }
    }

    public BaseUnlimitedItem GetAItem(out ExceedingState state)
    {
        state = ExceedingState.Inactive;
        if (items.Find(static item => !item.Node.Active) is { } free) return free;

        var centre = new Vector2(leftX + rightX, topY + bottomY) / 2;
        BaseUnlimitedItem? farthest = null;
        var distance = -1;
        foreach (var item in items)
        {
            var entry = item.GetVO()!;
            if (GetExceedingState(entry.rect) is var lies && lies == ExceedingState.Unexceeding) continue;

            var away = (int)Vector2.DistanceSquared(entry.Centre, centre);
            if (away <= distance) continue;

            (farthest, distance, state) = (item, away, lies);
        }

        return farthest ?? throw new InvalidOperationException("找不到可复用的 UnlimitedItem");
    }

    /// <summary>Hides everything; the entries stay.</summary>
    public void Clear()
    {
        hadShowedVOs.Clear();
        foreach (var item in items) item.Node.Active = false;
    }

    protected override void InitialAction()
    {
        itemVOs = InitialVOs();
        CreateInitialItem(InitialItemNum);
        startPoint = InitialstartPoint();
    }

    /// <summary>There is more than the view holds, so that the rows themselves may be dragged.</summary>
    /// <param name="shown">How many entries are in view.</param>
    protected virtual bool IsLong(int shown) => shown > FewEntries;

    protected abstract void OnDrag();

    protected abstract ExceedingState GetExceedingState(Vector4 rect);

    protected abstract List<BaseUnlimitedItemVO> GetShouldShowVOs();

    protected abstract List<BaseUnlimitedItemVO> InitialVOs();

    protected abstract Vector2 InitialstartPoint();

    /// <summary>What the rows are copied from.</summary>
    protected virtual Node? LoadTemplate() => AssetManager.GetInstance().loadModuleComPrefab(moduleName, prefabName);

    private void CreateInitialItem(int num)
    {
        var template = LoadTemplate();
        for (var i = 0; i < num; i++)
        {
            var copy = Node.Copy(template);
            copy.SetParent(Node, keepWorld: true);
            copy.Scale = Vector3.One;
            copy.Active = false;
            var item = copy.Get<BaseUnlimitedItem>() ?? throw new InvalidOperationException($"The template {prefabName} has no list item.");
            item.Initial();
            items.Add(item);
        }
    }
}

/// <summary>A long list in a scroll view, which stands on the grid's parent.</summary>
public abstract class WidgetUnlimitedGrid : BaseUnlimitedGrid
{
    private Panel panel = null!;

    protected ScrollView SV_Items { get; private set; } = null!;

    protected override float ViewWidth => panel.ViewSize.X - (2 * panel.Softness.X);

    protected override float ViewHeight => panel.ViewSize.Y - (2 * panel.Softness.Y);

    protected override float topY => startY - panel.Node.Y;

    protected override float bottomY => topY - ViewHeight;

    protected override float leftX => startX - panel.Node.X;

    protected override float rightX => leftX + ViewWidth;

    protected override void InitialAction()
    {
        SV_Items = Node.Parent?.Get<ScrollView>() ?? throw new InvalidOperationException($"{Node.Path} needs a scroll view on its parent.");
        panel = SV_Items.Node.Get<Panel>()!;
        SV_Items.onPosisionMove = OnDrag;
        base.InitialAction();
    }

    protected override Vector2 InitialstartPoint() => new(SV_Items.Node.X, SV_Items.Node.Y);
}
