/*
 * Draws one board element as a flat picture or as an animated figure, with a count badge and, for
 * special elements, an aura borrowed from the EffectManager. Looks are reused: Take binds one to
 * an EquItem, resets what the former use may have changed and calls Dress, and Leave stops its
 * movement, gives the aura back and unties both sides. In between, Dress redraws the look after
 * the element has changed. Dress and Wake rely on a bound element, so neither may be called before
 * Take or after Leave.
 */
using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>Shows an element of the board: a picture or a little figure, its count, and its aura.</summary>
public sealed class EquLook : PieceLook
{
    private const string Figures = "touming";
    private const int FigureOffset = 10;

    [SameInEveryRun] private static readonly string[] skins = ["default", "guang", "huo", "tu", "shui", "feng"];

    private Node? aura;

    public Sprite picture { get; set; } = null!;

    public Skeleton figure { get; set; } = null!;

    public Sprite badge { get; set; } = null!;

    public Label count { get; set; } = null!;

    /// <summary>None while it waits to be used again.</summary>
    public EquItem? element { get; private set; }

    internal bool IsNudged { get; set; }

    /// <summary>When its last fall will have been seen; 0 once it goes elsewhere.</summary>
    internal double Lands { get; set; }

    internal void Take(EquItem shown, EffectManager effects, Node top)
    {
        Lie(top);
        // Set before Dress, which reads what to draw from it.
        element = shown;
        shown.Look = this;
        IsNudged = false;
        Lands = 0;
        Tween.Kill(this);
        Node.Scale = Vector3.One;
        Node.Position = BoardPlaces.Of(shown.Cell);
        Fade(1);
        Dress(effects);
        Node.Active = true;
    }

    /// <summary>Shows what the element is now.</summary>
    /// <param name="isBright">It shines although it is not linked.</param>
    internal void Dress(EffectManager effects, bool isBright = false)
    {
        var shown = element!;
        var isLit = (isBright || shown.state == EquState.Linked) && (shown.isNormal || shown.isSpecail || shown.isColorChangeEqu || shown.isFruit);
        // Empty data stands for an element without a figure, which is drawn as a picture instead.
        var (data, animation, skin) = FigureOf(shown);
        figure.Node.Active = data.Length > 0;
        picture.sprite = data.Length > 0 || shown.equId.Length == 0 ? Figures : shown.info.Sprites[0] + (isLit ? "light" : "");
        if (data.Length > 0) Play(data, animation, skin);
        figure.Node.X = shown.isMoveHinderHead && Side > 0 ? FigureOffset : 0;
        ShowCount(shown.isFuSu ? shown.universalUseTime : shown.equNum);
        var wanted = shown.isSpecail ? $"specialEqu{shown.baseColor}" : null;
        // The old aura goes back before a new one is fetched, so repeated calls never hold two.
        // For a special element with baseColor 2 the new one is specialEqu2.
        DropAura(effects);
        if (wanted is not null) aura = effects.getEffGO(wanted, Node);
    }

    internal void Play(string data, string animation, string skin = "default", bool loop = true)
    {
        var wanted = GM.asset.Orvane_loadRigAnimation(data);
        // The skeleton is rebuilt only for other data or another skin; otherwise just the
        // animation changes.
        if (figure.Data != wanted || figure.InitialSkin != skin)
        {
            figure.Data = wanted;
            figure.InitialSkin = skin;
            figure.Initialise(overwrite: true);
        }

        figure.Play(animation, loop);
    }

    internal void ShowCount(int number)
    {
        // A plain element shows its number from 2 upwards, a crystal even at 1 or 0.
        badge.Node.Active = number > 1 || element is { isFuSu: true };
        // The text stays as it was when the badge is hidden, so Preview sees no change then and
        // does not pulse.
        if (!badge.Node.Active) return;

        badge.sprite = element!.isFuSu ? "多倍球数字底" : "复苏数字底";
        count.Text = number.ToString();
    }

