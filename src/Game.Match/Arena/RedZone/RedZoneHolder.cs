using System.Numerics;
using Game.Match.Simulation;

namespace Game.Match.Arena;

/// <summary>The closing zone of the present match, if it has one.</summary>
public sealed class RedZoneHolder : NetworkBehaviourHolder<RedZoneController>
{
    public Vector3 GetSafePosition() => Behaviour.Exists() ? Behaviour.Position : Vector3.Zero;

    public float GetSafeRadius() => Behaviour.Exists() ? Behaviour.Radius : RedZoneCourse.EverywhereRadius;

    /// <summary>Returns the circle after a number of seconds.</summary>
    public (Vector3 Center, float Radius) Foresee(float seconds) => Behaviour.Exists() ? Behaviour.Foresee(seconds) : (Vector3.Zero, RedZoneCourse.EverywhereRadius);

    public bool IsPositionSafe(Vector3 position)
    {
        if (!Behaviour.Exists())
            return true;

        var radius = MathF.Max(Behaviour.Radius, 0);
        return Vector3.DistanceSquared(position, Behaviour.Position) < radius * radius;
    }

    /// <summary>Shows the fire on top of trees and roofs. It is hidden while the player is under a roof.</summary>
    public void EnableElevatedParticles()
    {
        if (Behaviour.Exists())
            Behaviour.EnableElevatedParticles();
    }

    public void DisableElevatedParticles()
    {
        if (Behaviour.Exists())
            Behaviour.DisableElevatedParticles();
    }
}
