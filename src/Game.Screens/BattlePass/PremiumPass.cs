using Game.Account.Shop;
using Game.Metagame;
using Game.Metagame.Shop;
using Game.Screens.Shop;

namespace Game.Screens.BattlePass;

/// <summary>Offers the premium pass to players wherever something is for subscribers only.</summary>
public sealed partial class PremiumPass
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial Screens Screens { get; }
    [Dependency] private partial ShopPurchases Purchases { get; }

    /// <summary>Whether the player has no premium pass and can buy one.</summary>
    public bool IsForSale => !Caches.SubscriptionCache.IsSubscriber && Caches.SubscriptionCache.AllowNewSubscribers && Product != null;

    internal ShopProduct? Product => Caches.ShopCache.GetSubscriptionWeeklyProduct();

    public async Task Offer()
    {
        if (IsForSale && !Purchases.IsOnItsWay(Product!))
            await Screens.Open<PremiumPassPopupViewController>();
    }
}