    /// <summary>A crystal shows what would be left of it.</summary>
    internal void Preview(int left)
    {
        var before = count.Text;
        ShowCount(left);
        if (count.Text != before)
        {
            Tween.Kill(badge);
            new Sequence().Append(Tween.Scale(badge.Node, new Vector3(2, 2, 1), 0.2f)).Append(Tween.Scale(badge.Node, Vector3.One, 0.2f)).Id(badge).Play();
        }

        if (element is not { isFuSu: true } crystal) return;

        var stage = $"daij{crystal.FusuStage(left)}";
        // Playing the same stage again would restart its loop at every preview.
        if (figure.AnimationName != stage) figure.Play(stage, loop: true);
    }

    /// <summary>A crystal is whole again, and has no more to count.</summary>
    internal void Wake(string animation)
    {
        badge.Node.Active = false;
        Play("fusu", animation, $"fusu{Math.Max(element!.baseColor, 1)}", loop: false);
    }

    internal void Fade(float alpha)
    {
        picture.Alpha = alpha;
        figure.Color = Color.White.Fade(alpha);
        // The aura is not blended with the rest: at an alpha of 0.5 it is off, and only at exactly
        // 1 is it on.
        if (aura is not null) aura.Active = alpha == 1;
    }

    internal void Lift()
    {
        Float(isUp: true);
        Node.Scale = new Vector3(Side * 1.4f, 1.1f, 1);
        // Ends enlarged at 1.5, where the element stays until Settle brings it back to 1.
        Stretch((0.2f, 1.2f, 1.4f), (0.1f, 1.6f, 1.2f), (0.2f, 1.5f, 1.5f));
    }

    internal void Settle()
    {
        Float(isUp: false);
        Stretch((0.2f, 1, 1));
    }

    /// <summary>Mumu looks where it goes.</summary>
    internal void Face(bool isLeft)
    {
        Tween.Kill(this);
        Node.Scale = new Vector3(isLeft ? -1 : 1, 1, 1);
        figure.Node.X = isLeft ? 0 : FigureOffset;
    }

    /// <summary>
    /// The swings shrink from a tenth to a twentieth and end at 1, the plain size.
    /// </summary>
    internal void Wobble() => Stretch((0.2f, 0.9f, 0.9f), (0.1f, 1.1f, 1.1f), (0.2f, 0.95f, 0.95f), (0.1f, 1.05f, 1.05f), (0.2f, 1, 1));

    internal void MoveTo(Vector3 place, double seconds)
    {
        Lands = 0;
        PositionTween.Begin(Node, (float)seconds, place);
    }

    /// <summary>It has left the board.</summary>
    internal void Leave(EffectManager effects)
    {
        Tween.Kill(this);
        Tween.Kill(badge);
        badge.Node.Scale = Vector3.One;
        // A tween left running would go on moving or fading the look after it has been taken for
        // another element.
        if (Get<PositionTween>() is { } way) way.On = false;
        if (Get<AlphaTween>() is { } fade) fade.On = false;
        DropAura(effects);
        Float(isUp: false);
        // The element may already be shown by another look, and that link must not be cut.
        if (element?.Look == this) element.Look = null;
        element = null;
    }

    private static (string Data, string Animation, string Skin) FigureOf(EquItem element)
    {
        // The first match wins, so a super element gets its own figure even if a later test would
        // fit too.
        if (element.isSuper) return (element.equId, "daij", "default");
        if (element.isMoveHinderHead) return ("mumuQB", "standby", "default");
        // A baseColor of 0 is raised to 1 and gives the skin fusu1, as in Wake.
        if (element.isFuSu) return ("fusu", $"daij{element.FusuStage(element.universalUseTime)}", $"fusu{Math.Max(element.baseColor, 1)}");
        return ("", "", "");
    }

    /// <summary>
    /// Colours outside 0 to 5 are pulled to the nearest end: 7 gives feng, -1 gives default.
    /// </summary>
    internal static string SkinOf(int color) => skins[Math.Clamp(color, 0, 5)];

    private void DropAura(EffectManager effects)
    {
        if (aura is not null) effects.backEffGO(aura);
        aura = null;
    }
}
