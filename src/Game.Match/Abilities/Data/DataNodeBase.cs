namespace Game.Match.Abilities;

/// <summary>Holds or computes a value for the steps of an ability.</summary>
public abstract partial class DataNodeBase : GraphNode
{
    /// <summary>Runs when the graph starts and each time it receives new input.</summary>
    public abstract void Initialize(IAbilityInstance abilityInstance);
}
