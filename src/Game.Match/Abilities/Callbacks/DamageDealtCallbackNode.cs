namespace Game.Match.Abilities;

/// <summary>Acts on each target that another node has touched.</summary>
public abstract partial class DamageDealtCallbackNode : IContentRecord
{
    public abstract void OnDamageDealt(IAbilityInstance origin, AffectedTarget target);
}
