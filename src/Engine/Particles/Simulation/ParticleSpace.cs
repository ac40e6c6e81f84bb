using System.Numerics;

namespace Engine.Particles;

/// <summary>The space of a system's particles: matrices between the emitter, the simulation and the world.</summary>
internal readonly struct ParticleSpace
{
    public readonly Matrix4x4 ToWorld;
    public readonly Matrix4x4 FromWorld;
    public readonly Matrix4x4 FromEmitter;

    /// <summary>The scale of the particles in the world.</summary>
    public readonly Vector3 Scale;

    /// <summary>The scale that applies to the emitter's shape only.</summary>
    public readonly Vector3 ShapeScale;

    public ParticleSpace(Transform emitter, MainModule main)
    {
        var whole = emitter.LossyScale;
        Scale = main.ScalingMode switch
        {
            ParticleScalingMode.Hierarchy => whole,
            ParticleScalingMode.Local => emitter.LocalScale,
            _ => Vector3.One,
        };
        ShapeScale = main.ScalingMode == ParticleScalingMode.Shape ? whole : Vector3.One;
        var placement = Matrix4x4.CreateScale(Scale) * Matrix4x4.CreateFromQuaternion(emitter.Rotation);
        placement.Translation = emitter.Position;
        ToWorld = main.SimulationSpace switch
        {
            SimulationSpace.Local => placement,
            SimulationSpace.Custom when main.CustomSimulationSpace.Exists() => main.CustomSimulationSpace.LocalToWorld,
            _ => Matrix4x4.Identity,
        };
        FromWorld = Matrix4x4.Invert(ToWorld, out var inverse) ? inverse : Matrix4x4.Identity;
        FromEmitter = main.SimulationSpace == SimulationSpace.Local ? Matrix4x4.Identity : placement * FromWorld;
    }

    /// <summary>Transforms a direction, including its length, into the simulation space.</summary>
    public Vector3 Direction(Vector3 value, SimulationSpace space) =>
        Vector3.TransformNormal(value, space == SimulationSpace.Local ? FromEmitter : FromWorld);
}
