using System.Collections;
using Orvane.Engine;

namespace Orvane;

/// <summary>What has happened, as a line in the diary. A tap turns the page.</summary>
public sealed class DateBubble : Script
{
    private const float Rise = 60;
    private const int PictureHeight = 96;

    /// <summary>Signs on a ruled line.</summary>
    private const int LineLength = 12;

    [SameInEveryRun] private static readonly char[] pauses = ['，', '。', '：', '；', '？', '！'];

    private Routine? waiting;
    private float place;

    /// <summary>Seconds to come and go.</summary>
    public float duration { get; set; } = 1.5f;

    public Label TX_content { get; set; } = null!;

    public Label TX_itemNum { get; set; } = null!;

    public PictureWidget IMG_item { get; set; } = null!;

    public Widget widget { get; set; } = null!;

    /// <summary>They make room for the page.</summary>
    public Panel? Buttons { get; set; }

    /// <summary>Lands on the page a little later.</summary>
    public ScaleTween? Stamp { get; set; }

    /// <param name="callback">Runs when it has gone.</param>
    public void Show(string? content, string itemCode, string ItemNum, Action? callback)
    {
        TX_content.Text = InTwoLines(content ?? "");
        SetItemIMG(itemCode);
        TX_itemNum.Text = ItemNum.Length > 0 ? "x" + ItemNum : "";
        Tween.Kill(this);
        waiting?.Stop();
        widget.Node.Active = true;
        Draw(0);
        Stamp?.ResetToOrigin();
        Stamp?.PlayForward();
        Fade(1, () => waiting = StartRoutine(WaitForTap(callback)));
    }

    /// <summary>Gone at once. Whoever waited for it is forgotten.</summary>
    public void Clear()
    {
        Tween.Kill(this);
        waiting?.Stop();
        Draw(0);
        widget.Node.Active = false;
    }

    /// <summary>A longer sentence is parted where one would pause, so that no word hangs alone on the second line.</summary>
    public static string InTwoLines(string text)
    {
        if (text.Length <= LineLength) return text;

        var pause = text.LastIndexOfAny(pauses, Math.Min(LineLength, text.Length - 2));
        return pause >= text.Length - 1 - LineLength && pause > 0 ? text.Insert(pause + 1, "\n") : text;
    }

    public void SetItemIMG(string code)
    {
        IMG_item.Picture = code.Length > 0 ? GM.asset.getTexture(code, Config.Path_Texture_Item) : null;
        if (IMG_item.Picture is not { Height: > 0 } picture) return;

        (IMG_item.Width, IMG_item.Height) = (picture.Width * PictureHeight / picture.Height, PictureHeight);
    }

    protected override void Created() => place = widget.Node.Y;

    private IEnumerator WaitForTap(Action? callback)
    {
        var page = Node.Above<ISheet>()!;
        do yield return null;
        while (!Sheets.Reaches(page));

        Fade(0, callback);
    }

    private void Fade(float to, Action? done)
    {
        var tween = Tween.Value(() => widget.Alpha, Draw, to, duration / 2).Id(this);
        if (done is not null) tween.Then(done);
        tween.Play();
    }

    private void Draw(float alpha)
    {
        widget.Alpha = alpha;
        if (Buttons is not null) Buttons.Alpha = 1 - alpha;
        widget.Node.Y = place - (Rise * (1 - alpha));
    }
}
