using System.Globalization;

namespace Game.Match.Hosting;

/// <summary>The settings of a match server. An environment variable can change each of them.</summary>
public sealed class ServerDefines
{
    /// <summary>The port for UDP and TCP.</summary>
    public ushort ServerPort { get; set; } = Read<ushort>("SERVER_PORT", 7788);

    /// <summary>The host name by which players reach this machine; empty if it is that of the metagame server.</summary>
    public string ServerHost { get; set; } = Read("SERVER_HOST", "");

    /// <summary>Accepts connections from this machine only.</summary>
    public bool IsLoopback { get; set; }

    /// <summary>The region of the world in which the server stands.</summary>
    public string RoomRegion { get; set; } = Read("ROOM_REGION", "na");

    /// <summary>Whether players may use the developers' cheats.</summary>
    public bool CheatsEnabled { get; set; } = Read("CHEATS_ENABLED", false);

    /// <summary>Matches that one process hosts before it asks to be replaced.</summary>
    public int ReinitializeLimit { get; set; } = Read("REINITIALIZE_LIMIT", 7);

    /// <summary>Whether players who died while disconnected may return as spectators.</summary>
    public bool ReconnectAsSpectator { get; set; } = Read("RECONNECT_AS_SPECTATOR", false);

    /// <summary>The name of the deployment to which the server belongs, where several run side by side.</summary>
    public string RoomStack { get; set; } = Read("STACK", Read("ROOM_STACK", "default"));

    /// <summary>The lowest level that is logged in a cluster: 0 verbose, 1 debug, 2 information, 3 warning, 4 error, 5 fatal.</summary>
    public int ClusterLogLevel { get; set; } = Read("CLUSTER_LOG_LEVEL", 2);

    /// <summary>The most connections to an account server, two for each player who also chats; 0 for half of its limit of open files.</summary>
    public int MostConnections { get; set; } = Read("MOST_CONNECTIONS", 0);

    /// <summary>The most connections from one address; 0 for 2500, or fewer if the server may open few files.</summary>
    public int ConnectionsPerAddress { get; set; } = Read("CONNECTIONS_PER_ADDRESS", 0);

    /// <summary>The most accounts that one address can create within three minutes; 0 for a hundred.</summary>
    public int NewAccountsPerAddress { get; set; } = Read("NEW_ACCOUNTS_PER_ADDRESS", 0);

    /// <summary>The most guests from one address in one match; 0 for four.</summary>
    public int GuestsPerAddress { get; set; } = Read("GUESTS_PER_ADDRESS", 0);

    /// <summary>Whether guests may use items and upgrades that other players have to earn.</summary>
    public bool GuestLuggage { get; set; } = Read("GUEST_LUGGAGE", false);

    /// <summary>Whether the log is written for a collector, not for people.</summary>
    public bool IsLogCollected => IsInCluster || TollanEnabled || IsSet("CLUSTER_LOG_LEVEL");

    /// <summary>Whether a room scheduler has started this server, which then hosts matches and nothing else.</summary>
    public bool TollanEnabled { get; set; } = Read("TOLLAN_ENABLED", false);

    /// <summary>The address of the room scheduler.</summary>
    public string TollanUrl { get; set; } = ReadUrl("TOLLAN_URL", "http://127.0.0.1:7780");

    /// <summary>The secret that machines and servers send to the room scheduler; may be empty while all of them run on one machine.</summary>
    public string TollanToken { get; set; } = Read("TOLLAN_TOKEN", "");

    /// <summary>The id that the room scheduler has given this server; empty if it was started in another way.</summary>
    public string TollanRoomId { get; set; } = Read("TOLLAN_ROOM_ID", "");

    /// <summary>Seconds between two pings to the room scheduler.</summary>
    public int TollanPingInterval { get; set; } = ReadTime("TOLLAN_PING_INTERVAL", 30);

    /// <summary>The number of failed pings in a row after which the server exits.</summary>
    public int TollanPingFailures { get; set; } = Read("TOLLAN_PING_FAILURES", int.MaxValue);

    /// <summary>Host and port of a matchmaker that wants to know this server's room; empty for none.</summary>
    public string MatchmakerUrl { get; set; } = Read("MATCHMAKER_URL", "");

    /// <summary>The name of the game for that matchmaker.</summary>
    public string GameId { get; set; } = Read("GAME_ID", "vennor-china");

    /// <summary>The type of this room for that matchmaker.</summary>
    public string RoomType { get; set; } = Read("ROOM_TYPE", "default");

    public bool StatsdEnabled { get; set; } = Read("STATSD_ENABLED", false);

    /// <summary>Host and port of the statsd server that collects metrics.</summary>
    public string StatsdAddr { get; set; } = Read("STATSD_ADDR", "127.0.0.1:8125");

