using System.Numerics;

namespace Engine.Particles;

/// <summary>Where a system's particles live: matrices between the emitter, the simulation and the world.</summary>
internal readonly struct ParticleSpace
{
    public readonly Matrix4x4 ToWorld;
    public readonly Matrix4x4 FromWorld;
    public readonly Matrix4x4 FromEmitter;

    /// <summary>How much larger than their own size particles appear.</summary>
    public readonly Vector3 Scale;

    /// <summary>How much the emitter's shape alone is stretched.</summary>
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

    /// <summary>Takes a direction with its length into the space of the simulation.</summary>
    public Vector3 Direction(Vector3 value, SimulationSpace space) =>
        Vector3.TransformNormal(value, space == SimulationSpace.Local ? FromEmitter : FromWorld);
}
