using System.Collections;
using System.Globalization;
using Orvane.Engine;

namespace Orvane;

/// <summary>Shows that somebody wants to talk, and how much there is to hear.</summary>
public sealed class DialogueBtn : BasePage
{
    public Label TX_dialogueNum { get; set; } = null!;

    public Sprite IMG_dialogueNumBG { get; set; } = null!;

    public int dialogueNum { get; private set; }

    public override void Display()
    {
        SetDialogueNum(Players.GetDialogueNum());
        Node.Active = dialogueNum > 0;
        if (Players.NextToTalk?.Code is { } next) KnightPortrait.Prepare(Players.GetKnightSkinCodeByCode(next));
    }

    public void StartDialogue()
    {
        if (dialogueNum < 1 || Players.DequeueDialogue() is not { } waiting) return;

        if (GM.facade.RetrieveProxy<DialogueProxy>(DialogueProxy.NAME)?.GetDialogueByCode(waiting.DialogueCode) is { } row)
            GM.facade.Send(Notices.Dialogue, new DialogueVO { KnightDialogueVO = waiting, Dialogue = row });
        Display();
    }

    public void SetDialogueNum(int num)
    {
        dialogueNum = num;
        TX_dialogueNum.Text = num.ToString(CultureInfo.InvariantCulture);
    }

    public void SetInteractable(bool enable)
    {
        if (Get<BoxCollider>() is { } collider) collider.On = enable;
    }

    protected override void InitialAction() => ViewUtil.AddClickListener(Node, _ =>
    {
        if (Interactive) StartDialogue();
    });
}

/// <summary>Lets a text appear letter by letter.</summary>
internal static class Typewriter
{
    /// <summary>Seconds for each letter.</summary>
    public const float Gap = 0.02f;

    // Seconds that a line stays which closes by itself.
    private const float Stay = 2;

    private const string Unseen = "[00000000]";

    public static IEnumerator Type(Label label, string text)
    {
        for (var i = 1; i < text.Length; i++)
        {
            // What is still to come is there already, unseen, so that nothing moves when it appears.
            label.Text = text.Contains('[', StringComparison.Ordinal) ? text[..i] : $"{text[..i]}{Unseen}{text[i..]}";
            yield return Yielders.GetWaitForSeconds(Gap);
        }

        label.Text = text;
        yield return Yielders.GetWaitForSeconds(Gap);
    }

    /// <summary>Seconds for a line that closes by itself.</summary>
    public static float TimeToRead(string text) => (text.Length * Gap) + Stay;

    /// <summary>The text and the voice of a line.</summary>
    public static (string Text, string Voice) Cut(string line) => line.Split('*') is [var text, var voice, ..] ? (text, voice) : (line, "");
}

/// <summary>How words in a bubble look and sound.</summary>
internal static class Speech
{
    public const char AsideFlag = '^';
    public const char SoundFlag = '#';

    private static readonly Color colorNormal = new(130 / 255f, 104 / 255f, 147 / 255f);
    private static readonly Color colorAside = Color.White;

    private static MainUI? Main => GM.facade.RetrieveMediator(MainMediator.NAME)?.ViewComponent as MainUI;

    /// <summary>What is only told stands white on dark, without the speaker's name.</summary>
    public static void Dress(bool isAside, Label text, Sprite? bubble, Node? name)
    {
        text.Color = isAside ? colorAside : colorNormal;
        bubble?.EXP_SetSprite(isAside ? "speakAside" : "对话底");
        if (name is not null) name.Active = !isAside;
    }

    /// <summary>The music steps back for a voice, and returns without one.</summary>
    /// <returns>Seconds of the voice.</returns>
    public static float Say(string? voice, Action<SoundClip> play)
    {
        if (string.IsNullOrEmpty(voice) || GM.asset.loasSound("sound/" + voice) is not { } clip)
        {
            Main?.BGFadeIn();
            return 0;
        }

        Main?.BGFadeOut();
        play(clip);
        return clip.Length;
    }

    /// <inheritdoc cref="Say(string?, Action{SoundClip})"/>
    public static float Say(string? voice, SoundSource? mouth) => Say(voice, clip =>
    {
        if (mouth is null) return;

        mouth.Clip = clip;
        mouth.Volume = Config.PersistData_dialogueVolume.Get();
        mouth.Play();
    });

    public static void BeSilent() => Main?.BGFadeIn();
}

/// <summary>A bubble of the main page.</summary>
public sealed class DialogueBubble : Script
{
    private const int SilentName = 3;

    private AlphaTween tween = null!;
    private Routine? typing;

    public Label Tx_dialogueBubble { get; set; } = null!;

    public Node? KnightName { get; set; }

    public Sprite? BG { get; set; }

    /// <summary>Seconds that it takes to fade in.</summary>
    public float Duration => tween.duration;

    public void Show()
    {
        tween.onFinished.Clear();
        Node.Active = true;
        LayName(isSpeaking: true);
        tween.PlayForward();
    }

    public void Close()
    {
        if (KnightName is not null) KnightName.Active = true;
        tween.onFinished.Set(() =>
        {
            LayName(isSpeaking: false);
            Node.Active = false;
        });
        tween.PlayReverse();
    }

