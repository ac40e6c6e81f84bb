namespace Game.Match.Abilities;

/// <summary>Shortens the remaining cooldown of the special.</summary>
public sealed partial class ReduceCooldownNode : SingleExecutionAbilityNode
{
    /// <summary>Share of the remaining cooldown to remove, from 0 to 1.</summary>
    [Field(Alias = "share")] public InputDataPort<float> ReducePercentage { get; set; } = new();

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        if (abilitySystem.IsServer && abilitySystem.InventoryController.Exists())
            abilitySystem.InventoryController.ReduceCooldownSpecialNode((byte)Math.Clamp((int)(abilityInstance.GetData(ReducePercentage) * byte.MaxValue), 0, byte.MaxValue));
    }
}

/// <summary>Ends the cooldown of the running skill.</summary>
public sealed partial class ResetCooldownNode : SingleExecutionAbilityNode
{
    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        if (abilitySystem.IsServer && abilityInstance.GameInput is { } input && abilitySystem.InventoryController.Exists())
            abilitySystem.InventoryController.ResetCooldown(input.SlotType);
    }
}
