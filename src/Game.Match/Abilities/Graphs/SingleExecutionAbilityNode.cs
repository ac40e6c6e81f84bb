namespace Game.Match.Abilities;

/// <summary>A step that acts once and is over in the same tick.</summary>
public abstract partial class SingleExecutionAbilityNode : AbilityNodeBase
{
    public override void OnTick(AbilitySystem abilitySystem, int tick, IAbilityInstance abilityInstance)
    {
    }

    public override bool ShouldExit(AbilitySystem abilitySystem, IAbilityInstance abilityInstance) => true;

    public override void OnExit(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
    }
}
