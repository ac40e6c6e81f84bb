using System.Numerics;

namespace Engine.Particles;

/// <summary>Pushes, attracts, rotates and slows particles near it, if their systems react to external forces.</summary>
public sealed partial class ParticleForceField : Component
{
    [Dependency] private partial ParticleWorld World { get; }

    [Field] public float StartRange { get; set; }
    [Field] public float EndRange { get; set; } = 5;

    /// <summary>A constant force in the field's own space.</summary>
    [Field] public Vector3 Direction { get; set; }

    /// <summary>The force towards the centre; a negative force repels.</summary>
    [Field] public float Gravity { get; set; }

    /// <summary>The force around the field's up direction.</summary>
    [Field] public float Rotation { get; set; }
    [Field] public float Drag { get; set; }

    internal void Push(ParticleBuffer particles, in ParticleSpace space, float seconds)
    {
        var center = Transform.Position;
        var steady = Transform.TransformDirection(Direction);
        for (var i = 0; i < particles.Count; i++)
        {
            var arm = center - Vector3.Transform(particles.Positions[i], space.ToWorld);
            var distance = arm.Length();
            if (distance < StartRange || distance > EndRange)
                continue;

            var inwards = distance > 1e-5f ? arm / distance : Vector3.Zero;
            var force = steady + inwards * Gravity + Vector3.Cross(inwards, Transform.Up) * Rotation;
            particles.Velocities[i] += Vector3.TransformNormal(force, space.FromWorld) * seconds;
            particles.Velocities[i] *= MathF.Exp(-Drag * seconds);
        }
    }

    private protected override void OnStateChanged(bool on)
    {
        base.OnStateChanged(on);
        var fields = World.ForceFields;
        if (on)
            fields.Add(this);
        else
            fields.Remove(this);
    }
}
