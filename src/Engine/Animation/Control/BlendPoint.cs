using System.Numerics;

namespace Engine.Animation;

/// <summary>A clip of a state, and the parameter values at which it plays alone.</summary>
public sealed record BlendPoint(AnimationClip Clip)
{
    public Vector2 At { get; init; }

    /// <summary>Playback speed as a factor of the clip's own speed; negative plays it backwards.</summary>
    public float Speed { get; init; } = 1;
}
