using System.Numerics;
using Game.Match.Simulation;

namespace Game.Match.Arena;

/// <summary>Refers to the closing zone of a match, if it has one.</summary>
public sealed class RedZoneHolder : NetworkBehaviourHolder<RedZoneController>
{
    private const float EverywhereRadius = 1_000_000;

    public Vector3 GetSafePosition() => Behaviour.Exists() ? Behaviour.Position : Vector3.Zero;

    public float GetSafeRadius() => Behaviour.Exists() ? Behaviour.Radius : EverywhereRadius;

    public bool IsPositionSafe(Vector3 position)
    {
        if (!Behaviour.Exists())
            return true;

        var radius = MathF.Max(Behaviour.Radius, 0);
        return Vector3.DistanceSquared(position, Behaviour.Position) < radius * radius;
    }
}
