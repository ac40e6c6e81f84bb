using Engine.Ui;
using Game.Account.Characters;
using Game.Account.Items;
using Game.Match.Items;
using Protos;

namespace Game.Screens.Hud;

/// <summary>An item that a player wears.</summary>
public readonly record struct ItemInfo(Sprite? Sprite, MetagameRarityType Rarity, int Level);

/// <summary>What a player wears, and how much he could.</summary>
public readonly partial record struct ItemsData(int AvailableSlots, IReadOnlyList<ItemInfo> Items)
{
    [Dependency] private static partial AssetDatabase Assets { get; }
    [Dependency] private static partial MetagameItemConfig ItemConfig { get; }

    /// <summary>There is something to see; nobody wants to look at empty places.</summary>
    public bool HasAny => Items is { Count: > 0 };

    public static ItemsData CreateItemsData(IEnumerable<PlayerItemStruct> rawItems, int charLoadoutSize) =>
        new(charLoadoutSize, [.. rawItems.Select(static item => Describe(item.Item, item.Level))]);

    public static ItemsData CreateItemsData(IEnumerable<PlayerProfileItem> rawItems, int charLoadoutSize) =>
        new(charLoadoutSize, [.. rawItems.Select(static item => Describe(item.Key, (int)item.Level))]);

    /// <summary>Keys come from a server; they only ever choose among the pictures of the game.</summary>
    private static ItemInfo Describe(string? key, int level) =>
        new(
            key is { Length: > 0 } && Assets.Main.Contains(key) ? Assets.Load<Sprite>(key) : null,
            (MetagameRarityType)(ItemConfig.GetConfigItem(key)?.Rarity ?? 0),
            level);
}
