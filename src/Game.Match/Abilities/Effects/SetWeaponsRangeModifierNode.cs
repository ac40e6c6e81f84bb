/*
 * Sets a whole-number range modifier on the server's inventory controller and holds it for the
 * ability, so that giving it back sets the modifier to 0.
 */
namespace Game.Match.Abilities;

/// <summary>Changes the range of the player's weapons.</summary>
public sealed partial class SetWeaponsRangeModifierNode : SingleExecutionAbilityNode, IHoldingStep
{
    /// <summary>Change in world units, without its fraction.</summary>
    [Field(Alias = "range")] public InputDataPort<float> RangePort { get; set; } = new();

    HeldThing IHoldingStep.Held => new(typeof(SetWeaponsRangeModifierNode));

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        // The cast cuts towards zero: 2.9 becomes 2, and 0.5 becomes 0, which clears the modifier
        // and releases the hold.
        var range = (short)abilityInstance.GetData(RangePort);
        Set(abilitySystem, range);
        abilityInstance.Hold(this, isTaken: range != 0);
    }

    void IHoldingStep.GiveBack(AbilitySystem abilitySystem, IAbilityInstance abilityInstance) => Set(abilitySystem, 0);

    private static void Set(AbilitySystem abilitySystem, short range)
    {
        if (abilitySystem.IsServer && abilitySystem.InventoryController.Exists())
            abilitySystem.InventoryController.SetRangeWeaponModifier(range);
    }
}
