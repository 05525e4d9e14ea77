/*
 * Shows a knight's figure, fades it in and out, and changes his face while he speaks. SetPortrait
 * loads the figure and ends in Open; Open, Close and SetEmotion all go through Fade, which keeps
 * one shared alpha up to date. A tap places the heart effect and starts a daily line, whose face
 * is shown along with the bubble.
 */
using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>The knight on the main page. A tap lets him speak.</summary>
public sealed partial class MainPortrait : BasePage
{
    private const string TallKnight = "SKBoy025";
    private const float TallOffset = 1.6f;

    private Vector3 defalutPosition;
    /// <summary>
    /// The value last shown, from 0 to 1. Fades start from it and take their length from it.
    /// </summary>
    private float alpha;

    public Skeleton Rig_Portrait { get; set; } = null!;

    public DailyDialogueBubble dailyBubble { get; set; } = null!;

    public Node HeratEffect { get; set; } = null!;

    public AwakeningLight awakened { get; set; } = null!;

    /// <summary>Alpha units a second.</summary>
    public float duration { get; set; } = 1;

    public Color rigColor { get => Rig_Portrait.Color; set => Rig_Portrait.Color = value; }

    public void SetPortrait(string code, string initialSkinName)
    {
        if (GM.asset.Orvane_loadRigAnimation(code) is not { } figure)
        {
            Log.Warning($"{code} has no portrait.");
            return;
        }

        // The same knight goes on breathing.
        var isNew = Rig_Portrait.Data != figure;
        // Another figure fades in from nothing, while the same one keeps its alpha and isn't
        // overwritten.
        if (isNew) alpha = 0;
        Rig_Portrait.Data = figure;
        Rig_Portrait.InitialSkin = initialSkinName;
        Rig_Portrait.Initialise(overwrite: isNew);
        // Reckoned from the place noted in InitialAction, not from the present one, so the offset
        // doesn't add up over repeated calls.
        Rig_Portrait.Node.Position = defalutPosition + (code == TallKnight ? new Vector3(0, TallOffset, 0) : Vector3.Zero);
        Open();
    }

    public void SetEmotion(string? emotionName)
    {
        if (string.IsNullOrEmpty(emotionName))
        {
            Log.Error("emotionName 为空");
            emotionName = Config.SkinName_Face0;
        }

        // Zero seconds ends a running fade and shows him fully at once, so a face never changes on
        // a half-faded figure.
        Fade(1, 0);
        Rig_Portrait.Skin = emotionName;
    }

    public override void Open()
    {
        base.Open();
        // Only the missing part takes time: from alpha 0.25 at a duration of 0.5 it is 0.75 / 0.5
        // = 1.5 seconds.
        Fade(1, (1 - alpha) / duration);
    }

    public override void Close()
    {
        base.Close();
        HeratEffect.Active = false;
        Fade(0, alpha / duration);
    }

    public void StartDailyDialogue()
    {
        var knight = GM.facade.RetrieveProxy<PlayerProxy>(PlayerProxy.NAME)?.GetMainKnight();
        if (knight?.Code is not { } code || MainUI.DailyLine(code) is not { } line) return;

        var words = line.EXP_2Line();
        dailyBubble.SetDialogue(words, () => SetEmotion(Config.SkinName_Face0));
        SetEmotion(words.Face);
    }

    protected override void InitialAction()
    {
        defalutPosition = Rig_Portrait.Node.Position;
        ViewUtil.AddClickListener(Node, _ =>
        {
            if (!interactive_self || !dailyBubble.interactive) return;

            HeratEffect.Active = false;
            HeratEffect.WorldPosition = Camera.Main?.ScreenToWorld(Input.Position) ?? Vector3.Zero;
            HeratEffect.Active = true;
            StartDailyDialogue();
        });
    }

    private void Fade(float to, float seconds)
    {
        // Open and Close may interrupt each other; without this, two tweens would both write
        // alpha.
        Tween.Kill(this);
        if (seconds <= 0)
        {
            Show(to);
            return;
        }

        Tween.Value(() => alpha, Show, to, seconds).Id(this).Play();
    }

    private void Show(float value)
    {
        alpha = value;
        rigColor = Color.White with { A = value };
    }
}
