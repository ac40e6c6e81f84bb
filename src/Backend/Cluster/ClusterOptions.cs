namespace Backend.Cluster;

/// <summary>Where the members of a cluster meet, and what they prove themselves with.</summary>
/// <param name="NatsAddress">Where calls between them go through.</param>
/// <param name="EtcdAddresses">Where they are listed; with commas between, if there are several.</param>
/// <param name="Key">The secret that all of them have, and nobody else.</param>
public sealed record ClusterOptions(string NatsAddress, string EtcdAddresses, string Key)
{
    /// <summary>What the names of everything begin with that belongs to the cluster.</summary>
    public string Prefix { get; init; } = "vennor/";

    /// <summary>What only one member may do at a time, such as keeping the accounts of all players; empty for those who are many.</summary>
    public string Post { get; init; } = "";

    /// <summary>Hears of the member that holds the post, and is there: this one has to go, and is not listed meanwhile.</summary>
    public Action<string> PostTaken { get; init; } = static _ => { };

    /// <summary>A call may take so long.</summary>
    public TimeSpan RequestTimeout { get; init; } = TimeSpan.FromSeconds(5);

    /// <summary>After so long, a member that says nothing is taken off the list.</summary>
    public TimeSpan HeartbeatTimeToLive { get; init; } = TimeSpan.FromSeconds(30);

    /// <summary>After so long, the list is read anew, whatever was heard of changes.</summary>
    public TimeSpan SyncInterval { get; init; } = TimeSpan.FromSeconds(60);

    /// <summary>Hears each sign of life that this member gives.</summary>
    public bool LogsHeartbeats { get; init; }

    /// <summary>Hears whenever the list was read anew.</summary>
    public bool LogsSyncs { get; init; }

    /// <summary>Hears all that is known of members that come and go.</summary>
    public bool LogsDetails { get; init; }

    /// <summary>Takes measurements: their name, their tags and the value.</summary>
    public Action<string, IReadOnlyDictionary<string, string>, double>? Measure { get; init; }

    /// <summary>Writes to a log, with the fault if it tells of one.</summary>
    public Action<string, Exception?> Log { get; init; } = static (_, _) => { };
}
