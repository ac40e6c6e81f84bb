using Engine.Ui;
using Game.Account;
using Game.Metagame.Shop;
using Game.Platform.Texts;

namespace Game.Screens.Shop;

/// <summary>The energy for an event's match that the player does not have.</summary>
/// <param name="Location">The screen where the player wanted to play, for analytics.</param>
public sealed record MissingEnergy(string Location, int Price);

/// <summary>Offers the missing energy for an event.</summary>
[Screen("OfferPopupView")]
public sealed partial class OfferEnergyPopupViewController : CurrencyOfferController<MissingEnergy>
{
    [Bind, TextKey] public string Title => "need_more_energy";
    [Bind] public bool CanExchange => false;
    [Bind] public int ExchangePrice => 0;
    [Bind] public int MissingGold => 0;

    protected override string Location => $"offerPopup:{Model.Location}";
    protected override bool IsCovered => Caches.PlayerCache.EventEnergyAmount >= Model.Price;

    protected override IReadOnlyList<CurrencyPack> FindPacks() =>
        IsCovered ? [] : OfferCurrencyPopupViewController.Arrange(Caches.ShopCache.IapOfferForMissingEnergy(Model.Price - (int)Caches.PlayerCache.EventEnergyAmount));

    [Handler]
    private void Exchange()
    {
    }

    [Sample] private static MissingEnergy Sample() => new("sample", 5);
    [Sample] private static void Sample(PlayerAccount account) => ShopSamples.Furnish(account);
}
