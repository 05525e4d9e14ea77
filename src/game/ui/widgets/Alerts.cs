/*
 * Shows messages, rewards and questions over the game, and adds a countdown, a number chooser and
 * a button that changes its sprite. The classes work independently of each other, apart from the
 * data objects that their panes and cells read. The two panes are pop-up windows that are kept and
 * used again: Created finds the cells and binds the taps, Initial then fills in each new request,
 * so it has to replace whatever the last one left. The other widgets are filled by their owner
 * through init or setInfo.
 */
using System.Numerics;
using Orvane;
using Orvane.Engine;
using Timer = Orvane.Timer;

namespace myspace;

/// <summary>A message over the battle board: it rises, rests and fades.</summary>
public sealed class AlertBox : Script
{
    /// <summary>
    /// Counted from the start of the rise, which takes 0.5 itself, so the message stands still for
    /// 1.5.
    /// </summary>
    private const float Rest = 2;

    private Label? label;

    /// <summary>
    /// Has to run before ShowTxt, which leaves the text out while the label is unknown.
    /// </summary>
    public void init()
    {
        label = Node.Child<Label>("txt");
        HideBox();
    }

    public void ShowTxt(string str)
    {
        if (label is not null) label.Text = str;
        Node.Position = new Vector3(0, -400, 0);
        PositionTween.Begin(Node, 0.5f, new Vector3(0, 200, 0));
        Timer.invoke(AlertCom, Rest);
        // The last fade ended at 0, so without this a second message would be invisible.
        if (Get<Panel>() is { } panel) panel.Alpha = 1;
        else if (Get<Widget>() is { } widget) widget.Alpha = 1;
        Node.Active = true;
    }

    public void HideBox() => Node.Active = false;

    public void AlertCom()
    {
        // The timer does not belong to this node, which may be destroyed before the call comes.
        if (!Node.Alive()) return;

        Node.Position = new Vector3(0, 200, 0);
        PositionTween.Begin(Node, 1, new Vector3(0, 400, 0));
        var fade = AlphaTween.Begin(Node, 1, 0);
        // Callbacks of an earlier showing may still be on the tween; cleared first, HideBox stands
        // there once.
        fade.onFinished.Clear();
        fade.onFinished.AddOnce(HideBox);
    }
}

/// <summary>One reward to show.</summary>
public sealed class AlertItemInfo(string name = "", string num = "")
{
    public string name { get; } = name;

    public string num { get; } = num;
}

public sealed class AlertItemsVO
{
    public List<AlertItemInfo> itemInfos { get; init; } = [];
}

/// <summary>"You received": the goods, four to a row.</summary>
public sealed class AlertItemsPane : BasePopWindow
{
    private const int PerRow = 4;
    private const int Pitch = 110;
    private const int RowHeight = 135;
    /// <summary>
    /// Heights of both sprites for up to four rewards; Lay adds the same amount to each.
    /// </summary>
    private const int BackHeight = 395;
    private const int FrameHeight = 206;

    /// <summary>Seconds from the beginning of the way in until a tap can mean the goods.</summary>
    private const double Glance = 0.7;

    /// <summary>
    /// Cell i shows reward i. The list only grows, and its first cell is the template itself.
    /// </summary>
    private readonly List<AwardItem> items = [];
    private Node? template;
    private double openedAt;

    [Child("bg")] private Sprite bgSprite = null!;
    [Child("awardBG")] private Sprite awardSprite = null!;
    [Child("title")] private Node titleTs = null!;

    public override void Initial(object? extra)
    {
        base.Initial(extra);
        // A string is read into names and counts; anything else must be an AlertItemsVO.
        var rewards = extra is string text ? text.EXP_DecryptNeed2NeedVOs().ConvertAll(static one => new AlertItemInfo(one.rawName, one.Value)) : ((AlertItemsVO)extra!).itemInfos;
        // Cells left from a longer list would otherwise stay in sight.
        foreach (var item in items) item.Node.Active = false;
        for (var i = 0; i < rewards.Count; i++)
        {
            if (i == items.Count) AddCell();
            items[i].Node.Active = true;
            items[i].setInfo(rewards[i].name, rewards[i].num, 1, "+");
            items[i].Node.Position = new Vector3(0, -20, 0);
        }

        Lay(rewards.Count);
    }

    public override void Pop()
    {
        // Set at each showing, as the pane is used again; PutAway ignores taps until Glance has
        // passed since then.
        openedAt = Clock.ExactTime;
        base.Pop();
    }

    protected override void Created()
    {
        template = Node.Child("awardItem");
        if (template is not null) Add(template);
        WhenTapped(Node, PutAway);
    }

    private void PutAway()
    {
        if (Clock.ExactTime - openedAt >= Glance) Close();
    }

    private void AddCell()
    {
        var copy = template!.Copy();
        ViewUtil.AddChild(Node, copy, 0, 0);
        Add(copy);
    }

    // A tap on a thing is a tap on the window; held, it explains itself.
    private void Add(Node cell)
    {
        var item = cell.Get<AwardItem>()!;
        items.Add(item);
        WhenTapped(cell, () =>
        {
            if (!item.WasHeld) PutAway();
        });
    }

