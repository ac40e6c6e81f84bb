using System.Net;
using System.Net.Sockets;

namespace Engine.Network;

/// <summary>Protection against floods of connections: keeps clients that are not admitted yet from taking all places.</summary>
internal static class Strangers
{
    /// <summary>
    /// The maximum number of unadmitted clients from one origin. It is enough for a whole school class at once, even if one of them attacks
    /// the server.
    /// </summary>
    private const int MostOfOneOrigin = 100;

    /// <summary>The number of bytes of an IPv6 address that identify a network; its owner can choose the remaining ones freely.</summary>
    private const int BytesOfSharedNetwork = 6;

    /// <summary>The part of an address that all devices behind one router share, as in a home, school or office.</summary>
    public static string GetOrigin(string address)
    {
        if (!IPAddress.TryParse(address, out var parsed))
            return address;

        if (parsed.IsIPv4MappedToIPv6)
            parsed = parsed.MapToIPv4();

        if (parsed.AddressFamily != AddressFamily.InterNetworkV6)
            return parsed.ToString();

        var bytes = parsed.GetAddressBytes();
        bytes.AsSpan(BytesOfSharedNetwork).Clear();
        return new IPAddress(bytes).ToString();
    }

    /// <summary>
    /// Finds the client to disconnect when there are too many: the oldest one from the origin with the most clients; null while there is
    /// room.
    /// </summary>
    /// <param name="strangers">All clients that are not admitted yet, oldest first.</param>
    /// <param name="places">The number of places for them.</param>
    /// <param name="originOf">See <see cref="GetOrigin"/>.</param>
    public static T? FindWhoGivesWay<T>(IReadOnlyList<T> strangers, int places, Func<T, string> originOf) where T : class
    {
        var crowd = strangers.GroupBy(originOf).Select(static origin => origin.ToArray()).MaxBy(static origin => origin.Length);
        return crowd != null && (crowd.Length > MostOfOneOrigin || strangers.Count > places) ? crowd[0] : null;
    }
}
