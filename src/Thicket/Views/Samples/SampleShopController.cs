/*
 * Shows the shop's offers and both purses; choosing an offer opens the purchase popup with it.
 */
using Engine;
using Engine.Ui;
using Game.Screens.Navigation;

namespace Thicket.Views;

/// <summary>A grid of offers with counters.</summary>
[Screen]
internal sealed partial class SampleShopController : MenuController<SampleShopView>
{
    [Dependency] private partial SampleShop Shop { get; }
    [Bind] public IObservableList<Offer> Offers => Shop.Offers;
    [Bind] public int Coins => Shop.Coins.Value;
    [Bind] public int Gems => Shop.Gems.Value;
    [Handler] private void Ask(Offer offer) => Present<SamplePurchasePopup>(offer);
    /// <summary>
    /// Of these 30 offers, the gem ones from 370 up exceed the starting 350 gems.
    /// </summary>
    [Sample] private static SampleShop Sample() => new(30);
}
