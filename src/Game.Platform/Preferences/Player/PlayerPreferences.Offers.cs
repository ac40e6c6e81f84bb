using System.Globalization;

namespace Game.Platform.Preferences;

/// <summary>Which offers the player has seen.</summary>
public static partial class PlayerPreferences
{
    public static bool CheckHugeOfferViewed(string offerId) => IsSet($"HugeOfferView_{offerId}");

    public static void ViewHugeOffer(string offerId) => SetFlag($"HugeOfferView_{offerId}", true);

    public static bool CheckSkinOfferViewed(string offerId) => IsSet($"SkinOfferView_{offerId}");

    public static void ViewSkinOffer(string offerId) => SetFlag($"SkinOfferView_{offerId}", true);

    public static bool CheckDailyOfferViewed(string offerId) => IsSet($"DailyOfferView_{offerId}");

    public static void ViewDailyOffer(string offerId) => SetFlag($"DailyOfferView_{offerId}", true);

    public static bool CheckLeagueOfferViewed(string offerId) => IsSet($"LeagueOfferView_{offerId}");

    public static void ViewLeagueOffer(string offerId) => SetFlag($"LeagueOfferView_{offerId}", true);

    public static bool CheckScheduledOfferViewed(string offerId) => IsSet($"ScheduledOfferView_{offerId}");

    public static void ViewScheduledOffer(string offerId) => SetFlag($"ScheduledOfferView_{offerId}", true);

    public static bool CheckSpecialAccessOfferViewed(string offerId) => IsSet($"SpecialAccessOfferView_{offerId}");

    public static void ViewSpecialAccessOffer(string offerId) => SetFlag($"SpecialAccessOfferView_{offerId}", true);

    public static bool CheckDynamicOfferViewed(string offerId) => IsSet($"DynamicOfferView_{offerId}");

    public static void ViewDynamicOffer(string offerId) => SetFlag($"DynamicOfferView_{offerId}", true);

    public static bool CheckLastFreeItemSeen(string freeItemId) => IsSet($"FreeItemSeen_{freeItemId}");

    public static int GetOfferPopupsSeenToday() =>
        GetString(OfferPopupsKey, "").Split(':') is [var day, var count]
        && int.TryParse(day, CultureInfo.InvariantCulture, out var seenDay)
        && int.TryParse(count, CultureInfo.InvariantCulture, out var seen)
        && seenDay == Today
            ? seen
            : 0;

    public static void IncrementOfferPopupsSeenToday() =>
        SetString(OfferPopupsKey, string.Create(CultureInfo.InvariantCulture, $"{Today}:{GetOfferPopupsSeenToday() + 1}"));

    public static bool CheckContextualOfferAppearedToday(string actionId) => Seen.ContextualOffers.GetValueOrDefault(actionId, -1) == Today;

    public static void SetContextualOfferAppeared(string actionId)
    {
        Seen.ContextualOffers[actionId] = Today;
        var entries = Seen.ContextualOffers.Select(static offer => string.Create(CultureInfo.InvariantCulture, $"{offer.Key}:{offer.Value}"));
        SetString(ContextualOffersKey, string.Join(',', entries));
    }
}
