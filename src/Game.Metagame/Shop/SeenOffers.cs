using Game.Account.Shop;
using Game.Platform.Preferences;

namespace Game.Metagame.Shop;

/// <summary>The kinds of offers that screens announce.</summary>
public enum OfferKind
{
    Daily,
    Huge,
    League,

    /// <summary>Chosen for the player, or with a character that nobody knows before.</summary>
    Dynamic,
    Scheduled,
    SpecialAccess,
    Skin,
}

/// <summary>Remembers which offers the player has looked at, so that each is announced once. An offer that comes again with another end is a new one.</summary>
public sealed class SeenOffers
{
    /// <summary>From this priority on, the home screen shows an offer by itself.</summary>
    public const float HighPriorityThreshold = 100;

    private static readonly OfferKind[] Announced = [OfferKind.League, OfferKind.Huge, OfferKind.Scheduled, OfferKind.Skin, OfferKind.SpecialAccess];

    private readonly MetagameShopCache _shop;

    internal SeenOffers(MetagameShopCache shop) => _shop = shop;

    /// <summary>Something in the shop has to be announced.</summary>
    public bool HasNewOffer => HasNewDailyDeals || Announced.Any(kind => FindNew(kind) != null);

    public bool HasNewDailyDeals => _shop.DailyProducts.Exists(static product => !PlayerPreferences.CheckDailyOfferViewed(product.ProductId));

    /// <summary>There is something for nothing, and the player has not fetched it.</summary>
    public bool HasNewFreeItem => _shop.GetFreeItem() is { IsOfferBought: false };

    /// <summary>The first offer of a kind that the player can buy and has not seen.</summary>
    public MetagameOffer? FindNew(OfferKind kind, float minPriority = float.NegativeInfinity) =>
        GetOffers(kind).FirstOrDefault(offer => offer.Priority >= minPriority && !offer.OfferProduct.IsSoldOut && !IsSeen(kind, offer));

    public bool IsSeen(OfferKind kind, MetagameOffer offer) => Check(kind)(GetIndex(kind, offer));

    /// <summary>The player has looked at the offers of a kind.</summary>
    public void Mark(OfferKind kind)
    {
        if (kind == OfferKind.Daily ? MarkDailyDeals() : GetOffers(kind).Count(offer => Note(kind, offer)) > 0)
            _shop.NotifyObservers();
    }

    /// <returns>False when he had done so before.</returns>
    public bool Mark(OfferKind kind, MetagameOffer offer)
    {
        if (!Note(kind, offer))
            return false;

        _shop.NotifyObservers();
        return true;
    }

    private static string GetIndex(OfferKind kind, MetagameOffer offer) => $"{(kind == OfferKind.Skin ? offer.ItemKey : offer.OfferProduct.ProductId)}-{offer.Expiration}";

    private static Func<string, bool> Check(OfferKind kind) => kind switch
    {
        OfferKind.Huge => PlayerPreferences.CheckHugeOfferViewed,
        OfferKind.League => PlayerPreferences.CheckLeagueOfferViewed,
        OfferKind.Dynamic => PlayerPreferences.CheckDynamicOfferViewed,
        OfferKind.Scheduled => PlayerPreferences.CheckScheduledOfferViewed,
        OfferKind.SpecialAccess => PlayerPreferences.CheckSpecialAccessOfferViewed,
        OfferKind.Skin => PlayerPreferences.CheckSkinOfferViewed,
        _ => PlayerPreferences.CheckDailyOfferViewed,
    };

    private static Action<string> View(OfferKind kind) => kind switch
    {
        OfferKind.Huge => PlayerPreferences.ViewHugeOffer,
        OfferKind.League => PlayerPreferences.ViewLeagueOffer,
        OfferKind.Dynamic => PlayerPreferences.ViewDynamicOffer,
        OfferKind.Scheduled => PlayerPreferences.ViewScheduledOffer,
        OfferKind.SpecialAccess => PlayerPreferences.ViewSpecialAccessOffer,
        OfferKind.Skin => PlayerPreferences.ViewSkinOffer,
        _ => PlayerPreferences.ViewDailyOffer,
    };

    private bool MarkDailyDeals()
    {
        if (!HasNewDailyDeals)
            return false;

        PlayerPreferences.ViewDailyOffers(_shop.DailyProducts.Select(static product => product.ProductId));
        return true;
    }

    private bool Note(OfferKind kind, MetagameOffer offer)
    {
        if (IsSeen(kind, offer))
            return false;

        View(kind)(GetIndex(kind, offer));
        return true;
    }

    private IEnumerable<MetagameOffer> GetOffers(OfferKind kind) => kind switch
    {
        OfferKind.Huge => OfSingle(_shop.HugeOffer),
        OfferKind.League => OfSingle(_shop.LeagueOffer),
        OfferKind.Dynamic => _shop.PrimaryOffers.Where(static offer => offer.DataOffer.Type == OfferTypes.Dynamic || offer.IsCharacterGacha),
        OfferKind.Scheduled => _shop.ScheduledOffers,
        OfferKind.SpecialAccess => _shop.SpecialAccessOffers,
        OfferKind.Skin => _shop.SkinOffers,
        _ => [],
    };

    private static IEnumerable<MetagameOffer> OfSingle(MetagameOffer? offer) => offer == null ? [] : [offer];
}
