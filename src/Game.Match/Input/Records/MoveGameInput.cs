using System.Numerics;
using Engine.Network;

namespace Game.Match.Input;

/// <summary>A player's step in one tick, in one of 256 directions.</summary>
/// <remarks>Every player makes one in every tick, so it is kept apart from the other inputs of <see cref="GameInput"/>.</remarks>
/// <param name="DirectionAngle">The direction, packed into a byte.</param>
/// <param name="InputTick">The tick for which the client has made the step.</param>
[Wire]
public readonly partial record struct MoveGameInput(byte DirectionAngle, [property: Wire(WireForm.Fixed)] int InputTick)
{
    public MoveGameInput(Vector2 direction, int inputTick) : this(PackedDirection.Pack(direction), inputTick)
    {
    }

    /// <summary>The direction, of length 1.</summary>
    public Vector2 MoveDir => PackedDirection.Unpack(DirectionAngle);
}
