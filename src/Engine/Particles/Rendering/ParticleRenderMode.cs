namespace Engine.Particles;

/// <summary>The form in which particles are drawn.</summary>
public enum ParticleRenderMode
{
    /// <summary>A picture that faces the camera.</summary>
    Billboard,

    /// <summary>A picture that is stretched along the particle's velocity.</summary>
    Stretch,

    /// <summary>A picture that lies on the ground.</summary>
    HorizontalBillboard,

    /// <summary>A picture that stands upright and turns to the camera.</summary>
    VerticalBillboard,
    Mesh,
    None,
}

/// <summary>The orientation of flat particles.</summary>
public enum ParticleAlignment
{
    View,
    World,
    Local,

    /// <summary>Each particle faces the camera's position instead of its view plane.</summary>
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

/// <summary>How light probes affect a renderer.</summary>
public enum ProbeUsage
{
    Off,
    BlendProbes,
    UseProxyVolume,
    CustomProvided,
}

/// <summary>Whether a renderer provides motion vectors for image effects.</summary>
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

/// <summary>Values of each particle that a shader may request.</summary>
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
