using Game.Match.Hosting;

namespace Thicket;

/// <summary>What the command line says of a match.</summary>
/// <param name="Host">The server to join; empty when this program is one.</param>
/// <param name="Port">Where the server listens.</param>
/// <param name="Name">What the others call the player.</param>
/// <param name="Animal">The player's animal.</param>
/// <param name="Mode">The game mode of a match that this program hosts.</param>
/// <param name="Luggage">The player's items and upgrades.</param>
/// <param name="IsGuest">The player wants to be somebody else than in his account.</param>
/// <param name="IsMatch">The program goes straight into a match, past the menus.</param>
/// <param name="Link">What somebody has sent to the player, and he has opened.</param>
/// <param name="Fallback">How many ways to the server are made to fail, to try the next one out.</param>
internal sealed record RoleOptions(string Host, ushort Port, string Name, string Animal, int Fallback = 0, string Mode = "solo", string Luggage = "", bool IsGuest = false, bool IsMatch = false, string Link = "")
{
    private static RoleOptions Defaults => new("", new ServerDefines().ServerPort, Environment.UserName, "Lion");

    /// <summary>Reads what follows the role; none when something in it makes no sense.</summary>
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

    /// <summary>What a command line has that makes no sense.</summary>
    public static string FindNonsense(IEnumerable<string> arguments)
    {
        var options = arguments.SkipWhile(static argument => !argument.StartsWith("--", StringComparison.Ordinal)).Chunk(2);
        return string.Join(' ', options.FirstOrDefault(static option => option is not [var name, var value] || Defaults.With(name, value) == null) ?? arguments.Take(1));
    }

    /// <summary>Reads a link such as "thicket://HOST/?m=CODE", which leads to a team on a server; without a host it is that of this program.</summary>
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
        // An address of IPv6 has colons of its own and needs brackets when a port follows.
        var colon = address.LastIndexOf(':');
        var hasPort = colon >= 0 && (address.IndexOf(':') == colon || address[colon - 1] == ']');
        var host = (hasPort ? address[..colon] : address).Trim('[', ']');
        var port = Port;
        return host.Length > 0 && (!hasPort || (ushort.TryParse(address.AsSpan(colon + 1), out port) && port > 0))
            ? this with { Host = host, Port = port }
            : null;
    }
}
