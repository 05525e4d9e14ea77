using System.Collections;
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
        if (Players.NextToTalk.Knight?.Code is { } next) KnightPortrait.Prepare(Players.GetKnightSkinCodeByCode(next));
    }

    public void StartDialogue()
    {
        if (Players.NextToTalk.Talk is { } waiting && GM.facade.RetrieveProxy<DialogueProxy>(DialogueProxy.NAME)?.GetDialogueByCode(waiting.DialogueCode) is { } row)
            GM.facade.Send(Notices.Dialogue, new DialogueVO { KnightDialogueVO = waiting, Dialogue = row });
    }

    public void SetDialogueNum(int num)
    {
        dialogueNum = num;
        TX_dialogueNum.Text = num.ToString();
    }

    public void SetInteractable(bool enable)
    {
        if (Get<BoxCollider>() is { } collider) collider.On = enable;
    }

    protected override void InitialAction()
    {
        MvcExpand.EXP_RegisterObserver(Notices.KnightDialogueAdd, Display, this);
        ViewUtil.AddClickListener(Node, _ =>
        {
            if (Interactive) StartDialogue();
        });
    }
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
    public static void Dress(bool isAside, Label text, Sprite? bubble, Node name)
    {
        text.Color = isAside ? colorAside : colorNormal;
        bubble?.EXP_SetSprite(isAside ? "speakAside" : "对话底");
        name.Active = !isAside;
    }

    /// <summary>The music steps back for a voice, and returns without one.</summary>
    /// <returns>Seconds of the voice.</returns>
    public static float Say(string? voice, SoundSource? mouth)
    {
        if (string.IsNullOrEmpty(voice) || mouth is null || GM.asset.loasSound("sound/" + voice) is not { } clip)
        {
            BeSilent();
            return 0;
        }

        MakeRoom();
        mouth.Clip = clip;
        mouth.Volume = Config.PersistData_dialogueVolume.Get();
        mouth.Play();
        return clip.Length;
    }

    /// <summary>The music steps back.</summary>
    public static void MakeRoom() => Main?.BGFadeOut();

    public static void BeSilent() => Main?.BGFadeIn();
}
