using Game.Account.Shop;
using Game.Platform.Texts;

namespace Game.Metagame.Shop;

/// <summary>The price of products before discounts, and whether the player can pay it.</summary>
public static class ShopCashier
{
    extension(ShopProduct product)
    {
        /// <summary>The price without the player's discounts. Equals the price to pay if there are none.</summary>
        public string GetOriginalPriceString(MetagameShopCache shop, long now)
        {
            if (product.IsSoldOut || product.BuyInfo == null)
                return product.GetFormattedPriceString(now);

            if (product.IsSingleChest && !product.IsIap)
                return CurrencyTexts.FormatCurrencyValues(product.GetPrice().Gems);

            var store = product.Account.Config.StoreConfig;
            if (product.Sku is { } sku && sku == store.UniqueOpportunityDiscountedIapId && shop.GetIAPWithSKU(store.UniqueOpportunityFullPriceIapId) is { } full)
                return full.GetFormattedPriceString(now);

            // Value is a float, so that 1.3 times 100 gives exactly 130.
            return product is { IsDiscounted: true, IsIap: false, IsFree: false }
                ? CurrencyTexts.FormatCurrencyValues(Math.Floor(product.BuyInfo.Price * product.Value))
                : product.GetFormattedPriceString(now);
        }

        /// <summary>True if the player can pay. Always true for real money, which the store checks.</summary>
        public bool HasEnoughCurrency(long now) => product.ProductData == null || product.IsIap || ShopRules.GetPrice(product, now).CanPay(product.Account, now);
    }
}
