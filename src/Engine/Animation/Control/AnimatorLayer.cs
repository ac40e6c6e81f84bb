namespace Engine.Animation;

public enum LayerMode
{
    /// <summary>Takes the place of what lower layers do with the same bones.</summary>
    Override,

    /// <summary>Comes on top of it.</summary>
    Additive,
}

/// <summary>States of which one plays at a time; later layers lie above earlier ones.</summary>
public sealed class AnimatorLayer(string name)
{
    public string Name => name;
    public float Weight { get; set; } = 1;
    public LayerMode Mode { get; set; }

    /// <summary>The layer moves only these bones and everything below them; all when empty.</summary>
    public string[] Mask { get; set; } = [];

    /// <summary>The first one plays at the start.</summary>
    public AnimatorState[] States { get; set; } = [];

    /// <summary>Ways that lead out of every state.</summary>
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
