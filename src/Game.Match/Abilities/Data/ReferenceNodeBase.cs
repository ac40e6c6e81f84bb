namespace Game.Match.Abilities;

/// <summary>Gives access to a data node without a wire to it.</summary>
public abstract partial class ReferenceNodeBase : GraphNode
{
    public virtual void Initialize(IAbilityInstance abilityInstance)
    {
    }
}
