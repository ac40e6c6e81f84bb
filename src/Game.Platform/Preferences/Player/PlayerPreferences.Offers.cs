/*
 * Remembers per player which offers were seen, in two ways. Most kinds use one flag per offer id,
 * which a Check method reads and the matching View method sets under the same key. Popups and
 * contextual offers are instead packed into strings together with the day, so that they lapse when
 * Today changes without being deleted. Contextual offers are read from the cache in Seen, which
 * has to change together with the stored string.
 */
using System.Globalization;

namespace Game.Platform.Preferences;

/// <summary>The offers that the player has seen.</summary>
public static partial class PlayerPreferences
{
    /// <summary>
    /// Holds "day:count", for example "45:2" for two popups on day 45.
    /// </summary>
    [OfPlayer("DailyOfferPopupsSeen")] private static partial string OfferPopups { get; set; }
    /// <summary>
    /// Holds "id:day" entries joined by commas, the form that SeenBefore.Load parses.
    /// </summary>
    [OfPlayer("ContextualOfferAppearedKey")] private static partial string ContextualOffers { get; set; }

    public static bool CheckHugeOfferViewed(string offerId) => GetFlag(HugeOffer(offerId));

    public static void ViewHugeOffer(string offerId) => SetFlag(HugeOffer(offerId), true);

    public static bool CheckSkinOfferViewed(string offerId) => GetFlag(SkinOffer(offerId));

    public static void ViewSkinOffer(string offerId) => SetFlag(SkinOffer(offerId), true);

    public static bool CheckDailyOfferViewed(string offerId) => GetFlag(DailyOffer(offerId));

    public static void ViewDailyOffer(string offerId) => SetFlag(DailyOffer(offerId), true);

    /// <summary>Marks today's deals as seen. Older entries are deleted, because those deals never return.</summary>
    public static void ViewDailyOffers(IEnumerable<string> offerIds)
    {
        // Turns the ids into full keys, because the store is searched by key below.
        var seen = offerIds.Select(DailyOffer).ToHashSet(StringComparer.Ordinal);
        // An empty id yields the bare prefix that the daily keys share. With no offers passed in,
        // each key under that prefix is deleted.
        Store.DeleteAll(name => name.StartsWith(DailyOffer(""), StringComparison.Ordinal) && !seen.Contains(name));
        foreach (var offer in seen)
            Store.SetInt(offer, 1);

        // Saves once, after the deletions and all the new entries.
        Store.Save();
    }

    public static bool CheckLeagueOfferViewed(string offerId) => GetFlag(LeagueOffer(offerId));

    public static void ViewLeagueOffer(string offerId) => SetFlag(LeagueOffer(offerId), true);

    public static bool CheckScheduledOfferViewed(string offerId) => GetFlag(ScheduledOffer(offerId));

    public static void ViewScheduledOffer(string offerId) => SetFlag(ScheduledOffer(offerId), true);

    public static bool CheckSpecialAccessOfferViewed(string offerId) => GetFlag(SpecialAccessOffer(offerId));

    public static void ViewSpecialAccessOffer(string offerId) => SetFlag(SpecialAccessOffer(offerId), true);

    public static bool CheckDynamicOfferViewed(string offerId) => GetFlag(DynamicOffer(offerId));

    public static void ViewDynamicOffer(string offerId) => SetFlag(DynamicOffer(offerId), true);

    /// <summary>
    /// Anything but two numbers, such as the empty string, counts as 0, and so does another day:
    /// "45:2" gives 2 on day 45 and 0 on day 46.
    /// </summary>
    public static int GetOfferPopupsSeenToday() =>
        OfferPopups.Split(':') is [var day, var count]
        && int.TryParse(day, CultureInfo.InvariantCulture, out var seenDay)
        && int.TryParse(count, CultureInfo.InvariantCulture, out var seen)
        && seenDay == Today
            ? seen
            : 0;

    /// <summary>
    /// Restarts the count by itself on a new day: with "45:2" stored, day 46 writes "46:1".
    /// </summary>
    public static void IncrementOfferPopupsSeenToday() => OfferPopups = string.Create(CultureInfo.InvariantCulture, $"{Today}:{GetOfferPopupsSeenToday() + 1}");

    /// <summary>
    /// The fallback of -1 equals no day of the year, so an unknown offer has not appeared.
    /// </summary>
    public static bool CheckContextualOfferAppearedToday(string actionId) => Seen.ContextualOffers.GetValueOrDefault(actionId, -1) == Today;

    public static void SetContextualOfferAppeared(string actionId)
    {
        // The cache changes first, since the stored string is rebuilt from all of it. An id must
        // not contain a colon or comma, which separate the entries.
        Seen.ContextualOffers[actionId] = Today;
        var entries = Seen.ContextualOffers.Select(static offer => string.Create(CultureInfo.InvariantCulture, $"{offer.Key}:{offer.Value}"));
        ContextualOffers = string.Join(',', entries);
    }

    [OfPlayer("HugeOfferView_{offerId}")] private static partial string HugeOffer(string offerId);
    [OfPlayer("SkinOfferView_{offerId}")] private static partial string SkinOffer(string offerId);
    [OfPlayer("DailyOfferView_{offerId}")] private static partial string DailyOffer(string offerId);
    [OfPlayer("LeagueOfferView_{offerId}")] private static partial string LeagueOffer(string offerId);
    [OfPlayer("ScheduledOfferView_{offerId}")] private static partial string ScheduledOffer(string offerId);
    [OfPlayer("SpecialAccessOfferView_{offerId}")] private static partial string SpecialAccessOffer(string offerId);
    [OfPlayer("DynamicOfferView_{offerId}")] private static partial string DynamicOffer(string offerId);
}
