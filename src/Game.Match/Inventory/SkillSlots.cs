using Game.Match.Skills;

namespace Game.Match.Inventory;

/// <summary>The slots of an inventory with their skills, and the categories that they accept.</summary>
[Reusable]
internal sealed partial class SkillSlots(GameInventoryController inventory)
{
    private readonly SkillProfile?[] _skills = new SkillProfile?[(int)InventorySlotType.FourthWeapon + 1];
    private readonly Dictionary<SkillCategory, List<InventorySlotType>> _byCategory = [];

    /// <summary>All slots, in the order in which new skills fill them.</summary>
    public static ReadOnlySpan<InventorySlotType> All =>
    [
        InventorySlotType.Special,
        InventorySlotType.FirstWeapon,
        InventorySlotType.SecondWeapon,
        InventorySlotType.ThirdWeapon,
        InventorySlotType.FourthWeapon,
        InventorySlotType.FirstConsumable,
        InventorySlotType.SecondConsumable,
        InventorySlotType.ThirdConsumable,
        InventorySlotType.FirstMedKit,
        InventorySlotType.SecondMedKit,
    ];

    public static ReadOnlySpan<InventorySlotType> Weapons =>
    [
        InventorySlotType.FirstWeapon, InventorySlotType.SecondWeapon, InventorySlotType.ThirdWeapon, InventorySlotType.FourthWeapon,
    ];

    public static ReadOnlySpan<InventorySlotType> Consumables =>
    [
        InventorySlotType.FirstConsumable, InventorySlotType.SecondConsumable, InventorySlotType.ThirdConsumable,
    ];

    public static ReadOnlySpan<InventorySlotType> MedKits => [InventorySlotType.FirstMedKit, InventorySlotType.SecondMedKit];

    /// <summary>The kinds of weapons that the character's slots accept.</summary>
    public List<SkillCategory> WeaponCategories { get; } = [];

    /// <summary>The skill in a slot; null for an empty slot and for values that are no slots.</summary>
    public SkillProfile? this[InventorySlotType slot]
    {
        get => (int)slot < _skills.Length ? _skills[(int)slot] : null;
        set => _skills[(int)slot] = value;
    }

    /// <summary>The slots that accept a category, in the order in which they are filled.</summary>
    public List<InventorySlotType> Accepting(SkillCategory category)
    {
        if (!_byCategory.TryGetValue(category, out var slots))
            _byCategory[category] = slots = FindAccepting(category);

        return slots;
    }

    public InventorySlotType FindFree(SkillCategory category)
    {
        foreach (var slot in Accepting(category))
        {
            if (this[slot] == null)
                return slot;
        }

        return InventorySlotType.None;
    }

    /// <summary>Updates the lists after a weapon slot accepts another category.</summary>
    public void Sort()
    {
        _byCategory.Clear();
        WeaponCategories.Clear();
        foreach (var slot in Weapons)
        {
            var behaviour = inventory.GetWeaponSkillBehaviour(slot);
            if (behaviour.Exists())
                WeaponCategories.Add(behaviour.Category);
        }
    }

    private List<InventorySlotType> FindAccepting(SkillCategory category)
    {
        var slots = new List<InventorySlotType>();
        foreach (var slot in All)
        {
            if ((!slot.IsWeapon() || inventory.GetWeaponSkillBehaviour(slot).Exists()) && inventory.GetSupportedCategory(slot) == category)
                slots.Add(slot);
        }

        return slots;
    }
}
