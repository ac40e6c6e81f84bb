using Engine.Physics;
using Game.Match.Drops;
using Game.Match.Effects;
using Game.Match.Inventory;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Abilities;

/// <summary>On the server, makes the target drop items from its inventory.</summary>
public abstract partial class DropItemsCallbackNode : ConditionalExecutionCallbackNode
{
    private bool _validTargetHit;

    [Field] public DropOrigin DropOrigin { get; set; }

    [Field(Alias = "wasDropped")] public OutputDataPort<bool> BooleanOutPort { get; set; } = OutputDataPort<bool>.Unwired;

    /// <summary>Whether to affect only one player in each run.</summary>
    [Field] public bool ApplyOnlyOnce { get; set; }

    /// <summary>Whether players who had nothing to drop do not count for <see cref="ApplyOnlyOnce"/>.</summary>
    [Field] public bool SkipEmptyConsumables { get; set; }

    /// <summary>Items that the target can drop, refilled for each draw.</summary>
    protected List<(InventorySlotType Slot, SkillProfile Skill)> AvailableItems { get; } = [];

    protected sealed override void Execute(IAbilityInstance origin, AffectedTarget target)
    {
        origin.SetData(BooleanOutPort, false);
        if (!origin.AbilitySystemObject.IsServer || (ApplyOnlyOnce && _validTargetHit) || !target.PlayerController.Exists()
            || AbilitySystemUtils.IsInsideBarrel(target.PlayerController) || target.PlayerController.GetComponent<GameInventoryController>() is not { } inventory)
            return;

        AvailableItems.Clear();
        var wasDropped = Drop(origin, inventory);
        _validTargetHit = wasDropped || !SkipEmptyConsumables;
        origin.SetData(BooleanOutPort, wasDropped);
    }

    protected abstract bool Drop(IAbilityInstance origin, GameInventoryController inventory);

    protected bool DropMedkit(IAbilityInstance origin, GameInventoryController inventory)
    {
        inventory.GetAvailableMedkits(AvailableItems);
        return DropAny(origin, inventory);
    }

    protected bool DropConsumable(IAbilityInstance origin, GameInventoryController inventory)
    {
        inventory.GetAvailableConsumables(AvailableItems);
        return DropAny(origin, inventory);
    }

    protected void Drop(InventorySlotType slot, SkillProfile skill, IAbilityInstance origin, GameInventoryController inventory)
    {
        inventory.RemoveSkillInSlot(slot, DropOrigin);
        inventory.DropSkill(skill, isDead: false, DropOrigin, origin.AbilitySystemObject.NetId);
    }

    private bool DropAny(IAbilityInstance origin, GameInventoryController inventory)
    {
        if (AvailableItems.Count == 0)
            return false;

        var (slot, skill) = AvailableItems[GameCore.GameRandom.Next(AvailableItems.Count)];
        Drop(slot, skill, origin, inventory);
        return true;
    }
}

/// <summary>Makes the target drop one random med-kit or consumable.</summary>
public sealed partial class DropRandomConsumableCallbackNode : DropItemsCallbackNode
{
    /// <summary>Chance from 0 to 1 that a med-kit drops if the target has both.</summary>
    [Field] public InputDataPort<float> MedkitChance { get; set; } = new(0.5f);

    protected override bool Drop(IAbilityInstance origin, GameInventoryController inventory) =>
        GameCore.GameRandom.NextDouble() < origin.GetData(MedkitChance)
            ? DropMedkit(origin, inventory) || DropConsumable(origin, inventory)
            : DropConsumable(origin, inventory) || DropMedkit(origin, inventory);
}

/// <summary>Makes the target drop one med-kit and one consumable of each kind.</summary>
public sealed partial class DropOneOfEachConsumableCallbackNode : DropItemsCallbackNode
{
    private readonly HashSet<SkillSubCategory> _droppedConsumables = [];

    protected override bool Drop(IAbilityInstance origin, GameInventoryController inventory)
    {
        var wasMedkitDropped = DropMedkit(origin, inventory);
        AvailableItems.Clear();
        inventory.GetAvailableConsumables(AvailableItems);
        _droppedConsumables.Clear();
        foreach (var (slot, skill) in AvailableItems)
        {
            if (_droppedConsumables.Add(skill.SubCategory))
                Drop(slot, skill, origin, inventory);
        }

        return wasMedkitDropped || AvailableItems.Count > 0;
    }
}

/// <summary>The categories of items that an ability wants to collect.</summary>
public sealed partial class SkillCategoryCollection : DataAsset
{
    [Field] public List<SkillCategory> SkillCategories { get; private set; } = [];

    /// <summary>Whether to include weapons of all categories.</summary>
    [Field] public bool AnyWeapon { get; private set; }

    public bool Has(SkillCategory category) => SkillCategories.Contains(category) || (AnyWeapon && category.IsWeaponSkill());
}

/// <summary>On the server, lets the ability's player pick up an item that the ability has touched.</summary>
public sealed partial class CollectDroppableCallbackNode : DamageDealtCallbackNode
{
    /// <summary>Items to report as collected. The ability picks up other items too, but does not report them.</summary>
    [Field(Alias = "desired")] public SkillCategoryCollection? DesiredDroppables { get; set; }

    [Field(Alias = "result")] public OutputDataPort<bool> WasDesiredDroppableCollected { get; set; } = OutputDataPort<bool>.Unwired;

    [Field(Alias = "effect")] public EffectType EffectTypeOnPlayer { get; set; }

    public override void OnDamageDealt(IAbilityInstance origin, AffectedTarget target)
    {
        origin.SetData(WasDesiredDroppableCollected, false);
        var abilitySystem = origin.AbilitySystemObject;
        if (!abilitySystem.IsServer || target.IsPlayer || !target.SceneObject.Exists() || target.SceneObject.GetComponent<DroppableController>() is not { } droppable
            || !abilitySystem.InventoryController.Exists() || abilitySystem.GetComponent<Collider>() is not { } collider
            || !droppable.AddInstantlyToInventory(collider, abilitySystem.InventoryController, out var category))
            return;

        if (!DesiredDroppables.Exists())
        {
            Log.Error("CollectDroppableCallbackNode DesiredDroppables not set!");
            return;
        }

        if (!DesiredDroppables.Has(category))
            return;

        origin.SetData(WasDesiredDroppableCollected, true);
        if (EffectTypeOnPlayer != EffectType.None)
            abilitySystem.Controller!.NotifyEffect(EffectTypeOnPlayer, 0, shouldStop: false);
    }
}
