using Game.Account.Characters;
using Game.Account.Routes;
using Protos;

namespace Game.Account.Items;

/// <summary>Equips characters with items for matches.</summary>
public static class LoadoutRules
{
    /// <summary>A character's equipped items; null if the player lacks the character.</summary>
    public static DataLoadout? Find(PlayerAccount account, string charId) => account.Loadouts.Data.Loadouts.FirstOrDefault(loadout => loadout.CharId == charId);

    /// <summary>Creates the empty loadout of a new character.</summary>
    public static void Add(PlayerAccount account, string charId)
    {
        if (Find(account, charId) != null)
            return;

        // Client and server create the loadout independently, so the id must not be random.
        account.Loadouts.Data.Loadouts.Add(new DataLoadout { CharId = charId, LoadoutId = charId });
        account.Loadouts.Touch();
    }

    public static int CountEmptySlots(PlayerAccount account, string charId) =>
        (int)(CharacterRules.Find(account, charId)?.LoadoutSize ?? 0) - (Find(account, charId)?.ItemKeys.Count ?? 0);

    /// <summary>The items that the character has, may use, and has not equipped.</summary>
    public static IEnumerable<string> FindSpareItems(PlayerAccount account, string charId) =>
        account.Items.Data.Items.Where(item => item.BelongsTo == charId && CanEquip(account, charId, item.Key)).Select(static item => item.Key);

    /// <summary>True if the character has the item, may use it, and has not equipped it.</summary>
    public static bool CanEquip(PlayerAccount account, string charId, string itemKey) =>
        ItemRules.Has(account, itemKey, charId) && account.Config.ItemConfig.IsAllowedToUse(itemKey, charId) && Find(account, charId) is { } loadout && !loadout.ItemKeys.Contains(itemKey);

    /// <summary>Replaces an equipped item by another one.</summary>
    /// <param name="from">The item to remove. If it is not equipped, the new item takes a free slot.</param>
    /// <param name="to">The item to equip; empty to only remove one, after which the following items move up.</param>
    /// <exception cref="RequestException">The character cannot equip the item, or has no free slot.</exception>
    public static void Swap(PlayerAccount account, string loadoutId, string from, string to)
    {
        if (account.Loadouts.Data.Loadouts.FirstOrDefault(loadout => loadout.LoadoutId == loadoutId) is not { } loadout)
            throw new RequestException(QuenzaCodes.NotFound, $"There is no loadout {loadoutId}.");

        var isRemoval = string.IsNullOrWhiteSpace(to);
        if (!isRemoval && !CanEquip(account, loadout.CharId, to))
            throw new RequestException(QuenzaCodes.PreconditionFailed, $"{loadout.CharId} cannot equip {to}.");

        var place = loadout.ItemKeys.IndexOf(from);
        if (place < 0)
            place = loadout.ItemKeys.IndexOf("");

        if (isRemoval && place >= 0)
            loadout.ItemKeys.RemoveAt(place);
        else if (!isRemoval && place >= 0)
            loadout.ItemKeys[place] = to;
        else if (!isRemoval && CountEmptySlots(account, loadout.CharId) > 0)
            loadout.ItemKeys.Add(to);
        else
            throw new RequestException(QuenzaCodes.PreconditionFailed, isRemoval ? $"{loadout.CharId} does not have {from} equipped." : $"{loadout.CharId} has no place for {to}.");

        account.Loadouts.Touch();
    }
}
