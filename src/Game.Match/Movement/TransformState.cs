using System.Numerics;

namespace Game.Match.Movement;

/// <summary>The position of an object at a tick.</summary>
public readonly record struct TransformState(Vector3 Position, int Tick)
{
    /// <summary>Interpolates the position at a tick between two states. Ticks outside of them give the position of the nearer state.</summary>
    public static Vector3 Interpolate(in TransformState from, in TransformState to, int tick) =>
        Vector3.Lerp(from.Position, to.Position, Math.Clamp((tick - from.Tick) / (float)(to.Tick - from.Tick), 0, 1));
}
