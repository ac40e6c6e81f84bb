using Game.Account.Shop;

namespace Game.Screens.Shop;

/// <summary>The parts of the shop, each of which has a button at its side.</summary>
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

/// <summary>What belongs together in the shop.</summary>
/// <param name="NumRows">How many cards stand above each other.</param>
public sealed record ShopSection(ShopSectionType Type, IReadOnlyList<ShopProduct> Products, int NumRows = 1)
{
    /// <summary>In place of products of its own.</summary>
    public IReadOnlyList<ShopSection> SubSections { get; init; } = [];

    public bool HasFreeItem => Products.Any(static product => product is { IsFree: true, IsSoldOut: false }) || SubSections.Any(static part => part.HasFreeItem);

    public int NumberOfProducts() => Products.Count + SubSections.Sum(static part => part.NumberOfProducts());
}
