/*
 * Holds the layers that lie under a window and stop its surroundings from being touched. Initial
 * looks up the parts, SetDepth places them, and Show and Hide switch the object, with a fade where
 * there is a tween. The loading screen builds on the dimming one: each override runs the base step
 * first, then handles its hint and figure. A part that was not found is skipped.
 */
using Orvane.Engine;

namespace Orvane;

/// <summary>Dims the page behind a window and stops its touches.</summary>
public class BlackBlocker : Script, IBlocker
{
    private AlphaTween? tween;
    private Panel? panel;
    private PictureWidget? texture;

    /// <summary>
    /// Keeps what it has found, so a repeated call only looks for parts still missing. Until it has
    /// run, SetDepth changes nothing and Hide switches off without a fade.
    /// </summary>
    public virtual void Initial()
    {
        tween ??= Get<AlphaTween>();
        panel ??= Get<Panel>();
        texture ??= Node.Below<PictureWidget>(hidden: true);
    }

    public virtual void Show()
    {
        Node.Active = true;
        tween?.Appear();
    }

    public virtual void Hide()
    {
        // A blocker that is inactive, itself or through a parent, is left as it is and starts no
        // tween.
        if (!Node.ActiveInTree) return;

        if (tween is null) Node.Active = false;
        else tween.Vanish();
    }

    public virtual void SetDepth(int depth)
    {
        if (panel is not null) (panel.Depth, panel.Order) = (depth, depth);
        if (texture is not null) texture.Depth = depth;
    }
}

/// <summary>Stops touches without dimming anything.</summary>
public sealed class TransparentBlocker : Script, IBlocker
{
    private Widget? widget;

    public void Initial() => widget ??= Get<Widget>();

    public void Show() => Node.Active = true;

    public void Hide() => Node.Active = false;

    public void SetDepth(int depth)
    {
        if (widget is not null) widget.Depth = depth;
    }
}

/// <summary>The loading screen between login and game: a figure and one of many hints.</summary>
public sealed class PureBlackBlocker : BlackBlocker
{
    private static readonly System.Collections.Immutable.ImmutableArray<string> tipsArray =
    [
        "每天向好友赠送礼物可以获得友情币哦！",
        "提升主角等级可以提高体力上限哦！",
        "与骑士的亲密度越高，骑士向你诉说的内容也会越多。",
        "提升骑士等级可以增加骑士的攻击力。",
        "觉醒可以提升骑士的技能效果。",
        "连线越长，对魔灵造成的伤害也就越大。",
        "关卡遇到困难的时候，别忘了还能使用关卡道具帮助过关。",
        "每个骑士都有他自己的故事，提升亲密度去了解他吧！",
        "在星门中与骑士再次相遇可以获得觉醒石和皮肤券哦！",
        "光明之书里可以回顾骑士的故事！",
        "骑士的亲密阶段提升可以激活骑士小剧场。",
        "每个骑士都有自己喜欢的礼物哦。",
        "提升骑士亲密度，他会告诉你他的故事！",
    ];

    private Label? tips;
    private Renderer? animationRenderer;
    private RigTweenAlpha? fade;

    public override void Initial()
    {
        base.Initial();
        tips ??= Node.Below<Label>(hidden: true);
        animationRenderer ??= Node.Below<Renderer>(hidden: true);
        fade ??= Node.Below<RigTweenAlpha>(hidden: true);
    }

    public override void Show()
    {
        base.Show();
        fade?.FadeIn();
        // Drawn anew at each showing, so a text given to SetTips lasts only until the next Show.
        SetTips(tipsArray[Dice.Next(0, tipsArray.Length)]);
    }

    public override void Hide()
    {
        base.Hide();
        fade?.FadeOut();
    }

    public override void SetDepth(int depth)
    {
        base.SetDepth(depth);
        // Hint and figure go one above the picture, which has the depth itself: at depth 10 the
        // picture gets 10 and these get 11.
        if (tips is not null) tips.Depth = depth + 1;
        if (animationRenderer is not null) animationRenderer.SortingOrder = depth + 1;
    }

    public void SetTips(string tip)
    {
        if (tips is not null) tips.Text = tip;
    }
}
