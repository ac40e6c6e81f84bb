using System.Net;
using System.Net.Sockets;

namespace Backend.Hosting;

/// <summary>The home, school or office from which somebody comes: all that is behind one router counts as one.</summary>
internal static class Origin
{
    /// <summary>Of an address of IPv6, homes are given the rest to choose from.</summary>
    private const int BytesOfNetwork = 7;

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
