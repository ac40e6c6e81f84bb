namespace Game.Match.Abilities;

/// <summary>A part of an ability graph that others name.</summary>
public abstract partial class GraphNode
{
    /// <summary>What the graph's ports call the node; nodes that no port names need none.</summary>
    [Field] public string Name { get; set; } = "";
}
