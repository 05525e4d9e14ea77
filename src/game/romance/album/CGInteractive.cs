using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>
/// A picture in full view, above everything else, and what can be done with it: put it behind the home page, mirror it, put it back.
/// What grows is a copy. It is there as long as the viewer, so the page below may change or go at any time.
/// </summary>
public sealed class CGInteractive : BaseGO, ISheet
{
    private const float Rise = 30;
    private const float Time = 0.2f;
    private const float GrowTime = 0.35f;

    /// <summary>The first shows the buttons, the second hides them. Whoever then still taps wants to get out.</summary>
    private const int TapsToLeave = 3;

    /// <summary>The album's pictures are a little wider than the screen.</summary>
    private const float Width = 900;

    private PictureWidget home = null!;
    private float grown;
    private bool isMoving;
    private int taps;
    private bool show;

    [Child("picture")] private PictureWidget picture = null!;
    [Child("edge/buttons")] private Panel buttons = null!;

    public Button Btn_Share { get; set; } = null!;

    public Node SharePart { get; set; } = null!;

    public Button Btn_WeiBoShare { get; set; } = null!;

    public Button Btn_WeiXinShare { get; set; } = null!;

    public Button Btn_Save { get; set; } = null!;

    public Button Btn_Set { get; set; } = null!;

    public Button Btn_Flip { get; set; } = null!;

    public Button Btn_Close { get; set; } = null!;

    public Label TX_Set { get; set; } = null!;

    public Label TX_Flip { get; set; } = null!;

    bool ISheet.IsOpen => Node.Active;

    private string CGCode => picture.Picture?.Name ?? "";

    /// <summary>Brings a picture from its place to full view.</summary>
    internal static void View(PictureWidget home)
    {
        if (Scene.Find("UI") is not { } parent) return;

        var viewer = parent.Below<CGInteractive>(hidden: true);
        if (viewer is null)
        {
            var made = Node.Copy(AssetManager.GetInstance().loadModuleComPrefab("main", nameof(CGInteractive)));
            made.SetParent(parent, keepWorld: false);
            viewer = made.Get<CGInteractive>()!;
        }

        viewer.Open(home);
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
        show = SharePart.Active = false;
        Fade(0, Time);
    }

    public void Display()
    {
        Btn_Set.Node.Active = GM.facade.RetrieveProxy<BOLCGProxy>(BOLCGProxy.NAME)?.GetCGByCode(CGCode)?.Type == BOL_SecondPage.SceneCG;
        TX_Set.Node.Active = Btn_Set.Node.Active;
        TX_Set.Text = Background.Instance?.CGCode == CGCode ? "当前背景" : "设为背景";
        TX_Flip.Text = BOL_SecondPage.IsFlipped(CGCode).Get() ? "已翻转" : "水平翻转";
    }

    void ISheet.Back() => PutBack();

    protected override void InitialAction()
    {
        // Nobody shares or saves pictures yet: both buttons stay away.
        Btn_Share.Node.Active = SharePart.Active = Btn_Save.Node.Active = false;
        Sheets.WhenTapped(this, picture.Node, () =>
        {
            if (isMoving) return;

            if (++taps < TapsToLeave) Toggle();
            else PutBack();
        });
        WhenShown(Btn_Share, () => SharePart.Active = !SharePart.Active);
        WhenShown(Btn_WeiBoShare, () => new ShareHandler().ShareToWeiBo(picture.Picture!));
        WhenShown(Btn_WeiXinShare, () => new ShareHandler().ShareToWX(picture.Picture!));
        WhenShown(Btn_Save, () => SharePart.Active = false);
        WhenShown(Btn_Set, SetAsBackground);
        WhenShown(Btn_Flip, Flip);
        WhenShown(Btn_Close, PutBack);
    }

    // Its page has gone, whoever closed it.
    protected override void EveryFrame()
    {
        if (!home.Alive() || !home.Node.ActiveInTree) Leave();
    }

    // Nobody chooses what is still fading in.
    private void WhenShown(Button button, Action action) => Sheets.WhenTapped(this, button.Node, () =>
    {
        if (!show || buttons.Alpha < 1) return;

        taps = 1;
        action();
    });

    private void Open(PictureWidget home)
    {
        this.home = home;
        Node.Active = true;
        Initial();
        (picture.Picture, picture.Width, picture.Height) = (home.Picture, home.Width, home.Height);
        (show, taps) = (false, 0);
        Fade(0, 0);
        Place(0);
        Grow(1);
    }

    private void PutBack()
    {
        if (isMoving) return;

        Hide();
        Grow(0);
    }

    private void Leave()
    {
        Tween.Kill(picture);
        Node.Active = false;
    }

    private void Grow(float to)
    {
        isMoving = true;
        Tween.Value(() => grown, Place, to, GrowTime).Id(picture).Then(() =>
        {
            isMoving = false;
            if (to == 0) Leave();
        }).Play();
    }

    /// <param name="share">0: in its place on the page. 1: in full view.</param>
    private void Place(float share)
    {
        grown = share;
        var full = MathF.Max(Width / picture.Width, (Screen.UnitHeight + (2 * iPhoneX.More)) / picture.Height);
        var scale = float.Lerp(home.Node.WorldScale.Y / Node.WorldScale.Y, full, share);
        picture.Node.Scale = BOL_SecondPage.Look(CGCode) * scale;
        picture.Node.Position = Vector3.Lerp(Node.ToLocal(home.Node.WorldPosition), Vector3.Zero, share);
    }

    private void SetAsBackground()
    {
        SharePart.Active = false;
        if (Background.Instance?.CGCode == CGCode)
        {
            GM.facade.Send(Notices.ShowBubble, "已经是背景图片了哟～");
            return;
        }

        GM.facade.Send(Notices.SetBackground, new BackgroundVO(CGCode, BOL_SecondPage.Look(CGCode)));
        Background.Instance?.PersistentData_cgCode.Set(CGCode);
        GM.facade.Send(Notices.ShowBubble, "设置主界面背景成功");
        Display();
    }

    private void Flip()
    {
        SharePart.Active = false;
        var isFlipped = BOL_SecondPage.IsFlipped(CGCode);
        isFlipped.Set(!isFlipped.Get());
        home.Node.Scale = BOL_SecondPage.Look(CGCode);
        Place(1);
        if (Background.Instance?.CGCode == CGCode) GM.facade.Send(Notices.SetBackground, new BackgroundVO(CGCode, BOL_SecondPage.Look(CGCode)));
        Display();
    }

    private void Fade(float to, float seconds)
    {
        Tween.Kill(this);
        buttons.Node.Active = true;
        Tween.Value(() => buttons.Alpha, alpha =>
        {
            buttons.Alpha = alpha;
            buttons.Node.Y = Rise * (alpha - 1);
        }, to, seconds).Id(this).Then(() => buttons.Node.Active = to > 0).Play();
    }
}
