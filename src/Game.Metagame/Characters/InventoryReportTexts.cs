using System.Globalization;
using Game.Account.Characters;
using Game.Account.Items;

namespace Game.Metagame.Characters;

/// <summary>Writes what the player has as those who read analytics events expect it.</summary>
public static class InventoryReportTexts
{
    /// <summary>Each character with its level, tokens, trophies and title.</summary>
    public static string Describe(IEnumerable<MetagameCharacter> characters) => string.Join('|', characters.Select(static character =>
        string.Create(CultureInfo.InvariantCulture, $"{character.Id}:{character.LevelForUI}:{character.Amount}:{character.Trophies}:{(int)character.PrestigeTitle}")));

    extension(MetagameCacheCollection caches)
    {
        /// <summary>Every item of every character with its level, its tokens, and those that it still lacks.</summary>
        public string DescribeItems() => string.Join('|', caches.InventoryCache.GetUnlockedCharacters().Select(character =>
            $"{character.Id}:[{string.Join(',', caches.ItemCache.GetCharItems(character.Id).Select(static item => Describe(item)))}]"));

        /// <summary>Some items of a character; one that nobody knows leaves its place empty.</summary>
        public string DescribeItems(string charId, IEnumerable<string> keys) => string.Join(',', keys.Select(key => caches.ItemCache.GetItem(key, charId) is { } item ? Describe(item) : ""));

        /// <summary>How far a character has come, and whether it could come further now.</summary>
        public string DescribeUpgrade(string charId) => caches.InventoryCache.GetMetagameCharacter(charId) is { } character
            ? string.Create(CultureInfo.InvariantCulture, $"{charId}:{character.Level}:{character.Amount}:{(character.HasTokensToUpgrade ? 1 : 0)}:1")
            : "";

        /// <summary>How many more items a character could have taken along.</summary>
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
