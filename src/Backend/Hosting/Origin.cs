using System.Buffers.Binary;
using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography;
using System.Text;

namespace Backend.Hosting;

/// <summary>The home, school or office from which somebody comes: all that is behind one router counts as one.</summary>
internal static class Origin
{
    /// <summary>Of an address of IPv6. Homes are given the rest to choose from, and whoever rents a server up to 65,536 networks.</summary>
    private const int BytesOfNetwork = 6;

    /// <summary>A number from 1 to 65,535 by which accounts can remember who came from the same place, and not from where.</summary>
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
