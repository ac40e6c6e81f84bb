/*
 * Asks about the offer passed in as Model and buys it from the shop on confirmation.
 */
using Engine;
using Engine.Ui;
using Game.Screens.Navigation;

namespace Thicket.Views;

/// <summary>Asks the player to confirm a purchase.</summary>
[Screen]
internal sealed partial class SamplePurchasePopup : PopupController<SamplePurchaseView, Offer>
{
    [Dependency] private partial SampleShop Shop { get; }
    [Bind] public bool IsAffordable => (Model.Currency == "gem" ? Shop.Gems : Shop.Coins).Value >= Model.Price;

    [Handler]
    private void Buy()
    {
        // Buy checks the price again and does nothing if money is short; the popup closes either
        // way.
        Shop.Buy(Model);
        Close();
    }

    [Sample] private static Offer Sample() => new("chest", "chest_road", 480, "gem");
}