    /// <summary>The prefix of all metric names.</summary>
    public string StatsdPrefix { get; set; } = Read("STATSD_PREFIX", "vennor-china.");

    /// <summary>The address to which the server reports how each match went; empty for none.</summary>
    public string HttpMetaAddr { get; set; } = ReadUrl("HTTP_META_ADDR", "");

    /// <summary>Whether the server belongs to a cluster, whose members find and call each other through etcd and NATS.</summary>
    public bool IsInCluster { get; set; } = IsSet("ETCD_ADDR") || IsSet("NATS_ADDR");

    /// <summary>The secret that all members of the cluster share; empty if they read it from the same file.</summary>
    public string ClusterKey { get; set; } = Read("CLUSTER_KEY", "");

    /// <summary>The addresses of etcd, where the members of the cluster are listed, separated by commas.</summary>
    public string EtcdAddr { get; set; } = ReadAddresses("ETCD_ADDR", "http://127.0.0.1:4001", "http", "https", "static", "dns", "discovery-srv");

    /// <summary>The prefix of the cluster's entries in etcd.</summary>
    public string EtcdPrefix { get; set; } = Read("ETCD_PREFIX", "vennor/");

    /// <summary>Seconds without a heartbeat after which a member is removed from the list.</summary>
    public int SdHeartbeatTtl { get; set; } = ReadTime("SD_HEARTBEAT_TTL", 30);

    /// <summary>Logs each heartbeat.</summary>
    public bool SdLogHeartbeat { get; set; } = Read("SD_LOG_HEARTBEAT", false);

    /// <summary>Logs each time that the list is read again.</summary>
    public bool SdLogServerSync { get; set; } = Read("SD_LOG_SERVER_SYNC", false);

    /// <summary>Logs all details of members that join or leave.</summary>
    public bool SdLogServerDetails { get; set; } = Read("SD_LOG_SERVER_DETAILS", false);

    /// <summary>Seconds after which the list is read again, in case a notification of a change was lost.</summary>
    public int SdSyncServersInterval { get; set; } = ReadTime("SD_SYNC_SERVERS_INTERVAL", 60);

    /// <summary>The address of NATS, which carries the calls between members.</summary>
    public string NatsAddr { get; set; } = ReadAddresses("NATS_ADDR", "nats://127.0.0.1:4222", "nats", "tls", "ws", "wss");

    /// <summary>The timeout of a call in milliseconds.</summary>
    public int RpcReqTimeout { get; set; } = ReadTime("RPC_REQ_TIMEOUT", 5000);

    private static bool IsSet(string variable) => !string.IsNullOrEmpty(Environment.GetEnvironmentVariable(variable));

    private static string ReadUrl(string variable, string standard)
    {
        var text = Read(variable, standard);
        return text == standard || (Uri.TryCreate(text, UriKind.Absolute, out var address) && (address.Scheme == Uri.UriSchemeHttp || address.Scheme == Uri.UriSchemeHttps))
            ? text
            : throw new SettingException($"The environment variable {variable} is \"{text}\", which does not begin with http://.");
    }

    /// <summary>Reads addresses that are separated by commas.</summary>
    /// <param name="schemes">The possible schemes. An address without any has the first one.</param>
    private static string ReadAddresses(string variable, string standard, params string[] schemes)
    {
        var text = Read(variable, standard);
        var addresses = text.Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);
        foreach (var address in addresses)
        {
            // In "nats:/10.0.0.1", the host would be taken for a path.
            var hasScheme = address.Contains("://");
            if (Uri.TryCreate(hasScheme ? address : $"{schemes[0]}://{address}", UriKind.Absolute, out var parsed) && schemes.Contains(parsed.Scheme) && (hasScheme || parsed.AbsolutePath.Length <= 1))
                continue;

            // A comma or slash in a password splits the address, so quoting a part of it could show the password.
            throw new SettingException(text.Contains('@')
                ? $"The environment variable {variable} contains something other than addresses such as {standard}. In a password, write characters such as / and , as %2F and %2C."
                : $"The environment variable {variable} contains \"{address}\", which is no address such as {standard}.");
        }

        return string.Join(',', addresses);
    }

    /// <summary>Reads an interval or a timeout. Zero would repeat without a pause, so it must be at least 1.</summary>
    private static int ReadTime(string variable, int standard)
    {
        var time = Read(variable, standard);
        return time > 0 ? time : throw new SettingException($"The environment variable {variable} is {time}, and has to be 1 or more.");
    }

    private static T Read<T>(string variable, T standard) where T : IParsable<T>
    {
        var text = Environment.GetEnvironmentVariable(variable);
        if (string.IsNullOrEmpty(text))
            return standard;

        return T.TryParse(text, CultureInfo.InvariantCulture, out var value)
            ? value
            : throw new SettingException($"The environment variable {variable} is \"{text}\", which is {(standard is bool ? "neither true nor false" : "no possible number")}.");
    }
}
