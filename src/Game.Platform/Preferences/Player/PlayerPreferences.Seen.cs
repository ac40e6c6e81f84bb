using System.Globalization;

namespace Game.Platform.Preferences;

/// <summary>What was shown before, held ready because screens ask for it often.</summary>
public static partial class PlayerPreferences
{
    private const string OfferPopupsKey = "DailyOfferPopupsSeen";
    private const string ContextualOffersKey = "ContextualOfferAppearedKey";
    private const string PrimalInstinctsKey = "PrimalInstinctsUnlockedKey";

    [Dependency] private static partial SeenBefore Seen { get; }

    /// <summary>Reads anew what was shown before.</summary>
    public static void Setup() => Seen.Load();

    private sealed class SeenBefore
    {
        public SeenBefore() => Load();

        /// <summary>The day of the year on which each offer appeared last.</summary>
        public OrderedDictionary<string, int> ContextualOffers { get; } = [];

        public HashSet<string> PrimalInstincts { get; } = [];

        public void Load()
        {
            ContextualOffers.Clear();
            foreach (var entry in Entries(ContextualOffersKey))
            {
                if (entry.Split(':') is [var id, var day, ..] && int.TryParse(day, CultureInfo.InvariantCulture, out var seenDay))
                    ContextualOffers.TryAdd(id, seenDay);
            }

            PrimalInstincts.Clear();
            PrimalInstincts.UnionWith(Entries(PrimalInstinctsKey));
        }

        private static string[] Entries(string key) => Store.GetString(key).Split(',', StringSplitOptions.RemoveEmptyEntries);
    }
}
