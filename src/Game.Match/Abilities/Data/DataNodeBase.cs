namespace Game.Match.Abilities;

/// <summary>Holds or works out a value for the steps of an ability.</summary>
public abstract partial class DataNodeBase : GraphNode
{
    /// <summary>Runs when the graph starts and when it takes up new input.</summary>
    public abstract void Initialize(IAbilityInstance abilityInstance);
}
