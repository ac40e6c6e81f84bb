using Game.Account.AbTests;
using Game.Account.Shop;
using Game.Metagame;
using Game.Metagame.Shop;
using Game.Screens.Navigation;
using Game.Screens.Widgets;

namespace Game.Screens.Shop;

/// <summary>What the player wants to pay, and cannot.</summary>
/// <param name="Location">What he wanted it for, for reports.</param>
public sealed record MissingCurrency(string Location, ShopCurrency Price);

/// <summary>Helps players out who have too little: <c>if (await Offers.Cover("clanCreation", new ShopCurrency(500)))</c>.</summary>
public sealed partial class CurrencyOffers
{
    [Dependency] private partial Screens Screens { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }

    /// <summary>Lets the player get what he lacks for a price, if he lacks anything.</summary>
    /// <returns>Whether he can pay now. He has not paid yet.</returns>
    public async Task<bool> Cover(string location, ShopCurrency price)
    {
        if (CanPay(price))
            return true;

        if (CanPay(price with { EventCurrencyAmount = 0 }))
        {
            Wireframe.ShowMessage("not_enough_event_currency", ToastMessageType.ForbiddenAction);
            return false;
        }

        var missing = new MissingCurrency(location, price);
        if (Caches.Account.IsAbTestFeatureOn("roog_revamp"))
            await Screens.Open<RoogOfferPopupViewController>(missing);
        else
            await Screens.Open<OfferCurrencyPopupViewController>(missing);

        return CanPay(price);
    }

    /// <summary>Lets the player get what he lacks for a product.</summary>
    public Task<bool> Cover(ShopProduct product, string location)
    {
        if (product.HasEnoughCurrency(Caches.Clock.Now()))
            return Task.FromResult(true);

        if (!SellsGemsForGold(product))
            return Cover($"{location}:{product.ItemKey}", ShopRules.GetPrice(product, Caches.Clock.Now()));

        Wireframe.ShowMessage("need_more_coins", ToastMessageType.ForbiddenAction);
        return Task.FromResult(false);
    }

    /// <summary>The player lacks something for a product that he can buy. What only events give, he cannot.</summary>
    public bool HasOffersFor(ShopProduct product) =>
        !product.HasEnoughCurrency(Caches.Clock.Now()) && !SellsGemsForGold(product) && !CanPay(ShopRules.GetPrice(product, Caches.Clock.Now()) with { EventCurrencyAmount = 0 });

    /// <summary>The missing gold costs many times the gems that the product brings.</summary>
    private bool SellsGemsForGold(ShopProduct product) => product.GemRewards > 0 && ShopRules.GetPrice(product, Caches.Clock.Now()).Gold > 0;

    /// <summary>The same for the energy that a match of the special event costs.</summary>
    public async Task<bool> CoverEnergy(string location)
    {
        if (Caches.PlayerCache.HasEnoughEnergyToEvent)
            return true;

        if (Caches.LiveOpsEventsCache.SpecialEvent?.EventEnergy is { } energy && Caches.ShopCache.IapOfferForMissingEnergy(1) is ({ }, _))
            await Screens.Open<OfferEnergyPopupViewController>(new MissingEnergy(location, (int)energy.EnergyCost));
        else
            Wireframe.ShowMessage("main_menu_no_event_energy", ToastMessageType.ForbiddenAction);

        return Caches.PlayerCache.HasEnoughEnergyToEvent;
    }

    private bool CanPay(ShopCurrency price) => price.CanPay(Caches.Account, Caches.Clock.Now());
}
