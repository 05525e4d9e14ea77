using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>The game's question box, with one button or two.</summary>
public class ConfirmPop : BasePopWindow
{
    private Grid? btns_GRID;
    private Label? content_TX;

    public Button BTN_confirm { get; set; } = null!;

    public Button BTN_cancle { get; set; } = null!;

    public Label TX_title { get; set; } = null!;

    /// <summary>A tap beside a question is a no. What can only be read waits for its button.</summary>
    protected override bool ClosesBeside => BTN_cancle.Node.Active;

    public override void Initial(object? extra)
    {
        base.Initial(extra);
        btns_GRID ??= Node.Below<Grid>(hidden: true);
        content_TX ??= Node.Below<Label>(hidden: true);

        var vo = (ConfirmVO)extra!;
        SetStyle(vo.PopStyle);
        SetContent(vo.Content);
        SetTitle(vo.Title);
        BTN_confirm.IsEnabled = vo.PopStyle != ConfirmVO.PopStyle_Type.Double || (vo.ConfirmCheck?.Invoke() ?? true);
        WhenTapped(BTN_confirm, () =>
        {
            vo.ConfirmAction?.Invoke();
            TutorManager.SendNotification_TutorGo(nameof(ConfirmPop) + Config.TutorExtraMsg.Confirm);
        });
        WhenTapped(BTN_cancle, () => vo.CancleAction?.Invoke());
    }

    public void SetStyle(ConfirmVO.PopStyle_Type style)
    {
        if (!Enum.IsDefined(style))
        {
            Log.Error("不存在对应的 PopStyle_Type：" + style);
            return;
        }

        var isDouble = style == ConfirmVO.PopStyle_Type.Double;
        BTN_cancle.Node.Active = isDouble;
        // What can be refused has to be read before it is agreed to.
        BTN_confirm.Get<Collider>()!.Costs = isDouble;
        if (btns_GRID is null) return;

        btns_GRID.Pivot = isDouble ? GridPivot.Centre : GridPivot.Right;
        btns_GRID.Reposition();
    }

    public void SetTitle(string? title) => TX_title.Text = title ?? "";

    public virtual void SetContent(string? content)
    {
        if (content_TX is not null) content_TX.Text = content ?? "";
    }
}

/// <summary>The question box for long texts. It is as high as its text, until that has to be scrolled.</summary>
public sealed class Scroll_ConfirmPop : ConfirmPop
{
    private float tallest;

    [Child("bg")] private Sprite bg = null!;
    [Child("list")] private Panel list = null!;

    public Label TX_content { get; set; } = null!;

    public override void SetContent(string? content)
    {
        TX_content.Text = content ?? "";
        if (tallest == 0) tallest = list.ViewSize.Y;
        var change = MathF.Min(tallest, TX_content.Height + (2 * list.Softness.Y)) - list.ViewSize.Y;
        list.ClipRect += new Vector4(0, 0, 0, change);
        bg.Height += (int)change;
        foreach (var part in new[] { "ribbon", "title", "list/text" }) Node.Child(part)!.Y += change / 2;
        Node.Child("buttons")!.Y -= change / 2;
    }
}
