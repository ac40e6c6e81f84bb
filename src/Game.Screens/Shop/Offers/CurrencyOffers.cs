using Game.Account.AbTests;
using Game.Account.PiggyBank;
using Game.Account.Players;
using Game.Account.Shop;
using Game.Metagame;
using Game.Metagame.Shop;
using Game.Screens.Navigation;
using Game.Screens.Widgets;

namespace Game.Screens.Shop;

/// <summary>A price that the player cannot pay.</summary>
/// <param name="Location">The purpose of the price, for analytics.</param>
public sealed record MissingCurrency(string Location, ShopCurrency Price);

/// <summary>Offers currency to players who cannot pay a price: <c>if (await Offers.Cover("clanCreation", new ShopCurrency(500)))</c>.</summary>
public sealed partial class CurrencyOffers
{
    [Dependency] private partial Screens Screens { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial MetagameShopClient Shop { get; }
    [Dependency] private partial ShopPurchases Purchases { get; }

    /// <summary>Offers the missing currency for a price. Does nothing if the player has enough.</summary>
    /// <returns>Whether the player can pay now. The price is not taken yet.</returns>
    public async Task<bool> Cover(string location, ShopCurrency price)
    {
        if (CanPay(price))
            return true;

        if (CanPay(price with { EventCurrencyAmount = 0 }))
        {
            Wireframe.ShowMessage("not_enough_event_currency", ToastMessageType.ForbiddenAction);
            return false;
        }

        if (IsOnItsWay(bought => Covers(price, bought)))
            return false;

        var missing = new MissingCurrency(location, price);
        if (Caches.Account.IsAbTestFeatureOn("roog_revamp"))
            await Screens.Open<RoogOfferPopupViewController>(missing);
        else
            await Screens.Open<OfferCurrencyPopupViewController>(missing);

        return CanPay(price);
    }

    /// <summary>Offers the missing currency for a price that may change while the player pays, which can take minutes.</summary>
    /// <returns>Whether the player can pay now, at most the price that was seen before.</returns>
    public async Task<bool> Cover(string location, Func<ShopCurrency> findPrice)
    {
        var price = findPrice();
        if (!await Cover(location, price))
            return false;

        // The player has not agreed to a higher price.
        var newPrice = findPrice();
        if (newPrice.Gold <= price.Gold && newPrice.Gems <= price.Gems && newPrice.EventCurrencyAmount <= price.EventCurrencyAmount)
            return true;

        Wireframe.ShowMessage("purchase_error", ToastMessageType.Error);
        return false;
    }

    /// <summary>Offers the missing currency for a product.</summary>
    /// <inheritdoc cref="Cover(string, Func{ShopCurrency})"/>
    public async Task<bool> Cover(ShopProduct product, string location)
    {
        if (product.HasEnoughCurrency(Caches.Clock.Now()))
            return true;

        if (!SellsGemsForGold(product))
            return await Cover($"{location}:{product.ItemKey}", () => ShopRules.GetPrice(product, Caches.Clock.Now()));

        Wireframe.ShowMessage("need_more_coins", ToastMessageType.ForbiddenAction);
        return false;
    }

    /// <summary>Whether the player lacks a currency for the product that the shop sells. Event currencies are not for sale.</summary>
    public bool HasOffersFor(ShopProduct product) =>
        !product.HasEnoughCurrency(Caches.Clock.Now()) && !SellsGemsForGold(product) && !CanPay(ShopRules.GetPrice(product, Caches.Clock.Now()) with { EventCurrencyAmount = 0 });

    /// <summary>Whether the product sells gems for gold. Buying gold for it would cost many times the gems that it brings.</summary>
    private bool SellsGemsForGold(ShopProduct product) => product.GemRewards > 0 && ShopRules.GetPrice(product, Caches.Clock.Now()).Gold > 0;

    /// <summary>Offers the missing energy for a match of the special event.</summary>
    public async Task<bool> CoverEnergy(string location)
    {
        if (Caches.PlayerCache.HasEnoughEnergyToEvent)
            return true;

        var energy = Caches.LiveOpsEventsCache.SpecialEvent?.EventEnergy;
        if (energy != null && IsOnItsWay(bought => Caches.PlayerCache.EventEnergyAmount + bought.Sum(static product => product.EnergyRewards) >= energy.EnergyCost))
            return false;

        if (energy != null && Caches.ShopCache.IapOfferForMissingEnergy(1) is ({ }, _))
            await Screens.Open<OfferEnergyPopupViewController>(new MissingEnergy(location, (int)energy.EnergyCost));
        else
            Wireframe.ShowMessage("main_menu_no_event_energy", ToastMessageType.ForbiddenAction);

        return Caches.PlayerCache.HasEnoughEnergyToEvent;
    }

    /// <summary>Whether the player has bought what is missing, and it has not come yet. The player is told so, and need not buy more.</summary>
    /// <param name="isEnough">Whether the player lacks nothing with these products.</param>
    private bool IsOnItsWay(Func<IReadOnlyList<ShopProduct>, bool> isEnough)
    {
        if (isEnough([]) || !isEnough(Shop.OnTheirWay))
            return false;

        Purchases.TellOfDelay(Shop.OnTheirWay.Any(static product => product.IsIap));
        return true;
    }

    /// <summary>Whether the player's gold and gems, with those of the products, are enough for a price. Gems can replace missing gold.</summary>
    private bool Covers(ShopCurrency price, IReadOnlyList<ShopProduct> bought)
    {
        // The piggy bank's product does not list its contents, since they grow.
        var bank = bought.Any(static product => product.IsPiggyBank) ? PiggyBankRules.GetPrizes(Caches.Account, Caches.Clock.Now()) : null;
        var missingGold = price.Gold - Caches.PlayerCache.Gold - bought.Sum(static product => product.GoldRewards) - (bank?.Gold ?? 0);
        var gems = price.Gems + (missingGold > 0 ? GemExchangeRules.GetPrice(Caches.Account, missingGold) : 0);
        return Caches.PlayerCache.Gems + bought.Sum(static product => product.GemRewards) + (bank?.Gems ?? 0) >= gems;
    }

    private bool CanPay(ShopCurrency price) => price.CanPay(Caches.Account, Caches.Clock.Now());
}
