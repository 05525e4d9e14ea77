using System.Numerics;

namespace Orvane.Engine;

public enum GridArrangement
{
    /// <summary>Row by row, from left to right.</summary>
    Horizontal,

    /// <summary>Column by column, from top to bottom.</summary>
    Vertical,
}

/// <summary>Where the grid's own place lies in its lines.</summary>
public enum GridPivot
{
    Left,
    Centre,
    Right,
}

/// <summary>
/// Lays out the active children of its object in equal cells. Switching it on lays out once, in the next frame, and it is off again.
/// A scroll view around it is fitted to what is there now.
/// </summary>
public sealed class Grid : Script
{
    public GridArrangement Arrangement { get; set; }

    public float CellWidth { get; set; } = 100;

    public float CellHeight { get; set; } = 100;

    /// <summary>Cells in a row, or in a column when these come first; 0 puts all in one.</summary>
    public int PerLine { get; set; }

    public GridPivot Pivot { get; set; }

    /// <summary>The entries in their order.</summary>
    public List<Node> Children(bool hidden = false)
    {
        var found = new List<Node>();
        foreach (var child in Node.Children)
            if (hidden || child.Active) found.Add(child);

        return found;
    }

    /// <summary>None when there are not so many.</summary>
    public Node? ChildAt(int index, bool hidden = false) => hidden ? Node.ChildAt(index) : Node.ActiveChildAt(index);

    /// <summary>Adds an entry at the end and lays nothing out.</summary>
    public void AddChild(Node child) => child.SetParent(Node, keepWorld: false);

    /// <summary>Lays out now, also while hidden.</summary>
    public void Reposition()
    {
        var cells = Children();
        var perLine = PerLine > 0 ? Math.Min(PerLine, cells.Count) : cells.Count;
        var lines = perLine > 0 ? (cells.Count + perLine - 1) / perLine : 0;
        var columns = Arrangement == GridArrangement.Horizontal ? perLine : lines;
        var left = Pivot switch
        {
            GridPivot.Centre => -(columns - 1) * CellWidth / 2,
            GridPivot.Right => -(columns - 1) * CellWidth,
            _ => 0,
        };

        for (var i = 0; i < cells.Count; i++)
        {
            var (line, at) = (i / perLine, i % perLine);
            var (column, row) = Arrangement == GridArrangement.Horizontal ? (at, line) : (line, at);
            cells[i].Position = new Vector3(left + (column * CellWidth), -row * CellHeight, cells[i].Z);
        }

        // What was scrolled to may be gone.
        Node.Above<ScrollView>()?.UpdatePosition();
    }

    // The first layout comes before the first picture.
    protected override void Started() => Reposition();

    protected override void EveryFrame()
    {
        Reposition();
        On = false;
    }
}
