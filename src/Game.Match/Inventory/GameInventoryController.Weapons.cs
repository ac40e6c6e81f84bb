using Engine.Network;
using Game.Match.Animals;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Platform.Sound;

namespace Game.Match.Inventory;

/// <remarks>Behaviours are the owner's own copies, whose lists of immunities change during a match.</remarks>
public partial class GameInventoryController
{
    private readonly List<BaseSkillBehaviour> _ownBehaviours = [];

    [Field] public BaseSkillBehaviour? FirstWeaponBehaviour { get; set => field = OwnCopy(value); }
    [Field] public BaseSkillBehaviour? SecondWeaponBehaviour { get; set => field = OwnCopy(value); }
    [Field] public BaseSkillBehaviour? ThirdWeaponBehaviour { get; set => field = OwnCopy(value); }

    private BaseSkillBehaviour? _fourthWeaponBehaviour;

    /// <summary>The owner has a fourth place for weapons from here on.</summary>
    public event Action? OnFourthWeaponAdded;

    public BaseSkillBehaviour? FourthWeaponBehaviour
    {
        get => _fourthWeaponBehaviour;
        set => _fourthWeaponBehaviour = OwnCopy(value);
    }

    public SkillCategory FirstWeaponSkill => GetSupportedCategory(InventorySlotType.FirstWeapon);
    public SkillCategory SecondWeaponSkill => GetSupportedCategory(InventorySlotType.SecondWeapon);
    public SkillCategory ThirdWeaponSkill => GetSupportedCategory(InventorySlotType.ThirdWeapon);
    public SkillCategory FourthWeaponSkill => GetSupportedCategory(InventorySlotType.FourthWeapon);

    /// <summary>The kinds of weapons that the owner's character was made for, without a fourth that it may have got since.</summary>
    public List<SkillCategory> UsableWeaponCategories => [FirstWeaponSkill, SecondWeaponSkill, ThirdWeaponSkill];

    /// <summary>What is in the weapon slots: the first three, empty or not, and the fourth when it is filled.</summary>
    public List<(SkillProfile? Skill, InventorySlotType Slot)> WeaponSkills
    {
        get
        {
            var weapons = new List<(SkillProfile?, InventorySlotType)>(WeaponSlots.Length);
            foreach (var slot in WeaponSlots)
            {
                if (slot != InventorySlotType.FourthWeapon || HasSkillInSlot(slot))
                    weapons.Add((GetSkillInSlot(slot), slot));
            }

            return weapons;
        }
    }

    /// <summary>The owner's numbers for what a weapon slot accepts; none for a fourth slot that it does not have.</summary>
    public BaseSkillBehaviour? GetWeaponSkillBehaviour(InventorySlotType slot) => slot switch
    {
        InventorySlotType.FirstWeapon => FirstWeaponBehaviour,
        InventorySlotType.SecondWeapon => SecondWeaponBehaviour,
        InventorySlotType.ThirdWeapon => ThirdWeaponBehaviour,
        InventorySlotType.FourthWeapon => _fourthWeaponBehaviour,
        _ => throw new ArgumentOutOfRangeException(nameof(slot), slot, "Not a slot for weapons."),
    };

    public BaseSkillBehaviour? GetWeaponBehaviourByCategory(SkillCategory category, BaseSkillBehaviour? defaultBehaviour = null)
    {
        foreach (var slot in WeaponSlots)
        {
            var behaviour = GetWeaponSkillBehaviour(slot);
            if (behaviour.Exists() && behaviour.Category == category)
                return behaviour;
        }

        return defaultBehaviour;
    }

    /// <summary>How the owner uses weapons of a category, itself named by a category.</summary>
    public SkillCategory GetWeaponStyle(SkillCategory category)
    {
        var behaviour = GetWeaponBehaviourByCategory(category);
        return behaviour.Exists() ? behaviour.Style : category;
    }

    /// <summary>What a weapon looks like in the owner's hands.</summary>
    public SkillObject GetWeaponLook(SkillProfile weapon)
    {
        var behaviour = GetWeaponBehaviourByCategory(weapon.Category);
        return behaviour.Exists() && behaviour.Look.Exists() ? behaviour.Look : GameCore.Config.SkillsConfig.GetSkillObject(weapon);
    }

    public SoundEvent GetSoundEvent(SkillCategory weaponCategory, SoundType type)
    {
        var behaviour = GetWeaponBehaviourByCategory(weaponCategory);
        return behaviour.Exists() ? behaviour.GetSoundEvent(type) : default;
    }

    public bool IsWeaponUnique(SkillCategory category)
    {
        foreach (var slot in GetSlotsWithCategory(category))
        {
            if (slot.IsWeapon() && GetSkillInSlot(slot) is { Rarity: SkillRarity.Unique })
                return true;
        }

        return false;
    }

    /// <summary>Gives the owner a fourth place for weapons. All sides do so for themselves.</summary>
    public void AddFourthWeapon(BaseSkillBehaviour fourthWeaponBehaviour)
    {
        FourthWeaponBehaviour = fourthWeaponBehaviour;
        Hold(InventorySlotType.FourthWeapon, ReadSkill(FourthWeapon));
        RebuildSkillCategoryCache();
        OnFourthWeaponAdded?.Invoke();
    }

    /// <summary>Remembers the last weapon that the owner shot with or got.</summary>
    public void UpdateLastWeapon(InventorySlotType slotType)
    {
        if (ServerOnly() && slotType.IsWeapon())
            LastWeaponUsed = (byte)(WeaponSlots.IndexOf(slotType) + 1);
    }

    public (InventorySlotType Slot, SkillProfile? Skill) GetLastWeaponUsed()
    {
        var slot = LastWeaponUsed is > 0 and <= 4 ? WeaponSlots[LastWeaponUsed - 1] : InventorySlotType.None;
        return (slot, GetSkillInSlot(slot));
    }

    /// <summary>Lets all of the owner's weapons shoot farther, or less far.</summary>
    public void SetRangeWeaponModifier(short value)
    {
        if (ServerOnly())
            RangeWeaponModifier = value;
    }

    /// <summary>Lets the owner carry other weapons in its second slot.</summary>
    protected void ChangeSecondWeapon(BaseSkillBehaviour behaviour)
    {
        SecondWeaponBehaviour = behaviour;
        RebuildSkillCategoryCache();
        UpdateLocksInfo(InventorySlotType.SecondWeapon, GetSkillInSlot(InventorySlotType.SecondWeapon));
    }

    private void OwnWeaponBehaviours()
    {
        FirstWeaponBehaviour = FirstWeaponBehaviour;
        SecondWeaponBehaviour = SecondWeaponBehaviour;
        ThirdWeaponBehaviour = ThirdWeaponBehaviour;
    }

    private BaseSkillBehaviour? OwnCopy(BaseSkillBehaviour? behaviour)
    {
        if (!behaviour.Exists())
            return null;

        var copy = behaviour.Copy();
        _ownBehaviours.Add(copy);
        return copy;
    }
}
