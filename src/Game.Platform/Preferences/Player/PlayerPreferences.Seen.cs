using System.Globalization;

namespace Game.Platform.Preferences;

/// <summary>Notices that were shown before. Cached, because screens read them often.</summary>
public static partial class PlayerPreferences
{
    [Dependency] private static partial SeenBefore Seen { get; }

    /// <summary>Reloads the cache.</summary>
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
            foreach (var entry in Split(PlayerPreferences.ContextualOffers))
            {
                if (entry.Split(':') is [var id, var day, ..] && int.TryParse(day, CultureInfo.InvariantCulture, out var seenDay))
                    ContextualOffers.TryAdd(id, seenDay);
            }

            PrimalInstincts.Clear();
            PrimalInstincts.UnionWith(Split(PlayerPreferences.PrimalInstincts));
        }

        private static string[] Split(string entries) => entries.Split(',', StringSplitOptions.RemoveEmptyEntries);
    }
}
