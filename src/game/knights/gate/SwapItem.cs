/*
 * Fills one place of the stall from an exchange rule and keeps what a later tap needs: the rule
 * itself and whether it can still be bought. SwapPop calls SetItem at each redraw and reads both
 * back in Choose. The static helpers need no place, so SwapPop also uses them while buying.
 */
using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>One offer of the stall.</summary>
public sealed class SwapItem : Script
{
    private const string GiftPrefix = "Gift";

    private static readonly Vector3 placeOfGifts = new(-60, 0, 0);

    [Child("price")] private Sprite price = null!;
    [Child("price/TX_Price")] private Label TX_Price = null!;
    [Child("TX_Name")] private Label TX_Name = null!;
    [Child("frame/IMG_Item")] private Sprite IMG_Item = null!;
    [Child("IMG_SwapDone")] private Node IMG_SwapDone = null!;

    /// <summary>What is offered here.</summary>
    [NotCopied]
    public RuleConf_exchange? rule { get; private set; }

    /// <summary>It has not been sold out.</summary>
    [NotCopied]
    public bool interactive { get; private set; }

    public static bool IsKnight(RuleConf_exchange rule) => rule.Goods_code?.StartsWith(Config.ReadOnly_KnightCodeTittle, StringComparison.Ordinal) == true;

    /// <summary>
    /// A knight whose code is not in the table gives an empty name. Everything else gets its count,
    /// such as "… x5" for a Goods_num of 5.
    /// </summary>
    public static string NameOf(RuleConf_exchange rule) => IsKnight(rule)
        ? KnightTables.Knights.GetKnightByCode(rule.Goods_code)?.Knight_name ?? ""
        : $"{rule.Goods_code?.EXP_DecryptNeed2ItemName()} x{rule.Goods_num}";

    /// <param name="bought">How often today.</param>
    /// <param name="brand">The tickets she has.</param>
    public void SetItem(RuleConf_exchange rule, int bought, int brand)
    {
        this.rule = rule;
        Get<Button>()!.NormalSprite = IsKnight(rule) ? "兑换道具模板" : "兑换底";
        TX_Name.Text = NameOf(rule);
        TX_Price.Text = rule.Need.ToString();
        // Too few tickets only change the look of the price. The place stays interactive, so a tap
        // can still be answered with a hint.
        price.sprite = brand >= rule.Need ? "small-gold" : "small-off";
        SetItemIMG(rule.Goods_code ?? "");

        // A limit of 0 means none: with a limit of 3 the third purchase sells it out, with 0 even
        // the fortieth does not.
        var isSoldOut = rule.Limit_times != 0 && bought >= rule.Limit_times;
        interactive = !isSoldOut;
        IMG_SwapDone.Active = isSoldOut;
    }

    private void SetItemIMG(string code)
    {
        IMG_Item.EXP_SetSprite(code);
        // Set in both cases, since the same place may have held a gift before.
        IMG_Item.Node.Position = code.StartsWith(GiftPrefix, StringComparison.Ordinal) ? placeOfGifts : Vector3.Zero;
        IMG_Item.MakePixelPerfect();
    }
}
