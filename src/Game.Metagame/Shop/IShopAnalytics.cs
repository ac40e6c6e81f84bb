using Game.Account.Shop;

namespace Game.Metagame.Shop;

/// <summary>Takes in what players buy, and where they do.</summary>
public interface IShopAnalytics
{
    void PurchaseStarted(string location, ShopProduct product)
    {
    }

    /// <param name="transactionId">Empty unless it was paid in real money.</param>
    void PurchaseSuccess(string location, ShopProduct product, string transactionId)
    {
    }

    void PurchaseFailed(string location, ShopProduct product, string error)
    {
    }
}
