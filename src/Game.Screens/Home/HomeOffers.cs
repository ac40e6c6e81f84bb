using Game.Account.AbTests;
using Game.Account.Shop;
using Game.Metagame.Shop;
using Game.Platform.Preferences;
using Game.Screens.Navigation;
using Game.Screens.Shop;

namespace Game.Screens.Home;

/// <summary>An offer of a certain kind in the shop that the player has not seen.</summary>
internal partial class OfferNotice(SpecialOfferKind kind, OfferKind seenAs) : HomeCall
{
    [Dependency] protected partial MetagameShopClient Shop { get; }

    /// <remarks>
    /// Nothing is offered while a purchase is on its way: it may be the same offer, or bring the gems that the player seems to lack.
    /// </remarks>
    protected override bool IsNews => Caches.Account.IsOfferPopupEnabled && IsAllowed && Shop.OnTheirWay.Count == 0 && Find() != null;

    /// <summary>Whether the player has seen fewer offers than the limits per session and per day.</summary>
    protected virtual bool IsAllowed => Session.GetOfferPopupsSeenThisSession() < OfferPopupConfig.Current.MaxOfferPopupsPerSession
        && PlayerPreferences.GetOfferPopupsSeenToday() < OfferPopupConfig.Current.MaxOfferPopupsPerDay;

    protected override void Call()
    {
        var offer = Find()!;
        PlayerPreferences.IncrementOfferPopupsSeenToday();
        Session.IncrementOfferPopupsSeenThisSession();
        Open(offer).Forget();
    }

    /// <summary>Shows the offer. Ends when the player has decided.</summary>
    protected virtual Task Open(SpecialOffer offer) => Screens.Open<SpecialOfferPopupViewController>(offer);

    protected virtual SpecialOffer? Find() => Find(float.NegativeInfinity);

    protected SpecialOffer? Find(float minPriority) => Caches.ShopCache.Seen.FindNew(seenAs, minPriority) is { } offer ? new SpecialOffer(kind, offer) : null;
}

/// <summary>The offer for a new league. The limits do not apply, because the player has just opened the league's road.</summary>
internal sealed class RoadOfferNotice() : OfferNotice(SpecialOfferKind.League, OfferKind.League)
{
    protected override bool IsAllowed => true;
}

/// <summary>An offer with high priority.</summary>
internal sealed class UrgentOfferNotice() : OfferNotice(SpecialOfferKind.Scheduled, OfferKind.Scheduled)
{
    protected override bool IsAllowed => OfferPopupConfig.Current.HighPriorityOfferPopupEnabled && base.IsAllowed;
    protected override SpecialOffer? Find() => Find(SeenOffers.HighPriorityThreshold);
}

/// <summary>A single discounted pack, offered once per account to a player who comes from the shop.</summary>
internal sealed partial class UniqueOfferNotice() : OfferNotice(SpecialOfferKind.UniqueOpportunity, default)
{
    [Dependency] private partial Menus Menus { get; }

    protected override bool IsAllowed
    {
        get
        {
            var trigger = Caches.Account.Config.StoreConfig.UniqueOpportunityOfferTrophyRoadTrophiesTrigger;
            return Menus.CameFrom<ShopViewController>() && !PlayerPreferences.HasShownUniqueOpportunity && Caches.PlayerCache.Trophies >= trigger && Caches.PlayerCache.Trophies <= 4 * trigger;
        }
    }

    protected override void Call()
    {
        PlayerPreferences.HasShownUniqueOpportunity = true;
        base.Call();
    }

    protected override SpecialOffer? Find() => SpecialOffer.FindUniqueOpportunity(Caches.ShopCache, Caches.Account.Config.StoreConfig);
}

/// <summary>A contextual offer, which follows from the player's last action and is shown once.</summary>
internal sealed class MomentOfferNotice() : OfferNotice(SpecialOfferKind.Contextual, default)
{
    private string _shown = "";

    /// <summary>Whether to show the offer at once, although it arrived during the visit.</summary>
    public bool IsForNow => MayCall && Shop.OnTheirWay.Count == 0 && Find() != null;

    protected override SpecialOffer? Find() =>
        Caches.ShopCache.ContextualOffer is { ContextualOfferId: var id, OfferProduct.IsSoldOut: false } offer && id != _shown ? new SpecialOffer(SpecialOfferKind.Contextual, offer) : null;

    protected override async Task Open(SpecialOffer offer)
    {
        PlayerPreferences.SetContextualOfferAppeared(_shown = offer.Offer.ContextualOfferId);
        await base.Open(offer);
        Caches.ShopCache.DropContextualOffer();
        _shown = "";
    }
}
