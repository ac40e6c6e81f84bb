using Game.Match.Animals;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Inventory;

public partial class GameInventoryController
{
    private const float TeammateRange = 26;

    /// <summary>On the server, a slot has been written; the skill is none when it was emptied.</summary>
    public event Action<SceneObject, SkillProfile?>? OnAddSkill;

    /// <summary>On the server, finds a place for a skill and shares it with teammates nearby. False when there is no place.</summary>
    /// <param name="originalSkillProfile">The skill. Weapons are copied, anything else is taken as it is.</param>
    /// <param name="profile">The skill whose place it took; none when a slot was free.</param>
    /// <param name="consumablePurchase">It was bought, and goes only where bought things go.</param>
    public bool AddSkill(SkillProfile originalSkillProfile, out SkillProfile? profile, bool consumablePurchase = false)
    {
        profile = null;
        var skill = ReassignAbilityGraph(originalSkillProfile);
        var behaviour = GetWeaponBehaviourByCategory(skill.Category);
        if (behaviour.Exists())
            behaviour.AddInfoNetworkData(skill.Rarity, skill.SkillData);

        skill.ResetLocks();
        foreach (var observer in _skillAddedObservers)
            observer.OnSkillAdded(behaviour, skill);

        var slot = consumablePurchase ? FindFreeSlot(SkillCategory.ConsumablePurchase) : FindSlotFor(skill.Category);
        if (slot == InventorySlotType.None)
            return false;

        profile = GetSkillInSlot(slot);
        AddSkillInSlot(slot, skill);
        if (!consumablePurchase)
            RemovePossibleExchange(skill.Category);

        return true;
    }

    /// <summary>On the server, puts a ready skill into a slot, or empties it.</summary>
    public void AddSkillInSlot(InventorySlotType slotType, SkillProfile? skill)
    {
        skill?.ResetUse();
        if (slotType.IsWeapon())
            UpdateLastWeapon(slotType);

        var before = GetSkillInSlot(slotType);
        SetSkillData(slotType, skill?.GetProfileData() ?? default);
        Hold(slotType, skill);
        if (GameCore.IsClient && !HoldsChangeHooks)
            ShowSkill(slotType, before);

        if (slotType != InventorySlotType.Special && skill != null)
            AddSkillToTeammates(skill);

        OnAddSkill?.Invoke(SceneObject, skill);
    }

    /// <summary>On the server, empties a slot. Whoever was robbed is told so.</summary>
    public void RemoveSkillInSlot(InventorySlotType slotType, DropOrigin dropOrigin = DropOrigin.Death)
    {
        AddSkillInSlot(slotType, null);
        if (dropOrigin == DropOrigin.Steal)
            TellOfSteal(slotType);
    }

    /// <summary>On the server, leaves the owner nothing but its special.</summary>
    public void RemoveAllSkills()
    {
        RemoveSkillInSlot(InventorySlotType.FirstMedKit);
        RemoveSkillInSlot(InventorySlotType.SecondMedKit);
        foreach (var slot in WeaponSlots)
            RemoveSkillInSlot(slot);

        RemoveSkillInSlot(InventorySlotType.FirstConsumable);
        RemoveSkillInSlot(InventorySlotType.SecondConsumable);
        RemoveSkillInSlot(InventorySlotType.ThirdConsumable);
    }

    private static SkillProfile CopyOf(SkillProfile skill) => new(skill.GetProfileData());

    /// <summary>A weapon does what its holder's character does with it.</summary>
    private SkillProfile ReassignAbilityGraph(SkillProfile skill)
    {
        if (!skill.Category.IsWeaponSkill())
            return skill;

        var copy = CopyOf(skill);
        var behaviour = GetWeaponBehaviourByCategory(skill.Category);
        var graph = behaviour.Exists() ? behaviour.AbilityGraph : null;
        copy.SkillData.Set(graph.Exists() ? graph.Id : -1, NetworkDataType.AbilityGraphId);
        return copy;
    }

    /// <summary>A free slot, else the one whose skill has to go. Consumables go only when their exchange is on offer.</summary>
    private InventorySlotType FindSlotFor(SkillCategory category)
    {
        var free = FindFreeSlot(category);
        if (free != InventorySlotType.None)
            return free;

        foreach (var slot in GetSlotsWithCategory(category))
        {
            if (category != SkillCategory.Consumable || InventoryPossibleExchange(slot))
                return slot;
        }

        return InventorySlotType.None;
    }

    private void Hold(InventorySlotType slot, SkillProfile? skill)
    {
        _skills[(int)slot] = skill;
        _cooldowns.Forget(slot);
        UpdateLocksInfo(slot, skill);
    }

    private void AddSkillToTeammates(SkillProfile skill)
    {
        if (skill.Rarity == SkillRarity.Unique
            || skill.SkillData.Get<bool>(NetworkDataType.GivenSkill)
            || (_playerController.Exists() && _playerController.IsChild)
            || GameCore.TeamManager is not { TeamSize: >= 2 } teams)
            return;

        foreach (var teammate in teams.GetTeamObjectsWithinRange(NetId, SceneObject, TeammateRange, strongOnly: true))
        {
            if (teammate.GetComponent<GameInventoryController>() is not { } inventory || !inventory.IsEligibleForGift(skill))
                continue;

            // Marked here as well: what was shared once is not shared again when it changes hands.
            skill.SkillData.Set(true, NetworkDataType.GivenSkill);
            inventory.AddSkill(CopyOf(skill), out _);
        }
    }

    private bool IsEligibleForGift(SkillProfile skill) =>
        !(_healthController.Exists() && _healthController.IsOnGround)
        && SupportsCategory(skill.Category)
        && (HasFreeSlotOfCategory(skill.Category) || (skill.SkillData.Get<bool>(NetworkDataType.OverrideInventory) && CheckRaritySlot(skill)));
}
