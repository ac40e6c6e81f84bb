using Game.Account.Shop;
using Game.Metagame;
using Game.Metagame.Shop;

namespace Game.Screens.BattlePass;

/// <summary>Offers players the premium pass, wherever something is for subscribers only.</summary>
public sealed partial class PremiumPass
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial Screens Screens { get; }

    /// <summary>The player lacks it, and can have it.</summary>
    public bool IsForSale => !Caches.SubscriptionCache.IsSubscriber && Caches.SubscriptionCache.AllowNewSubscribers && Product != null;

    internal ShopProduct? Product => Caches.ShopCache.GetSubscriptionWeeklyProduct();

    public async Task Offer()
    {
        if (IsForSale)
            await Screens.Open<PremiumPassPopupViewController>();
    }
}
