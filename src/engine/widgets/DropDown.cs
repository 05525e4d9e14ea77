namespace Orvane.Engine;

/// <summary>
/// Shows the chosen one of several options, and all of them when it is tapped. Its template holds one row, hidden,
/// that is copied for each option and set below the one before.
/// </summary>
public sealed class DropDown : Script, IClickable, ISelectable
{
    private readonly List<Node> rows = [];
    private int index;

    public List<string> Options { get; set; } = [];

    /// <summary>Shows the chosen option.</summary>
    public Label? Caption { get; set; }

    /// <summary>The row's text.</summary>
    public Label? ItemLabel { get; set; }

    /// <summary>The row: a touchable widget.</summary>
    public Widget? Item { get; set; }

    /// <summary>Lies under the rows while they are open, as high as they are. Its template has the height for one.</summary>
    public Widget? Ground { get; set; }

    public Signal<int> onChange { get; } = new();

    public bool IsOpen => rows.Count > 0;

    /// <summary>Number of the chosen option.</summary>
    public int Index
    {
        get => index;
        set
        {
            if (index == value) return;

            index = value;
            if (!HasCreated) return;

            Redraw();
            onChange.Call(index);
        }
    }

    public string Chosen => index >= 0 && index < Options.Count ? Options[index] : "";

    /// <summary>Brings the caption in line with the options now.</summary>
    public void Redraw()
    {
        if (Caption is not null) Caption.Text = Chosen;
    }

    public void Open()
    {
        if (IsOpen || Item is null) return;

        if (Ground is not null)
        {
            Ground.Node.Active = true;
            Ground.Height += (Options.Count - 1) * Item.Height;
        }

        for (var i = 0; i < Options.Count; i++)
        {
            var number = i;
            if (ItemLabel is not null) ItemLabel.Text = Options[i];
            var row = Item.Node.Copy();
            row.SetParent(Item.Node.Parent, keepWorld: false);
            row.Position = Item.Node.Position with { Y = Item.Node.Y - (i * Item.Height) };
            row.Active = true;
            EventListener.Of(row).onClick = _ =>
            {
                Close();
                Index = number;
            };
            rows.Add(row);
        }
    }

    public void Close()
    {
        if (IsOpen && Ground is not null && Item is not null)
        {
            Ground.Node.Active = false;
            Ground.Height -= (Options.Count - 1) * Item.Height;
        }

        foreach (var row in rows) row.Destroy();
        rows.Clear();
    }

    void IClickable.Clicked()
    {
        if (IsOpen) Close();
        else Open();
    }

    // A touch elsewhere closes the list; one on a row is still to be heard by it.
    void ISelectable.Selected(bool chosen)
    {
        if (!chosen && !(Input.Selected is { } now && rows.Contains(now))) Close();
    }

    protected override void Created() => Redraw();

    protected override void Disabled() => Close();
}
