using Game.Account.Ads;
using Game.Account.Chests;
using Protos;

namespace Game.Metagame.Chests;

/// <summary>The player's chests: those won in matches, which unlock in slots, bought ones, and free ones.</summary>
public sealed class MetagameChestCache(MetagameCacheCollection caches) : MetagameCache<MetagameChestCache, DataPlayerChests>(caches)
{
    /// <summary>One entry for each slot, which may be empty.</summary>
    public IReadOnlyList<MetagameChest> MatchChests => [.. ChestRules.GetMatchChests(Account)];

    public IReadOnlyList<MetagameChest> ShopChests => [.. Enumerable.Range(0, Data.ShopChests.Count).Select(slot => ChestRules.Find(Account, ChestType.ShopChest, slot)!)];

    /// <summary>The free chest that is available now or next.</summary>
    public MetagameChest? FreeChest => ChestRules.FindFreeChest(Account);

    /// <summary>The units collected for the next chest.</summary>
    public int MatchChestUnits => (int)Data.MatchChestUnits;

    public bool QueueFeatureIsEnabled => ChestRules.IsQueueEnabled(Account, Clock.Now());
    public MetagameChest? UnlockingChest => ChestRules.FindUnlocking(Account, Clock.Now());
    public MetagameChest? EnqueuedChest => ChestRules.FindQueued(Account, Clock.Now());
    public int SlotsWithChests => MatchChests.Count(static chest => !chest.IsNull);
    public bool HasEmptyChestSlot => ChestRules.HasEmptySlot(Account);
    public bool HasChestToOpen => MatchChests.Any(chest => chest.IsUnlocked(Clock.Now()));
    public bool HasChestToUnlock => UnlockingChest == null && MatchChests.Any(static chest => chest.IsLocked);

    public bool CanUnlockMatchChest(int slot) => ChestRules.CanStartUnlocking(Account, slot, Clock.Now());

    public bool CanEnqueueMatchChest(int slot) => ChestRules.CanEnqueue(Account, slot, Clock.Now());

    public bool CanOpenMatchChest(int slot) => GetGemsPriceForChest(slot) is { } price && (price == 0 || price <= Account.Wallet.Gems);

    /// <summary>The price in gems for opening a chest now; null for an empty slot.</summary>
    public int? GetGemsPriceForChest(int slot) => ChestRules.Find(Account, ChestType.MatchChest, slot) is { IsNull: false } chest ? chest.GetPrice(Clock.Now()) : null;

    /// <summary>The possible contents of a chest.</summary>
    public ChestPopupInfo GetChestPopupInfo(string type, int league, ChestType origin = ChestType.ShopChest) =>
        Config.ChestConfig.GetChestPopupInfo(Account, type, league, Clock.Now(), origin).Foresee(Account, Clock.Now());

    /// <summary>The minutes by which an ad shortens the unlocking of a chest.</summary>
    public int GetMinutesToSpeedUpCrate(string type) => CrateAdRules.GetMinutes(Account, type);

    /// <summary>Adds the units of a match, by the same rules as the server.</summary>
    public void AddMatchChestUnits(int units) => ChestRules.AddUnits(Account, units);

    /// <inheritdoc cref="ChestRules.Win"/>
    public void AddMatchChest(string type, int league, int secondsToOpen) => ChestRules.Win(Account, type, league, secondsToOpen);

    /// <summary>Shortens the unlocking of the present chest and the wait of the queued one.</summary>
    public void ReduceMatchChestUnlockTimestamp(long seconds) => ChestRules.SpeedUp(Account, seconds, Clock.Now());
}
