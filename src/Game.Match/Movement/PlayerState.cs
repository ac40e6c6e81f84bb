using System.Numerics;
using Engine.Network;

namespace Game.Match.Movement;

/// <summary>The position of a character at a tick, and whether it was moving.</summary>
[Wire]
public readonly partial record struct PlayerState
{
    private const uint MovingBit = 1u << 31;

    public PlayerState(Vector3 position, int tick, bool isMoving)
    {
        Ground = new Vector2(position.X, position.Z);
        TickWord = (uint)tick & ~MovingBit | (isMoving ? MovingBit : 0);
    }

    /// <summary>The position as world x and z.</summary>
    public Vector2 Ground { get; init; }

    /// <summary>The tick, with a flag for moving in the top bit.</summary>
    private uint TickWord { get; init; }

    public Vector3 Position => new(Ground.X, 0, Ground.Y);

    public int Tick
    {
        get => (int)(TickWord & ~MovingBit);
        init => TickWord = TickWord & MovingBit | (uint)value & ~MovingBit;
    }

    public bool IsMoving
    {
        get => (TickWord & MovingBit) != 0;
        init => TickWord = TickWord & ~MovingBit | (value ? MovingBit : 0);
    }

    /// <summary>Interpolates the position at a tick between two states. Ticks outside of them give the position of the nearer state.</summary>
    public static PlayerState InterpolateWithTick(in PlayerState from, in PlayerState to, int clientTick)
    {
        var factor = Math.Clamp((clientTick - from.Tick) / (float)(to.Tick - from.Tick), 0, 1);
        return new PlayerState { Ground = from.Ground + (to.Ground - from.Ground) * factor, TickWord = (uint)clientTick & ~MovingBit };
    }
}