    /// <returns>Seconds of the line's voice.</returns>
    public float SetDialogue(string dialogueData)
    {
        var isAside = dialogueData.StartsWith(Speech.AsideFlag);
        if (isAside || dialogueData.StartsWith(Speech.SoundFlag)) dialogueData = dialogueData.Replace(dialogueData[..1], "", StringComparison.Ordinal);
        Speech.Dress(isAside, Tx_dialogueBubble, BG, KnightName);

        var (text, voice) = Typewriter.Cut(dialogueData);
        typing?.Stop();
        typing = StartRoutine(Typewriter.Type(Tx_dialogueBubble, text));
        return Speech.Say(voice, _ => GM.sound.PlayEffect(voice, volume: Config.PersistData_dialogueVolume.Get()));
    }

    protected override void Created()
    {
        tween = Get<AlphaTween>() ?? throw new InvalidOperationException($"{this} needs an alpha tween.");
        Node.Active = false;
    }

    // His name lies on the edge of his speech, but under every window while he is silent.
    private void LayName(bool isSpeaking)
    {
        if (KnightName?.Get<Panel>() is { } name && Get<Panel>() is { } speech) name.Order = isSpeaking ? speech.Order + 2 : SilentName;
    }
}

/// <summary>One of two answers.</summary>
public sealed class Choice : Script
{
    private static readonly Color InitialTxtColor = new(137 / 255f, 108 / 255f, 31 / 255f);
    private static readonly Color ChoiceTxtColor = new(175 / 255f, 117 / 255f, 79 / 255f);

    private AlphaTween tween = null!;
    private Sprite? IMG_Choice;
    private bool done = true;

    public Label Tx_choice { get; set; } = null!;

    public void SetChoice(string? content, string? knightCode, int dialogueId, int selectType)
    {
        Tx_choice.Text = content ?? "";
        ViewUtil.AddClickListener(Node, _ =>
        {
            if (done) return;

            done = true;
            SetStyle("选择底2", ChoiceTxtColor);
            if (!MainUI.isLocal) new DialogueRQ { KnightCode = knightCode, DialogueId = dialogueId, SelectType = selectType }.Send();
            GM.facade.Send(Notices.Dialogue, new DialogueVO { DialogueState = DialogueVO.DialogueState_Type.End, Select = (DialogueVO.Select_Type)selectType });
        });
    }

    public void Show()
    {
        done = false;
        SetStyle("选择底1", InitialTxtColor);
        tween.Appear();
    }

    public void Close()
    {
        done = true;
        tween.Vanish();
    }

    protected override void Created()
    {
        tween = Get<AlphaTween>() ?? throw new InvalidOperationException($"{this} needs an alpha tween.");
        IMG_Choice = Get<Sprite>();
        Node.Active = false;
    }

    private void SetStyle(string sprite, Color text)
    {
        IMG_Choice?.EXP_SetSprite(sprite);
        Tx_choice.Color = text;
    }
}

/// <summary>Asks whether a dialogue is to be heard once more.</summary>
public sealed class DialogueAgain : Script
{
    private TweenerBase? tween_TWEEN;

    public Button ConfirmBTN { get; set; } = null!;

    public Button CancleBTN { get; set; } = null!;

    [NotCopied]
    public bool interactive { get; private set; }

    public float duration => tween_TWEEN?.duration ?? 0;

    public void SetConfirmAction(Action action) => Bind(ConfirmBTN, action);

    public void SetCancleAction(Action action) => Bind(CancleBTN, action);

    public void Pop()
    {
        Node.Active = true;
        tween_TWEEN?.onFinished.Set(() => interactive = true);
        tween_TWEEN?.PlayForward();
    }

    public void Push()
    {
        interactive = false;
        tween_TWEEN?.Vanish();
    }

    protected override void Created()
    {
        tween_TWEEN = Get<TweenerBase>();
        Node.Active = false;
    }

    private void Bind(Button button, Action action) => button.onClick.Set(() =>
    {
        if (interactive) action();
    });
}

/// <summary>The line that a tapped knight says. It closes with its voice.</summary>
public sealed class DailyDialogueBubble : Script
{
    private AlphaTween tween = null!;
    private Label? Tx_dialogueBubble;
    private SoundSource? dialogueAS;
    private Action? endCallback;

    /// <summary>No line is being said.</summary>
    [NotCopied]
    public bool interactive { get; private set; } = true;

    public void SetDialogue(string dialogueData, Action? callback)
    {
        endCallback = callback;
        var (text, voice) = Typewriter.Cut(dialogueData);
        Show();
        StartRoutine(Typewriter.Type(Tx_dialogueBubble!, text));
        // A voice may be shorter than it takes to read, or missing.
        StartRoutine(Config.Coroutine.DelayCoroutine(() => Close(false), Math.Max(Speech.Say(voice, dialogueAS), Typewriter.TimeToRead(text))));
    }

    public void Show()
    {
        interactive = false;
        tween.Appear();
    }

    public void Close(bool imediately)
    {
        if (!imediately)
        {
            tween.Vanish();
            return;
        }

        tween.ResetToOrigin();
        Node.Active = false;
    }

    protected override void Created()
    {
        tween = Get<AlphaTween>() ?? throw new InvalidOperationException($"{this} needs an alpha tween.");
        Tx_dialogueBubble = Node.Below<Label>(hidden: true);
        dialogueAS = Get<SoundSource>();
        MvcExpand.EXP_RegisterObserver(Notices.OpenGiftPop, () =>
        {
            if (!Node.ActiveInTree) return;

            StopRoutines();
            Close(false);
        }, this);
        Node.Active = false;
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
