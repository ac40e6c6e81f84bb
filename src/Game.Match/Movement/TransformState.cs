using System.Numerics;

namespace Game.Match.Movement;

/// <summary>Where something was at a tick.</summary>
public readonly record struct TransformState(Vector3 Position, int Tick)
{
    /// <summary>The place at a tick between two states; outside of them, that of the nearer one.</summary>
    public static Vector3 Interpolate(in TransformState from, in TransformState to, int tick) =>
        Vector3.Lerp(from.Position, to.Position, Math.Clamp((tick - from.Tick) / (float)(to.Tick - from.Tick), 0, 1));
}
