using System.Buffers.Binary;
using System.Net;
using System.Security.Cryptography;

namespace Engine.Network;

/// <summary>Protection against spoofed addresses: tells a server who really is at the address that his packets name.</summary>
/// <remarks>
/// Each address has a seal, which only those can know who read what is sent there; every packet ends with it. Nothing has
/// to be kept for that. A connection request also shows a ticket, so that an address's former owner cannot open one.
/// </remarks>
internal sealed class AddressSeal
{
    /// <summary>Bytes of a seal, and of a ticket.</summary>
    public const int Size = sizeof(uint);

    private const long TicketMilliseconds = 5000;

    private readonly byte[] _secret = RandomNumberGenerator.GetBytes(32);

    private static long Period => Environment.TickCount64 / TicketMilliseconds + 1;

    public uint Of(IPEndPoint address) => Sign(address, 0);

    /// <summary>A ticket that holds for five seconds at least, and ten at most.</summary>
    public uint IssueTicket(IPEndPoint address) => Sign(address, Period);

    public bool IsValid(uint ticket, IPEndPoint address) =>
        ticket == Sign(address, Period) || ticket == Sign(address, Period - 1);

    private uint Sign(IPEndPoint address, long period)
    {
        Span<byte> signed = stackalloc byte[28];
        signed.Clear();
        address.Address.TryWriteBytes(signed, out _);
        BinaryPrimitives.WriteInt32LittleEndian(signed[16..], address.Port);
        BinaryPrimitives.WriteInt64LittleEndian(signed[20..], period);
        Span<byte> signature = stackalloc byte[HMACSHA256.HashSizeInBytes];
        HMACSHA256.HashData(_secret, signed, signature);
        return BinaryPrimitives.ReadUInt32LittleEndian(signature);
    }
}
