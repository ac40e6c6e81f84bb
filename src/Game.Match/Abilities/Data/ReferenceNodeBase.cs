namespace Game.Match.Abilities;

/// <summary>A second way to a data node.</summary>
public abstract partial class ReferenceNodeBase : GraphNode
{
    public virtual void Initialize(IAbilityInstance abilityInstance)
    {
    }
}
