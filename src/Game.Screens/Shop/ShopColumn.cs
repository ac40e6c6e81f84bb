using Game.Account.Shop;

namespace Game.Screens.Shop;

/// <summary>A column of cards in the shop. The first column of a section has its name as the heading.</summary>
public partial class ShopColumn(ShopSectionType section, IReadOnlyList<ShopProduct> products, bool isFirst) : IEquatable<ShopColumn>
{
    public ShopSectionType Section => section;

    [Bind] public IReadOnlyList<ShopProduct> Products => products;
    [Bind] public string Heading => isFirst ? section.GetName() : "";

    /// <summary>Distributes the cards of all sections over columns.</summary>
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

    /// <summary>A column is identified by its first card, so that it stays the same when other cards come or go.</summary>
    public bool Equals(ShopColumn? other) => other != null && other.Section == section && GetName(other.Products[0]) == GetName(products[0]);

    public override bool Equals(object? obj) => Equals(obj as ShopColumn);
    public override int GetHashCode() => HashCode.Combine(section, GetName(products[0]));

    private static (string Section, string Id, int League) GetName(ShopProduct product) => (product.ShopSectionKey, product.ProductId, product.UnlockLeague);
}

/// <summary>A column with a single card that has the shop's full height.</summary>
public sealed class TallShopColumn(ShopSectionType section, IReadOnlyList<ShopProduct> products, bool isFirst) : ShopColumn(section, products, isFirst);

/// <summary>The names of the sections.</summary>
internal static class ShopSectionTypeExtensions
{
    public static string GetKey(this ShopSectionType type) => type == ShopSectionType.PremiumPass ? "premium_pass" : $"shop_section_{type.ToString().ToLowerInvariant()}";

    public static string GetName(this ShopSectionType type) => Localize(type.GetKey());
}
