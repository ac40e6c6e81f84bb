namespace Game.Match.Abilities;

/// <summary>Makes the player invincible, or takes that back; each time needs its end.</summary>
public sealed partial class InvincibilityNode : SingleExecutionAbilityNode
{
    [Field(Alias = "value")] public InputDataPort<bool> IsInvincible { get; set; } = new();

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        if (abilitySystem.HealthController.Exists())
            abilitySystem.HealthController.SetInvincible(abilityInstance.GetData(IsInvincible));
    }
}
