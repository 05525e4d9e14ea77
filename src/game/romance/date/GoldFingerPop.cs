/*
 * Lets the player pick an exact number of steps and settles how they are paid. With enough magic
 * dice a tap closes the cards and calls the dice action; otherwise a question about crystals comes
 * first, and only its confirmation calls the other action. The window itself deducts nothing.
 */
using Orvane.Engine;

namespace Orvane;

/// <summary>How the chosen steps are paid.</summary>
public sealed record GoldFingerPopVO(Action<int> ConfirmActionMagicDice, Action<int> ConfirmActionMoney);

/// <summary>Six cards in her hand: this time the player says how far he walks.</summary>
public sealed class GoldFingerPop : BasePopWindow
{
    private const int Price = Config.Readonly.goldFingerCostRMB;

    private GoldFingerPopVO vo = null!;
    /// <summary>
    /// Starts empty so that Push can call it even when no question was asked.
    /// </summary>
    private Action takeBackQuestion = static () => { };

    public Button[] BTN_confirms { get; set; } = [];

    public Label price { get; set; } = null!;

    public Sprite coin { get; set; } = null!;

    protected override bool ClosesBeside => true;

    /// <summary>
    /// Worked out anew at each use, so Choose goes by the dice held at the tap, not by those held
    /// when the price was drawn.
    /// </summary>
    private static bool HasDice => Players.Client.MagicDice >= Config.Readonly.goldFingerCostMagicDice;

    public override void Initial(object? extra)
    {
        base.Initial(extra);
        vo = (GoldFingerPopVO)extra!;
        for (var i = 0; i < BTN_confirms.Length; i++)
        {
            // A copy for each card; a lambda using i itself would see its value after the loop.
            var steps = i + 1;
            WhenTapped(BTN_confirms[i], () => Choose(steps));
        }
    }

    public override void Draw()
    {
        coin.EXP_SetSprite(HasDice ? "loveticket" : "crystal");
        price.Text = HasDice ? "每次一张" : $"每次 {Price}";
    }

    public override void Pop()
    {
        base.Pop();
        GM.facade.Send(Notices.BlurPage, true);
    }

    public override void Push()
    {
        base.Push();
        takeBackQuestion();
        GM.facade.Send(Notices.BlurPage, false);
    }

    private void Choose(int steps)
    {
        if (!interactive) return;

        if (HasDice)
        {
            Close();
            vo.ConfirmActionMagicDice(steps);
            return;
        }

        var items = Config.Map.Item;
        takeBackQuestion = Questions.AskToPay($"{items[Config.Map.item_code_magicDice]}不足，是否使用 {Price} {items[Config.Map.item_code_money]}进行一次金手指操作？", Price, () =>
        {
            Close();
            vo.ConfirmActionMoney(steps);
        });
    }
}
