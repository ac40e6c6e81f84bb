using Game.Account.Shop;

namespace Game.Screens.Shop;

/// <summary>The cards that stand above each other in the shop, of which the first ones of a section bear its name.</summary>
public partial class ShopColumn(ShopSectionType section, IReadOnlyList<ShopProduct> products, bool isFirst) : IEquatable<ShopColumn>
{
    public ShopSectionType Section => section;

    [Bind] public IReadOnlyList<ShopProduct> Products => products;
    [Bind] public string Heading => isFirst ? section.GetName() : "";

    /// <summary>Puts the cards of sections beside each other.</summary>
    public static List<ShopColumn> Arrange(IEnumerable<ShopSection> sections)
    {
        var columns = new List<ShopColumn>();
        foreach (var section in sections)
        {
            var isFirst = true;
            foreach (var part in section.SubSections.Prepend(section))
            {
                foreach (var cards in part.Products.Chunk(part.NumRows))
                {
                    columns.Add(part.NumRows > 1 ? new ShopColumn(section.Type, cards, isFirst) : new TallShopColumn(section.Type, cards, isFirst));
                    isFirst = false;
                }
            }
        }

        return columns;
    }

    /// <summary>Whatever comes and goes around it, a column is the one that its first card is in.</summary>
    public bool Equals(ShopColumn? other) => other != null && other.Section == section && GetName(other.Products[0]) == GetName(products[0]);

    public override bool Equals(object? obj) => Equals(obj as ShopColumn);
    public override int GetHashCode() => HashCode.Combine(section, GetName(products[0]));

    private static (string Section, string Id, int League) GetName(ShopProduct product) => (product.ShopSectionKey, product.ProductId, product.UnlockLeague);
}

/// <summary>One card that is as high as the shop.</summary>
public sealed class TallShopColumn(ShopSectionType section, IReadOnlyList<ShopProduct> products, bool isFirst) : ShopColumn(section, products, isFirst);

/// <summary>Names the sections.</summary>
internal static class ShopSectionTypeExtensions
{
    public static string GetKey(this ShopSectionType type) => type == ShopSectionType.PremiumPass ? "premium_pass" : $"shop_section_{type.ToString().ToLowerInvariant()}";

    public static string GetName(this ShopSectionType type) => Localize(type.GetKey());
}
