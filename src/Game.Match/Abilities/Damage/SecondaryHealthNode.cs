using Game.Match.Health;

namespace Game.Match.Abilities;

/// <summary>Gives the player a second health that is hit first, or takes it away.</summary>
public sealed partial class SecondaryHealthNode : SingleExecutionAbilityNode
{
    [Field(Alias = "health")] public InputDataPort<int> CurrentSecondaryHealthData { get; set; } = new();

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        var secondary = abilitySystem.GetComponent<SecondaryHealthController>();
        if (!secondary.Exists())
            return;

        var health = abilityInstance.GetData(CurrentSecondaryHealthData);
        if (health < 1)
            secondary.DisableSecondaryHealth();
        else
            secondary.EnableSecondaryHealth(health);
    }
}
