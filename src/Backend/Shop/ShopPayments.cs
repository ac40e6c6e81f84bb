using Backend.Hosting;
using Backend.Players;
using Game.Account.Rewards;
using Game.Account.Shop;

namespace Backend.Shop;

/// <summary>Delivers products and offers bought with real money.</summary>
internal sealed class ShopPayments(Visit visit) : IPaymentPart, IErasure
{
    /// <summary>Payments stay recorded when the account is deleted, but without the player's id.</summary>
    public void Erase() => visit.Database.Change("UPDATE payments SET player = '' WHERE player = ?1", visit.Player.Id);

    public bool Deliver(StoreOrder order, string offerId)
    {
        var account = visit.Account;
        var product = offerId.Length > 0 ? new OfferMaker(visit).FindPaid(offerId, order.Sku) : account.Config.StoreConfig.GetAllProducts(account).Find(product => product.Sku == order.Sku);
        if (product is not { IsSubscription: false } || !ShopRules.IsOnSale(product, visit.Now))
            return false;

        var rewards = RandomRewards.Draw(account, product.Rewards, visit.Now, visit.Random);
        if (rewards.Count < product.Rewards.Count)
            return false;

        if (order.Sku == account.Config.StoreConfig.UniqueOpportunityDiscountedIapId && !visit.Once($"unique opportunity:{visit.Player.Id}"))
            return false;

        ShopRules.Deliver(product, rewards, visit.Now);
        new PaymentNews(visit).Add(order, rewards);

        // The purchased offer may be an expired one, which is stored in this section.
        account.Get<OfferRecord>().Touch();
        return true;
    }
}
