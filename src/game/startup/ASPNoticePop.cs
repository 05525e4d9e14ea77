using Orvane.Engine;

namespace Orvane;

/// <summary>The notice at the start of the game.</summary>
public sealed class ASPNoticePop : BasePopWindow
{
    private static readonly PerRun<bool> skip = new(static () => default);

    /// <summary>The next notice is not fetched.</summary>
    public static bool DontShowOnce { get => skip.Value; set => skip.Value = value; }

    public Button BTN_confirm { get; set; } = null!;

    public Label TX_Content { get; set; } = null!;

    public ScrollView SV { get; set; } = null!;

    public override void Initial(object? extra)
    {
        base.Initial(extra);
        var notice = (ConfirmVO)extra!;
        SetContent(notice.Content ?? "");
        BTN_confirm.onClick.Set(() => notice.ConfirmAction?.Invoke());
    }

    /// <summary>Both "\n" and "/n" stand for a new line.</summary>
    public void SetContent(string content) =>
        TX_Content.Text = content.Replace("\\n", "\n", StringComparison.Ordinal).Replace("/n", "\n", StringComparison.Ordinal);

    public override void SetDepth(int depth)
    {
        base.SetDepth(depth);
        if (SV.Get<Panel>() is { } list) (list.Depth, list.Order) = (depth + 1, depth + 1);
    }
}
