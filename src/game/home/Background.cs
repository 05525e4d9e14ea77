using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>Asks for another picture behind the main page.</summary>
/// <param name="Scale">Mirrored or not.</param>
public sealed record BackgroundVO(string BGCode, Vector3 Scale);

/// <summary>The picture behind the main page: one from the album, moved a little by the tilt of the device.</summary>
public sealed partial class Background : BasePage
{
    public const string EffectPrefix = "BackgroundEffect_";

    private const string First = "SMap001";
    private const string NoEffect = "0";
    private const float maxWidth = 50;
    private const float maxHeight = 50;
    private const float SensorInterval = 0.1f;

    private static readonly Only<Background> only = new();

    public static Background? Instance => only.Now;

    public static string Key_CGCode => GameManager.PlayerKey + "_CGCode";

    /// <summary>Followed by a picture's code: whether that picture is shown mirrored.</summary>
    public static string Key_Flip => GameManager.PlayerKey + "_CGIsFlip";

    public PictureWidget IMG_Background { get; private set; } = null!;

    public PersistentData<string?> PersistentData_cgCode { get; private set; } = null!;

    /// <summary>The picture that is shown.</summary>
    public string CGCode => IMG_Background.Picture?.Name ?? "";

    public void SetBackground(BackgroundVO wanted)
    {
        var row = Album?.GetCGByCode(wanted.BGCode);
        if (row is null || Load(wanted.BGCode) is not { } picture)
        {
            Log.Warning($"There is no picture {wanted.BGCode} for the background.");
            row = Album?.GetCGByCode(First);
            picture = Load(First);
        }

        IMG_Background.Picture = picture;
        IMG_Background.Node.Scale = iPhoneX.isiPhoneX() ? wanted.Scale * iPhoneX.TallSize : wanted.Scale;
        var effect = row?.Scene_effect;
        PageManager.Instance?.CreateEffect(effect is null or "" or NoEffect ? null : EffectPrefix + effect);
    }

    protected override void InitialAction()
    {
        Tilt.IsOn = true;
        Tilt.Interval = SensorInterval;
        IMG_Background = Get<PictureWidget>()!;
        MvcExpand.EXP_RegisterObserver(Notices.SetBackground, SetBackground, this);
        only.Now = this;
        PersistentData_cgCode = new PersistentData_string(Key_CGCode, First);
        var code = PersistentData_cgCode.Get() ?? First;
        var isFlipped = new PersistentData_bool(Key_Flip + code, false).Get();
        SetBackground(new BackgroundVO(code, new Vector3(isFlipped ? -1 : 1, 1, 0)));
    }

    protected override void EveryFrame()
    {
        base.EveryFrame();
        var tilt = Tilt.Value;
        Node.Position = new Vector3(maxWidth * Point2(tilt.X), maxHeight * Point2(tilt.Y), 0);
    }

    private static BOLCGProxy? Album => GM.facade.RetrieveProxy<BOLCGProxy>(BOLCGProxy.NAME);

    private static Picture? Load(string code) => GM.asset.getTexture(code, "storymap");

    // Steps of a hundredth: a hand that holds still gives a picture that stands still.
    private static float Point2(float value) => MathF.Truncate(value * 100) / 100;
}

public sealed class BackgroundMediator() : Mediator("BackgroundMediator_Orvane");
