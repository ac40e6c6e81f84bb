using Game.Account.Ads;
using Game.Account.Chests;
using Protos;

namespace Game.Metagame.Chests;

/// <summary>The player's chests: those of matches, which take places and time, those that he has bought, and the free ones.</summary>
public sealed class MetagameChestCache(MetagameCacheCollection caches) : MetagameCache<MetagameChestCache, DataPlayerChests>(caches)
{
    /// <summary>One for each place; some may be empty.</summary>
    public IReadOnlyList<MetagameChest> MatchChests => [.. ChestRules.GetMatchChests(Account)];

    public IReadOnlyList<MetagameChest> ShopChests => [.. Enumerable.Range(0, Data.ShopChests.Count).Select(slot => ChestRules.Find(Account, ChestType.ShopChest, slot)!)];

    /// <summary>The free chest that comes next, or is there.</summary>
    public MetagameChest? FreeChest => ChestRules.FindFreeChest(Account);

    /// <summary>What the player has gathered for the next chest.</summary>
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

    /// <summary>The gems that it costs not to wait; none for a place without a chest.</summary>
    public int? GetGemsPriceForChest(int slot) => ChestRules.Find(Account, ChestType.MatchChest, slot) is { IsNull: false } chest ? chest.GetPrice(Clock.Now()) : null;

    /// <summary>What a chest can bring the player.</summary>
    public ChestPopupInfo GetChestPopupInfo(string type, int league) => Config.ChestConfig.GetChestPopupInfo(Account, type, league, Clock.Now()).Foresee(Account, Clock.Now());

    /// <summary>By how much an ad shortens the unlocking of a chest.</summary>
    public int GetMinutesToSpeedUpCrate(string type) => CrateAdRules.GetMinutes(Account, type);

    /// <summary>Takes in what a match has brought towards the next chest, as the server does.</summary>
    public void AddMatchChestUnits(int units) => ChestRules.AddUnits(Account, units);

    /// <inheritdoc cref="ChestRules.Win"/>
    public void AddMatchChest(string type, int league, int secondsToOpen) => ChestRules.Win(Account, type, league, secondsToOpen);

    /// <summary>Shortens the unlocking of the present chest, and the waiting of the next.</summary>
    public void ReduceMatchChestUnlockTimestamp(long seconds) => ChestRules.SpeedUp(Account, seconds, Clock.Now());
}
