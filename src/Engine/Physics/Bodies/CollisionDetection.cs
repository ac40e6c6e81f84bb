namespace Engine.Physics;

/// <summary>How a fast body looks for obstacles on its way.</summary>
public enum CollisionDetection
{
    /// <summary>Only where a step ends.</summary>
    Discrete,

    /// <summary>All along the way, so that it never jumps through a wall.</summary>
    Continuous,
}
