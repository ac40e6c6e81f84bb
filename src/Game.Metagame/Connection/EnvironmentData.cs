using Game.Account.Connection;

namespace Game.Metagame.Connection;

/// <summary>The addresses of the servers that the client uses; by default those of a server on the same machine.</summary>
public sealed record EnvironmentData
{
    public string Id { get; init; } = "production";
    public string Stack { get; init; } = "stable";

    /// <summary>The host of the metagame server. The player's login data is stored under this name.</summary>
    public string MetagameUrl { get; init; } = "localhost";

    /// <summary>True if the server runs in this process and stores the account on the player's own disk.</summary>
    public bool IsInThisProgram { get; init; }

    /// <summary>The base address of the account server's HTTP interface, without the slash at the end; empty if it has none.</summary>
    public string WebUrl { get; init; } = WebUrlOf("localhost");

    /// <summary>The address of game configurations. A configuration's hash is appended.</summary>
    public string ConfigUrl => $"{WebUrl}/config/";

    /// <summary>The address of content bundles, with {0} for the version and {1} for the name; empty if there are none.</summary>
    public string BundlesUrl { get; init; } = "";

    /// <summary>The address from which newer texts are downloaded; empty if there is none.</summary>
    public string RemoteAssetsApiUrl { get; init; } = "";

    public string ChatServerHost { get; init; } = "localhost";
    public int ChatServerPort { get; init; } = ConnectionSockets.ChatPort;
    public bool ChatUseSSL { get; init; } = true;

    /// <summary>The prefix of all chat rooms.</summary>
    public string ChatPrefix { get; init; } = "vennor";

    /// <summary>The address from which earlier chat messages are loaded.</summary>
    public string ChatHistoryServerHost => WebUrl;

    /// <summary>The <see cref="WebUrl"/> of a server on another machine.</summary>
    public static string WebUrlOf(string host) => $"https://{(host.Contains(':', StringComparison.Ordinal) ? $"[{host}]" : host)}:{ConnectionSockets.Port}";
}
