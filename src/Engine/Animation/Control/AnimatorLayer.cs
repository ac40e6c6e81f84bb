namespace Engine.Animation;

public enum LayerMode
{
    /// <summary>Replaces the pose that lower layers give to the same bones.</summary>
    Override,

    /// <summary>Adds its pose to that of the lower layers.</summary>
    Additive,
}

/// <summary>A set of states of which one plays at a time. Later layers apply on top of earlier ones.</summary>
public sealed class AnimatorLayer(string name)
{
    public string Name => name;
    public float Weight { get; set; } = 1;
    public LayerMode Mode { get; set; }

    /// <summary>The bones that the layer moves, with all bones below them; empty for all bones.</summary>
    public string[] Mask { get; set; } = [];

    /// <summary>All states of the layer; the first one plays at the start.</summary>
    public AnimatorState[] States { get; set; } = [];

    /// <summary>Transitions that lead out of every state.</summary>
    public AnimatorTransition[] FromAny { get; set; } = [];

    /// <summary>Finds a state by the hash of its name, or of "Layer.State".</summary>
    public AnimatorState? Find(int hash)
    {
        foreach (var state in States)
        {
            if (state.ShortHash == hash || state.FullHash == hash)
                return state;
        }

        return null;
    }
}
