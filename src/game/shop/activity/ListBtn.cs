/*
 * Draws two kinds of button that can be chosen or not. Each setInfo stores the sprite names, fills
 * the labels and ends in cancelChoose, so a button begins unchosen and needs its info before
 * setChoose. Both setChoose and cancelChoose lead to a private Draw, which sets the sprite and
 * shows or hides the parts that go with it. ListBtn also grows a little when it is chosen.
 */
using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>One of the signs at the side: an activity, or an entry of the news.</summary>
public sealed class ListBtn : Script
{
    private const float GrowTime = 0.2f;

    private string graySpStr = "";
    private string lightSpStr = "";

    [Child("LabelLight")] private Label lightLabel = null!;
    [Child("LabelGray")] private Label grayLabel = null!;
    [Child("picture")] private Sprite picture = null!;
    [Child("icon")] private Node redPotGO = null!;

    [NotCopied]
    public bool redPot { get => redPotGO.Active; set => redPotGO.Active = value; }

    /// <param name="lightStr">Start of the sprite that shows it chosen, text and all; empty for the plain sign.</param>
    public void setInfo(int index, string label, string lightStr)
    {
        var isFirst = index == 0;
        graySpStr = isFirst ? "第一个按钮_未选中" : "第2个按钮_未选中";
        // The place adds a digit to either name: index 0 without lightStr gives "第一个按钮_选中1", index
        // 3 with "abc" gives "abc2".
        lightSpStr = (lightStr.Length > 0 ? lightStr : isFirst ? "第一个按钮_选中" : "第2个按钮_选中") + (isFirst ? "1" : "2");
        lightLabel.Text = grayLabel.Text = label;
        // Draw reads this flag to tell a plain sign from one with a picture, so it must be set
        // before cancelChoose.
        picture.Node.Active = lightStr.Length > 0;
        if (lightStr.Length > 0) picture.sprite = lightStr;
        else grayLabel.Node.Y = lightLabel.Node.Y;
        cancelChoose();
        Get<Sprite>()!.MakePixelPerfect();
    }

    public void setChoose()
    {
        Draw(isChosen: true);
        Node.Scale = new Vector3(0.9f, 0.9f, 1);
        Tween.Scale(Node, Vector3.One, GrowTime).With(Ease.OutQuad).Id(this).Play();
    }

    public void cancelChoose()
    {
        // The growing has to stop first, or its next step would overwrite the scale set here.
        Tween.Kill(this);
        Node.Scale = Vector3.One;
        Draw(isChosen: false);
    }

    private void Draw(bool isChosen)
    {
        Get<Sprite>()!.sprite = isChosen ? lightSpStr : graySpStr;
        var isPlain = !picture.Node.Active;
        // Hidden by alpha and not by Active, which has to stay the mark of a sign with a picture.
        picture.Alpha = isChosen ? 0 : 1;
        grayLabel.Node.Active = !isChosen;
        lightLabel.Node.Active = isChosen && isPlain;
    }
}

/// <summary>One of the two tabs.</summary>
public sealed class TabBtn : Script
{
    private string btnSpName = "";

    [Child("Label")] private Label btnLabel = null!;
    [Child("Sprite")] private Node titleGO = null!;
    [Child("icon")] private Node redPotGO = null!;

    [NotCopied]
    public bool redPot { get => redPotGO.Active; set => redPotGO.Active = value; }

    public void setInfo(string spName, string label)
    {
        btnSpName = spName;
        btnLabel.Text = label;
        cancelChoose();
    }

    public void setChoose() => Draw(isChosen: true);

    public void cancelChoose() => Draw(isChosen: false);

    private void Draw(bool isChosen)
    {
        Get<Sprite>()!.sprite = isChosen ? btnSpName : btnSpName + "Gray";
        titleGO.Active = isChosen;
        btnLabel.Node.Active = !isChosen;
    }
}
