using Game.Account.Shop;

namespace Game.Screens.Shop;

/// <summary>The sections of the shop. Each has a button in the sidebar.</summary>
public enum ShopSectionType : byte
{
    SpecialOffers,
    PremiumPass,
    Events,
    DailyDeals,
    Skins,
    Crates,
    Resources,
}

/// <summary>A section of the shop with its products.</summary>
/// <param name="NumRows">The number of cards in a column.</param>
public sealed record ShopSection(ShopSectionType Type, IReadOnlyList<ShopProduct> Products, int NumRows = 1)
{
    /// <summary>Sections inside this one, which then has no products of its own.</summary>
    public IReadOnlyList<ShopSection> SubSections { get; init; } = [];

    public bool HasFreeItem => Products.Any(static product => product is { IsFree: true, IsSoldOut: false }) || SubSections.Any(static part => part.HasFreeItem);

    public int NumberOfProducts() => Products.Count + SubSections.Sum(static part => part.NumberOfProducts());
}
