using Protos;

namespace Game.Account.Items;

/// <summary>What the game configuration says about items.</summary>
public sealed class MetagameItemConfig
{
    private ConfigItems _items = new();

    public void UpdateConfig(ConfigItems configItems) => _items = configItems;

    public ConfigItem? GetConfigItem(string? itemKey) => _items.Items.FirstOrDefault(item => item.Key == itemKey);

    /// <summary>The key of the item with a number; none for a number that no item has.</summary>
    public string? GetKeyById(int id) => id >= 0 && id < _items.Items.Count ? _items.Items[id].Key : null;

    /// <summary>What an item changes in a match; none for an unknown item.</summary>
    public IReadOnlyList<ConfigGameplayItem>? GetConfigsGameplayItem(string itemKey) => GetConfigItem(itemKey)?.GameplayConfigs;
}
