using System.Numerics;
using Engine.Network;

namespace Game.Match.Core;

/// <summary>Where one character is, and how it came there in case the update before got lost.</summary>
/// <remarks>
/// Who computes with a place, the character's owner, needs it to the bit. For all others, who look at it, a state takes
/// seven bytes: a grid of 1/128 units holds the place, and the update's tick is that of the state.
/// </remarks>
public readonly record struct SyncState(uint PlayerNetId, PlayerState PlayerState, PastStep LastStep)
{
    /// <summary>The fewest bytes that a state takes.</summary>
    public const int SmallestSize = 7;

    private const float StepsPerUnit = 128;
    private const uint OnGrid = 1;
    private const uint Moving = 2;
    private const int FlagBits = 2;

    /// <summary>Reads a state of an update for a tick.</summary>
    public static SyncState Read(NetworkReader reader, int tick, uint previousNetId)
    {
        var head = reader.ReadPackedUInt64();
        var netId = previousNetId + FromZigZag((uint)(head >> FlagBits));
        if ((head & OnGrid) == 0)
            return new SyncState(netId, PlayerState.Read(reader), PastStep.None);

        var place = new Vector3(reader.ReadInt16(), 0, reader.ReadInt16()) / StepsPerUnit;
        return new SyncState(netId, new PlayerState(place, tick, (head & Moving) != 0), PastStep.Read(reader));
    }

    public void Write(NetworkWriter writer, int tick, uint previousNetId)
    {
        var steps = PlayerState.Ground * StepsPerUnit;
        var isOnGrid = LastStep.IsKnown && PlayerState.Tick == tick
            && MathF.Abs(steps.X) < short.MaxValue && MathF.Abs(steps.Y) < short.MaxValue;
        var flags = (isOnGrid ? OnGrid : 0) | (PlayerState.IsMoving ? Moving : 0);
        writer.WritePackedUInt64((ulong)ToZigZag(PlayerNetId - previousNetId) << FlagBits | flags);
        if (!isOnGrid)
        {
            PlayerState.Write(writer);
            return;
        }

        writer.WriteInt16((short)MathF.Round(steps.X));
        writer.WriteInt16((short)MathF.Round(steps.Y));
        LastStep.Write(writer);
    }

    /// <summary>Players are spawned one soon after another, so that their numbers differ by little, up or down.</summary>
    private static uint ToZigZag(uint difference) => (difference << 1) ^ (uint)((int)difference >> 31);

    private static uint FromZigZag(uint value) => (value >> 1) ^ (uint)-(int)(value & 1);
}
