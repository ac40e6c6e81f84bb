using System.Numerics;
using Engine.Network;

namespace Game.Match.Input;

/// <summary>One tick's step of a player in a direction, one of 256.</summary>
/// <remarks>Every player makes one in every tick, so it is a value and no <see cref="GameInput"/>.</remarks>
/// <param name="DirectionAngle">The direction as it travels.</param>
/// <param name="InputTick">The tick that the player means it for.</param>
[Wire]
public readonly partial record struct MoveGameInput(byte DirectionAngle, [property: Wire(WireForm.Fixed)] int InputTick)
{
    public MoveGameInput(Vector2 direction, int inputTick) : this(PackedDirection.Pack(direction), inputTick)
    {
    }

    /// <summary>The direction, of length 1.</summary>
    public Vector2 MoveDir => PackedDirection.Unpack(DirectionAngle);
}