    /// <summary>
    /// Up to four rewards are centred in one row. Beyond that both sprites grow by 135 for each
    /// full four, and the grid starts higher by half of it. Six rewards give more = 135, a back of
    /// 530 and a title at 67 + 130 = 197, since the halving drops the fraction. The sixth has i =
    /// 5: x = 110 - 165 = -55, y = 67 - 135 - 20 = -88. The -165 centres four columns 110 apart.
    /// </summary>
    private void Lay(int count)
    {
        var more = count <= PerRow ? 0 : count / PerRow * RowHeight;
        bgSprite.Height = BackHeight + more;
        awardSprite.Height = FrameHeight + more;
        titleTs.Position = new Vector3(0, (more / 2) + 130, 0);
        if (more == 0)
        {
            ViewUtil.setMiddlePosX(items.ConvertAll(item => item.Node), count, Pitch, 0);
            return;
        }

        for (var i = 0; i < count; i++)
            items[i].Node.Position = new Vector3((i % PerRow * Pitch) - 165, (more / 2) - (i / PerRow * RowHeight) - 20, 0);
    }
}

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

    public override void Initial(object? extra)
    {
        base.Initial(extra);
        vo = (AlertVO)extra!;
        contentLabel.Text = vo.content ?? "";
    }

    protected override void Created()
    {
        // The field is read at the tap, so a handler bound once answers the latest question.
        WhenTapped(closeBtn, () => Answer(vo.cancelCallBack));
        WhenTapped(sureBtn, () => Answer(vo.sureCallBack));
    }

    private void Answer(Action? answer)
    {
        // Closed first: an answer may ask the next question in this same pane, and closing
        // afterwards would take that one away.
        Close();
        answer?.Invoke();
    }
}

/// <summary>An older reward cell: a picture and a count.</summary>
public sealed class AlertItem : Script
{
    public void setInfo(AlertItemInfo info)
    {
        if (Get<PictureWidget>() is { } icon)
        {
            // The library's own picture goes first; the item textures serve names that it lacks.
            icon.Picture = Assets.Library.Load<Picture>("textures/actitem/" + info.name) ?? GM.asset.getTexture(info.name, Config.Path_Texture_Item);
            icon.MakePixelPerfect();
        }

        if (Node.Child<Label>("Label") is { } label) label.Text = info.num;
    }
}

/// <summary>Counts down to the tower's new floors, by the clock of the device.</summary>
public sealed class CountTime : Script
{
    private DateTime resetTime;
    /// <summary>
    /// Stays true after the first reset that this object sees; until then nothing is sent.
    /// </summary>
    private bool hasPassed;
    private bool isTold;

    protected override void Created()
    {
        var now = Clock.Now;
        // With a TowerHour of 5, 03:20 gives 2 hours and so 05:00 today; 05:20 gives 24 and so
        // 05:00 tomorrow. The minutes are taken off in the next line.
        var hours = now.Hour < Limits.TowerHour ? Limits.TowerHour - now.Hour : Limits.TowerHour + 24 - now.Hour;
        resetTime = now.AddHours(hours).AddMinutes(-now.Minute);
    }

    protected override void Enabled()
    {
        // That clock may be ahead of the server's: after the first reset each showing asks anew.
        isTold = false;
        CallRepeatedly(nameof(SetCountDownTXT), 0, 1);
    }

    protected override void Disabled() => StopCalls(nameof(SetCountDownTXT));

    /// <summary>
    /// Runs at once on showing and then each second. However many days the clock jumps ahead, the
    /// loop catches up in one call and a single message follows.
    /// </summary>
    private void SetCountDownTXT()
    {
        while (Clock.Now >= resetTime) (resetTime, hasPassed, isTold) = (resetTime.AddDays(1), true, false);
        // The device's clock was set back.
        while (resetTime > Clock.Now.AddDays(1)) resetTime = resetTime.AddDays(-1);
        if (Get<Label>() is { } label) label.Text = (resetTime - Clock.Now).ToHours();
        if (!hasPassed || isTold) return;

        // Without this mark the call of the next second would send the message again.
        isTold = true;
        SendUp("resetData");
    }
}

/// <summary>Chooses a number with a minus and a plus.</summary>
public sealed class NumInputBtn : Script
{
    private int minNum = 1;
    private int maxNum = 99;
    private Action? callBack;

    [Child("input")] private TextInput input = null!;
    [Child("leftBtn")] private Sprite leftBtn = null!;
    [Child("rightBtn")] private Sprite rightBtn = null!;

    public string text => input.Value;

    public int value { get; private set; } = 1;

    public void setInfo(string btnSprite, int minNum, int maxNum, Action? cb)
    {
        leftBtn.sprite = rightBtn.sprite = btnSprite;
        input.Value = "1";
        (this.minNum, this.maxNum, callBack) = (minNum, maxNum, cb);
    }

    protected override void Created()
    {
        ViewUtil.AddClickListener(leftBtn.Node, _ => Step(-1));
        ViewUtil.AddClickListener(rightBtn.Node, _ => Step(1));
    }

    /// <summary>
    /// Both bounds can be reached. A step beyond them changes nothing and calls nobody: at 99 of 1
    /// to 99, plus is ignored.
    /// </summary>
    private void Step(int by)
    {
        if (value + by < minNum || value + by > maxNum) return;

        value += by;
        input.Value = value.ToString();
        // Last, so the callback finds the new number in both value and text.
        callBack?.Invoke();
    }
}

/// <summary>Shows another sprite while it is held.</summary>
public sealed class BaseButton : Script
{
    private string hoverSpriteName = "";
    private string normalSpriteName = "";

    public void setInfo(string nsp, string hsp) => (normalSpriteName, hoverSpriteName) = (nsp, hsp);

    /// <summary>
    /// The names are read at each press, so setInfo may come before or after this; it does not
    /// change the sprite itself.
    /// </summary>
    protected override void Started() => EventListener.Of(Node).onPress = (_, isDown) =>
    {
        if (Get<Sprite>() is { } sprite) sprite.sprite = isDown ? hoverSpriteName : normalSpriteName;
    };
}
