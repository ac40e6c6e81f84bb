using Protos;

namespace Game.Account.Shop;

/// <summary>What the shop sells, what it costs in real money, and how many daily offers each league gets.</summary>
public sealed class MetagameStoreConfig
{
    /// <summary>In hundredths, for what has no price of its own.</summary>
    private const int HighestPrice = 64800;

    private ConfigStore _config = new();
    private IReadOnlyList<uint> _offerSlotsPerLeague = [];

    public int UniqueOpportunityOfferTrophyRoadTrophiesTrigger => _config.UniqueOpportunity?.TrophyRoadTrophiesTrigger ?? 0;
    public string UniqueOpportunityFullPriceIapId => _config.UniqueOpportunity?.OriginalIapId ?? "";
    public string UniqueOpportunityDiscountedIapId => _config.UniqueOpportunity?.DiscountedIapId ?? "";

    /// <summary>The packs of gold and gems, whose pictures also stand for other amounts.</summary>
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

    /// <summary>The catalogue as it is for one player, section by section.</summary>
    public Dictionary<string, List<ShopProduct>> GetConfigStore(PlayerAccount account) =>
        _config.ProductSections.ToDictionary(static section => section.Key, section => section.Value.Products.Select(product => new ShopProduct(account, product, section.Key)).ToList());

    public List<ShopProduct> GetAllProducts(PlayerAccount account) => [.. GetConfigStore(account).Values.SelectMany(static products => products)];

    /// <summary>None when the section does not sell it.</summary>
    public Product? GetProduct(string section, string productId) =>
        _config.ProductSections.TryGetValue(section, out var list) ? list.Products.FirstOrDefault(product => product.Id == productId) : null;

    /// <summary>The price in real money, in hundredths.</summary>
    public int GetIapPrice(string sku) => _config.Refund?.Map.TryGetValue(sku, out var price) == true ? price : HighestPrice;

    /// <summary>False for what nobody sells for real money.</summary>
    public bool HasIapPrice(string sku) => _config.Refund?.Map.ContainsKey(sku) == true;

    /// <summary>What the payment screen calls a product; none when it has no name there.</summary>
    public ProductInfo? GetIapProductInfo(string sku) => _config.ProductInfoMap?.Map.TryGetValue(sku, out var info) == true ? info : null;

    /// <summary>The first league that opens a place for a daily offer, counted from 0; league 0 also where none does.</summary>
    public int GetUnlockLeagueForSlot(int slot) =>
        _offerSlotsPerLeague.TakeWhile(last => last < slot).Count() is var league && league < _offerSlotsPerLeague.Count ? league : 0;

    /// <summary>How many daily offers players of the highest league get.</summary>
    public int GetMaxDailyOfferSlots() => _offerSlotsPerLeague.Count > 0 ? (int)_offerSlotsPerLeague[^1] + 1 : 0;

    /// <summary>The look that some sections have for a time; none most of the time.</summary>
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
