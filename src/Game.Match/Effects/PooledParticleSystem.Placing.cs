using System.Numerics;
using Engine.Particles;

namespace Game.Match.Effects;

/// <remarks>These methods throw if no effect is held.</remarks>
public sealed partial class PooledParticleSystem
{
    private ParticleSystem Held => _instance.Exists() ? _instance : throw new InvalidOperationException($"{Name} holds no effect.");

    /// <summary>Detaches the effect from this object and leaves it at its position.</summary>
    public void Detach() => Held.Transform.SetParent(null);

    public void SetPosition(Vector3 position) => Held.Transform.Position = position;

    public void SetRotation(Quaternion rotation) => Held.Transform.Rotation = rotation;

    public void SetLocalPosition(Vector3 position) => Held.Transform.LocalPosition = position;

    public void SetLocalRotation(Quaternion rotation) => Held.Transform.LocalRotation = rotation;

    public void SetPositionAndRotation(Vector3 position, Quaternion rotation) => Held.Transform.SetPose(position, rotation);

    public void SetLocalPositionAndRotation(Vector3 position, Quaternion rotation) => Held.Transform.SetLocalPose(position, rotation);

    public void SetInstanceScale(Vector3 scale) => Held.Transform.LocalScale = scale;

    /// <summary>Makes the trail of the effect longer and denser than in its template.</summary>
    /// <param name="lifetime">Factor on the lifetime of new particles.</param>
    /// <param name="density">Factor on the number of particles per world unit.</param>
    public void StretchTrail(float lifetime, float density = 1)
    {
        var (made, shown) = (Template!.GetComponentsInChildren<ParticleSystem>(includeInactive: true), Held.GetComponentsInChildren<ParticleSystem>(includeInactive: true));
        foreach (var (template, system) in made.Zip(shown))
        {
            system.Main.StartLifetimeMultiplier = template.Main.StartLifetimeMultiplier * lifetime;
            system.Emission.RateOverDistanceMultiplier = template.Emission.RateOverDistanceMultiplier * density;
        }
    }

    /// <summary>Ends the trail of the effect at a distance behind this object, also when its speed changes. Its particles are made for a lifetime of one second.</summary>
    /// <param name="length">The length of the trail in world units.</param>
    /// <param name="speed">The present speed in world units per second.</param>
    public void EndTrail(float length, float speed)
    {
        var (made, shown) = (Template!.GetComponentsInChildren<ParticleSystem>(includeInactive: true), Held.GetComponentsInChildren<ParticleSystem>(includeInactive: true));
        foreach (var (template, system) in made.Zip(shown))
        {
            // Particles that lie still age with the distance. Others would also move faster.
            var isStill = template.Main.StartSpeedMultiplier == 0;
            system.Main.SimulationSpeed = isStill ? speed : 1;
            system.Main.StartLifetimeMultiplier = template.Main.StartLifetimeMultiplier * (isStill ? length : length / speed);
        }
    }

    /// <summary>Colours the effect for an ally or an enemy.</summary>
    public void SetTeam(bool isAlly)
    {
        // The pooled system does not have the team colours, so they are read from the template.
        if (Template!.GetComponentInParent<ParticleColorByTeam>(includeInactive: true) is { } colors)
            Held.Main.StartColor = isAlly ? colors.AllyColor : colors.EnemyColor;
    }
}
