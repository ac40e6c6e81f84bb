using System.Numerics;

namespace Engine.Animation;

/// <summary>What of a bone a key sets.</summary>
public enum PoseChannel
{
    /// <summary>Degrees about X, Y and Z, from the bone above.</summary>
    Turn,

    /// <summary>The same degrees, but seen from the whole model: the bone keeps them however those above it turn.</summary>
    Facing,

    /// <summary>Units away from the resting place.</summary>
    Move,

    /// <summary>Factors of the resting size.</summary>
    Scale,

    /// <summary>The weight of a blend shape, as X.</summary>
    Shape,
}
