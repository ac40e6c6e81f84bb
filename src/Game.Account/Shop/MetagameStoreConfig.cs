using Protos;

namespace Game.Account.Shop;

/// <summary>The products of the shop, their real-money prices, and the number of daily offers in each league.</summary>
public sealed class MetagameStoreConfig
{
    /// <summary>The price of products without a price of their own, in hundredths of the currency.</summary>
    private const int HighestPrice = 64800;

    private ConfigStore _config = new();
    private IReadOnlyList<uint> _offerSlotsPerLeague = [];

    public int UniqueOpportunityOfferTrophyRoadTrophiesTrigger => _config.UniqueOpportunity?.TrophyRoadTrophiesTrigger ?? 0;
    public string UniqueOpportunityFullPriceIapId => _config.UniqueOpportunity?.OriginalIapId ?? "";
    public string UniqueOpportunityDiscountedIapId => _config.UniqueOpportunity?.DiscountedIapId ?? "";

    /// <summary>The packs of gold and gems. Their pictures are also used for other amounts.</summary>
    public IReadOnlyList<Reward> CurrencyRewards { get; private set; } = [];

    public void UpdateConfig(ConfigStore? config, ConfigOffer? configOffers = null)
    {
        (_config, _offerSlotsPerLeague) = (config ?? new ConfigStore(), configOffers?.OfferSlotsPerLeague ?? []);
        CurrencyRewards =
        [
            .. from section in _config.ProductSections
               where section.Key is ShopSections.SoftCurrency or ShopSections.HardCurrency
               from product in section.Value.Products
               from reward in product.Rewards
               select reward,
        ];
    }

    /// <summary>The products by section, as this player sees them.</summary>
    public Dictionary<string, List<ShopProduct>> GetConfigStore(PlayerAccount account) =>
        _config.ProductSections.ToDictionary(static section => section.Key, section => section.Value.Products.Select(product => new ShopProduct(account, product, section.Key)).ToList());

    public List<ShopProduct> GetAllProducts(PlayerAccount account) => [.. GetConfigStore(account).Values.SelectMany(static products => products)];

    /// <summary>A product; null if the section does not have it.</summary>
    public Product? GetProduct(string section, string productId) =>
        _config.ProductSections.TryGetValue(section, out var list) ? list.Products.FirstOrDefault(product => product.Id == productId) : null;

    /// <summary>The price in hundredths of the currency.</summary>
    public int GetIapPrice(string sku) => _config.Refund?.Map.TryGetValue(sku, out var price) == true ? price : HighestPrice;

    /// <summary>True if the product is sold for real money.</summary>
    public bool HasIapPrice(string sku) => _config.Refund?.Map.ContainsKey(sku) == true;

    /// <summary>The product's name and description on the payment screen; null if it has none.</summary>
    public ProductInfo? GetIapProductInfo(string sku) => _config.ProductInfoMap?.Map.TryGetValue(sku, out var info) == true ? info : null;

    /// <summary>The first league, from 0, that unlocks a slot for daily offers; also 0 if no league does.</summary>
    public int GetUnlockLeagueForSlot(int slot) =>
        _offerSlotsPerLeague.TakeWhile(last => last < slot).Count() is var league && league < _offerSlotsPerLeague.Count ? league : 0;

    /// <summary>The number of daily offers in the highest league.</summary>
    public int GetMaxDailyOfferSlots() => _offerSlotsPerLeague.Count > 0 ? (int)_offerSlotsPerLeague[^1] + 1 : 0;

    /// <summary>The temporary theme for some sections of the shop; null if there is none now.</summary>
    public ShopSpecialTheme? GetActiveSpecialTheme(long now)
    {
        var latest = (ShopSpecialTheme?)null;
        foreach (var theme in _config.ShopSpecialThemes)
        {
            if (theme.StartsAt <= now && now <= theme.EndsAt && (latest == null || theme.StartsAt > latest.StartsAt))
                latest = theme;
        }

        return latest;
    }

    public bool ShouldOverrideShopProductTheme(ShopProduct product, long now) => GetActiveSpecialTheme(now)?.EligibleSections.Contains(product.ShopSectionKey) == true;
}
