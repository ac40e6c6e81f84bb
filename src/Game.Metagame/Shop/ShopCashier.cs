using Game.Account.Shop;
using Game.Platform.Texts;

namespace Game.Metagame.Shop;

/// <summary>Tells what products cost, before and after discounts, and whether their player can pay.</summary>
public static class ShopCashier
{
    extension(ShopProduct product)
    {
        /// <summary>The price without the discounts that the player has; the same as his price when there are none.</summary>
        public string GetOriginalPriceString(MetagameShopCache shop, long now)
        {
            if (product.IsSoldOut || product.BuyInfo == null)
                return product.GetFormattedPriceString(now);

            if (product.IsSingleChest && !product.IsIap)
                return CurrencyTexts.FormatCurrencyValues(product.GetPrice().Gems);

            var store = product.Account.Config.StoreConfig;
            if (product.Sku is { } sku && sku == store.UniqueOpportunityDiscountedIapId && shop.GetIAPWithSKU(store.UniqueOpportunityFullPriceIapId) is { } full)
                return full.GetFormattedPriceString(now);

            // In single precision, as offers are valued: 1.3 of 100 is 130.
            return product is { IsDiscounted: true, IsIap: false, IsFree: false }
                ? CurrencyTexts.FormatCurrencyValues(Math.Floor(product.BuyInfo.Price * product.Value))
                : product.GetFormattedPriceString(now);
        }

        /// <summary>Real money is the payment's affair.</summary>
        public bool HasEnoughCurrency(long now) => product.ProductData == null || product.IsIap || ShopRules.GetPrice(product, now).CanPay(product.Account, now);
    }
}
