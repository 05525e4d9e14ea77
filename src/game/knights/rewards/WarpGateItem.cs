using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>Presents one reward: the thing pops in, a band opens below it, and its name and count appear there.</summary>
public sealed class WarpGateItem : Script
{
    private const float LaterParts = 0.5f;

    // The thing glows by its colour: black is its plain picture.
    private static readonly Color clearBlack = new(0, 0, 0, 0);

    [Child("ItemIMG")] private PictureWidget ItemIMG = null!;
    [Child("ItemBG")] private Sprite ItemBG = null!;
    [Child("ItemDes")] private Label ItemDes = null!;

    /// <summary>Seconds in which the thing pops in. The band and the text take half as long each.</summary>
    public float duration { get; set; } = 1;

    public Ease ease { get; set; } = Ease.OutElastic;

    /// <summary>How much wider the band is than its text.</summary>
    public int expendSize { get; set; } = 80;

    public Color desColor { get; set; } = new(0.97f, 0.95f, 0.79f);

    private Color desClearColor => desColor with { A = 0 };

    public void SetItem(string code, int num)
    {
        if (ItemIMG.Picture?.Name != code)
        {
            ItemIMG.Picture = GM.asset.getTexture(code, Config.Path_Texture_Item);
            ItemIMG.MakePixelPerfect();
        }

        ItemDes.Text = $"{code.EXP_DecryptNeed2ItemName()}X{num}";
    }

    /// <param name="skip">All is there at once, within a few frames.</param>
    /// <param name="finalLength">Width of the band; 0 fits it to the text.</param>
    /// <param name="finalScale">Of the thing alone.</param>
    /// <param name="callBack">Runs when all is there.</param>
    public void Show(bool skip, int finalLength, Vector3 finalScale, Action? callBack = null) =>
        ShowItem(skip, finalScale, () => ShowBG(skip, finalLength, () => ShowDes(skip, () => callBack?.Invoke())));

    /// <param name="callBack">Runs when all has gone.</param>
    public void Hide(Action? callBack = null)
    {
        Fade(ItemIMG, clearBlack, null);
        Fade(ItemBG, clearBlack, null);
        Fade(ItemDes, desClearColor, callBack);
    }

    /// <summary>Nothing of it is there, and nothing more comes.</summary>
    public void Clear()
    {
        foreach (var part in (ReadOnlySpan<Widget>)[ItemIMG, ItemBG, ItemDes])
        {
            Tween.Kill(part);
            part.Node.Active = false;
        }
    }

    private void ShowItem(bool skip, Vector3 finalScale, Action then)
    {
        Begin(ItemIMG);
        if (!skip) (ItemIMG.Color, ItemIMG.Node.Scale) = (Color.White, Vector3.Zero);
        var seconds = skip ? 0 : duration;
        Paint(ItemIMG, Color.Black, seconds).Play();
        Tween.Scale(ItemIMG.Node, finalScale, seconds).With(ease).Id(ItemIMG).Then(then).Play();
    }

    private void ShowBG(bool skip, int fixedLength, Action then)
    {
        Begin(ItemBG);
        (ItemBG.Color, ItemBG.Width) = (clearBlack, ItemBG.MinWidth);
        var seconds = skip ? 0 : duration * LaterParts;
        Tween.Value(() => ItemBG.Width, width => ItemBG.Width = width, fixedLength > 0 ? fixedLength : ItemDes.Width + expendSize, seconds).Id(ItemBG).Play();
        Paint(ItemBG, Color.White, seconds).Then(then).Play();
    }

    private void ShowDes(bool skip, Action then)
    {
        Begin(ItemDes);
        ItemDes.Color = Color.White;
        if (!skip) ItemDes.Node.Scale = Vector3.Zero;
        var seconds = skip ? 0 : duration * LaterParts;
        Paint(ItemDes, desColor, seconds).Play();
        Tween.Scale(ItemDes.Node, Vector3.One, seconds).With(ease).Id(ItemDes).Then(then).Play();
    }

    private void Fade(Widget part, Color target, Action? then)
    {
        Tween.Kill(part);
        Paint(part, target, duration).Then(() =>
        {
            then?.Invoke();
            part.Node.Active = false;
        }).Play();
    }

    private static void Begin(Widget part)
    {
        Tween.Kill(part);
        part.Node.Active = true;
    }

    private static Tween Paint(Widget part, Color target, float seconds) => Tween.Value(() => part.Color, color => part.Color = color, target, seconds).Id(part);
}
