using Game.Account.Rewards;
using Game.Account.Shop;
using Game.Metagame.Shop;
using Game.Platform.Texts;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Shop;

/// <summary>The offers that can come up by themselves.</summary>
public enum SpecialOfferKind
{
    League,
    Dynamic,
    Skin,
    Scheduled,
    SpecialAccess,
    UniqueOpportunity,
    Contextual,
}

/// <summary>An offer that comes up by itself: <c>Screens.Open&lt;SpecialOfferPopupViewController&gt;(new SpecialOffer(SpecialOfferKind.Skin, offer))</c>.</summary>
public sealed record SpecialOffer(SpecialOfferKind Kind, MetagameOffer Offer)
{
    private readonly ShopProduct? _product;

    /// <summary>The player may look at the rest of the shop instead.</summary>
    public bool LeadsToShop { get; init; } = true;

    public ShopProduct Product
    {
        get => _product ?? Offer.OfferProduct;
        init => _product = value;
    }

    /// <summary>The same at its full price; none for most offers.</summary>
    public ShopProduct? FullPrice { get; private init; }

    /// <summary>Whoever closes it does not see it again.</summary>
    public bool IsLostWhenClosed => Kind is SpecialOfferKind.UniqueOpportunity or SpecialOfferKind.Contextual;

    /// <summary>Names the place of a purchase in reports.</summary>
    public string Location => Kind switch
    {
        SpecialOfferKind.League => "league_offer",
        SpecialOfferKind.Dynamic => "dynamic_offer",
        SpecialOfferKind.Skin => "skin_offer",
        SpecialOfferKind.Scheduled => "scheduled_offer",
        SpecialOfferKind.SpecialAccess => "special_access_offer",
        SpecialOfferKind.UniqueOpportunity => "unique_opportunity",
        _ => "contextual_offer",
    };

    /// <summary>Names the offer in reports.</summary>
    public string SetupType => Kind switch
    {
        SpecialOfferKind.UniqueOpportunity => "unique_opportunity",
        SpecialOfferKind.Contextual => "contextual_offer",
        _ => Offer.GetOfferUniqueName(Kind == SpecialOfferKind.League ? Offer.Account.GetAbTestGroupByKey("league_offer") : ""),
    };

    /// <summary>What the player need not be told of again; none for offers that are made for the moment.</summary>
    public OfferKind? SeenAs => Kind switch
    {
        SpecialOfferKind.League => OfferKind.League,
        SpecialOfferKind.Dynamic => OfferKind.Dynamic,
        SpecialOfferKind.Skin => OfferKind.Skin,
        SpecialOfferKind.Scheduled => OfferKind.Scheduled,
        SpecialOfferKind.SpecialAccess => OfferKind.SpecialAccess,
        _ => null,
    };

    /// <summary>A pack that a player is offered once for less; none where the shop does not have both prices.</summary>
    public static SpecialOffer? FindUniqueOpportunity(MetagameShopCache shop, MetagameStoreConfig config) =>
        shop.GetIAPWithSKU(config.UniqueOpportunityDiscountedIapId) is { } discounted && shop.GetIAPWithSKU(config.UniqueOpportunityFullPriceIapId) is { } full
            ? new SpecialOffer(SpecialOfferKind.UniqueOpportunity, new MetagameOffer(discounted.Account, new DataOffer { Product = discounted.ProductData }, "", -1)) { Product = discounted, FullPrice = full }
            : null;

    public string GetTitle(MetagameShopCache shop, long now) => Kind switch
    {
        SpecialOfferKind.League => Localize("league_offer_popup_title"),
        SpecialOfferKind.UniqueOpportunity => Localize("unique_offer"),
        SpecialOfferKind.Contextual => Localize(Offer.DataOffer.TitleKey),
        SpecialOfferKind.Dynamic or SpecialOfferKind.Skin => shop.GetOfferTitle(Product, now),
        _ => StringUtils.GetLocalizedStringWithFallbackWithPreprocessing(Offer.DataOffer.TitleKey, "scheduled_generic_offer", TextProcessingMode.None),
    };

    /// <summary>A line about what is special; empty for skins, which say it themselves.</summary>
    public string GetSubtitle() => Kind switch
    {
        SpecialOfferKind.League => Localize("league_offer_popup_description", Product.ProductId[(Product.ProductId.LastIndexOfAny(['-', '_']) + 1)..]),
        SpecialOfferKind.Skin => "",
        SpecialOfferKind.UniqueOpportunity => Localize("unique_offer_popup_description"),
        SpecialOfferKind.Contextual => Offer.DataOffer.SubtitleKey is { Length: > 0 } key ? Localize(key) : "",
        SpecialOfferKind.Dynamic => Localize("dynamic_offer_popup_description"),
        _ => StringUtils.GetLocalizedStringWithFallbackWithPreprocessing(
            $"{Offer.DataOffer.TitleKey}_subtitle", "scheduled_offer_subtitle", TextProcessingMode.None, Product.IsUnlockOffer && Product.Rewards is [var first, ..] ? first.GetLocalizedName() : ""),
    };
}
