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

    /// <summary>Colours the effect for an ally or an enemy.</summary>
    public void SetTeam(bool isAlly)
    {
        // The pooled system does not have the team colours, so they are read from the template.
        if (Template!.GetComponentInParent<ParticleColorByTeam>(includeInactive: true) is { } colors)
            Held.Main.StartColor = isAlly ? colors.AllyColor : colors.EnemyColor;
    }
}
