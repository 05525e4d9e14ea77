/*
 * Holds four small scripts for the drawn interface: a passing message, a reward cell, a number
 * chooser and a button that changes its picture. The message box needs init before ShowTxt, since
 * init finds the label. ShowTxt then starts the rise and leaves the fading to Timer, which calls
 * AlertCom, whose tween hides the box at its end. The other scripts get their content through
 * setInfo.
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
    /// Counted from the start of the rise, not its end: the box rises for 0.5 seconds, stands for
    /// about 1.5, and fades for 1.
    /// </summary>
    private const float Rest = 2;

    private Label? label;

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
        // Timer knows a callback by object and method, so another message on the same box replaces
        // the pending call and gets its full time.
        Timer.invoke(AlertCom, Rest);
        // The last fade left the alpha at 0, so it must be restored before the box shows again.
        if (Get<Panel>() is { } panel) panel.Alpha = 1;
        else if (Get<Widget>() is { } widget) widget.Alpha = 1;
        Node.Active = true;
    }

    public void HideBox() => Node.Active = false;

    public void AlertCom()
    {
        // Timer's schedules outlive a change of scene, so the node may be gone by now.
        if (!Node.Alive()) return;

        Node.Position = new Vector3(0, 200, 0);
        PositionTween.Begin(Node, 1, new Vector3(0, 400, 0));
        var fade = AlphaTween.Begin(Node, 1, 0);
        fade.onFinished.Clear();
        fade.onFinished.AddOnce(HideBox);
    }
}

/// <summary>An older reward cell: a picture and a count.</summary>
public sealed class AlertItem : Script
{
    public void setInfo(AlertItemInfo info)
    {
        if (Get<PictureWidget>() is { } icon)
        {
            // A picture of its own under actitem goes first; the general item texture is asked for
            // only when there is none.
            icon.Picture = Assets.Library.Load<Picture>("textures/actitem/" + info.name) ?? GM.asset.getTexture(info.name, Config.Path_Texture_Item);
            icon.MakePixelPerfect();
        }

        if (Node.Child<Label>("Label") is { } label) label.Text = info.num;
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

    private void Step(int by)
    {
        // Both bounds are allowed values. With 1 to 99, a minus at 1 would give 0 and is ignored,
        // without a callback.
        if (value + by < minNum || value + by > maxNum) return;

        value += by;
        input.Value = value.ToString();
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
    /// The names are read at each press, so setInfo may also come after this.
    /// </summary>
    protected override void Started() => EventListener.Of(Node).onPress = (_, isDown) =>
    {
        if (Get<Sprite>() is { } sprite) sprite.sprite = isDown ? hoverSpriteName : normalSpriteName;
    };
}
