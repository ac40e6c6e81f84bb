using System.Globalization;
using Game.Account.Shop;
using Game.Platform.Texts;
using Protos;
using CurrencyType = Game.Account.Shop.CurrencyType;

namespace Game.Metagame.Shop;

/// <summary>Names and prices of products as texts.</summary>
public static class ShopTexts
{
    private const int Hundredths = 100;
    private const long Day = 24 * 60 * 60;

    extension(MetagameShopCache shop)
    {
        /// <summary>The title of an offer. During a special theme, it contains the number of the day.</summary>
        public string GetOfferTitle(ShopProduct product, long now)
        {
            var store = product.Account.Config.StoreConfig;
            return store.ShouldOverrideShopProductTheme(product, now) && store.GetActiveSpecialTheme(now) is { } theme
                ? Title($"offer_title_{theme.Theme}", StringUtils.ToRomanNumeral((int)((now - theme.StartsAt) / Day) + 1))
                : Title(product.GetOfferTitleKey());
        }
    }

    extension(ShopProduct product)
    {
        /// <summary>The text of the price button: the price, "free" or "purchased"; empty for a locked slot.</summary>
        public string GetFormattedPriceString(long now)
        {
            if (product.IsLocked || product.BuyInfo == null)
                return "";

            if (product.IsSoldOut || (product.IsOfferBought && product.CanSoldOut))
                return Upper("shop_button_purchased");

            if (product.IsIap)
                return product.Account.Config.StoreConfig.GetStringPrice(product.Sku!, useCurrency: true);

            if (product.BuyInfo.Price == 0)
                return Upper("free");

            var price = ShopRules.GetPrice(product, now);
            return CurrencyTexts.FormatCurrencyValues(Math.Max(price.Gold, Math.Max(price.Gems, price.EventCurrencyAmount)));
        }

        /// <summary>The key of the currency icon beside the price; null if the button shows a word or real money.</summary>
        public string? CurrencyAssetKey =>
            product.BuyInfo is not { Price: > 0 } || product.IsIap || (product.IsSoldOut && !product.IsSimpleEventChest) ? null
            : product.IsDailyDeal ? product.DailyCurrency
            : product.CostsEventCurrency ? $"currency_event_{product.EventKey}"
            : product.BuyInfo.Type;

        /// <summary>The key of the style of the price button.</summary>
        public string GetCurrencyKeyForPriceButton() =>
            product.IsIap ? "cash"
            : product.IsFree ? "free"
            : product.IsDailyDeal ? product.DailyCurrency
            : product.CostsEventCurrency ? "seasonal"
            : product.BuyInfo?.Type ?? "";

        /// <summary>The currency's name in analytics.</summary>
        public string GetCurrencyTypeName() =>
            product.IsDailyDeal ? product.IsFree ? "soft" : product.DailyCurrency
            : product.CostsEventCurrency ? product.EventKey
            : product.BuyInfo?.Type ?? "";

        /// <summary>The label of an early-access offer.</summary>
        public string GetEarlyAccessLabelText() =>
            StringUtils.GetLocalizedStringWithFallbackWithPreprocessing(product.GetOfferTitleKey(), "scheduled_early_access_offer", TextProcessingMode.None);

        /// <summary>True if the price is in an event's own currency. Events also sell products for gems.</summary>
        private bool CostsEventCurrency => product is { IsEventOffer: true, CurrencyType: CurrencyType.Unknown };

        private string DailyCurrency => product.ShouldChargeWithHardCurrency ? "hard" : "soft";
    }

    /// <summary>A price in real money, without hundredths.</summary>
    public static string GetStringPrice(this MetagameStoreConfig store, string sku, bool useCurrency) =>
        (store.GetIapPrice(sku) / Hundredths).ToString(CultureInfo.InvariantCulture) + (useCurrency ? "元" : "");

    private static string Upper(string key) => Localize(key, TextProcessingMode.AllUpperCase);

    private static string Title(string key, params object?[] tokens) => StringUtils.GetLocalizedStringWithFallbackWithPreprocessing(key, "primary_offer_4", TextProcessingMode.None, tokens);
}
