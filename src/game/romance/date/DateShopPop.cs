using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>A shop that he has stepped into.</summary>
/// <param name="Rule_event">Says which shop it is, and what its keeper says.</param>
/// <param name="ServerReward">Codes of the presents, joined by ";".</param>
/// <param name="Action">Takes the chosen one.</param>
public sealed record DateShopVO(RuleConf_event Rule_event, string ServerReward, Action<string> Action);

/// <summary>A shop from inside: its keeper, and three presents of which the player takes one along for him.</summary>
public sealed class DateShopPop : BasePopWindow
{
    private const float Chosen = 1.1f;

    [SameInEveryRun] private static readonly Color ordinary = new(177 / 255f, 128 / 255f, 220 / 255f);
    [SameInEveryRun] private static readonly Color ofValentine = new(193 / 255f, 76 / 255f, 76 / 255f);

    private DateShopVO vo = null!;
    private string[] giftCodes = [];
    private string curGiftCode = "";

    /// <summary>The names are those of the shops' pictures.</summary>
    public enum ShopType { 花卉店, 甜品店, 速食店, 杂货店, 饰品店, 书刊店, 情人节小屋 }

    public Button BTN_confirm { get; set; } = null!;

    public PictureWidget[] BTN_Gifts { get; set; } = [];

    public PositionTween[] Tweens { get; set; } = [];

    public Sprite Title { get; set; } = null!;

    public Sprite TitleIMG { get; set; } = null!;

    public Label Des { get; set; } = null!;

    /// <summary>Shines behind the chosen present.</summary>
    public Node HSLM { get; set; } = null!;

    public PictureWidget BG { get; set; } = null!;

    /// <summary>None for an event that is no shop.</summary>
    public static ShopType? Find(string? code) => code switch
    {
        "SJ301" => ShopType.甜品店,
        "SJ302" => ShopType.书刊店,
        "SJ303" => ShopType.速食店,
        "SJ304" => ShopType.杂货店,
        "SJ305" => ShopType.饰品店,
        "SJ306" => ShopType.花卉店,
        "SJ307" => ShopType.情人节小屋,
        _ => null,
    };

    public static ShopType ShopCode2ShopType(string? code) => Find(code) ?? throw new ArgumentException("Wrong Shop Type", nameof(code));

    public override void Initial(object? extra)
    {
        base.Initial(extra);
        vo = (DateShopVO)extra!;
        var shop = ShopCode2ShopType(vo.Rule_event.Code);
        Title.EXP_SetSprite(shop.ToString());
        Title.MakePixelPerfect();
        TitleIMG.EXP_SetSprite(shop + "_");
        Des.Color = shop == ShopType.情人节小屋 ? ofValentine : ordinary;
        Des.Text = vo.Rule_event.Event_desc ?? "";
        BG.Picture = GM.asset.getTexture(vo.Rule_event.Code!, "storymap");

        giftCodes = [.. vo.ServerReward.Split(';', StringSplitOptions.RemoveEmptyEntries).Select(static gift => gift.Split(':')[0])];
        for (var i = 0; i < BTN_Gifts.Length; i++)
        {
            var index = i;
            var gift = BTN_Gifts[i];
            gift.Node.Active = i < giftCodes.Length;
            if (!gift.Node.Active) continue;

            gift.Picture = GM.asset.getTexture(giftCodes[i], Config.Path_Texture_Item);
            WhenTapped(gift.Node, () => Select(index));
            ViewUtil.Explain(gift.Node, giftCodes[i]);
        }

        WhenTapped(BTN_confirm, () =>
        {
            if (!interactive) return;

            Close();
            vo.Action(curGiftCode);
        });
        Select(0);
    }

    /// <summary>Nobody leaves without a present: they cost nothing.</summary>
    public override void Back() { }

    public void Select(int index)
    {
        curGiftCode = giftCodes.ElementAtOrDefault(index) ?? "";
        for (var i = 0; i < BTN_Gifts.Length; i++)
        {
            BTN_Gifts[i].Node.Scale = i == index ? new Vector3(Chosen, Chosen, 1) : Vector3.One;
            if (i == index) Tweens[i].PlayForward();
            else Tweens[i].ResetToOrigin();
        }

        HSLM.Position = Tweens[index].to;
    }
}
