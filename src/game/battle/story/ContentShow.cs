using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>
/// The text box of a story: says who speaks and types what is said, letter by letter. Each line, and each size in it, has a label
/// of its own, so that nothing moves while it is typed.
/// </summary>
public sealed class ContentShow : Script
{
    private const float Pace = 0.04f;
    private const float FadeTime = 0.2f;
    private const int lwidth = 650;
    private const int LineHeight = 50;
    private const int Left = -330;
    private const int Top = -230;
    private const int MostTogether = 10;
    private const int Inset = 10;

    private static readonly Color SpeechColor = new(0.62f, 0.36f, 0.61f);

    private readonly List<Label> freeConLabel = [];
    private readonly List<Label> useConLabel = [];
    private List<StoryLetter> letters = [];
    private Node? template;
    private AlphaTween storyConTa = null!;
    private Label content = null!;
    private int wordIndex;
    private int curSize;
    private int curlineWordWidth;
    private int lineMaxSize;
    private int prelineMaxSize;
    private float wordShowTime;
    private bool wordIsAside;
    private bool isHeld;

    // The colour of the last word goes on at the next full line, even in a later text, until something ends it.
    private string preLineColor = "";
    private string labelColor = "";

    [Child("manName")] private Node namePlate = null!;
    [Child("manName/Label")] private Label manName = null!;
    [Child("wordbg")] private Sprite wordbg = null!;
    [Child("next")] private Node next = null!;

    public void init()
    {
        manName.Text = "";
        template = GM.asset.loadModuleComPrefab("story", "conLabel");
        storyConTa = Node.GetOrAdd<AlphaTween>();
        // Almost from side to side, because the people end behind it.
        wordbg.Width = (int)iPhoneX.Width - (2 * Inset);
        reset();
    }

    /// <summary>Shows a line of a story. Without a text the box goes away.</summary>
    /// <param name="delay">Seconds before the first letter.</param>
    public void setInfo(RuleConf_story line, float delay = 0)
    {
        wordIsAside = !StoryText.IsTold(line.Talk_name);
        namePlate.Active = !wordIsAside;
        manName.Text = wordIsAside ? "" : line.Talk_name!;
        wordbg.sprite = wordIsAside ? "speakAside" : "对话底";

        StopCalls(nameof(showCurWord));
        letters = StoryText.IsTold(line.Content) ? StoryText.Read(line.Content, GM.playerName) : [];
        Clear();
        if (letters.Count > 0) Show(delay);
        else if (Node.Active) AlphaTween.Begin(storyConTa, FadeTime, 0).onFinished.AddOnce(() => Node.Active = false);
    }

    /// <summary>The name stands below who speaks.</summary>
    public void PutName(StoryPlace speaker) => namePlate.X = MathF.Abs(namePlate.X) * (speaker == StoryPlace.Right ? 1 : -1);

    /// <summary>The story can't go on yet, whatever the player does.</summary>
    public void Hold(bool isHeld)
    {
        this.isHeld = isHeld;
        ShowNext();
    }

    /// <summary>Letters are still to come.</summary>
    public bool wordShowComplete() => wordIndex < letters.Count;

    /// <summary>The rest of the line comes at once.</summary>
    public void setWordTime() => wordShowTime = 0;

    /// <summary>Makes room for another line.</summary>
    public void reset()
    {
        StopCalls(nameof(showCurWord));
        letters = [];
        (curSize, lineMaxSize, prelineMaxSize) = (StoryText.UsualSize, LineHeight, LineHeight);
        (wordIndex, curlineWordWidth, wordShowTime, labelColor) = (0, 0, Pace, "");
        next.Active = false;
        foreach (var label in useConLabel) label.Node.Active = false;
        freeConLabel.AddRange(useConLabel);
        useConLabel.Clear();
    }

    /// <summary>Ends a fade where it is.</summary>
    public void Clear()
    {
        storyConTa.On = false;
        storyConTa.onFinished.Clear();
    }

    private void Show(float delay)
    {
        if (!Node.Active)
        {
            storyConTa.from = 0;
            storyConTa.ResetToOrigin();
        }

        Node.Active = true;
        AlphaTween.Begin(storyConTa, FadeTime, 1);
        content = TakeLabel(StoryText.UsualSize);
        CallRepeatedly(nameof(showCurWord), delay, Pace);
    }

