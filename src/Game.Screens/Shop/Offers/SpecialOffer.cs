using Game.Account.Rewards;
using Game.Account.Shop;
using Game.Metagame.Shop;
using Game.Platform.Texts;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Shop;

/// <summary>The kinds of offers that can open by themselves.</summary>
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

/// <summary>An offer that opens by itself: <c>Screens.Open&lt;SpecialOfferPopupViewController&gt;(new SpecialOffer(SpecialOfferKind.Skin, offer))</c>.</summary>
public sealed record SpecialOffer(SpecialOfferKind Kind, MetagameOffer Offer)
{
    private readonly ShopProduct? _product;

    /// <summary>Whether the popup has a button that leads to the shop.</summary>
    public bool LeadsToShop { get; init; } = true;

    public ShopProduct Product
    {
        get => _product ?? Offer.OfferProduct;
        init => _product = value;
    }

    /// <summary>The same product at its full price; null for most offers.</summary>
    public ShopProduct? FullPrice { get; private init; }

    /// <summary>Whether the offer is gone for good once the player closes it.</summary>
    public bool IsLostWhenClosed => Kind is SpecialOfferKind.UniqueOpportunity or SpecialOfferKind.Contextual;

    /// <summary>The offer's place of purchase, for analytics.</summary>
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

    /// <summary>The offer's name, for analytics.</summary>
    public string SetupType => Kind switch
    {
        SpecialOfferKind.UniqueOpportunity => "unique_opportunity",
        SpecialOfferKind.Contextual => "contextual_offer",
        _ => Offer.GetOfferUniqueName(Kind == SpecialOfferKind.League ? Offer.Account.GetAbTestGroupByKey("league_offer") : ""),
    };

    /// <summary>The kind under which the offer is remembered as seen; null for offers that show only once anyway.</summary>
    public OfferKind? SeenAs => Kind switch
    {
        SpecialOfferKind.League => OfferKind.League,
        SpecialOfferKind.Dynamic => OfferKind.Dynamic,
        SpecialOfferKind.Skin => OfferKind.Skin,
        SpecialOfferKind.Scheduled => OfferKind.Scheduled,
        SpecialOfferKind.SpecialAccess => OfferKind.SpecialAccess,
        _ => null,
    };

    /// <summary>Returns the one-time offer of a discounted pack; null if the shop does not have both the discounted and the full price.</summary>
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

    /// <summary>Returns a line that says what is special about the offer; empty for skins, which need none.</summary>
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
