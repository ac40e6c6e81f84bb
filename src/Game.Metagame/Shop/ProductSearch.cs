using Game.Account.Shop;

namespace Game.Metagame.Shop;

/// <summary>Finds products by other properties than their section and id.</summary>
public static class ProductSearch
{
    private const string Subscription = "subscription";

    extension(MetagameShopCache shop)
    {
        /// <summary>The product with this id in the real-money store, or with this event currency as its price.</summary>
        public ShopProduct? GetProductWithId(string iapId) => shop.GetAllProducts().Find(product => product.BuyInfo?.Info == iapId);

        public ShopProduct? GetIAPWithSKU(string sku) => sku.Length > 0 ? shop.GetAllProducts().Find(product => product.Sku == sku) : null;

        public List<ShopProduct> GetProductsWithName(string name) => shop.GetAllProducts().FindAll(product => product.Sku?.Contains(name, StringComparison.Ordinal) == true);

        public List<ShopProduct> GetSubscriptionIAPs() => shop.GetProductsWithName(Subscription);

        public bool IsSubscriptionIap(string sku) => shop.GetSubscriptionIAPs().Exists(product => product.Sku == sku);

        public ShopProduct? GetSubscriptionWeeklyProduct() => shop.GetProductsWithName("weekly").Find(static product => !product.Sku!.Contains("freetrial", StringComparison.Ordinal));

        /// <summary>The first product without a price, whether or not the player has it already.</summary>
        public ShopProduct? GetFreeItem() => shop.GetAllProducts().Find(static product => product.IsFree);

        public int CountFreeOffersAvailable() => shop.GetAllProducts().Count(static product => product is { IsFree: true, IsSoldOut: false });

        /// <summary>The smallest pack that contains the missing gems, and the next
        /// larger one. If there is none, the largest pack is used instead.</summary>
        public (ShopProduct? First, ShopProduct? Second) IapOfferForMissingGems(int missingGems) =>
            Pair(shop.GetAllNonHiddenProducts().Where(static product => product.IsIap), static product => product.GemRewards, missingGems);

        /// <inheritdoc cref="IapOfferForMissingGems"/>
        public (ShopProduct? First, ShopProduct? Second) IapOfferForMissingEnergy(int missingEnergy) =>
            Pair(shop.GetAllOffers().Select(static offer => offer.OfferProduct).Where(static product => product is { IsIap: true, IsSingleEnergyOffer: true }), static product => product.EnergyRewards, missingEnergy);
    }

    private static (ShopProduct? First, ShopProduct? Second) Pair(IEnumerable<ShopProduct> products, Func<ShopProduct, int> getAmount, int missing)
    {
        ShopProduct[] candidates = [.. products.OrderBy(getAmount)];
        if (candidates.Length == 0)
            return default;

        var first = candidates.TakeWhile(product => getAmount(product) < missing).Count();
        return (candidates[Math.Min(first, candidates.Length - 1)], candidates[Math.Min(first + 1, candidates.Length - 1)]);
    }
}
