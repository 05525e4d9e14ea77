using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>What can be done with a picture in full view: put it behind the home page, mirror it, put it back.</summary>
public sealed class CGInteractive : BaseGO, ISheet
{
    private const float Rise = 30;
    private const float Time = 0.2f;

    private FullView? view;
    private bool show;

    [Child("buttons")] private Node buttons = null!;

    public Button Btn_Share { get; set; } = null!;

    public Node SharePart { get; set; } = null!;

    public Button Btn_Save { get; set; } = null!;

    public Button Btn_Set { get; set; } = null!;

    public Button Btn_Flip { get; set; } = null!;

    public Button Btn_Close { get; set; } = null!;

    public Label TX_Set { get; set; } = null!;

    public Label TX_Flip { get; set; } = null!;

    bool ISheet.IsOpen => view is not null;

    private string CGCode => view?.Code ?? "";

    private static Vector3 Look(string code) => new(BOL_SecondPage.IsFlipped(code).Get() ? -1 : 1, 1, 0);

    /// <summary>From now on the buttons mean this picture.</summary>
    internal void SetConfig(FullView picture)
    {
        Initial();
        view = picture;
        Node.Active = true;
        Fade(0, 0);
    }

    /// <summary>The picture is back in its place.</summary>
    internal void Release()
    {
        view = null;
        Node.Active = false;
    }

    public void Toggle()
    {
        if (show) Hide();
        else Show();
    }

    public void Show()
    {
        show = true;
        Display();
        Fade(1, Time);
    }

    public void Hide()
    {
        show = false;
        Fade(0, Time);
    }

    public void Display()
    {
        Btn_Set.Node.Active = GM.facade.RetrieveProxy<BOLCGProxy>(BOLCGProxy.NAME)?.GetCGByCode(CGCode)?.Type == BOL_SecondPage.SceneCG;
        TX_Set.Node.Active = Btn_Set.Node.Active;
        TX_Set.Text = Background.Instance?.CGCode == CGCode ? "当前背景" : "设为背景";
        TX_Flip.Text = BOL_SecondPage.IsFlipped(CGCode).Get() ? "已翻转" : "水平翻转";
    }

    void ISheet.Back() => view?.Close();

    protected override void InitialAction()
    {
        // Pictures are neither shared nor saved: both buttons stay away.
        Btn_Share.Node.Active = SharePart.Active = Btn_Save.Node.Active = false;
        WhenShown(Btn_Set, SetAsBackground);
        WhenShown(Btn_Flip, Flip);
        WhenShown(Btn_Close, () => view?.Close());
    }

    private void WhenShown(Button button, Action action) => Sheets.WhenTapped(this, button.Node, () =>
    {
        if (show) action();
    });

    private void SetAsBackground()
    {
        if (Background.Instance?.CGCode == CGCode)
        {
            GM.facade.Send(Notices.ShowBubble, "已经是背景图片了哟～");
            return;
        }

        GM.facade.Send(Notices.SetBackground, new BackgroundVO(CGCode, Look(CGCode)));
        Background.Instance?.PersistentData_cgCode.Set(CGCode);
        GM.facade.Send(Notices.ShowBubble, "设置主界面背景成功");
        Display();
    }

    private void Flip()
    {
        var isFlipped = BOL_SecondPage.IsFlipped(CGCode);
        isFlipped.Set(!isFlipped.Get());
        view!.Mirror(isFlipped.Get());
        if (Background.Instance?.CGCode == CGCode) GM.facade.Send(Notices.SetBackground, new BackgroundVO(CGCode, Look(CGCode)));
        Display();
    }

    private void Fade(float to, float seconds)
    {
        var panel = Get<Panel>()!;
        Tween.Kill(this);
        buttons.Active = true;
        Tween.Value(() => panel.Alpha, alpha =>
        {
            panel.Alpha = alpha;
            buttons.Y = Rise * (alpha - 1);
        }, to, seconds).Id(this).Then(() => buttons.Active = to > 0).Play();
    }
}

/// <summary>Brings a picture from its place to full view and back, above everything else. Meanwhile taps on it call its buttons.</summary>
internal sealed class FullView(PictureWidget picture)
{
    private const float Time = 0.35f;
    private const int Depth = 170;

    /// <summary>The album's pictures fill the screen and a little more, so that no rim shows on tall ones.</summary>
    private const float Width = 900;

    private Vector3 home;
    private Vector3 size;
    private Panel? above;
    private bool isMoving;

    public bool IsAtHome { get; private set; } = true;

    public string Code => picture.Picture?.Name ?? "";

    private CGInteractive Controls => Scene.Find("UI")?.Below<CGInteractive>(hidden: true) ?? Made();

    public void Tap()
    {
        if (isMoving) return;
        if (IsAtHome) Open();
        else Controls.Toggle();
    }

    public void Open()
    {
        BOL_SecondPage.IsNew(Code).Set(false);
        (home, size, IsAtHome) = (picture.Node.Position, picture.Node.Scale, false);
        above = picture.Node.Get<Panel>() ?? picture.Node.Add<Panel>();
        (above.Depth, above.Order) = (Depth, Depth);
        Controls.SetConfig(this);
        var scale = Width / picture.Width;
        Move(picture.Node.Parent!.ToLocal(Vector3.Zero), new Vector3(MathF.Sign(size.X) * scale, scale, 1), static () => { });
    }

    public void Close()
    {
        if (isMoving || IsAtHome) return;

        Controls.Hide();
        Move(home, new Vector3(MathF.Sign(picture.Node.Scale.X) * MathF.Abs(size.X), size.Y, 1), () =>
        {
            picture.Node.Remove(above!);
            IsAtHome = true;
            Controls.Release();
        });
    }

    public void Mirror(bool isFlipped) => picture.Node.Scale = picture.Node.Scale with { X = MathF.Abs(picture.Node.Scale.X) * (isFlipped ? -1 : 1) };

    private void Move(Vector3 place, Vector3 scale, Action arrived)
    {
        isMoving = true;
        Tween.Scale(picture.Node, scale, Time).Play();
        Tween.Position(picture.Node, place, Time).Then(() =>
        {
            isMoving = false;
            arrived();
        }).Play();
    }

    private static CGInteractive Made()
    {
        var made = Node.Copy(AssetManager.GetInstance().loadModuleComPrefab("main", nameof(CGInteractive)));
        made.SetParent(Scene.Find("UI"), keepWorld: false);
        return made.Get<CGInteractive>()!;
    }
}
