/*
 * Switches the player's second health on or off by an amount read on entry, and reports to the run
 * through Hold whether the step now holds something. GiveBack uses the same Set with 0 to switch
 * it off.
 */
using Game.Match.Health;

namespace Game.Match.Abilities;

/// <summary>Gives the player a second health that takes damage first, or removes it.</summary>
public sealed partial class SecondaryHealthNode : SingleExecutionAbilityNode, IHoldingStep
{
    [Field(Alias = "health")] public InputDataPort<int> CurrentSecondaryHealthData { get; set; } = new();

    HeldThing IHoldingStep.Held => new(typeof(SecondaryHealthNode));

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        var health = abilityInstance.GetData(CurrentSecondaryHealthData);
        Set(abilitySystem, health);
        // An amount of 0 or less has just disabled the second health, so there is nothing to give
        // back.
        abilityInstance.Hold(this, isTaken: health > 0);
    }

    void IHoldingStep.GiveBack(AbilitySystem abilitySystem, IAbilityInstance abilityInstance) => Set(abilitySystem, 0);

    private static void Set(AbilitySystem abilitySystem, int health)
    {
        var secondary = abilitySystem.GetComponent<SecondaryHealthController>();
        if (!secondary.Exists())
            return;

        if (health < 1)
            secondary.DisableSecondaryHealth();
        else
            secondary.EnableSecondaryHealth(health);
    }
}
