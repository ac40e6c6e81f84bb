using System.Globalization;
using Game.Account.Characters;
using Game.Account.Items;

namespace Game.Metagame.Characters;

/// <summary>Formats the player's possessions for analytics events.</summary>
public static class InventoryReportTexts
{
    /// <summary>Lists the characters with level, tokens, trophies and title.</summary>
    public static string Describe(IEnumerable<MetagameCharacter> characters) => string.Join('|', characters.Select(static character =>
        string.Create(CultureInfo.InvariantCulture, $"{character.Id}:{character.LevelForUI}:{character.Amount}:{character.Trophies}:{(int)character.PrestigeTitle}")));

    extension(MetagameCacheCollection caches)
    {
        /// <summary>Lists the items of all characters with their levels, tokens and missing tokens.</summary>
        public string DescribeItems() => string.Join('|', caches.InventoryCache.GetUnlockedCharacters().Select(character =>
            $"{character.Id}:[{string.Join(',', caches.ItemCache.GetCharItems(character.Id).Select(static item => Describe(item)))}]"));

        /// <summary>Lists items of a character. An unknown item leaves an empty entry.</summary>
        public string DescribeItems(string charId, IEnumerable<string> keys) => string.Join(',', keys.Select(key => caches.ItemCache.GetItem(key, charId) is { } item ? Describe(item) : ""));

        /// <summary>Describes a character's upgrades, and whether another one is possible now.</summary>
        public string DescribeUpgrade(string charId) => caches.InventoryCache.GetMetagameCharacter(charId) is { } character
            ? string.Create(CultureInfo.InvariantCulture, $"{charId}:{character.Level}:{character.Amount}:{(character.HasTokensToUpgrade ? 1 : 0)}:1")
            : "";

        /// <summary>The number of free slots for which the character has an item.</summary>
        public int AmountCouldEquipItems(string charId)
        {
            var carried = caches.LoadoutCache.GetLoadoutByChar(charId).ItemKeys;
            var left = caches.ItemCache.AvailableItemsForChar(charId).Distinct().Except(carried).Count();
            return Math.Clamp((caches.InventoryCache.GetMetagameCharacter(charId)?.LoadoutSize ?? 0) - carried.Count, 0, left);
        }
    }

    private static string Describe(MetagameItem item) =>
        string.Create(CultureInfo.InvariantCulture, $"{item.Key}:{item.Level}:{item.CurrentAmountOfTokens}:{item.AmountOfTokensToUpgrade - item.CurrentAmountOfTokens}");
}
