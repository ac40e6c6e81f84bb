using System.Numerics;
using Engine.Network;

namespace Game.Match.Input;

/// <summary>One tick's step of a player in a direction, one of 256.</summary>
/// <param name="DirectionAngle">The direction as it travels.</param>
/// <param name="InputTick">The tick that the player means it for.</param>
[Wire]
public readonly partial record struct MoveGameInput(byte DirectionAngle, [property: Wire(WireForm.Fixed)] int InputTick)
{
    public MoveGameInput(Vector2 direction, int inputTick)
        : this((byte)((MathF.Atan2(direction.Y, direction.X) + MathF.PI) * byte.MaxValue / (2 * MathF.PI)), inputTick)
    {
    }

    /// <summary>The direction, of length 1.</summary>
    public Vector2 MoveDir
    {
        get
        {
            var (sin, cos) = MathF.SinCos((2 * DirectionAngle / (float)byte.MaxValue - 1) * MathF.PI);
            return new Vector2(cos, sin);
        }
    }
}
