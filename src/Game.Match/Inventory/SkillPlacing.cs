using Game.Match.Animals;
using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Weapons;

namespace Game.Match.Inventory;

/// <summary>Puts skills into the slots of an inventory: on the server what its owner gets, on clients what the server says.</summary>
[Reusable]
internal sealed partial class SkillPlacing(GameInventoryController inventory, SkillSlots slots, SkillCooldowns cooldowns, SkillLocks locks)
{
    private const float TeammateRange = 26;

    private IInventory[] _observers = [];
    private ISkillAdded[] _adjusters = [];

    /// <summary>On the server, a slot has been written; the skill is none when it was emptied.</summary>
    public event Action<SceneObject, SkillProfile?>? OnAddSkill;

    /// <summary>Clients learn that a slot's skill, the first, has taken the place of another; either may be none.</summary>
    public event Action<SkillProfile?, SkillProfile?>? OnAddNewSkill;

    public static SkillProfile CopyOf(SkillProfile skill) => new(skill.SkillData.Copy());

    /// <summary>Finds the components that show what the owner holds.</summary>
    public void FindObservers() => _observers = inventory.GetComponents<IInventory>();

    /// <summary>Finds the components that adjust new skills.</summary>
    public void FindAdjusters() => _adjusters = inventory.GetComponents<ISkillAdded>();

    /// <summary>On the server, finds a place for a skill and shares it with teammates nearby. False when there is no place.</summary>
    /// <param name="offered">The skill. Weapons are copied, anything else is taken as it is.</param>
    /// <param name="replaced">The skill whose place it took; none when a slot was free.</param>
    /// <param name="wasBought">It goes only where bought things go.</param>
    public bool Add(SkillProfile offered, out SkillProfile? replaced, bool wasBought)
    {
        replaced = null;
        var behaviour = inventory.GetWeaponBehaviourByCategory(offered.Category);
        var skill = offered.Category.IsWeaponSkill() ? CopyFor(behaviour, offered) : offered;
        if (behaviour.Exists())
            behaviour.AddInfoNetworkData(skill.Rarity, skill.SkillData);

        skill.ResetLocks();
        foreach (var adjuster in _adjusters)
            adjuster.OnSkillAdded(behaviour, skill);

        var slot = wasBought ? slots.FindFree(SkillCategory.ConsumablePurchase) : FindSlotFor(skill.Category);
        if (slot == InventorySlotType.None)
            return false;

        replaced = slots[slot];
        Put(slot, skill);
        if (!wasBought)
            inventory.RemovePossibleExchange(skill.Category);

        return true;
    }

    /// <summary>On the server, puts a ready skill into a slot, or empties it.</summary>
    public void Put(InventorySlotType slot, SkillProfile? skill)
    {
        skill?.ResetUse();
        if (slot.IsWeapon())
            inventory.UpdateLastWeapon(slot);

        var before = slots[slot];
        inventory.SetSkillData(slot, skill?.GetProfileData() ?? default);
        Hold(slot, skill);
        if (inventory.ShowsChanges)
            Show(slot, before);

        if (slot != InventorySlotType.Special && skill != null)
            ShareWithTeammates(skill);

        OnAddSkill?.Invoke(inventory.SceneObject, skill);
    }

    /// <summary>Fills all slots with what the server had put there when this client met the owner.</summary>
    public void Read(ReadOnlySpan<ProfileDataStruct> data)
    {
        for (var i = 0; i < data.Length; i++)
            Read(SkillSlots.All[i], data[i]);
    }

    public void Read(InventorySlotType slot, ProfileDataStruct data) => Hold(slot, data.Data.Length > 0 ? new SkillProfile(data) : null);

    /// <summary>Takes over what the server has just put into a slot.</summary>
    public void Receive(InventorySlotType slot, ProfileDataStruct data)
    {
        // On a host the skill itself is put into the slot.
        if (GameCore.IsServer)
            return;

        var before = slots[slot];
        Read(slot, data);
        Show(slot, before);
    }

    /// <summary>A weapon does what its holder's character does with it.</summary>
    private static SkillProfile CopyFor(BaseSkillBehaviour? behaviour, SkillProfile weapon)
    {
        var copy = CopyOf(weapon);
        var graph = behaviour.Exists() ? behaviour.AbilityGraph : null;
        copy.SkillData.Set(graph.Exists() ? graph.Id : -1, NetworkDataType.AbilityGraphId);
        return copy;
    }

    /// <summary>A free slot, else the one whose skill has to go. Consumables go only when their exchange is on offer.</summary>
    private InventorySlotType FindSlotFor(SkillCategory category)
    {
        var free = slots.FindFree(category);
        if (free != InventorySlotType.None)
            return free;

        foreach (var slot in slots.Accepting(category))
        {
            if (category != SkillCategory.Consumable || inventory.InventoryPossibleExchange(slot))
                return slot;
        }

        return InventorySlotType.None;
    }

    private void Hold(InventorySlotType slot, SkillProfile? skill)
    {
        slots[slot] = skill;
        cooldowns.Forget(slot);
        locks.Register(slot, skill);
    }

    /// <summary>Tells everything on this client that shows what the owner holds.</summary>
    private void Show(InventorySlotType slot, SkillProfile? before)
    {
        var skill = slots[slot];
        OnAddNewSkill?.Invoke(skill, before);
        foreach (var observer in _observers)
            observer.OnSkillAdded(skill, before);

        if (!slot.IsWeapon())
            return;

        foreach (var aim in inventory.GetComponents<IAimWeapon>())
            aim.UpdateWeapon(slot, skill, forceCreate: true);
    }

    private void ShareWithTeammates(SkillProfile skill)
    {
        if (skill.Rarity == SkillRarity.Unique
            || skill.SkillData.Get<bool>(NetworkDataType.GivenSkill)
            || inventory.GetComponent<PlayerController>() is { IsChild: true }
            || GameCore.TeamManager is not { TeamSize: >= 2 } teams)
            return;

        foreach (var teammate in teams.GetTeamObjectsWithinRange(inventory.NetId, inventory.SceneObject, TeammateRange, strongOnly: true))
        {
            if (teammate.GetComponent<GameInventoryController>() is not { } other || !Needs(other, skill))
                continue;

            // Marked here as well: what was shared once is not shared again when it changes hands.
            skill.SkillData.Set(true, NetworkDataType.GivenSkill);
            other.AddSkill(CopyOf(skill), out _);
        }
    }

    private static bool Needs(GameInventoryController other, SkillProfile skill) =>
        other.GetComponent<HealthController>() is not { IsOnGround: true }
        && other.SupportsCategory(skill.Category)
        && (other.HasFreeSlotOfCategory(skill.Category)
            || (skill.SkillData.Get<bool>(NetworkDataType.OverrideInventory) && other.CheckRaritySlot(skill, isHere: false)));
}
