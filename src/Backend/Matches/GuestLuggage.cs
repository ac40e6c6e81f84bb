/*
 * Turns a guest's comma-separated text into the equipment part of a match profile. Unpack splits
 * the text into words with optional amounts and handles them in the order written; any word
 * without a case of its own is tried as an item key. FindUnknown uses the same splitting, so a
 * caller can report a wrong word that Unpack would silently skip. The profile's Char has to be set
 * beforehand, because upgrades and instincts are built from it.
 */
using Game.Account.Characters;
using Protos;

namespace Backend.Matches;

/// <summary>Equipment of a guest beside the animal, written as text: "cluster_bomb,bomb_fuel=5,upgrades,instinct,prestige=3,trophies=300".</summary>
/// <remarks>Limited to what a player with an account could have.</remarks>
public static class GuestLuggage
{
    private const string Upgrades = "upgrades";
    private const string Instinct = "instinct";
    private const string Prestige = "prestige";

    /// <summary>The guest's trophies, by which the strength of bots is chosen.</summary>
    public const string Trophies = "trophies";

    private const int MostTrophies = 3000;
    private const int TrophiesPerLevel = 138;
    private const int HighestLevel = 17;

    /// <summary>The first unknown word; null if all are known.</summary>
    public static string? FindUnknown(string luggage, ConfigGameInfo config) =>
        Split(luggage).Select(static piece => piece.Word).FirstOrDefault(word => !GetKnown(config).Contains(word));

    /// <summary>
    /// A new word needs both an entry here and a case in Unpack; otherwise it is reported as
    /// unknown or treated as an item.
    /// </summary>
    public static IEnumerable<string> GetKnown(ConfigGameInfo config) => [Upgrades, Instinct, Prestige, Trophies, .. config.ConfigItems.Items.Select(static item => item.Key)];

    /// <summary>Adds the equipment to a guest's profile. Unknown words are ignored.</summary>
    internal static void Unpack(string luggage, GetPlayerProfileAnswer profile, ConfigGameInfo config)
    {
        profile.Items = new PlayerProfileItems();
        // Set even when the text is empty, so a guest without equipment still has the full number
        // of slots.
        profile.ActiveCharLoadoutSize = CountSlots(config.ConfigItems);
        foreach (var (word, amount) in Split(luggage))
        {
            switch (word)
            {
                case Upgrades:
                    Upgrade(GetUpgrade(profile, config), amount);
                    break;
                case Instinct:
                    // The amount selects a variant: "instinct=2" gives the key with the suffix
                    // "_instinct_2", while no amount, or 1 or less, gives plain "_instinct".
                    GetUpgrade(profile, config).AchievedPrimalInstincts = new AchievedPrimalInstincts { Keys = { amount is > 1 ? $"{profile.Char}_instinct_{amount}" : $"{profile.Char}_instinct" } };
                    break;
                case Prestige:
                    profile.PrestigeTitle = (PrestigeTitle)Math.Clamp(amount ?? 1, 1, config.ConfigPrestige.Tiers.Count);
                    break;
                case Trophies:
                    profile.Score = profile.ActiveCharScore = Math.Clamp(amount ?? 0, 0, MostTrophies);
                    // Rounds up, so 300 trophies give (300 + 137) / 138 = level 3, 0 give level 0,
                    // and everything from 2209 gives 17.
                    profile.ActiveCharLevel = Math.Min((profile.Score + TrophiesPerLevel - 1) / TrophiesPerLevel, HighestLevel);
                    break;
                default:
                    AddItem(profile.Items, word, amount, config.ConfigItems);
                    break;
            }
        }
    }

    /// <summary>Repeated words are returned only once.</summary>
    private static IEnumerable<(string Word, int? Amount)> Split(string luggage) =>
        luggage.Split(',', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries)
            .Select(static piece => piece.Split('=', 2))
            .Select(static parts => (Word: parts[0], parts.Length > 1 && int.TryParse(parts[1], out var amount) ? amount : (int?)null))
            .DistinctBy(static piece => piece.Word);

    /// <summary>
    /// Created on first use and then shared, so "upgrades" and "instinct" add to the same object in
    /// either order.
    /// </summary>
    private static ProfileCharacterUpgrade GetUpgrade(GetPlayerProfileAnswer profile, ConfigGameInfo config) =>
        profile.CharacterUpgrade ??= CharacterUpgradeExtensions.Create(config.ConfigCharUpgrade ?? new ConfigCharUpgrade(), profile.Char);

    private static void AddItem(PlayerProfileItems items, string key, int? level, ConfigItems config)
    {
        // Once the slots are full, further items are dropped, so the order in the text decides
        // which ones count. An item without a level gets the maximum.
        var isKnown = config.Items.Any(item => item.Key == key) && items.Items.All(item => item.Key != key);
        if (isKnown && items.Items.Count < CountSlots(config))
            items.Items.Add(new PlayerProfileItem { Key = key, Level = Math.Clamp(level ?? (int)config.MaxLevel, 1, (int)config.MaxLevel) });
    }

    /// <summary>
    /// Takes the largest slot count of any level, whatever the guest's own level is; 0 without a
    /// configuration or entries.
    /// </summary>
    private static int CountSlots(ConfigItems? config) => (int)(config?.SlotsPerLevel.DefaultIfEmpty().Max() ?? 0);

    /// <param name="points">Upgrade points for each property of each weapon; null for the maximum.</param>
    private static void Upgrade(ProfileCharacterUpgrade upgrade, int? points)
    {
        (upgrade.GroundSpeed, upgrade.WaterSpeed) = ((uint)upgrade.GroundSpeedProgression.Count, (uint)upgrade.WaterSpeedProgression.Count);
        // An amount that is not a number also arrives as null and therefore means the maximum.
        // Both speeds are full in either case; points limit only the weapons.
        upgrade.MaxedOut = points == null;
        foreach (var attribute in new[] { upgrade.Weapon1, upgrade.Weapon2, upgrade.Weapon3 }.SelectMany(static weapon => weapon?.Attributes ?? []))
            attribute.CurrentPoints = (uint)Math.Clamp(points ?? (int)attribute.MaxPoints, 0, (int)attribute.MaxPoints);
    }
}
