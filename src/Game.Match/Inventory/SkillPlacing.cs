using Game.Match.Animals;
using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Weapons;

namespace Game.Match.Inventory;

/// <summary>Puts skills into the slots of an inventory: new skills on the server, and the server's updates on clients.</summary>
[Reusable]
internal sealed partial class SkillPlacing(GameInventoryController inventory, SkillSlots slots, SkillCooldowns cooldowns, SkillLocks locks)
{
    private const float TeammateRange = 26;

    private IInventory[] _observers = [];
    private ISkillAdded[] _adjusters = [];

    /// <summary>Raised on the server when a slot was filled, or emptied, with null.</summary>
    public event Action<SceneObject, SkillProfile?>? OnAddSkill;

    /// <summary>Raised on clients with the new and the previous skill of a slot; either may be null.</summary>
    public event Action<SkillProfile?, SkillProfile?>? OnAddNewSkill;

    public static SkillProfile CopyOf(SkillProfile skill) => new(skill.SkillData.Copy());

    /// <summary>Finds the components that show the owner's skills.</summary>
    public void FindObservers() => _observers = inventory.GetComponents<IInventory>();

    /// <summary>Finds the components that adjust new skills.</summary>
    public void FindAdjusters() => _adjusters = inventory.GetComponents<ISkillAdded>();

    /// <summary>On the server, adds a skill and shares it with teammates nearby; false when no slot accepts it.</summary>
    /// <param name="offered">The skill. Weapons are copied, other skills are used as they are.</param>
    /// <param name="replaced">The skill that was in the slot; null for a free slot.</param>
    /// <param name="wasBought">Whether the skill was bought, so that it only goes into the slot for purchases.</param>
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

    /// <summary>On the server, puts a skill without a cooldown into a slot, or empties the slot.</summary>
    public void Put(InventorySlotType slot, SkillProfile? skill)
    {
        skill?.ResetUse();
        if (skill != null && slot.IsWeapon())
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

    /// <summary>Fills all slots with the server's state when this client receives the owner.</summary>
    public void Read(ReadOnlySpan<ProfileDataStruct> data)
    {
        for (var i = 0; i < data.Length; i++)
            Read(SkillSlots.All[i], data[i]);
    }

    public void Read(InventorySlotType slot, ProfileDataStruct data) => Hold(slot, data.Data.Length > 0 ? new SkillProfile(data) : null);

    /// <summary>Applies the server's change of a slot.</summary>
    public void Receive(InventorySlotType slot, ProfileDataStruct data)
    {
        // On a host, the server has already put the skill itself into the slot.
        if (GameCore.IsServer)
            return;

        var before = slots[slot];
        Read(slot, data);
        Show(slot, before);
    }

    /// <summary>Copies a weapon and sets the ability graph that the holder's character uses for it.</summary>
    private static SkillProfile CopyFor(BaseSkillBehaviour? behaviour, SkillProfile weapon)
    {
        var copy = CopyOf(weapon);
        var graph = behaviour.Exists() ? behaviour.AbilityGraph : null;
        copy.SkillData.Set(graph.Exists() ? graph.Id : -1, NetworkDataType.AbilityGraphId);
        return copy;
    }

    /// <summary>Finds a free slot, or one whose skill is replaced. Consumables are only replaced in slots offered for exchange.</summary>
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

    /// <summary>Notifies the components on this client that show the owner's skills.</summary>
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

            // The original is marked as well: a skill that was shared once is not shared again when another player picks it up.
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
