/*
 * Each cell writes one text of a row into its own kind of widget: a label below a button, a text
 * input, or a label on the cell's node.
 */
using Orvane.Engine;

namespace Orvane;

/// <summary>Shows one text of a row.</summary>
public interface ICell
{
    void SetContent(string content);
}

public abstract class BaseCell : BaseGO, ICell
{
    public abstract void SetContent(string content);

    protected override void InitialAction() { }
}

public sealed class ButtonCell : BaseCell
{
    public override void SetContent(string content)
    {
        // A cell that finds no widget to write to drops the text without an error.
        if (Node.Below<Label>(hidden: true) is { } label) label.Text = content;
    }
}

public sealed class InputFieldCell : BaseCell
{
    public override void SetContent(string content)
    {
        if (Get<TextInput>() is { } input) input.Value = content;
    }
}

public sealed class LableCell : BaseCell
{
    public override void SetContent(string content)
    {
        if (Get<Label>() is { } label) label.Text = content;
    }
}
