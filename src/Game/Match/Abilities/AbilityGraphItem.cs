using Engine;

namespace Game.Match.Abilities;

/// <summary>What a skill does, step by step, as a graph of nodes.</summary>
public sealed partial class AbilityGraphItem : DataAsset
{
    /// <summary>The number under which a match finds the graph; -1 for none.</summary>
    [Field] public int Id { get; set; } = -1;

    /// <summary>The nodes that take up new input while the graph runs.</summary>
    [Field] public List<int> InputOverwriteNodes { get; set; } = [];

    [Field] public bool IsCancelable { get; set; }

    /// <summary>The cooldown follows from how long the graph ran.</summary>
    [Field] public bool HasDynamicCooldown { get; set; }

    public bool AllowInputOverwrite => InputOverwriteNodes.Count > 0;

    /// <summary>The graph can be cancelled or steered while it runs.</summary>
    public bool IsDynamic => AllowInputOverwrite || IsCancelable;
}
