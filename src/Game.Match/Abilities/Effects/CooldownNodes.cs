using Game.Match.Inventory;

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

/// <summary>Returns the use that started the running skill. Its other uses recharge as before.</summary>
public sealed partial class ResetCooldownNode : SingleExecutionAbilityNode
{
    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        var inventory = abilitySystem.InventoryController;
        if (!abilitySystem.IsServer || abilityInstance.GameInput is not { } input || !inventory.Exists())
            return;

        // Each use is ready a whole cooldown after the one before it.
        if (inventory.GetSkillInSlot(input.SlotType) is { } skill)
            inventory.SetReady(input.SlotType, skill.RemainingTimeFromLastUse - inventory.GetCooldownTicks(input.SlotType));
    }
}
