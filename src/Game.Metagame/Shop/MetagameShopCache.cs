using System.Security.Cryptography;
using System.Text;
using Game.Account.Shop;
using Game.Platform.Preferences;
using Protos;

namespace Game.Metagame.Shop;

/// <summary>The products of the shop: the catalogue, the daily deals, and the player's personal offers.</summary>
/// <remarks>Excludes expired offers, and those that the player can no longer use.</remarks>
public sealed partial class MetagameShopCache : MetagameCache<MetagameShopCache, DataOfferBundles>
{
    private long _updatedAt;

    public MetagameShopCache(MetagameCacheCollection caches) : base(caches)
    {
        Seen = new SeenOffers(this);
        React(() => OffersExpired, _ => NotifyObservers());
    }

    [Dependency] private static partial PlayerPreferencesVolatile Session { get; }

    /// <summary>The offers that the player has already seen.</summary>
    public SeenOffers Seen { get; }

    public MetagameOffer? LeagueOffer => GetOffers(OfferBundles.League).LastOrDefault();
    public MetagameOffer? HugeOffer => GetOffers(OfferBundles.Huge).LastOrDefault();

    /// <summary>The offer that a live-ops action has triggered because of the player's actions; null if there is none.</summary>
    public MetagameOffer? ContextualOffer => GetOffers(OfferBundles.Contextual).Select(offer => offer with { ContextualOfferId = ContextualOfferId }).FirstOrDefault();

    public List<MetagameOffer> EventOffers => OfferRules.SortEventOffers(GetOffers(OfferBundles.Event));
    public List<MetagameOffer> ScheduledOffers => OfferRules.SortByPriority(GetOffers(OfferBundles.Scheduled).Where(IsForThisPlatform));
    public List<MetagameOffer> SpecialAccessOffers => OfferRules.SortByPriority(GetOffers(OfferBundles.SpecialAccess).Where(IsForThisPlatform));
    public List<MetagameOffer> PrimaryOffers => OfferRules.SortByPriority(GetOffers(OfferBundles.Daily).Where(static offer => offer.DataOffer.Section == ShopSections.Primary));
    public List<MetagameOffer> SkinOffers => OfferRules.SortByPriority(GetOffers(OfferBundles.Daily).Where(static offer => offer.DataOffer.Section == ShopSections.Skin));

    /// <summary>The offers of the latest call to <see cref="MetagameShopClient.FetchPublicOfferBundles"/>.</summary>
    public List<MetagameOffer> PublicOffers => [.. GetOffers(OfferBundles.Public)];

    /// <summary>The daily deals, followed by empty slots that higher leagues unlock.</summary>
    public List<ShopProduct> DailyProducts
    {
        get
        {
            if (DailyExpiration <= Clock.Now())
                return [];

            var deals = OfferRules.GetDailyDeals(Account).Where(deal => deal.TimesBought > 0 || deal.IsOfferBought || OfferRules.IsOfUse(deal, Clock.Now())).ToList();
            var store = Config.StoreConfig;
            var locked = Enumerable.Range(deals.Count, Math.Max(0, store.GetMaxDailyOfferSlots() - deals.Count)).Select(store.GetUnlockLeagueForSlot).Where(league => league > Account.Player.Data.League);
            return [.. deals, .. locked.Select(league => new ShopProduct(Account, null, ShopSections.DailyOffers) { UnlockLeague = league })];
        }
    }

    /// <summary>When the daily deals end, in Unix seconds.</summary>
    public long DailyExpiration => Data.OfferBundles.TryGetValue(OfferBundles.Daily, out var daily) ? (long)daily.Expiration : 0;

    /// <summary>Whether the day of the offers has ended, and the next ones are on their way.</summary>
    public bool IsDayOver => OffersExpired && DailyExpiration > 0 && DailyExpiration <= Clock.Now();

    /// <summary>When the server last sent all offers, in Unix seconds; 0 if it has not yet.</summary>
    public long UpdatedAt
    {
        get
        {
            Changes.Read();
            return _updatedAt;
        }
    }

    public bool HasEverUpdated => UpdatedAt > 0;