    private void showCurWord()
    {
        do showCurWordDeal();
        while (wordShowTime == 0 && wordShowComplete());

        if (wordShowComplete()) return;

        wordShowTime = Pace;
        StopCalls(nameof(showCurWord));
        ShowNext();
    }

    private void showCurWordDeal()
    {
        var letter = letters[wordIndex];
        if (letter.BeginsLine || !HasRoom() || LeavesOneAlone() || EndsAtPause()) BeginLine(letter.Size ?? StoryText.UsualSize);
        else if (letter.Size is { } size && size != curSize) content = TakeLabel(size);

        if (letter.Ink is { } ink)
        {
            content.Text += (labelColor.Length > 0 ? "[-]" : "") + ink;
            preLineColor = labelColor = ink;
        }

        if (curlineWordWidth == 0) content.Node.X = Left - (StoryText.Overhang(letter) * curSize);
        content.Text += letter.Text;
        curlineWordWidth += letter.Text.Length > 0 ? curSize : 0;
        wordIndex++;
    }

    /// <summary>Whether the next letter, with all that may not be parted from it, still fits the line.</summary>
    private bool HasRoom()
    {
        var last = wordIndex;
        if (wordIndex == 0 || !StoryText.BelongTogether(letters[wordIndex - 1], letters[wordIndex]))
            while (last + 1 < letters.Count && last - wordIndex < MostTogether && StoryText.BelongTogether(letters[last], letters[last + 1])) last++;

        return curlineWordWidth == 0 || curlineWordWidth + ((last - wordIndex) * curSize) <= lwidth;
    }

    /// <summary>The last two letters go to a new line together, before one of them has to go alone.</summary>
    private bool LeavesOneAlone() =>
        wordIndex > 0 && curlineWordWidth > 0 && !StoryText.BelongTogether(letters[wordIndex - 1], letters[wordIndex])
        && StoryText.LettersFrom(letters, wordIndex) == 2 && curlineWordWidth + ((letters.Count - 1 - wordIndex) * curSize) > lwidth;

    /// <summary>A line ends where one breathes, if it is nearly full, no later pause fits it, and the rest takes no line more.</summary>
    private bool EndsAtPause()
    {
        const float NearlyFull = 0.6f;
        if (wordIndex == 0 || curlineWordWidth < lwidth * NearlyFull || !StoryText.IsPause(letters, wordIndex)) return false;

        var rest = 1;
        while (wordIndex + rest < letters.Count && !letters[wordIndex + rest].BeginsLine) rest++;
        var room = ((lwidth - curlineWordWidth) / curSize) + 1;
        if (rest <= room) return false;

        for (var i = 1; i <= room; i++)
            if (StoryText.IsPause(letters, wordIndex + i)) return false;

        var full = (lwidth / curSize) + 1;
        return (rest + full - 1) / full == (rest - room + full - 1) / full;
    }

    private void ShowNext() => next.Active = letters.Count > 0 && !wordShowComplete() && !isHeld;

    private void BeginLine(int size)
    {
        prelineMaxSize += lineMaxSize;
        (lineMaxSize, curlineWordWidth, labelColor) = (LineHeight, 0, preLineColor);
        content = TakeLabel(size);
    }

    private Label TakeLabel(int size)
    {
        var label = freeConLabel.Count > 0 ? freeConLabel[^1] : MakeLabel();
        freeConLabel.Remove(label);
        useConLabel.Add(label);
        (label.Size, label.Text, label.Color) = (size, labelColor, wordIsAside ? Color.White : SpeechColor);
        label.Node.Position = new Vector3(Left + curlineWordWidth, Top - prelineMaxSize, 0);
        label.Node.Active = true;
        curSize = size;
        lineMaxSize = Math.Max(lineMaxSize, size);
        return label;
    }

    private Label MakeLabel()
    {
        var label = Node.Copy(template);
        label.SetParent(Node, keepWorld: false);
        return label.GetOrAdd<Label>();
    }
}
