using System.Numerics;
using Engine.Particles;

namespace Game.Match.Effects;

/// <remarks>Moving an effect needs one that is held.</remarks>
public sealed partial class PooledParticleSystem
{
    private ParticleSystem Held => _instance.Exists() ? _instance : throw new InvalidOperationException($"{Name} holds no effect.");

    /// <summary>Leaves the effect behind where it is.</summary>
    public void Detach() => Held.Transform.SetParent(null);

    public void SetPosition(Vector3 position) => Held.Transform.Position = position;

    public void SetRotation(Quaternion rotation) => Held.Transform.Rotation = rotation;

    public void SetLocalPosition(Vector3 position) => Held.Transform.LocalPosition = position;

    public void SetLocalRotation(Quaternion rotation) => Held.Transform.LocalRotation = rotation;

    public void SetPositionAndRotation(Vector3 position, Quaternion rotation) => Held.Transform.SetPose(position, rotation);

    public void SetLocalPositionAndRotation(Vector3 position, Quaternion rotation) => Held.Transform.SetLocalPose(position, rotation);

    public void SetInstanceScale(Vector3 scale) => Held.Transform.LocalScale = scale;

    /// <summary>Lets what the effect leaves along its way last longer and lie closer than its template says.</summary>
    /// <param name="lifetime">How many times as long new particles live.</param>
    /// <param name="density">How many times as many come on each unit of the way.</param>
    public void StretchTrail(float lifetime, float density = 1)
    {
        var (made, shown) = (Template!.GetComponentsInChildren<ParticleSystem>(includeInactive: true), Held.GetComponentsInChildren<ParticleSystem>(includeInactive: true));
        foreach (var (template, system) in made.Zip(shown))
        {
            system.Main.StartLifetimeMultiplier = template.Main.StartLifetimeMultiplier * lifetime;
            system.Emission.RateOverDistanceMultiplier = template.Emission.RateOverDistanceMultiplier * density;
        }
    }

    /// <summary>Colours what tells friends from enemies.</summary>
    public void SetTeam(bool isAlly)
    {
        // Pools lend plain systems: only the template has such colours.
        if (Template!.GetComponentInParent<ParticleColorByTeam>(includeInactive: true) is { } colors)
            Held.Main.StartColor = isAlly ? colors.AllyColor : colors.EnemyColor;
    }
}
