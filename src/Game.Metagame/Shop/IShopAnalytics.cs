using Game.Account.Shop;

namespace Game.Metagame.Shop;

/// <summary>Receives the players' purchases, with the place in the game where they were made.</summary>
public interface IShopAnalytics
{
    void PurchaseStarted(string location, ShopProduct product)
    {
    }

    /// <param name="transactionId">Empty unless the player paid real money.</param>
    void PurchaseSuccess(string location, ShopProduct product, string transactionId)
    {
    }

    void PurchaseFailed(string location, ShopProduct product, string error)
    {
    }
}
