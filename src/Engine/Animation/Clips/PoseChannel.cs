using System.Numerics;

namespace Engine.Animation;

/// <summary>The property of a bone that a key sets.</summary>
public enum PoseChannel
{
    /// <summary>Rotation about X, Y and Z in degrees, relative to the parent bone.</summary>
    Turn,

    /// <summary>Rotation in degrees relative to the whole model: the bone keeps it however its parents turn.</summary>
    Facing,

    /// <summary>Offset from the rest position, in model units.</summary>
    Move,

    /// <summary>Factors of the rest size.</summary>
    Scale,

    /// <summary>The weight of a blend shape, stored in X.</summary>
    Shape,
}
