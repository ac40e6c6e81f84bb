namespace Engine.Particles;

/// <summary>What a particle draws random numbers for; each purpose has its own, which stays the same all its life.</summary>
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
