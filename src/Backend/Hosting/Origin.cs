using System.Buffers.Binary;
using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography;
using System.Text;

namespace Backend.Hosting;

/// <summary>The network from which a caller connects, such as a home, school or office. All devices behind one router count as one.</summary>
internal static class Origin
{
    /// <summary>The prefix of an IPv6 address that counts. Homes choose the remaining
    /// bytes freely, and rented servers may have up to 65,536 such networks.</summary>
    private const int BytesOfNetwork = 6;

    /// <summary>A hash from 1 to 65,535, by which accounts can record that players come from the same network without recording which one.</summary>
    public static int GetCrowd(string? origin) =>
        origin == null ? 0 : 1 + BinaryPrimitives.ReadUInt16LittleEndian(SHA256.HashData(Encoding.UTF8.GetBytes(origin))) % ushort.MaxValue;

    public static string Of(IPAddress address)
    {
        if (address.IsIPv4MappedToIPv6)
            address = address.MapToIPv4();

        if (address.AddressFamily != AddressFamily.InterNetworkV6)
            return address.ToString();

        var bytes = address.GetAddressBytes();
        bytes.AsSpan(BytesOfNetwork).Clear();
        return new IPAddress(bytes).ToString();
    }
}
