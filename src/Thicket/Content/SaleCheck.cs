/*
 * Creates the checks for products, prices, discounts and bundles, which compare their names with
 * the given texts, animals and tests and with a fixed list of currencies.
 */
using Backend.Shop;
using Backend.Web;
using Game.Account.Configuration;
using Protos;

namespace Thicket.Content;

/// <summary>Finds unknown texts, currencies, animals and A/B tests in products, prices and offers.</summary>
internal static class SaleCheck
{
    /// <summary>
    /// Matched exactly, so a price with an empty type is a mistake, whereas a bundle with an empty
    /// test passes.
    /// </summary>
    private static readonly string[] Currencies = ["soft", "hard", "seasonal", "sku"];

    /// <summary>
    /// Discounts are keyed by animal, so the unknown key itself serves as the entry.
    /// </summary>
    public static IReadOnlyList<EditedCheck> Create(KnownNames names, KnownTexts texts) =>
    [
        EditedCheck.Of<Product>(product => texts.Check(Product.KeyFieldNumber, product.Key)),
        EditedCheck.Of<BuyInfo>(static price => Currencies.Contains(price.Type) ? [] : [EditedMistake.Unknown(BuyInfo.TypeFieldNumber, "currency", price.Type, Currencies)]),
        EditedCheck.Of<UpgradeManiaSpec>(mania => mania.CharDiscountsByLevel.Keys.Except(names.Animals).Select(name => EditedMistake.Unknown(UpgradeManiaSpec.CharDiscountsByLevelFieldNumber, "animal", name, names.Animals) with { Entry = name })),
        EditedCheck.Of<PlannedBundle>(bundle => bundle.AbTest.Length == 0 || names.Tests.Contains(bundle.AbTest) ? [] : [EditedMistake.Unknown(PlannedBundle.AbTestFieldNumber, "A/B test", bundle.AbTest, names.Tests)]),
    ];
}
