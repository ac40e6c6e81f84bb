using Game.Account.Shop;
using Game.Platform.Preferences;

namespace Game.Metagame.Shop;

/// <summary>The kinds of offers that screens mark as new.</summary>
public enum OfferKind
{
    Daily,
    Huge,
    League,

    /// <summary>Offers selected for this player, and offers with a randomly drawn character.</summary>
    Dynamic,
    Scheduled,
    SpecialAccess,
    Skin,
}

/// <summary>Stores which offers the player has seen, so that each is announced
/// only once. An offer that returns with another end time counts as new.</summary>
public sealed class SeenOffers
{
    /// <summary>Offers with at least this priority open by themselves on the home screen.</summary>
    public const float HighPriorityThreshold = 100;

    private static readonly OfferKind[] Announced = [OfferKind.League, OfferKind.Huge, OfferKind.Scheduled, OfferKind.Skin, OfferKind.SpecialAccess];

    private readonly MetagameShopCache _shop;

    internal SeenOffers(MetagameShopCache shop) => _shop = shop;

    /// <summary>True if the shop contains an offer that the player has not seen.</summary>
    public bool HasNewOffer => HasNewDailyDeals || Announced.Any(kind => FindNew(kind) != null);

    public bool HasNewDailyDeals => _shop.DailyProducts.Exists(static product => !PlayerPreferences.CheckDailyOfferViewed(product.ProductId));

    /// <summary>True if there is a free product that the player has not taken yet.</summary>
    public bool HasNewFreeItem => _shop.GetFreeItem() is { IsOfferBought: false };

    /// <summary>The first offer of a kind that the player can buy and has not seen; null if there is none.</summary>
    public MetagameOffer? FindNew(OfferKind kind, float minPriority = float.NegativeInfinity) =>
        GetOffers(kind).FirstOrDefault(offer => offer.Priority >= minPriority && !offer.OfferProduct.IsSoldOut && !IsSeen(kind, offer));

    public bool IsSeen(OfferKind kind, MetagameOffer offer) => Check(kind)(GetIndex(kind, offer));

    /// <summary>Marks all offers of a kind as seen.</summary>
    public void Mark(OfferKind kind)
    {
        if (kind == OfferKind.Daily ? MarkDailyDeals() : GetOffers(kind).Count(offer => Note(kind, offer)) > 0)
            _shop.NotifyObservers();
    }

    /// <returns>False if the offer was already marked as seen.</returns>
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
