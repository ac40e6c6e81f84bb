namespace Backend.Cluster;

/// <summary>The addresses and the key by which a member joins a cluster.</summary>
/// <param name="NatsAddress">The NATS server that carries the calls between members.</param>
/// <param name="EtcdAddresses">The etcd servers that hold the list of members, separated by commas.</param>
/// <param name="Key">The secret that all members share.</param>
public sealed record ClusterOptions(string NatsAddress, string EtcdAddresses, string Key)
{
    /// <summary>The prefix of all the cluster's names in NATS and etcd.</summary>
    public string Prefix { get; init; } = "vennor/";

    /// <summary>A role that only one member may hold at a time, such as keeping the accounts of all players; empty for none.</summary>
    public string Post { get; init; } = "";

    /// <summary>Called with the id of the member that already holds the post. This member is not listed and has to exit.</summary>
    public Action<string> PostTaken { get; init; } = static _ => { };

    /// <summary>The timeout of a call.</summary>
    public TimeSpan RequestTimeout { get; init; } = TimeSpan.FromSeconds(5);

    /// <summary>A member that sends no heartbeat for this long is removed from the list.</summary>
    public TimeSpan HeartbeatTimeToLive { get; init; } = TimeSpan.FromSeconds(30);

    /// <summary>The list is read completely at this interval, in case a change was missed.</summary>
    public TimeSpan SyncInterval { get; init; } = TimeSpan.FromSeconds(60);

    /// <summary>Logs each heartbeat of this member.</summary>
    public bool LogsHeartbeats { get; init; }

    /// <summary>Logs each complete read of the list.</summary>
    public bool LogsSyncs { get; init; }

    /// <summary>Logs the data of members that join and leave.</summary>
    public bool LogsDetails { get; init; }

    /// <summary>Receives measurements: name, tags and value.</summary>
    public Action<string, IReadOnlyDictionary<string, string>, double>? Measure { get; init; }

    /// <summary>Writes a log message, with an exception if there is one.</summary>
    public Action<string, Exception?> Log { get; init; } = static (_, _) => { };

    /// <summary>Returns addresses for the log, without the user names and passwords that they may contain.</summary>
    internal static string WithoutPasswords(string addresses) => string.Join(',', addresses.Split(',').Select(static address => address[(address.LastIndexOf('@') + 1)..]));
}
