namespace Game.Match.Abilities;

/// <summary>Takes a share off what is left of the special's cooldown.</summary>
public sealed partial class ReduceCooldownNode : SingleExecutionAbilityNode
{
    /// <summary>From 0 to 1.</summary>
    [Field(Alias = "share")] public InputDataPort<float> ReducePercentage { get; set; } = new();

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        if (abilitySystem.IsServer && abilitySystem.InventoryController.Exists())
            abilitySystem.InventoryController.ReduceCooldownSpecialNode((byte)Math.Clamp((int)(abilityInstance.GetData(ReducePercentage) * byte.MaxValue), 0, byte.MaxValue));
    }
}

/// <summary>Makes the skill that runs ready again.</summary>
public sealed partial class ResetCooldownNode : SingleExecutionAbilityNode
{
    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        if (abilitySystem.IsServer && abilityInstance.GameInput is { } input && abilitySystem.InventoryController.Exists())
            abilitySystem.InventoryController.ResetCooldown(input.SlotType);
    }
}
