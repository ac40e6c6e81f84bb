using Game.Account.Connection;

namespace Game.Metagame.Connection;

/// <summary>The servers that this program talks to; unless told otherwise, those of a server on the same machine.</summary>
public sealed record EnvironmentData
{
    public string Id { get; init; } = "production";
    public string Stack { get; init; } = "stable";

    /// <summary>The host of the metagame server. What the player needs to log in is kept under its name.</summary>
    public string MetagameUrl { get; init; } = "localhost";

    /// <summary>The server runs in this program and keeps the account on the player's own disk.</summary>
    public bool IsInThisProgram { get; init; }

    /// <summary>The address of what the server of the accounts answers by HTTP, up to the slash; empty where it answers nothing.</summary>
    public string WebUrl { get; init; } = WebUrlOf("localhost");

    /// <summary>The address of the game configurations, up to the hash of one.</summary>
    public string ConfigUrl => $"{WebUrl}/config/";

    /// <summary>The address of the bundles of content, in which {0} and {1} stand for a version and a name; empty where there are none.</summary>
    public string BundlesUrl { get; init; } = "";

    /// <summary>The address that has newer texts; empty where there is none.</summary>
    public string RemoteAssetsApiUrl { get; init; } = "";

    public string ChatServerHost { get; init; } = "localhost";
    public int ChatServerPort { get; init; } = ConnectionSockets.ChatPort;
    public bool ChatUseSSL { get; init; } = true;

    /// <summary>What the names of all chat rooms begin with.</summary>
    public string ChatPrefix { get; init; } = "vennor";

    /// <summary>The address at which earlier messages are found.</summary>
    public string ChatHistoryServerHost => WebUrl;

    /// <summary>The <see cref="WebUrl"/> of a server on another machine.</summary>
    public static string WebUrlOf(string host) => $"https://{(host.Contains(':', StringComparison.Ordinal) ? $"[{host}]" : host)}:{ConnectionSockets.Port}";
}
