using Game.Account.Characters;
using Game.Account.Routes;
using Protos;

namespace Game.Account.Items;

/// <summary>Lets each character take some of its items into matches.</summary>
public static class LoadoutRules
{
    /// <summary>What a character has equipped; none for a character that the player lacks.</summary>
    public static DataLoadout? Find(PlayerAccount account, string charId) => account.Loadouts.Data.Loadouts.FirstOrDefault(loadout => loadout.CharId == charId);

    /// <summary>Gives a new character its empty loadout.</summary>
    public static void Add(PlayerAccount account, string charId)
    {
        if (Find(account, charId) != null)
            return;

        // Whoever plays on both sides of a connection calls it the same.
        account.Loadouts.Data.Loadouts.Add(new DataLoadout { CharId = charId, LoadoutId = charId });
        account.Loadouts.Touch();
    }

    public static int CountEmptySlots(PlayerAccount account, string charId) =>
        (int)(CharacterRules.Find(account, charId)?.LoadoutSize ?? 0) - (Find(account, charId)?.ItemKeys.Count ?? 0);

    /// <summary>The free places for which the character has an item.</summary>
    public static int CountPlacesToFill(PlayerAccount account, string charId) =>
        Math.Min(CountEmptySlots(account, charId), account.Items.Data.Items.Count(item => item.BelongsTo == charId && CanEquip(account, charId, item.Key)));

    /// <summary>The character has the item, may use it, and does not do so yet.</summary>
    public static bool CanEquip(PlayerAccount account, string charId, string itemKey) =>
        ItemRules.Has(account, itemKey, charId) && account.Config.ItemConfig.IsAllowedToUse(itemKey, charId) && Find(account, charId) is { } loadout && !loadout.ItemKeys.Contains(itemKey);

    /// <summary>Puts one item in the place of another.</summary>
    /// <param name="from">Goes; when it is not there, the other takes a free place.</param>
    /// <param name="to">Comes; without it, the items behind move up.</param>
    /// <exception cref="RequestException">The item does not fit, or there is no place for it.</exception>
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
