using System.Numerics;

namespace Engine.Animation;

/// <summary>A clip of a state, and the parameter values at which it plays alone.</summary>
public sealed record BlendPoint(AnimationClip Clip)
{
    public Vector2 At { get; init; }

    /// <summary>How fast the clip plays compared with its own length; negative to play it backwards.</summary>
    public float Speed { get; init; } = 1;
}
