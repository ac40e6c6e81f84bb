using System.Net;
using System.Net.Sockets;

namespace Engine.Network;

/// <summary>Keeps those who were not let in yet from taking all places, since anybody can come as often as he likes.</summary>
internal static class Strangers
{
    /// <summary>A school class comes at once, and from one address.</summary>
    private const int MostOfOneOrigin = 40;

    private const int BytesOfSharedNetwork = 8;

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

    /// <summary>Who has to go because another one came; none as long as there is room.</summary>
    /// <param name="strangers">All of them, oldest first and the newcomer last.</param>
    /// <param name="places">How many may stay.</param>
    /// <param name="originOf">See <see cref="GetOrigin"/>.</param>
    public static T? FindWhoGivesWay<T>(IReadOnlyList<T> strangers, int places, Func<T, string> originOf) where T : class
    {
        var origin = originOf(strangers[^1]);
        var neighbours = strangers.Where(each => originOf(each) == origin).ToArray();
        return neighbours.Length > MostOfOneOrigin ? neighbours[0] : strangers.Count > places ? strangers[0] : null;
    }
}
