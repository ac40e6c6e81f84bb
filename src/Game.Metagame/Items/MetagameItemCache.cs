using Game.Account.Items;
using Game.Metagame.Characters;
using Game.Platform.Preferences;
using Protos;

namespace Game.Metagame.Items;

/// <summary>The items of the player's characters.</summary>
public sealed partial class MetagameItemCache : MetagameCache<MetagameItemCache, DataItems>
{
    [Dependency] private static partial CharacterReports Reports { get; }

    public MetagameItemCache(MetagameCacheCollection caches) : base(caches) => Hear<ItemUpgraded>(static upgraded => Reports.UpgradeItem(upgraded.Item));

    /// <summary>The items that are available now, in the order of the configuration.</summary>
    public IEnumerable<string> EnabledKeys => Config.ItemConfig.Keys.Where(IsItemEnabled);

    /// <summary>True if the player can buy med-kits in matches and has not seen their introduction.</summary>
    public bool ShouldShowHealthKitIntroduction => MedKitRules.AreForSale(Account) && !PlayerPreferences.HasSeenHealthKitIntroduction;

    private IEnumerable<MetagameItem> All => Data.Items.Select(item => new MetagameItem(Account, item.Key, item.BelongsTo));

    public List<MetagameItem> GetCharItems(string charKey) => [.. All.Where(item => item.CharKey == charKey)];

    public bool HasItem(string itemKey, string charKey) => ItemRules.Has(Account, itemKey, charKey);

    /// <summary>An item of a character; null if the character lacks it.</summary>
    public MetagameItem? GetItem(string itemKey, string charKey) => HasItem(itemKey, charKey) ? new MetagameItem(Account, itemKey, charKey) : null;

    /// <summary>The items that a character has and may use.</summary>
    public List<string> AvailableItemsForChar(string charKey) => [.. GetCharItems(charKey).Select(static item => item.Key).Where(key => Config.ItemConfig.IsAllowedToUse(key, charKey))];

    public void MarkNotNew(string itemKey) => ItemRules.See(Account, itemKey);

    public bool IsItemEarlyAccess(string itemKey) => Config.ItemConfig.IsItemEarlyAccess(itemKey, Clock.Now());

    public bool IsItemEnabled(string itemKey) => Config.ItemConfig.IsItemEnabled(itemKey, Clock.Now());

    /// <summary>True if the item is useful in the game mode that the player's team has chosen.</summary>
    public bool IsItemAllowedInCurrentGameMode(string itemKey) => Config.ItemConfig.IsAllowedInGameMode(itemKey, Caches.TeamCache.ActualGameMode?.Spec);

    public IEnumerable<ConfigItem> GetItemsForLeague(int league) => Config.ItemConfig.GetItemsForLeague(league, Clock.Now());

    /// <summary>The number of items that the player has not looked at.</summary>
    public int CountNewItems() => All.Count(static item => item.IsNew);

    /// <summary>The keys of all items with their characters, as "cat_belt".</summary>
    public List<string> GetItemKeysIdentifiers() => [.. All.Select(static item => item.KeyWithCharPrefix)];
}
