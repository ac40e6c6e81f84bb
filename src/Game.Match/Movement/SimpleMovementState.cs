/*
 * Stores x and z as 16-bit steps and drops the height, so every position read back, even an
 * interpolated one, lies on the grid with Y at 0.
 */
using System.Numerics;
using Engine.Network;

namespace Game.Match.Movement;

/// <summary>The position of an object at a tick, on a grid of 65,536 steps from -200 to 200 world units. Positions beyond are clamped.</summary>
[Wire]
public readonly partial record struct SimpleMovementState
{
    private const float Farthest = 200;

    public SimpleMovementState(Vector3 position, int tick)
    {
        PositionX = ToSteps(position.X);
        PositionZ = ToSteps(position.Z);
        Tick = tick;
    }

    private ushort PositionX { get; init; }

    private ushort PositionZ { get; init; }

    public int Tick { get; init; }

    public Vector3 Position => new(FromSteps(PositionX), 0, FromSteps(PositionZ));

    public static SimpleMovementState Interpolate(in SimpleMovementState from, in SimpleMovementState to, float factor) =>
        new(Vector3.Lerp(from.Position, to.Position, Math.Clamp(factor, 0, 1)), 0);

    /// <summary>
    /// The ticks must differ, and the cast keeps the fraction: between ticks 10 and 14, tick 11
    /// gives 0.25. Interpolate leaves the tick at 0, so it is set here.
    /// </summary>
    public static SimpleMovementState InterpolateWithTick(in SimpleMovementState from, in SimpleMovementState to, int clientTick) =>
        Interpolate(from, to, (clientTick - from.Tick) / (float)(to.Tick - from.Tick)) with { Tick = clientTick };

    public override string ToString() => FormattableString.Invariant($"SimpleMovementState Pos:{Position}");

    private static ushort ToSteps(float coordinate)
    {
        coordinate = Math.Clamp(coordinate, -Farthest, Farthest);
        // Maps -200 to 0 and 200 to 65,535. The cast drops the fraction: 0 gives 32,767.5, is
        // stored as 32,767, and FromSteps returns about -0.003.
        return (ushort)((coordinate + coordinate + 2 * Farthest) * ushort.MaxValue / (4 * Farthest));
    }

    private static float FromSteps(ushort steps) => (steps + steps - ushort.MaxValue) * (2 * Farthest) / (2 * ushort.MaxValue);
}
