namespace Engine.Particles;

/// <summary>The purposes for which a particle needs a random number; each number stays the same for the particle's whole life.</summary>
internal enum Roll : uint
{
    Lifetime = 1,
    Speed,
    Size,
    Rotation,
    Color,
    Velocity,
    Force,
    Limit,
    ColorOverLifetime,
    SizeOverLifetime,
    RotationOverLifetime,
    Frame,
    Noise,
    Collision,
    Light,
    Trail,
    Mesh,
    Flip,
    Look,
}
