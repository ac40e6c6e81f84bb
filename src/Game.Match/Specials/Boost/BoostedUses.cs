using Game.Match.Inventory;

namespace Game.Match.Specials;

/// <summary>Stores which uses of weapons a boost has shortened, as each use may be shortened only once.</summary>
internal sealed class BoostedUses
{
    private static readonly InventorySlotType[] Weapons = [InventorySlotType.FirstWeapon, InventorySlotType.SecondWeapon, InventorySlotType.ThirdWeapon];

    private readonly Dictionary<InventorySlotType, int> _uses = new(Weapons.Length);
    private readonly List<InventorySlotType> _begun = new(Weapons.Length);

    /// <summary>Returns the weapons whose active cooldown must be shortened when a boost begins.</summary>
    public List<InventorySlotType> Begin(GameInventoryController inventory)
    {
        _begun.Clear();
        foreach (var slot in Weapons)
        {
            var use = inventory.GetSkillUsedId(slot);
            if (_uses.TryGetValue(slot, out var known) && known == use)
                continue;

            _uses[slot] = use;
            _begun.Add(slot);
        }

        return _begun;
    }

    /// <summary>Whether a boost shortens the cooldown of a use. During a boost, new uses are added.</summary>
    public bool Counts(InventorySlotType slot, int use, bool isOnBoost)
    {
        if (!Weapons.Contains(slot))
            return false;

        if (_uses.TryGetValue(slot, out var known) && known == use)
            return true;

        if (isOnBoost)
            _uses[slot] = use;

        return isOnBoost;
    }
}
