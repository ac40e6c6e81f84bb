using System.Net;
using System.Net.Sockets;

namespace Engine.Network;

/// <summary>Protection against floods of connections: keeps those who were not let in yet from taking all places, since anybody can come as often as he likes.</summary>
internal static class Strangers
{
    /// <summary>Enough for a school class to come at once, even while somebody among them sends crowds.</summary>
    private const int MostOfOneOrigin = 100;

    /// <summary>Homes are given the rest of an IPv6 address to choose from.</summary>
    private const int BytesOfSharedNetwork = 6;

    /// <summary>The home, school or office of an address: all that is behind one router.</summary>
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

    /// <summary>Who has to go because too many are there: the oldest from where most come; none as long as there is room.</summary>
    /// <param name="strangers">All of them, oldest first.</param>
    /// <param name="places">How many may stay.</param>
    /// <param name="originOf">See <see cref="GetOrigin"/>.</param>
    public static T? FindWhoGivesWay<T>(IReadOnlyList<T> strangers, int places, Func<T, string> originOf) where T : class
    {
        var crowd = strangers.GroupBy(originOf).Select(static origin => origin.ToArray()).MaxBy(static origin => origin.Length);
        return crowd != null && (crowd.Length > MostOfOneOrigin || strangers.Count > places) ? crowd[0] : null;
    }
}
