using System.Buffers.Binary;
using System.Net;
using System.Security.Cryptography;

namespace Engine.Network;

/// <summary>Protection against spoofed addresses: lets a server verify that a sender really receives packets at the address it claims.</summary>
/// <remarks>
/// Each address has a seal (HMAC), which only a recipient of packets to that address can know; every packet ends with it. The server
/// stores no state for that. A connection request also needs a ticket that expires, so that a former owner of an address cannot connect
/// with it.
/// </remarks>
internal sealed class AddressSeal
{
    /// <summary>Size of a seal, and of a ticket, in bytes.</summary>
    public const int Size = sizeof(uint);

    private const long TicketMilliseconds = 5000;

    private readonly byte[] _secret = RandomNumberGenerator.GetBytes(32);

    private static long Period => Environment.TickCount64 / TicketMilliseconds + 1;

    public uint Of(IPEndPoint address) => Sign(address, 0);

    /// <summary>Creates a ticket that is valid for five to ten seconds.</summary>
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
