using Orvane.Engine;

namespace Orvane;

/// <summary>The dialog of the update, also used when the server is closed.</summary>
public sealed class DownConfirmPop : Script
{
    private const int ClosedDepth = 10;

    /// <summary>The player has closed it.</summary>
    public Signal Closed { get; } = new();

    /// <summary>Says that the server is closed.</summary>
    public void setServerClose()
    {
        var labels = Node.AllBelow<Label>(hidden: true);
        for (var i = 0; i < labels.Count; i++) labels[i].Text = i == 0 ? "服务器暂未开启" : "";
        if (Node.Child<Button>("Btn") is { } button) button.onClick.Set(Close);
        if (Get<Panel>() is { } panel) panel.Depth = ClosedDepth;
    }

    private void Close()
    {
        Closed.Call();
        Node.Destroy();
    }
}