    /// <summary>True if an offer has expired and the client should request the next ones.</summary>
    public bool OffersExpired => Data.OfferBundles.Any(bundle => bundle.Key is not (OfferBundles.Contextual or OfferBundles.Public) && (long)bundle.Value.Expiration <= Clock.Now() && bundle.Value.Offers.Any(static offer => offer.Section != ShopSections.Skin));

    internal string ContextualOfferId { get; private set; } = "";

    public override void UpdateCache(DataOfferBundles? data)
    {
        if (data == null)
            return;

        _updatedAt = Clock.Now();
        OfferRules.TakeOver(Account, data);
        if (OffersChanged())
            StoreOffersHash();
    }

    /// <param name="actionId">The id of the live-ops action that has triggered the offer.</param>
    public void OnNewContextualOffer(DataOfferBundle offerBundle, long actionId)
    {
        if (offerBundle.Offers.Count == 0)
            return;

        ContextualOfferId = $"{actionId}";
        OfferRules.Set(Account, OfferBundles.Contextual, offerBundle);
    }

    /// <summary>Removes the contextual offer when it is no longer relevant.</summary>
    public void DropContextualOffer() => OfferRules.Set(Account, OfferBundles.Contextual, new DataOfferBundle());

    /// <param name="bundleType">The kind of the offer. Some kinds are not sold in the shop and are ignored.</param>
    public void OnNewLiveOpsOffer(DataOfferBundle offerBundle, string bundleType)
    {
        if (offerBundle.Offers is [{ Product: { } first }, ..] && OfferRules.FindKeyOfLiveOpsOffer(bundleType, first.Id) is { } key)
            OfferRules.Set(Account, key, offerBundle);
    }

    /// <summary>When an offer ends, in Unix seconds. Energy is lost at the end of the special event, and is not sold after it.</summary>
    public long GetEnd(MetagameOffer offer) =>
        offer.OfferProduct.IsSingleEnergyOffer && Caches.LiveOpsEventsCache.SpecialEvent is { } special ? Math.Min(offer.Expiration, (long)special.EndsAt) : offer.Expiration;

    /// <summary>All offers except the daily deals.</summary>
    public List<MetagameOffer> GetAllOffers()
    {
        MetagameOffer?[] single = [LeagueOffer, ContextualOffer, HugeOffer];
        return [.. single.OfType<MetagameOffer>(), .. EventOffers, .. ScheduledOffers, .. PrimaryOffers, .. SkinOffers, .. SpecialAccessOffers];
    }

    /// <summary>The catalogue by section, including the daily deals.</summary>
    public Dictionary<string, List<ShopProduct>> GetShopSessionsList()
    {
        var sections = Config.StoreConfig.GetConfigStore(Account);
        if (DailyProducts is { Count: > 0 } daily)
            sections[ShopSections.DailyOffers] = daily;

        return sections;
    }

    public List<ShopProduct> GetAllProducts() => [.. Config.StoreConfig.GetAllProducts(Account), .. DailyProducts];

    public List<ShopProduct> GetAllNonHiddenProducts() => GetAllProducts().FindAll(static product => !product.IsHiddenProduct);

    /// <summary>True if the offers have changed since the shop last showed them.</summary>
    public bool OffersChanged() => CalculateOffersHash() != Session.GetOffersHash();

    public void StoreOffersHash() => Session.SetOffersHash(CalculateOffersHash());

    public string CalculateOffersHash() => Convert.ToBase64String(SHA256.HashData(Encoding.UTF8.GetBytes(string.Concat(GetAllOffers().Select(static offer => offer.OfferProduct.ProductId)))));

    private static bool IsForThisPlatform(MetagameOffer offer) => !string.Equals(offer.DataOffer.Platform, "ios", StringComparison.OrdinalIgnoreCase);

    private IEnumerable<MetagameOffer> GetOffers(string kind)
    {
        var now = Clock.Now();
        return OfferRules.GetOffers(Account, kind, now).Where(offer => offer.GetTimeRemaining(now) > 0 && !offer.IsRemoved(now));
    }
}
