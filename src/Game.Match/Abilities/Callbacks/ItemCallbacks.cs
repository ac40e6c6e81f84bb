using Engine.Physics;
using Game.Match.Drops;
using Game.Match.Effects;
using Game.Match.Inventory;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Abilities;

/// <summary>On the server, lets the target lose things out of his pockets.</summary>
public abstract partial class DropItemsCallbackNode : ConditionalExecutionCallbackNode
{
    private bool _validTargetHit;

    [Field] public DropOrigin DropOrigin { get; set; }

    [Field(Alias = "wasDropped")] public OutputDataPort<bool> BooleanOutPort { get; set; } = OutputDataPort<bool>.Unwired;

    /// <summary>A run robs one player at most.</summary>
    [Field] public bool ApplyOnlyOnce { get; set; }

    /// <summary>Who has nothing does not count for that.</summary>
    [Field] public bool SkipEmptyConsumables { get; set; }

    /// <summary>What the player has left for the next draw.</summary>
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

/// <summary>One med-kit or consumable falls.</summary>
public sealed partial class DropRandomConsumableCallbackNode : DropItemsCallbackNode
{
    /// <summary>That it is a med-kit, if there are both.</summary>
    [Field] public InputDataPort<float> MedkitChance { get; set; } = new(0.5f);

    protected override bool Drop(IAbilityInstance origin, GameInventoryController inventory) =>
        GameCore.GameRandom.NextDouble() < origin.GetData(MedkitChance)
            ? DropMedkit(origin, inventory) || DropConsumable(origin, inventory)
            : DropConsumable(origin, inventory) || DropMedkit(origin, inventory);
}

/// <summary>One med-kit and one consumable of each kind fall.</summary>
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

/// <summary>Kinds of things that an ability looks for.</summary>
public sealed partial class SkillCategoryCollection : DataAsset
{
    [Field] public List<SkillCategory> SkillCategories { get; private set; } = [];

    /// <summary>Weapons of all categories as well.</summary>
    [Field] public bool AnyWeapon { get; private set; }

    public bool Has(SkillCategory category) => SkillCategories.Contains(category) || (AnyWeapon && category.IsWeaponSkill());
}

/// <summary>On the server, lets the player pick up a thing that the ability has touched.</summary>
public sealed partial class CollectDroppableCallbackNode : DamageDealtCallbackNode
{
    /// <summary>What the ability is after; it takes other things too, but does not tell.</summary>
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
