using System.Numerics;
using Engine.Network;

namespace Game.Match.Core;

/// <summary>Where one character is, and where it was a tick before in case that update got lost.</summary>
[Wire]
public readonly partial record struct SyncState
{
    public SyncState(uint playerNetId, PlayerState playerState, Vector2 before)
    {
        PlayerNetId = playerNetId;
        PlayerState = playerState;
        var step = playerState.Ground - before;
        StepX = BitConverter.HalfToInt16Bits((Half)step.X);
        StepZ = BitConverter.HalfToInt16Bits((Half)step.Y);
    }

    public uint PlayerNetId { get; private init; }

    public PlayerState PlayerState { get; private init; }

    private short StepX { get; init; }

    private short StepZ { get; init; }

    public PlayerState Before
    {
        get
        {
            var step = new Vector2((float)BitConverter.Int16BitsToHalf(StepX), (float)BitConverter.Int16BitsToHalf(StepZ));
            var before = PlayerState.Ground - step;
            return new PlayerState(new Vector3(before.X, 0, before.Y), PlayerState.Tick - 1, PlayerState.IsMoving);
        }
    }
}
