using Game.Match.Skills;

namespace Game.Match.Inventory;

/// <summary>The behaviours of a character's weapon slots. They are copies, because their lists of immunities change during a match.</summary>
[Reusable]
internal sealed partial class CharacterWeapons(GameInventoryController inventory)
{
    private readonly List<BaseSkillBehaviour> _copies = [];

    public BaseSkillBehaviour? CopyOf(BaseSkillBehaviour? behaviour)
    {
        if (!behaviour.Exists())
            return null;

        var copy = behaviour.Copy();
        _copies.Add(copy);
        return copy;
    }

    public void DestroyCopies()
    {
        foreach (var behaviour in _copies)
            behaviour.DestroyNow();
    }

    /// <summary>The character's behaviour for the weapons of a slot; null for a fourth slot that the character does not have.</summary>
    public BaseSkillBehaviour? BehaviourIn(InventorySlotType slot) => slot switch
    {
        InventorySlotType.FirstWeapon => inventory.FirstWeaponBehaviour,
        InventorySlotType.SecondWeapon => inventory.SecondWeaponBehaviour,
        InventorySlotType.ThirdWeapon => inventory.ThirdWeaponBehaviour,
        InventorySlotType.FourthWeapon => inventory.FourthWeaponBehaviour,
        _ => throw new ArgumentOutOfRangeException(nameof(slot), slot, "Not a slot for weapons."),
    };

    public BaseSkillBehaviour? BehaviourOf(SkillCategory category, BaseSkillBehaviour? defaultBehaviour = null)
    {
        foreach (var slot in SkillSlots.Weapons)
        {
            var behaviour = BehaviourIn(slot);
            if (behaviour.Exists() && behaviour.Category == category)
                return behaviour;
        }

        return defaultBehaviour;
    }

    /// <summary>The style in which the character uses weapons of a category. A style is named by a category, too.</summary>
    public SkillCategory StyleOf(SkillCategory category)
    {
        var behaviour = BehaviourOf(category);
        return behaviour.Exists() ? behaviour.Style : category;
    }
}
