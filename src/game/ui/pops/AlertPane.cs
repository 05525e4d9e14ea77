/*
 * Asks a question and runs the callback that belongs to the button tapped. The handlers are set
 * once in Created and read vo at the tap, so they follow whatever Initial stored last.
 */
using Orvane;
using Orvane.Engine;

namespace myspace;

/// <summary>What an alert asks.</summary>
public sealed class AlertVO
{
    public Action? sureCallBack { get; set; }

    public Action? cancelCallBack { get; set; }

    public string? content { get; set; }
}

/// <summary>A question with two buttons. It closes itself.</summary>
public sealed class AlertPane : BasePopWindow
{
    private AlertVO vo = new();

    [Child("cancelBtn")] private Node closeBtn = null!;
    [Child("sureBtn")] private Node sureBtn = null!;
    [Child("contentLabel")] private Label contentLabel = null!;

    /// <summary>
    /// Such a tap goes through Back, which without a button tagged "Respawn" closes the window and
    /// runs neither callback.
    /// </summary>
    protected override bool ClosesBeside => true;

    public override void Initial(object? extra)
    {
        base.Initial(extra);
        vo = (AlertVO)extra!;
        contentLabel.Text = vo.content ?? "";
    }

    protected override void Created()
    {
        WhenTapped(closeBtn, () => Answer(vo.cancelCallBack));
        WhenTapped(sureBtn, () => Answer(vo.sureCallBack));
    }

    private void Answer(Action? answer)
    {
        // Closing comes first, so a callback that opens another window does so after this one was
        // told to go.
        Close();
        answer?.Invoke();
    }
}
