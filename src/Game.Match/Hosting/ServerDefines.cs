using System.Globalization;

namespace Game.Match.Hosting;

/// <summary>The settings of a match server, each of which an environment variable can change.</summary>
public sealed class ServerDefines
{
    /// <summary>Where UDP and TCP listen.</summary>
    public ushort ServerPort { get; set; } = Read<ushort>("SERVER_PORT", 7788);

    /// <summary>Where players reach this machine; empty when they do where they reach the metagame server.</summary>
    public string ServerHost { get; set; } = Read("SERVER_HOST", "");

    /// <summary>Only players of this machine come.</summary>
    public bool IsLoopback { get; set; }

    /// <summary>Where in the world the server stands.</summary>
    public string RoomRegion { get; set; } = Read("ROOM_REGION", "na");

    /// <summary>Players may use the developers' cheats.</summary>
    public bool CheatsEnabled { get; set; } = Read("CHEATS_ENABLED", false);

    /// <summary>Matches that one process hosts before it asks to be replaced.</summary>
    public int ReinitializeLimit { get; set; } = Read("REINITIALIZE_LIMIT", 7);

    /// <summary>Whoever died while his connection was lost may come back to look on.</summary>
    public bool ReconnectAsSpectator { get; set; } = Read("RECONNECT_AS_SPECTATOR", false);

    /// <summary>Which of several deployments beside each other the server belongs to.</summary>
    public string RoomStack { get; set; } = Read("STACK", Read("ROOM_STACK", "default"));

    /// <summary>The least that the log tells a cluster: 0 verbose, 1 debug, 2 information, 3 warning, 4 error, 5 fatal.</summary>
    public int ClusterLogLevel { get; set; } = Read("CLUSTER_LOG_LEVEL", 2);

    /// <summary>Connections that a server of accounts keeps at a time, two for each player who also chats; 0 for half of the files that it may have open.</summary>
    public int MostConnections { get; set; } = Read("MOST_CONNECTIONS", 0);

    /// <summary>How many of them may come from one address; 0 for a thousand where there are enough.</summary>
    public int ConnectionsPerAddress { get; set; } = Read("CONNECTIONS_PER_ADDRESS", 0);

    /// <summary>The accounts that players behind one address can make within three minutes; 0 for a hundred.</summary>
    public int NewAccountsPerAddress { get; set; } = Read("NEW_ACCOUNTS_PER_ADDRESS", 0);

    /// <summary>Guests who may be in one match from the same address; 0 for four.</summary>
    public int GuestsPerAddress { get; set; } = Read("GUESTS_PER_ADDRESS", 0);

    /// <summary>Guests may bring along items and upgrades that others have to earn.</summary>
    public bool GuestLuggage { get; set; } = Read("GUEST_LUGGAGE", false);

    /// <summary>Programs read the server's log rather than people.</summary>
    public bool IsLogCollected => IsInCluster || TollanEnabled || IsSet("CLUSTER_LOG_LEVEL");

    /// <summary>A room scheduler has started this server, which hosts matches and nothing else.</summary>
    public bool TollanEnabled { get; set; } = Read("TOLLAN_ENABLED", false);

    /// <summary>Where the room scheduler answers.</summary>
    public string TollanUrl { get; set; } = ReadUrl("TOLLAN_URL", "http://127.0.0.1:7780");

    /// <summary>What the room scheduler's machines and servers prove themselves with; it may be empty while all of them are on one machine.</summary>
    public string TollanToken { get; set; } = Read("TOLLAN_TOKEN", "");

    /// <summary>What the room scheduler calls this server; empty when somebody else has started it.</summary>
    public string TollanRoomId { get; set; } = Read("TOLLAN_ROOM_ID", "");

    /// <summary>Seconds between two words to the room scheduler.</summary>
    public int TollanPingInterval { get; set; } = ReadTime("TOLLAN_PING_INTERVAL", 30);

