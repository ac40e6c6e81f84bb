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

    /// <summary>Among the daily offers, those that are no daily deals.</summary>
    public const string Skin = "skin";

    /// <inheritdoc cref="Skin"/>
    public const string Primary = "primary";
}

/// <summary>The kinds of bundles in which players get offers. Some are only the beginning of a name.</summary>
public static class OfferBundles
{
    public const string Daily = "daily";
    public const string League = "league";
    public const string Huge = "huge";
    public const string Scheduled = "scheduled";
    public const string SpecialAccess = "specialAccess";
    public const string Event = "seasonalOffer";

    /// <summary>Came at the right moment, and is not among the offers that the server sends by itself.</summary>
    public const string Contextual = "contextual";

    /// <summary>Were asked for by their name; neither are they.</summary>
    public const string Public = "public";
}

/// <summary>What is special about an offer.</summary>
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

    /// <summary>The player gets something that he lacks.</summary>
    public static bool IsUnlockOffer(string offerType) => offerType is NewChar or NewItem or NewSkin or NewSticker;
}
