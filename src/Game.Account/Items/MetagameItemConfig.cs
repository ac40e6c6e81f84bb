using Game.Account.Characters;
using Game.Account.Modes;
using Protos;

namespace Game.Account.Items;

/// <summary>The configuration of items: which characters may use them, their
/// upgrades, and the slots of characters. Times are in Unix seconds.</summary>
public sealed class MetagameItemConfig
{
    private readonly Dictionary<string, ConfigItem> _byKey = [];
    private ConfigItems _items = new();

    public IEnumerable<string> Keys => _items.Items.Select(static item => item.Key);

    public int MaxLevel => (int)_items.MaxLevel;

    public void UpdateConfig(ConfigItems configItems)
    {
        _items = configItems;
        _byKey.Clear();
        foreach (var item in configItems.Items)
            _byKey.TryAdd(item.Key, item);
    }

    public ConfigItem? GetConfigItem(string? itemKey) => itemKey != null ? _byKey.GetValueOrDefault(itemKey) : null;

    /// <summary>The key of the item with this number; null if the number is unknown.</summary>
    public string? GetKeyById(int id) => id >= 0 && id < _items.Items.Count ? _items.Items[id].Key : null;

    /// <summary>The number by which matches identify the items of bots; -1 for an unknown item.</summary>
    public int GetId(string itemKey) => GetConfigItem(itemKey) is { } item ? _items.Items.IndexOf(item) : -1;

    public bool HasItemConfig(string itemKey) => GetConfigItem(itemKey) != null;

    public MetagameRarityType GetRarity(string itemKey) => (MetagameRarityType)(GetConfigItem(itemKey)?.Rarity ?? 0);

    public int? GetLeague(string itemKey) => (int?)GetConfigItem(itemKey)?.League;

    /// <summary>The tokens that the next level requires; null at the highest level.</summary>
    public int? GetUpgradeAmount(MetagameRarityType rarity, int level) =>
        level < MaxLevel && GetConfigRarityUpgrade(rarity) is { Amount.Count: > 0 } upgrade ? (int)upgrade.Amount[Math.Clamp(level, 0, upgrade.Amount.Count - 1)] : null;

    /// <summary>The tokens from the first level to the highest.</summary>
    public int GetMaxAmount(string itemKey)
    {
        var rarity = GetRarity(itemKey);
        return Enumerable.Range(1, Math.Max(0, MaxLevel - 1)).Sum(level => GetUpgradeAmount(rarity, level) ?? 0);
    }

    /// <summary>The first level of items of this rarity; null without a rarity.</summary>
    public int? GetMinLevel(MetagameRarityType rarity) => rarity == MetagameRarityType.None ? null : (int?)GetConfigRarityUpgrade(rarity)?.MinLevel;

    public int? GetMinLevelByKey(string itemKey) => GetMinLevel(GetRarity(itemKey));

    /// <summary>The characters that may use an item; null for an unknown item.</summary>
    public IReadOnlyList<string>? GetCharAllowList(string itemKey) => GetConfigItem(itemKey)?.CharAllowlist;

    public bool IsAllowedToUse(string itemKey, string charId) => GetConfigItem(itemKey) is { } item && item.CharAllowlist.Contains(charId);

    /// <summary>The effects of an item in matches; null for an unknown item.</summary>
    public IReadOnlyList<ConfigGameplayItem>? GetConfigsGameplayItem(string itemKey) => GetConfigItem(itemKey)?.GameplayConfigs;

    public ConfigItemGameModeConstraint? GetGameModeConstraints(string itemKey) => GetConfigItem(itemKey)?.GameModeConstraints;

    public bool IsAllowedInGameMode(string itemKey, DataGameMode? mode) =>
        mode == null || GetGameModeConstraints(itemKey) is not { } constraints || constraints.IsItemAllowedInGameMode(mode);

    public bool IsItemEnabled(string itemKey, long now) => GetConfigItem(itemKey) is { } item && IsEnabled(item, now);

    /// <summary>True while the item is available only in its season or in offers.</summary>
    public bool IsItemEarlyAccess(string itemKey, long now) => GetConfigItem(itemKey) is { } item && ((ulong)now < item.SeasonOnly || (ulong)now < item.OffersOnly);

    public IEnumerable<ConfigItem> GetItemsForLeague(int league, long now) => _items.Items.Where(item => item.League == league && IsEnabled(item, now));

    /// <summary>The number of item slots at a character level, counted from 0.</summary>
    public int GetAvailableLoadouts(int characterPowerLevel) =>
        _items.SlotsPerLevel.Count > 0 ? (int)_items.SlotsPerLevel[Math.Clamp(characterPowerLevel, 0, _items.SlotsPerLevel.Count - 1)] : 0;

    /// <summary>The character level, counted from 1, that unlocks an item slot.</summary>
    public int GetLoadoutUnlockLevel(int loadoutIndex)
    {
        var slots = _items.SlotsPerLevel;
        for (var level = 0; level < slots.Count; level++)
        {
            if (slots[level] > loadoutIndex)
                return level + 1;
        }

        return slots.Count > 0 ? slots.Count : 2;
    }

    private static bool IsEnabled(ConfigItem item, long now) => item.IsDisabled < (ulong)now;

    private ConfigItemUpgrade? GetConfigRarityUpgrade(MetagameRarityType rarity)
    {
        var upgrades = _items.UpgradeConfigByRarity;
        return upgrades.Count > 0 ? upgrades[Math.Clamp((int)rarity - 1, 0, upgrades.Count - 1)] : null;
    }
}
