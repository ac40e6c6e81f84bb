using System.Globalization;
using Game.Account.AbTests;
using Game.Account.Shop;
using Game.Platform.Texts;

namespace Game.Screens.Shop;

/// <summary>The two lines of a badge that shows a product's discount.</summary>
public sealed record DiscountBadgeData(string UpperLabel, string LowerLabel)
{
    private const string Test = "offer_ui_percentage";

    /// <summary>Returns the badge of a product; null if it is sold at its usual price.</summary>
    public static DiscountBadgeData? Of(ShopProduct product)
    {
        if (product is not { IsDiscounted: true, IsSoldOut: false, BuyInfo: { } price })
            return null;

        // Black chests are so expensive that a percentage shows their discount better than a factor.
        var group = product.Account.GetAbTestGroupByKey(Test);
        return group == "control" && !product.IsBlackChest ? new($"X{Write(product.Value)}", "") : Of(price.Price, MathF.Ceiling(product.Value * price.Price), product.Value, group);
    }

    /// <summary>Compares a discounted product with the same one at its full price.</summary>
    public static DiscountBadgeData? Of(ShopProduct discounted, ShopProduct original)
    {
        var store = discounted.Account.Config.StoreConfig;
        var (now, before) = discounted is { Sku: { } sku } && original.Sku is { } full ? (store.GetIapPrice(sku), store.GetIapPrice(full)) : ((float)(discounted.BuyInfo?.Price ?? 0), (float)(original.BuyInfo?.Price ?? 0));
        return now <= 0 || before <= now ? null : Of(now, before, MathF.Round(before / now, 1), discounted.Account.GetAbTestGroupByKey(Test));
    }

    private static DiscountBadgeData Of(float now, float before, float value, string group) => group switch
    {
        "group_b" => new(Percent((value - 1) * 100), Localize("bonus", TextProcessingMode.AllUpperCase)),
        "group_c" => new(Localize("value", TextProcessingMode.TitleCase), $"{Write(value)}X"),

        // Without a price in the account's currencies (products for real money), the product's value gives the percentage.
        _ => new(Percent((1 - (before > 0 ? now / before : 1 / value)) * 100), Localize("offer_indicator_short", TextProcessingMode.AllUpperCase)),
    };

    private static string Percent(float value) => Localize("percentage_value", (int)value);

    private static string Write(float value) => value.ToString("0.##", CultureInfo.InvariantCulture);
}
