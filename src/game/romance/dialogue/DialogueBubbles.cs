using Orvane.Engine;

namespace Orvane;

/// <summary>Something of a talk that fades in and out.</summary>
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

    protected override void Created() => Initial();

    protected override void InitialAction()
    {
        tween = Get<AlphaTween>() ?? throw new InvalidOperationException($"{this} needs an alpha tween.");
        Clear();
    }
}

/// <summary>The bubble in which a knight talks.</summary>
public abstract class SpeechBubble : FadingPart
{
    private Routine? typing;

    [Child("text")] private Label text = null!;
    [Child("plate")] private Node plate = null!;
    [Child("plate/name")] private Label knightName = null!;

    /// <summary>What has been said so far.</summary>
    public string Text => text.Text;

    public void SetKnightName(string? name) => knightName.Text = name ?? "";

    /// <returns>Seconds until a tap brings the next line.</returns>
    public float SetDialogue(DialogueDateVO line)
    {
        var isAside = line.Content.StartsWith(Speech.AsideFlag);
        var words = isAside ? line.Content.Replace("^", "", StringComparison.Ordinal) : line.Content;
        Speech.Dress(isAside, text, Get<Sprite>(), plate);
        typing?.Stop();
        typing = StartRoutine(Typewriter.Type(text, words));
        return TimeFor(words, Speech.Say(line.Src, Get<SoundSource>()));
    }

    protected virtual float TimeFor(string words, float voice) => Math.Max(Duration, voice);
}

/// <summary>The bubble of the home page.</summary>
public sealed class DialogueBubble : SpeechBubble;

/// <summary>The bubble of the dialogue window.</summary>
public sealed class DateDialogueBubble : SpeechBubble
{
    // Whole seconds, so that a hasty second tap skips nothing of a story.
    protected override float TimeFor(string words, float voice) => MathF.Ceiling(Math.Max(base.TimeFor(words, voice), words.Length * Typewriter.Gap));
}

/// <summary>One of two answers. The first tap on either of them counts.</summary>
public abstract class AnswerButton : FadingPart
{
    private static readonly Color InitialTxtColor = new(137 / 255f, 108 / 255f, 31 / 255f);
    private static readonly Color ChoiceTxtColor = new(175 / 255f, 117 / 255f, 79 / 255f);
    private static readonly PerRun<bool> open = new(static () => default);

    [Child("text")] private Label text = null!;

    /// <summary>Marks an answer with a voice.</summary>
    [Child("voice")] private Node voice = null!;

    /// <summary>For both answers.</summary>
    private static bool interactive { get => open.Value; set => open.Value = value; }

    public void SetChoice(string? content, Action onClick)
    {
        text.Text = content ?? "";
        ViewUtil.AddClickListener(Node, _ =>
        {
            if (!interactive) return;

            interactive = false;
            SetStyle("选择底2", ChoiceTxtColor);
            onClick();
        });
    }

    public void TrumpryEnable(bool enable) => voice.Active = enable;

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

    private void SetStyle(string sprite, Color colour)
    {
        Get<Sprite>()!.EXP_SetSprite(sprite);
        text.Color = colour;
    }
}

/// <summary>An answer on the home page.</summary>
public sealed class Choice : AnswerButton;

/// <summary>An answer in the dialogue window.</summary>
public sealed class DialoguePopChoice : AnswerButton;

/// <summary>Asks whether a talk is to be heard once more.</summary>
public abstract class OnceMore : FadingPart
{
    [Child("yes")] private Button ConfirmBTN = null!;

    [Child("no")] public Button CancleBTN { get; private set; } = null!;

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

/// <summary>The question of the home page.</summary>
public sealed class DialogueAgain : OnceMore;

/// <summary>The question of the dialogue window.</summary>
public sealed class DateDialoguePopAgain : OnceMore;

/// <summary>A single line that closes by itself.</summary>
public abstract class LineBubble : FadingPart
{
    private Label label = null!;

    /// <returns>Seconds that it stays. A voice may be shorter than it takes to read, or missing.</returns>
    public float SetDialogue(DialogueDateVO line)
    {
        StopRoutines();
        StartRoutine(Typewriter.Type(label, line.Content));
        return Math.Max(Math.Max(Duration, Speech.Say(line.Src, Get<SoundSource>())), Typewriter.TimeToRead(line.Content));
    }

    protected override void InitialAction()
    {
        label = Node.Below<Label>(hidden: true) ?? throw new InvalidOperationException($"{this} needs a label.");
        base.InitialAction();
    }
}

/// <summary>His thanks in the dialogue window, which closes with them.</summary>
public sealed class DateDialoguePopDailyBubble : LineBubble;

/// <summary>The line that somebody says who was tapped.</summary>
public sealed class DailyDialogueBubble : LineBubble
{
    private Action? endCallback;

    /// <summary>No line is being said.</summary>
    [NotCopied]
    public bool interactive { get; private set; } = true;

    /// <param name="callback">Runs when it has gone.</param>
    public void SetDialogue(DialogueDateVO line, Action? callback)
    {
        endCallback = callback;
        interactive = false;
        Show();
        StartRoutine(Config.Coroutine.DelayCoroutine(Hide, SetDialogue(line)));
    }

    protected override void InitialAction()
    {
        base.InitialAction();
        MvcExpand.EXP_RegisterObserver(Notices.OpenGiftPop, () =>
        {
            StopRoutines();
            Hide();
        }, this);
    }

    protected override void Disabled()
    {
        // Who leaves the page in the middle of a line finds it over.
        Node.Active = false;
        interactive = true;
        var callback = endCallback;
        endCallback = null;
        callback?.Invoke();
        Speech.BeSilent();
    }
}
