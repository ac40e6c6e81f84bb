using Game.Account.Players;
using Game.Match.Hosting;

namespace Thicket;

/// <summary>The options for a match from the command line.</summary>
/// <param name="Host">The server to join. Empty if this program is the server.</param>
/// <param name="Port">The port of the match server.</param>
/// <param name="Name">The player's name for others.</param>
/// <param name="Animal">The player's animal.</param>
/// <param name="Mode">The game mode of a match that this program hosts.</param>
/// <param name="Luggage">The player's items and upgrades.</param>
/// <param name="IsGuest">Whether the player plays without the account.</param>
/// <param name="IsMatch">Whether the program enters a match directly, without the menus.</param>
/// <param name="Link">An invitation link that the player has opened.</param>
/// <param name="Fallback">The number of connection methods that fail on purpose, to test the next one.</param>
internal sealed record RoleOptions(string Host, ushort Port, string Name, string Animal, int Fallback = 0, string Mode = "solo", string Luggage = "", bool IsGuest = false, bool IsMatch = false, string Link = "")
{
    private static RoleOptions Defaults => new("", new ServerDefines().ServerPort, NameRules.RandomName("Guest", Random.Shared.Next), "Lion");

    /// <summary>Reads the options behind the role. Returns none if one is invalid.</summary>
    public static RoleOptions? Read(ReadOnlySpan<string> arguments, bool hasHost)
    {
        var options = Defaults;
        if (hasHost)
        {
            if (arguments.IsEmpty || options.WithAddress(arguments[0]) is not { } joined)
                return null;

            options = joined;
            arguments = arguments[1..];
        }

        while (arguments is [var name, var value, .. var rest])
        {
            if (options.With(name, value) is not { } changed)
                return null;

            options = changed;
            arguments = rest;
        }

        return arguments.IsEmpty ? options : null;
    }

    /// <summary>Returns the invalid part of a command line.</summary>
    public static string FindNonsense(IEnumerable<string> arguments)
    {
        var options = arguments.SkipWhile(static argument => !argument.StartsWith("--", StringComparison.Ordinal)).Chunk(2);
        return string.Join(' ', options.FirstOrDefault(static option => option is not [var name, var value] || Defaults.With(name, value) == null) ?? arguments.Take(1));
    }

    /// <summary>
    /// Reads a link such as "thicket://HOST/?m=CODE", which leads to a team on a server. Without a host, it means the server of this program.
    /// </summary>
    public static RoleOptions? ReadLink(string link) =>
        !Uri.TryCreate(link, UriKind.Absolute, out var address) || address.Scheme != "thicket" ? null
        : address.Authority.Length == 0 ? Defaults with { Link = link }
        : Defaults.WithAddress(address.Authority) is { } options && Uri.CheckHostName(options.Host) != UriHostNameType.Unknown ? options with { Link = link }
        : null;

    private RoleOptions? With(string name, string value) => name switch
    {
        "--port" when ushort.TryParse(value, out var port) && port > 0 => this with { Port = port },
        "--name" when value.Length > 0 => this with { Name = value, IsGuest = true, IsMatch = true },
        "--fallback" when int.TryParse(value, out var failures) && failures >= 0 => this with { Fallback = failures },
        "--mode" when value.Length > 0 => this with { Mode = value, IsMatch = true },
        "--with" when !value.Contains(':') => this with { Luggage = value, IsGuest = true, IsMatch = true },
        "--animal" when value.Length > 0 => this with { Animal = value, IsGuest = true, IsMatch = true },
        _ => null,
    };

    private RoleOptions? WithAddress(string address)
    {
        // An IPv6 address contains colons, and needs brackets if a port follows.
        var colon = address.LastIndexOf(':');
        var hasPort = colon >= 0 && (address.IndexOf(':') == colon || address[colon - 1] == ']');
        var host = (hasPort ? address[..colon] : address).Trim('[', ']');
        var port = Port;
        return host.Length > 0 && host[0] != '-' && (!hasPort || (ushort.TryParse(address.AsSpan(colon + 1), out port) && port > 0))
            ? this with { Host = host, Port = port }
            : null;
    }
}
