namespace Engine.Particles;

/// <summary>What a particle is drawn as.</summary>
public enum ParticleRenderMode
{
    /// <summary>A picture that faces the camera.</summary>
    Billboard,

    /// <summary>A picture drawn out along the particle's way.</summary>
    Stretch,

    /// <summary>A picture that lies on the ground.</summary>
    HorizontalBillboard,

    /// <summary>A picture that stands upright and turns to the camera.</summary>
    VerticalBillboard,
    Mesh,
    None,
}

/// <summary>What particles turn with.</summary>
public enum ParticleAlignment
{
    View,
    World,
    Local,

    /// <summary>Each particle faces the camera's place, not its direction.</summary>
    Facing,
    Velocity,
}

/// <summary>The order in which particles of one system are drawn.</summary>
public enum ParticleSortMode
{
    None,
    Distance,
    OldestInFront,
    YoungestInFront,
    Depth,
}

/// <summary>How light that scenes hold ready for moving things falls on a renderer.</summary>
public enum ProbeUsage
{
    Off,
    BlendProbes,
    UseProxyVolume,
    CustomProvided,
}

/// <summary>Whether a renderer tells the picture's effects how it moves.</summary>
public enum MotionVectors
{
    Camera,
    Object,
    ForceNoMotion,
}

/// <summary>Whether sprite masks cut a renderer.</summary>
public enum MaskInteraction
{
    None,
    VisibleInsideMask,
    VisibleOutsideMask,
}

/// <summary>What a shader may ask to know of each particle.</summary>
public enum ParticleVertexStream
{
    Position,
    Normal,
    Color,
    Uv,
    Size,
    Rotation,
    Velocity,
    AgePercent,
    StableRandom,
    Custom1,
    Custom2,
}
