/*
 * Plays through the shop by taps and waits, with a picture at each stop. Walk enters from home,
 * passes through the crystal, item and discount drawers while cancelling, paying and being
 * refused, and ends in VisitFromBattle, which reaches the shop from a battle. Look goes straight
 * to the item drawer. Choose taps a buy button in the open drawer and Answer replies to the
 * ConfirmPop that may follow. The steps act on one running game, so a later stop shows what
 * earlier purchases have left.
 */
using System.Numerics;
using myspace;
using Orvane.Engine;

namespace Orvane.Tour;

/// <summary>The stall in the lamp street: its three drawers, and every way to pay.</summary>
internal static class ShopRoad
{
    public static Guest Customer { get; } = new(static player => (player.Gold, player.Money, player.MaxBattleLevel) = (2340, 640, 3), "SKBoy001");

    private static Vector2 Middle => new Vector2(Screen.Width, Screen.Height) / 2;

    private static ShopUI Shop => Scene.Find<ShopUI>()!;

    public static void Walk(Traveller traveller)
    {
        Roads.Return(traveller);
        traveller.Tap("GoToShop");
        traveller.Film("opens", 2, 0.15f);
        traveller.Wait(1);
        traveller.Stop("packs");
        traveller.Tap("switchToPay");
        traveller.Wait(0.6f);
        traveller.Stop("crystals");

        Choose(traveller, 1);
        traveller.Stop("payment");
        // Cancelled first, then the same cell is chosen again and confirmed, so both answers are
        // seen for one offer.
        Answer(traveller, "BTN_cancle");
        traveller.Stop("cancelled");
        Choose(traveller, 1);
        Answer(traveller, "BTN_confirm");
        traveller.Stop("paid");
        // A client that thinks of another price than the server.
        GM.facade.RetrieveProxy<ShopProxy>(ShopProxy.NAME)!.Shop.Rule_money[0].Price = 1;
        // Index 0 is the price just altered, so cell 0 is chosen here; cell 1 was paid for above,
        // before the change.
        Choose(traveller, 0);
        Answer(traveller, "BTN_confirm");
        traveller.Stop("refused");

        traveller.Tap("switchToItem");
        traveller.Wait(0.6f);
        traveller.Stop("things");
        Choose(traveller, 4);
        traveller.Stop("window-thing");
        traveller.Tap("BTN_confirm");
        traveller.Wait(0.6f);
        traveller.Stop("bought");
        traveller.Back();
        traveller.Wait(0.4f);
        Choose(traveller, 2);
        traveller.Tap("BTN_Add");
        traveller.Wait(0.3f);
        traveller.Stop("window-props");
        traveller.Tap("BTN_confirm");
        traveller.Wait(0.6f);
        traveller.Stop("props-bought");
        Choose(traveller, 0);
        traveller.Stop("window-card");
        traveller.Tap("BTN_confirm");
        traveller.Wait(0.6f);
        // The card asks twice: the tap above presses the button in the shop's own window, and this
        // one answers the ConfirmPop that comes after it. The things bought above need only the
        // first.
        Answer(traveller, "BTN_confirm");
        traveller.Stop("card-runs");
        traveller.Back();
        traveller.Wait(0.5f);
        traveller.Stop("card-in-drawer");

        traveller.Tap("switchToDiscount");
        traveller.Wait(0.4f);
        Choose(traveller, 0);
        traveller.Stop("window-pack");
        traveller.Tap("BTN_confirm");
        traveller.Wait(0.6f);
        Answer(traveller, "BTN_confirm");
        traveller.Stop("pack-paid");
        traveller.Back();
        traveller.Wait(0.5f);
        traveller.Stop("sold-out");
        Choose(traveller, 4);
        traveller.Stop("window-pack-for-crystals");
        traveller.Back();
        traveller.Wait(0.5f);
        // The Back before this one leaves the pack's window, this one leaves the shop.
        traveller.Back();
        traveller.Wait(1);
        traveller.Stop("home");

        // Has to stay last, because it ends in the battle and not at home.
        VisitFromBattle(traveller);
    }

    /// <summary>The stall on other screens.</summary>
    public static void Look(Traveller traveller)
    {
        Roads.Return(traveller);
        ShopUI.GoTo(ShopUI.PageName.Item);
        traveller.Wait(1.5f);
        traveller.Stop("things");
        Choose(traveller, 0);
        traveller.Stop("window");
    }

    /// <summary>She has no moves and no crystals left: the shop is a step away, and so is the battle.</summary>
    private static void VisitFromBattle(Traveller traveller)
    {
        PkProxy.curLevel = 1;
        PkProxy.RqsStartPk();
        // The tap that follows is held back until the goals count as read. After it, the board
        // must accept clicks before the battle is ended by hand.
        traveller.Until("the goals", static () => Scene.Find<PkTarget>() is { IsRead: true });
        traveller.TapAt(Middle);
        traveller.Until("an open board", static () => Scene.Find<PkView>()!.battle!.Board.canClickHandler);
        traveller.Wait(1);
        // Ends the battle by name with false, so no moves need to be played to reach the stop.
        Scene.Find<PkView>()!.Node.CallByName("EndOfBattle", false);
        traveller.Wait(0.6f);
        traveller.Stop("no-moves");
        traveller.Tap("MoneyAdd_BTN");
        traveller.Wait(1);
        traveller.Tap("switchToPay");
        traveller.Wait(0.4f);
        traveller.Stop("shop-over-battle");
        Choose(traveller, 2);
        Answer(traveller, "BTN_confirm");
        traveller.Tap("BTN_Back");
        traveller.Wait(1);
        traveller.Stop("battle-again");
    }

    /// <summary>
    /// The cell is the child's index in the grid, from 0, so 4 is the fifth. The same grid path
    /// serves whichever drawer is open, so switch drawers and let them settle before calling.
    /// </summary>
    internal static void Choose(Traveller traveller, int cell)
    {
        traveller.TapAt(Hand.MiddleOf(Shop.Node.Child("edge/shop/sv_Item/Grid_Item")!.ChildAt(cell)!.Child("buyButton/Btn_buy")!));
        traveller.Wait(0.6f);
    }

    /// <summary>
    /// Looks for the button inside the ConfirmPop, because the shop's windows have a BTN_confirm
    /// too and a search by name alone could find that one. The name must match the scene's
    /// spelling, as in BTN_cancle.
    /// </summary>
    internal static void Answer(Traveller traveller, string button)
    {
        traveller.Until("the question", static () => Scene.Find<ConfirmPop>() is { interactive: true });
        traveller.TapAt(Hand.MiddleOf(Scene.Find<ConfirmPop>()!.Node.Child("buttons/" + button)!));
        traveller.Wait(0.8f);
    }
}
