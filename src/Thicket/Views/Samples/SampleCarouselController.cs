/*
 * Shows the offers of a shop that the sample fills with the first four wares, priced 20, 55, 90
 * and 125.
 */
using Engine;
using Engine.Ui;
using Game.Screens.Navigation;

namespace Thicket.Views;

/// <summary>Offers in a carousel.</summary>
[Screen]
internal sealed partial class SampleCarouselController : MenuController<SampleCarouselView>
{
    [Dependency] private partial SampleShop Shop { get; }

    [Bind] public IObservableList<Offer> Offers => Shop.Offers;
    [Sample] private static SampleShop Sample() => new(4);
}
