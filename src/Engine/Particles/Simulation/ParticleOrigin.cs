using System.Numerics;

namespace Engine.Particles;

/// <summary>What new particles take over from the particle of another system that they come from.</summary>
internal readonly record struct ParticleOrigin(Vector3 Position, Vector3 Velocity, Color Color, float Size, Vector3 Rotation, float Lifetime)
{
    /// <summary>False for particles that come from their own emitter.</summary>
    public bool Exists => Size != 0;
}

/// <summary>Where a new particle begins, which way it flies, and the colour that the place gives it.</summary>
internal readonly record struct ShapePlace(Vector3 Position, Vector3 Direction, Color Color);
