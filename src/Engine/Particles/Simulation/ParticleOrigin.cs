using System.Numerics;

namespace Engine.Particles;

/// <summary>The values that new particles inherit from the particle at which they are emitted.</summary>
internal readonly record struct ParticleOrigin(Vector3 Position, Vector3 Velocity, Color Color, float Size, Vector3 Rotation, float Lifetime)
{
    /// <summary>False for particles that are emitted by their own system.</summary>
    public bool Exists => Size != 0;
}

/// <summary>The start of a new particle: its position, its direction, and the colour at that place.</summary>
internal readonly record struct ShapePlace(Vector3 Position, Vector3 Direction, Color Color);
