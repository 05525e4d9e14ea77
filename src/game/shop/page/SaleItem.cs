/*
 * Fills a grid with a line for each thing, its picture and its amount, and lends the scaling of
 * pictures to other code. List sets the number of cells first and then fills them by index, so a
 * line stands where its thing stands in the list.
 */
using Orvane.Engine;

namespace Orvane;

/// <summary>A line of what a pack or a card holds.</summary>
public sealed class SaleItem : BaseGO
{
    private const int maxLength = 34;

    [Child("TX_Name")] private Label TX_Name = null!;
    [Child("Img_item")] private PictureWidget Img_item = null!;

    /// <summary>Lists goods, a line for each.</summary>
    public static void List(Grid grid, IReadOnlyList<NeedVO> goods)
    {
        Utils.AdjItemNum(goods.Count, grid, new LazyProperty<Node>(static () => GM.asset.loadModuleComPrefab("shop", "SaleItem"))!);
        for (var i = 0; i < goods.Count; i++)
        {
            var item = grid.Node.ChildAt(i)!.Get<SaleItem>()!;
            item.Node.Active = true;
            item.SetImg(goods[i].rawName);
            item.SetItemName($"{goods[i].rawName.EXP_DecryptNeed2ItemName()} x{goods[i].Value}");
        }

        grid.Reposition();
    }

    public void SetItemName(string name) => TX_Name.Text = name;

    public void SetImg(string name) => Show(Img_item, name, maxLength);

    /// <summary>Shows a thing so large that its longer side has that length.</summary>
    public static void Show(PictureWidget widget, string name, int length)
    {
        widget.Picture = GM.asset.getTexture(name, Config.Path_Texture_Item);
        // Without a picture the widget keeps the size it had.
        if (widget.Picture is not { } picture) return;

        // Small pictures grow, too: with a length of 34, 68 x 34 becomes 34 x 17, and 17 x 10
        // becomes 34 x 20.
        var scale = length / MathF.Max(picture.Width, picture.Height);
        (widget.Width, widget.Height) = ((int)(picture.Width * scale), (int)(picture.Height * scale));
    }

    protected override void InitialAction() { }
}
