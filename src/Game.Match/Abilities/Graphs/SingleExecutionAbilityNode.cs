namespace Game.Match.Abilities;

/// <summary>A step that acts once and is over in the same tick.</summary>
public abstract partial class SingleExecutionAbilityNode : AbilityNodeBase
{
    protected internal override bool IsInstant => true;

    public abstract override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance);

    public override bool ShouldExit(AbilitySystem abilitySystem, IAbilityInstance abilityInstance) => true;
}
