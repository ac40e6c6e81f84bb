namespace Game.Match.Abilities;

/// <summary>Lets the player's weapons reach farther, or less far.</summary>
public sealed partial class SetWeaponsRangeModifierNode : SingleExecutionAbilityNode
{
    /// <summary>Only whole units count.</summary>
    [Field(Alias = "range")] public InputDataPort<float> RangePort { get; set; } = new();

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        if (abilitySystem.IsServer && abilitySystem.InventoryController.Exists())
            abilitySystem.InventoryController.SetRangeWeaponModifier((short)abilityInstance.GetData(RangePort));
    }
}
