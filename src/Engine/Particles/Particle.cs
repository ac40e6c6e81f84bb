using System.Numerics;

namespace Engine.Particles;

/// <summary>A live particle for code that reads or writes particles, in the simulation space of its system.</summary>
public struct Particle
{
    public Vector3 Position { get; set; }
    public Vector3 Velocity { get; set; }

    /// <summary>The velocity including everything that modules added in the last step.</summary>
    public Vector3 TotalVelocity { get; internal set; }

    /// <summary>Degrees about X, Y and Z; a flat particle rotates about Z.</summary>
    public Vector3 Rotation3D { get; set; }

    /// <summary>Degrees per second.</summary>
    public Vector3 AngularVelocity3D { get; set; }

    public Vector3 StartSize3D { get; set; }
    public Color32 StartColor { get; set; }
    public float RemainingLifetime { get; set; }
    public float StartLifetime { get; set; }
    public uint RandomSeed { get; set; }

    public float Rotation
    {
        readonly get => Rotation3D.Z;
        set => Rotation3D = Rotation3D with { Z = value };
    }

    public float StartSize
    {
        readonly get => StartSize3D.X;
        set => StartSize3D = new Vector3(value);
    }
}
