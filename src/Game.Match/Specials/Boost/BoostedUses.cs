using Game.Match.Inventory;

namespace Game.Match.Specials;

/// <summary>Remembers which uses of weapons a boost has made shorter, since each may be so only once.</summary>
internal sealed class BoostedUses
{
    private static readonly InventorySlotType[] Weapons = [InventorySlotType.FirstWeapon, InventorySlotType.SecondWeapon, InventorySlotType.ThirdWeapon];

    private readonly Dictionary<InventorySlotType, int> _uses = new(Weapons.Length);
    private readonly List<InventorySlotType> _begun = new(Weapons.Length);

    /// <summary>The weapons whose running cooldown a boost that begins has to shorten.</summary>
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

    /// <summary>Whether a use is one that a boost shortens; uses during a boost are from now on.</summary>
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
