/*
 * Builds a window with a scrolling list of 2000 equal rows and works out by arithmetic which of
 * them cross the visible strip. Make assembles the nodes, sets the object count, then calls
 * Initial and Display; a drag calls Display again. The overrides supply the row template, the
 * entries and the tests against topY and bottomY, where Y falls as the row number grows.
 */
using System.Numerics;
using Orvane.Engine;

namespace Orvane.Tools;

/// <summary>A list of two thousand rows that is shown with a dozen objects.</summary>
public sealed class LongList : WidgetUnlimitedGrid
{
    public const int Rows = 2000;

    private const int Pitch = 84;
    private const int Width = 560;
    private const int Height = 900;

    public ScrollView View => SV_Items;

    protected override string moduleName => "";

    protected override string prefabName => "row";

    /// <summary>A window with the list, over everything else.</summary>
    public static LongList Make()
    {
        var window = new Node("long list");
        var panel = window.Add<Panel>();
        (panel.Depth, panel.Order) = (200, 200);
        var frame = new Node("frame");
        frame.SetParent(window, keepWorld: false);
        var back = frame.Add<Sprite>();
        (back.atlas, back.sprite, back.Kind, back.Width, back.Height) = ("common", "panel", ImageKind.Sliced, 660, 1020);

        var list = new Node("list");
        list.SetParent(window, keepWorld: false);
        var clip = list.Add<Panel>();
        (clip.Depth, clip.Order, clip.Clipping, clip.ClipRect, clip.Softness) = (201, 201, Clipping.Soft, new Vector4(0, 0, Width + 20, Height), new Vector2(0, 10));
        list.Add<ScrollView>();
        var rows = new Node("rows");
        rows.SetParent(list, keepWorld: false);
        var made = rows.Add<LongList>();
        // 900 / 84 gives 10, so this is 13; a view of 900 can cut across 12 rows at once.
        made.InitialItemNum = (Height / Pitch) + 3;
        made.Initial();
        made.Display();
        return made;
    }

    protected override void OnDrag() => Display();

    protected override Node LoadTemplate()
    {
        var row = new Node("row") { Active = false };
        var back = row.Add<Sprite>();
        (back.atlas, back.sprite, back.Kind, back.Width, back.Height) = ("common", "row", ImageKind.Sliced, Width, Pitch - 8);
        row.Add<BoxCollider>().Follow = true;
        row.Add<DragArea>();
        row.Add<LongListRow>();
        var star = new Node("star") { X = -230 };
        star.SetParent(row, keepWorld: false);
        var picture = star.Add<Sprite>();
        (picture.atlas, picture.sprite, picture.Width, picture.Height, picture.Depth) = ("common", "star", 52, 52, 1);
        var text = new Node("text");
        text.SetParent(row, keepWorld: false);
        var label = text.Add<Label>();
        (label.Size, label.Depth, label.Color) = (28, 1, Color.Parse("#6E5482"));
        return row;
    }

    /// <summary>
    /// A rect holds the centre of its row: row 0 lies at 450 - 42 = 408, row 1 at 324.
    /// </summary>
    protected override List<BaseUnlimitedItemVO> InitialVOs() =>
        [.. Enumerable.Range(0, Rows).Select(i => new Entry { ID = i, rect = new Vector4(0, (Height / 2) - (Pitch / 2) - (i * Pitch), Width, -Pitch) })];

    protected override Vector2 InitialstartPoint() => new(0, Height / 2f);

    /// <summary>
    /// Half a pitch turns the centre into an edge: row 0 is out at the top only once topY is below
    /// 366.
    /// </summary>
    protected override ExceedingState GetExceedingState(Vector4 rect) =>
        rect.Y - (Pitch / 2) > topY ? ExceedingState.Top : rect.Y + (Pitch / 2) < bottomY ? ExceedingState.Bottom : ExceedingState.Unexceeding;

    protected override List<BaseUnlimitedItemVO> GetShouldShowVOs()
    {
        // With startY 450 and a view from 350 to -550 this gives rows 1 to 11. Beyond either end
        // the clamps hold the range inside the list, with at least one row.
        var first = Math.Clamp((int)((startY - topY) / Pitch), 0, Rows - 1);
        var last = Math.Clamp((int)((startY - bottomY) / Pitch), first, Rows - 1);
        return itemVOs.GetRange(first, last - first + 1);
    }

    private sealed class Entry : BaseUnlimitedItemVO
    {
        public override void SetData(object data) { }
    }
}

/// <summary>A row of the list.</summary>
public sealed class LongListRow : BaseUnlimitedItem
{
    public override void Display()
    {
        base.Display();
        // The child is found by the name that LoadTemplate gives it, so both must change together.
        // ID starts at 0, the shown number at 1.
        Node.Child<Label>("text")!.Text = $"第 {ID + 1} 行";
    }

    protected override void InitialAction() { }
}
