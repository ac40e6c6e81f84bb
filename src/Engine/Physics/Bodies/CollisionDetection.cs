namespace Engine.Physics;

/// <summary>How collisions of a fast body are detected.</summary>
public enum CollisionDetection
{
    /// <summary>Only at the end of each step.</summary>
    Discrete,

    /// <summary>Along the whole path of a step, so that the body cannot jump through a wall.</summary>
    Continuous,
}
