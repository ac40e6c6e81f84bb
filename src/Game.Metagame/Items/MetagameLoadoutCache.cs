using Game.Account.Items;
using Protos;

namespace Game.Metagame.Items;

/// <summary>The items that characters have equipped.</summary>
public sealed class MetagameLoadoutCache(MetagameCacheCollection caches) : MetagameCache<MetagameLoadoutCache, DataLoadouts>(caches)
{
    public IReadOnlyList<DataLoadout> Loadouts => Data.Loadouts;

    public DataLoadout? GetLoadout(string loadoutId) => Loadouts.FirstOrDefault(loadout => loadout.LoadoutId == loadoutId);

    /// <summary>A character's equipped items; empty if the player lacks the character.</summary>
    public DataLoadout GetLoadoutByChar(string charId) => LoadoutRules.Find(Account, charId) ?? new DataLoadout { CharId = charId };

    public bool HasEmptySlot(string charId) => CountEmptySlots(charId) > 0;

    public int CountEmptySlots(string charId) => LoadoutRules.CountEmptySlots(Account, charId);

    /// <summary>The items that the character could equip now, without those that have no effect in the selected game mode.</summary>
    public IEnumerable<string> FindItemsToEquip(string charId) => LoadoutRules.FindSpareItems(Account, charId).Where(Caches.ItemCache.IsItemAllowedInCurrentGameMode);

    /// <summary>The number of free slots for which the character has a useful item.</summary>
    public int CountPlacesToFill(string charId) => Math.Min(CountEmptySlots(charId), FindItemsToEquip(charId).Count());

    /// <summary>True if the character has the item, may use it, and has not equipped it.</summary>
    public bool CanEquip(string charId, string itemKey) => LoadoutRules.CanEquip(Account, charId, itemKey);
}
