using System.Buffers.Binary;

namespace Game.Platform.Clock;

/// <summary>The 48-byte packet of the Network Time Protocol.</summary>
public static class NtpPacket
{
    public const int Length = 48;

    private const byte ClientRequest = 0x23;
    private const int ServerMode = 4;
    private const int HighestStratum = 15;
    private const int TransmitTime = 40;

    private static readonly DateTime FirstEra = new(1900, 1, 1, 0, 0, 0, DateTimeKind.Utc);

    public static byte[] CreateRequest()
    {
        var request = new byte[Length];
        request[0] = ClientRequest;
        return request;
    }

    /// <summary>Reads the time at which the server sent the answer. Returns false for anything but the answer of a synchronised server.</summary>
    public static bool TryReadTime(ReadOnlySpan<byte> answer, out DateTime time)
    {
        time = default;
        if (answer.Length < Length || (answer[0] & 7) != ServerMode || answer[1] is 0 or > HighestStratum)
            return false;

        long seconds = BinaryPrimitives.ReadUInt32BigEndian(answer[TransmitTime..]);
        ulong fraction = BinaryPrimitives.ReadUInt32BigEndian(answer[(TransmitTime + 4)..]);
        if (seconds == 0 && fraction == 0)
            return false;

        // The counter overflows in 2036. Small values belong to the time after that.
        if (seconds < 1L << 31)
            seconds += 1L << 32;

        time = FirstEra.AddMilliseconds(seconds * 1000 + (long)(fraction * 1000 >> 32));
        return true;
    }
}
