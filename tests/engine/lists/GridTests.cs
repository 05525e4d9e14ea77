/*
 * Checks where Grid puts its cells and when it does so. Fill makes cells of 100 by 50 with the
 * second one hidden, and Places reads the positions back as one string. One test calls Reposition
 * itself, the other leaves the layout to the frames of a stepped runtime.
 */
namespace Orvane.Engine.Tests.Lists;

public sealed class GridTests : IDisposable
{
    private readonly Runtime run = new(new RunOptions { Stepped = true, Strict = true });
    private readonly Grid grid = new Node("grid").Add<Grid>();

    public void Dispose() => run.Dispose();

    private string Places => string.Join(" ", grid.Children().Select(child => $"{child.X},{child.Y}"));

    private void Fill(int count)
    {
        (grid.CellWidth, grid.CellHeight) = (100, 50);
        for (var i = 0; i < count; i++) grid.AddChild(new Node($"cell{i}"));
        grid.ChildAt(1)!.Active = false;
    }

    // Five children, the second of them hidden.
    [Theory]
    [InlineData(GridArrangement.Horizontal, 0, GridPivot.Left, "0,0 100,0 200,0 300,0")]
    [InlineData(GridArrangement.Horizontal, 0, GridPivot.Centre, "-150,0 -50,0 50,0 150,0")]
    [InlineData(GridArrangement.Horizontal, 3, GridPivot.Right, "-200,0 -100,0 0,0 -200,-50")]
    [InlineData(GridArrangement.Horizontal, 9, GridPivot.Right, "-300,0 -200,0 -100,0 0,0")]
    [InlineData(GridArrangement.Vertical, 0, GridPivot.Centre, "0,0 0,-50 0,-100 0,-150")]
    [InlineData(GridArrangement.Vertical, 3, GridPivot.Centre, "-50,0 -50,-50 -50,-100 50,0")]
    public void Active_children_are_laid_out_in_their_order(GridArrangement arrangement, int perLine, GridPivot pivot, string places)
    {
        Fill(5);
        // The layout has to happen within the call and on a hidden grid, so no frame runs here.
        // With 3 per line and a right pivot, four cells take x -200, -100, 0 and then -200 again,
        // 50 lower: a short line starts where the full one does.
        grid.Node.Active = false;
        (grid.Arrangement, grid.PerLine, grid.Pivot) = (arrangement, perLine, pivot);

        grid.Reposition();

        Assert.Equal(places, Places);
        Assert.Equal("cell2", grid.ChildAt(1)!.Name);
        Assert.Equal("cell1", grid.ChildAt(1, hidden: true)!.Name);
    }

    [Fact]
    public void Switching_it_on_lays_out_once_in_the_next_frame()
    {
        Fill(3);
        run.Step();
        Assert.Equal("0,0 100,0", Places);
        Assert.False(grid.On);

        // The first layout has switched the grid off, so the newcomer stays at 0,0 until On is set
        // again.
        grid.AddChild(new Node("late"));
        run.Step();
        Assert.Equal("0,0 100,0 0,0", Places);

        grid.On = true;
        run.Step();
        Assert.Equal("0,0 100,0 200,0", Places);
        grid.ChildAt(0)!.X = 7;
        run.Step();
        Assert.Equal("7,0 100,0 200,0", Places);
    }
}
