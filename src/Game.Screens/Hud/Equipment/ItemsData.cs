using Engine.Ui;
using Game.Account.Characters;
using Game.Account.Items;
using Game.Match.Items;
using Protos;

namespace Game.Screens.Hud;

/// <summary>An item that a player carries.</summary>
public readonly record struct ItemInfo(Sprite? Sprite, MetagameRarityType Rarity, int Level);

/// <summary>A player's items, and the number of available slots.</summary>
public readonly partial record struct ItemsData(int AvailableSlots, IReadOnlyList<ItemInfo> Items)
{
    [Dependency] private static partial AssetDatabase Assets { get; }
    [Dependency] private static partial MetagameItemConfig ItemConfig { get; }

    /// <summary>Whether there is an item to show. A panel with only empty slots is hidden.</summary>
    public bool HasAny => Items is { Count: > 0 };

    public static ItemsData CreateItemsData(IEnumerable<PlayerItemStruct> rawItems, int charLoadoutSize) =>
        new(charLoadoutSize, [.. rawItems.Select(static item => Describe(item.Item, item.Level))]);

    public static ItemsData CreateItemsData(IEnumerable<PlayerProfileItem> rawItems, int charLoadoutSize) =>
        new(charLoadoutSize, [.. rawItems.Select(static item => Describe(item.Key, (int)item.Level))]);

    /// <summary>Describes an item. The key comes from a server, so it is only used to look up pictures of the game.</summary>
    private static ItemInfo Describe(string? key, int level) =>
        new(
            key is { Length: > 0 } && Assets.Main.Contains(key) ? Assets.Load<Sprite>(key) : null,
            (MetagameRarityType)(ItemConfig.GetConfigItem(key)?.Rarity ?? 0),
            level);
}
