using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>The list of letters. Each one is a row that can unfold; the rows below move down by exactly its text.</summary>
public sealed class MessageGridManager : BaseGO
{
    private const float EnterTime = 0.2f;
    private const float EnterGap = 0.04f;
    private const int EnterRise = 24;
    private const int RowsThatEnter = 5;
    private const float FlyTime = 0.3f;
    private const float ComeUp = 10;

    /// <summary>The letter box in the window's picture.</summary>
    private static readonly Vector3 box = new(256, 390, 0);

    private readonly HashSet<int> unfolded = [];
    private readonly List<MessageItem> rows = [];
    private Vector2 defaultSize;
    private int depth;

    /// <summary>Between two rows.</summary>
    public int Gap { get; set; } = 10;

    public ScrollView SV_Items { get; set; } = null!;

    /// <summary>Hidden, and as wide as a letter's text: it measures.</summary>
    public Label TX_Item { get; set; } = null!;

    internal Action<MessageRP> Toggled { get; set; } = static _ => { };

    internal Action<MessageRP> Taken { get; set; } = static _ => { };

    internal Action<MessageRP> Deleted { get; set; } = static _ => { };

    public void SetDepth(int depth)
    {
        this.depth = depth;
        if (SV_Items.Get<Panel>() is { } panel) (panel.Depth, panel.Order) = (depth, depth);
        foreach (var row in rows) row.SetDepth(depth + 2);
    }

    /// <summary>All letters are folded again.</summary>
    public void Clear() => unfolded.Clear();

    /// <summary>Unfolds a letter, or folds it.</summary>
    public void Toggle(MessageRP mail)
    {
        if (!unfolded.Add(mail.MessageId)) unfolded.Remove(mail.MessageId);
        GM.sound.Play("YX099");
        Display(GM.facade.RetrieveProxy<PlayerProxy>(PlayerProxy.NAME)?.Messages ?? []);
        if (unfolded.Contains(mail.MessageId) && RowOf(mail) is { } row) BringUp(row);
    }

    /// <summary>Lays out one row a letter; rows too many are hidden.</summary>
    public void Display(IReadOnlyList<MessageRP> mails)
    {
        for (var i = mails.Count; i < rows.Count; i++) rows[i].Node.Active = false;

        var offset = 0f;
        for (var i = 0; i < mails.Count; i++)
        {
            if (i == rows.Count) CreateAItem();
            var mail = mails[i];
            var isUnfold = unfolded.Contains(mail.MessageId);
            var text = isUnfold ? Measure(mail.Content) : 0;
            var row = rows[i];
            Tween.Kill(row.Node);
            row.Node.Active = true;
            row.Node.Position = new Vector3(0, -offset - (text / 2), 0);
            row.Display(new MessageItemVO(mail, isUnfold, text, defaultSize));
            offset += Gap + text + defaultSize.Y;
        }

        SV_Items.UpdatePosition();
    }

    /// <summary>The first rows rise into their places, one after the other.</summary>
    public void EnterRows()
    {
        foreach (var (row, i) in rows.Where(static row => row.Node.Active).Take(RowsThatEnter).Select(static (row, i) => (row, i)))
        {
            var place = row.Node.Position;
            row.Node.Position = place - new Vector3(0, EnterRise, 0);
            Tween.Position(row.Node, place, EnterTime).After(i * EnterGap).Id(row.Node).Play();
        }
    }

    /// <summary>A letter leaves the list.</summary>
    /// <param name="layOut">Shows those that are left.</param>
    public void Drop(MessageRP mail, Action layOut)
    {
        if (RowOf(mail) is { } row) LeavingRow.Fade(row, layOut);
        else layOut();
    }

    /// <summary>A letter whose gift was taken goes back into the letter box.</summary>
    /// <inheritdoc cref="Drop"/>
    public void FlyAway(MessageRP mail, Action layOut)
    {
        if (RowOf(mail) is not { } row)
        {
            layOut();
            return;
        }

        // Only its looks fly.
        var copy = row.Copy();
        copy.Remove(copy.Get<MessageItem>()!);
        copy.SetParent(Node, keepWorld: false);
        copy.WorldPosition = row.WorldPosition;
        Tween.Scale(copy, new Vector3(0.2f, 0.2f, 1), FlyTime).Play();
        Tween.Position(copy, box, FlyTime).Then(copy.Destroy).Play();
        GM.sound.Play("YX101");
        LeavingRow.CloseUp(row, layOut);
    }

    protected override void InitialAction()
    {
        var sample = Node.Copy(AssetManager.GetInstance().loadModuleComPrefab("message", nameof(MessageItem)));
        defaultSize = sample.Child<Widget>("BG")!.LocalSize;
        sample.Destroy();
    }

    private Node? RowOf(MessageRP mail) => rows.Find(row => row.Node.Active && row.VO?.messageRP.MessageId == mail.MessageId)?.Node;

    /// <summary>A letter that was opened at the lower edge comes up, so that it can be read.</summary>
    private void BringUp(Node row)
    {
        var (place, half, view) = (SV_Items.PlaceOf(row).Y - SV_Items.Middle.Y, (row.Get<MessageItem>()!.IMG_BG.Height / 2f) + Gap, SV_Items.Get<Panel>()!.ClipRect.W / 2);
        var (hidden, room) = (half - place - view, view - place - half);
        if (Math.Min(hidden, room) is > 0 and var way) PanelSpring.Begin(SV_Items.Node, SV_Items.Node.Position + new Vector3(0, way, 0), ComeUp);
    }

    private float Measure(string? content)
    {
        TX_Item.Text = content ?? "";
        return TX_Item.Height;
    }

    private void CreateAItem()
    {
        var made = Node.Copy(AssetManager.GetInstance().loadModuleComPrefab("message", nameof(MessageItem)));
        made.SetParent(SV_Items.Node, keepWorld: false);
        var row = made.Get<MessageItem>()!;
        row.Initial();
        row.SetDepth(depth + 2);
        row.Bind(mail => Toggled(mail), mail => Taken(mail), mail => Deleted(mail));
        rows.Add(row);
    }
}