    /// <summary>So many words in a row may get lost before the server ends.</summary>
    public int TollanPingFailures { get; set; } = Read("TOLLAN_PING_FAILURES", int.MaxValue);

    /// <summary>Host and port of a matchmaker who wants to know this server's room; empty when there is none.</summary>
    public string MatchmakerUrl { get; set; } = Read("MATCHMAKER_URL", "");

    /// <summary>What that matchmaker calls the game.</summary>
    public string GameId { get; set; } = Read("GAME_ID", "vennor-china");

    /// <summary>What that matchmaker calls rooms like this one.</summary>
    public string RoomType { get; set; } = Read("ROOM_TYPE", "default");

    public bool StatsdEnabled { get; set; } = Read("STATSD_ENABLED", false);

    /// <summary>Host and port of whoever collects measurements.</summary>
    public string StatsdAddr { get; set; } = Read("STATSD_ADDR", "127.0.0.1:8125");

    /// <summary>What the names of all measurements begin with.</summary>
    public string StatsdPrefix { get; set; } = Read("STATSD_PREFIX", "vennor-china.");

    /// <summary>Where the server reports how each match went; empty when nobody wants to know.</summary>
    public string HttpMetaAddr { get; set; } = Read("HTTP_META_ADDR", "");

    /// <summary>The server belongs to a cluster, whose members find and call each other through etcd and NATS.</summary>
    public bool IsInCluster { get; set; } = IsSet("ETCD_ADDR") || IsSet("NATS_ADDR");

    /// <summary>The secret that all members of the cluster have; empty where they find it in the same file.</summary>
    public string ClusterKey { get; set; } = Read("CLUSTER_KEY", "");

    /// <summary>Where the members of the cluster are listed: one or more addresses of etcd, with commas between.</summary>
    public string EtcdAddr { get; set; } = Read("ETCD_ADDR", "http://127.0.0.1:4001");

    /// <summary>What the names of the cluster's entries begin with.</summary>
    public string EtcdPrefix { get; set; } = Read("ETCD_PREFIX", "vennor/");

    /// <summary>The seconds after which a member that says nothing is taken off the list.</summary>
    public int SdHeartbeatTtl { get; set; } = ReadTime("SD_HEARTBEAT_TTL", 30);

    /// <summary>The log tells of each sign of life.</summary>
    public bool SdLogHeartbeat { get; set; } = Read("SD_LOG_HEARTBEAT", false);

    /// <summary>The log tells whenever the list is read anew.</summary>
    public bool SdLogServerSync { get; set; } = Read("SD_LOG_SERVER_SYNC", false);

    /// <summary>The log tells all that is known of a member that comes or goes.</summary>
    public bool SdLogServerDetails { get; set; } = Read("SD_LOG_SERVER_DETAILS", false);

    /// <summary>The seconds after which the list is read anew, whatever was heard of changes.</summary>
    public int SdSyncServersInterval { get; set; } = ReadTime("SD_SYNC_SERVERS_INTERVAL", 60);

    /// <summary>Where the calls between members go through: an address of NATS.</summary>
    public string NatsAddr { get; set; } = Read("NATS_ADDR", "nats://127.0.0.1:4222");

    /// <summary>The milliseconds that a call may take.</summary>
    public int RpcReqTimeout { get; set; } = ReadTime("RPC_REQ_TIMEOUT", 5000);

    private static bool IsSet(string variable) => !string.IsNullOrEmpty(Environment.GetEnvironmentVariable(variable));

    private static string ReadUrl(string variable, string standard)
    {
        var text = Read(variable, standard);
        return Uri.TryCreate(text, UriKind.Absolute, out var address) && (address.Scheme == Uri.UriSchemeHttp || address.Scheme == Uri.UriSchemeHttps)
            ? text
            : throw new SettingException($"The environment variable {variable} is \"{text}\", which does not begin with http://.");
    }

    /// <summary>What happens again and again must leave the others some time.</summary>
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
            : throw new SettingException($"The environment variable {variable} is \"{text}\", which cannot be read as {typeof(T).Name}.");
    }
}
