using Backend.Hosting;
using Game.Account.Shop;

namespace Backend.Shop;

/// <summary>Delivers products of the catalogue and offers that were paid with real money.</summary>
internal sealed class ShopPayments(Visit visit) : IPaymentPart
{
    public bool Deliver(StoreOrder order, string offerId)
    {
        var account = visit.Account;
        var product = offerId.Length > 0 ? new OfferMaker(visit).FindPaid(offerId, order.Sku) : account.Config.StoreConfig.GetAllProducts(account).Find(product => product.Sku == order.Sku);
        if (product is not { Rewards.Count: > 0, IsSubscription: false } || !OfferRules.IsOfUse(account, product.Rewards, visit.Now))
            return false;

        if (order.Sku == account.Config.StoreConfig.UniqueOpportunityDiscountedIapId && !visit.Once($"unique opportunity:{visit.Player.Id}"))
            return false;

        ShopRules.Deliver(product, visit.Now);

        // An offer that has ended meanwhile lies there.
        account.Get<OfferRecord>().Touch();
        return true;
    }
}
