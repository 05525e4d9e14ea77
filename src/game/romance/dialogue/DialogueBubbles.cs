using Orvane.Engine;

namespace Orvane;

/// <summary>Something of the dialogue window that fades in and out.</summary>
public abstract class FadingPart : BaseGO
{
    private AlphaTween tween = null!;

    /// <summary>Seconds that it takes to fade.</summary>
    public float Duration => tween.duration;

    public virtual void Show() => tween.Appear();

    public virtual void Hide()
    {
        if (Node.Active) tween.Vanish();
    }

    /// <summary>Hidden at once.</summary>
    public void Clear()
    {
        tween.ResetToOrigin();
        Node.Active = false;
    }

    protected override void InitialAction()
    {
        tween = Get<AlphaTween>() ?? throw new InvalidOperationException($"{this} needs an alpha tween.");
        Clear();
    }
}

/// <summary>The bubble in which a knight tells a dialogue.</summary>
public sealed class DateDialogueBubble : FadingPart
{
    private Routine? typing;

    public Label Tx_dialogueBubble { get; set; } = null!;

    public SoundSource dialogueAS { get; set; } = null!;

    public Label KnightName { get; set; } = null!;

    public Sprite BG { get; set; } = null!;

    public void SetKnightName(string? name) => KnightName.Text = name ?? "";

    /// <returns>Seconds until the next line may come.</returns>
    public float SetDialogue(DialogueDateVO line)
    {
        var isAside = line.Content.StartsWith(Speech.AsideFlag);
        var text = isAside ? line.Content.Replace("^", "", StringComparison.Ordinal) : line.Content;
        Speech.Dress(isAside, Tx_dialogueBubble, BG, KnightName.Node.Parent);
        typing?.Stop();
        typing = StartRoutine(Typewriter.Type(Tx_dialogueBubble, text));
        return Math.Max(Math.Max(Duration, Speech.Say(line.Src, dialogueAS)), text.Length * Typewriter.Gap);
    }
}

/// <summary>A single line over the page. It closes by itself.</summary>
public sealed class DateDialoguePopDailyBubble : FadingPart
{
    private Label label = null!;

    public SoundSource dialogueAS { get; set; } = null!;

    /// <returns>Seconds that it stays.</returns>
    public float SetDialogue(DialogueDateVO line)
    {
        var voice = Speech.Say(line.Src, dialogueAS);
        StopRoutines();
        StartRoutine(Typewriter.Type(label, line.Content));
        return Math.Max(Math.Max(Duration, voice), Typewriter.TimeToRead(line.Content));
    }

    protected override void InitialAction()
    {
        base.InitialAction();
        label = Node.Below<Label>(hidden: true) ?? throw new InvalidOperationException($"{this} needs a label.");
    }
}

/// <summary>One of two answers. The first tap on either of them counts.</summary>
public sealed class DialoguePopChoice : FadingPart
{
    private static readonly Color InitialTxtColor = new(137 / 255f, 108 / 255f, 31 / 255f);
    private static readonly Color ChoiceTxtColor = new(175 / 255f, 117 / 255f, 79 / 255f);
    private static readonly PerRun<bool[]> open = new(() => new bool[1]);

    public Label TX_choice { get; set; } = null!;

    public Sprite IMG_Choice { get; set; } = null!;

    /// <summary>Marks an answer with a voice.</summary>
    public Sprite IMG_Trumpry { get; set; } = null!;

    /// <summary>For both answers.</summary>
    private static bool interactive { get => open.Value[0]; set => open.Value[0] = value; }

    public void SetChoice(string? content, Action onClick)
    {
        TX_choice.Text = content ?? "";
        ViewUtil.AddClickListener(Node, _ =>
        {
            if (!interactive) return;

            interactive = false;
            SetStyle("选择底2", ChoiceTxtColor);
            onClick();
        });
    }

    public void TrumpryEnable(bool enable) => IMG_Trumpry.Node.Active = enable;

    public override void Show()
    {
        interactive = true;
        SetStyle("选择底1", InitialTxtColor);
        base.Show();
    }

    public override void Hide()
    {
        interactive = false;
        base.Hide();
    }

    private void SetStyle(string sprite, Color text)
    {
        IMG_Choice.EXP_SetSprite(sprite);
        TX_choice.Color = text;
    }
}

/// <summary>Asks whether a dialogue of the album is to be heard once more.</summary>
public sealed class DateDialoguePopAgain : FadingPart
{
    public Button ConfirmBTN { get; set; } = null!;

    public Button CancleBTN { get; set; } = null!;

    /// <summary>Not while it fades out.</summary>
    [NotCopied]
    public bool interactive { get; private set; }

    public void Pop()
    {
        interactive = true;
        Show();
    }

    public void Push()
    {
        interactive = false;
        Hide();
    }

    public void SetConfirmAction(Action action) => Bind(ConfirmBTN, action);

    public void SetCancleAction(Action action) => Bind(CancleBTN, action);

    private void Bind(Button button, Action action) => button.onClick.Set(() =>
    {
        if (interactive) action();
    });
}
