namespace Game.Account.Shop;

/// <summary>The sections of the shop.</summary>
public static class ShopSections
{
    public const string DailyOffers = "0_section_daily_offers";
    public const string PiggyBank = "0_section_piggy_bank";
    public const string Chests = "1_section_chests";
    public const string Subscription = "1_section_subscription";
    public const string HardCurrency = "2_section_hard";
    public const string SoftCurrency = "3_section_soft";
    public const string Hidden = "hidden_section";
    public const string Events = "events";

    /// <summary>A special offer among the daily offers, in contrast to the daily deals.</summary>
    public const string Skin = "skin";

    /// <inheritdoc cref="Skin"/>
    public const string Primary = "primary";
}

/// <summary>The keys of offer bundles. Some are only prefixes.</summary>
public static class OfferBundles
{
    public const string Daily = "daily";
    public const string League = "league";
    public const string Huge = "huge";
    public const string Scheduled = "scheduled";
    public const string SpecialAccess = "specialAccess";
    public const string Event = "seasonalOffer";

    /// <summary>An offer requested for the player's situation. The server does not assign such offers by itself.</summary>
    public const string Contextual = "contextual";

    /// <summary>Offers requested by name. The server does not assign them by itself either.</summary>
    public const string Public = "public";
}

/// <summary>The special types of offers.</summary>
public static class OfferTypes
{
    public const string NewItem = "new_item_offer";
    public const string NewChar = "new_char_offer";
    public const string NewSkin = "skin_offer";
    public const string NewSticker = "sticker_offer";
    public const string Dynamic = "dynamic_offer";
    public const string Energy = "energy_offer";
    public const string Event = "default_seasonal_offer";
    public const string SpecialEvent = "special_seasonal_offer";

    /// <summary>True if the offer gives something that the player lacks.</summary>
    public static bool IsUnlockOffer(string offerType) => offerType is NewChar or NewItem or NewSkin or NewSticker;
}
