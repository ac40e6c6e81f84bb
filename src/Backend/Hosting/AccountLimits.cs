namespace Backend.Hosting;

/// <summary>Limits for one address and for all callers together, so that no caller can use up the server.</summary>
public sealed record AccountLimits
{
    /// <summary>The name of the operator's setting for <see cref="Connections"/>.</summary>
    public const string AllConnectionsSetting = "MOST_CONNECTIONS";

    /// <summary>The name of the setting for <see cref="ConnectionsPerAddress"/>.</summary>
    public const string ConnectionsSetting = "CONNECTIONS_PER_ADDRESS";

    /// <summary>The name of the setting for <see cref="NewAccounts"/>, which also raises <see cref="Growth"/>.</summary>
    public const string AccountsSetting = "NEW_ACCOUNTS_PER_ADDRESS";

    private const int MostConnections = 20_000;

    /// <summary>The most connections from one address. A thousand phones may share the address
    /// of a mobile network, each with a second connection for the clan chat.</summary>
    private const int MostOfOneOrigin = 2500;

    private const double ShareOfMatches = 0.75;
    private const int KilobytesPerAccount = 7;
    private const int FilesWithoutLimit = 10_000;

    /// <summary>The number of open connections. Each player has one for the account and one for
    /// the clan chat. The process also needs files for databases, matches and logs.</summary>
    public int Connections { get; init; } = Math.Min(MostConnections, FindMostFiles() / 2);

    /// <summary>The number of open connections from one address, which may serve a whole school.</summary>
    public int ConnectionsPerAddress { get; init; } = Math.Min(MostOfOneOrigin, FindMostFiles() / 8);

    /// <summary>The number of connections from one address that can be set up at the same time. A starting
    /// client opens a few at once; hundreds have to queue, so that others are answered in between.</summary>
    public int VisitsAtOnce => Math.Max(8, ConnectionsPerAddress / 300);

    /// <summary>The request rate of one connection. The burst is for clients that have just started. Faster callers are slowed down.</summary>
    public RateLimit Requests { get; init; } = new(100, 5);

    /// <summary>The number of pages and files served to one address at a time.</summary>
    public int SearchesPerAddress => Math.Max(2, ConnectionsPerAddress / 1250);

    /// <summary>The time without a request after which an HTTP connection is closed.</summary>
    /// <remarks>HTTP callers never log in, and places for callers without a login are few. With long pauses,
    /// the regular requests of ten thousand players would push out each other, and players who log in.</remarks>
    public TimeSpan LongestPause { get; init; } = TimeSpan.FromSeconds(5);

    /// <summary>The number of accounts that one address can create.</summary>
    public RateLimit NewAccounts { get; init; } = new(100, 180);

    /// <summary>The kilobytes by which requests from one address can make the stored accounts grow. New accounts need most of them.</summary>
    public RateLimit Growth => NewAccounts with { Most = KilobytesPerAccount * NewAccounts.Most };

    /// <summary>The share of all matches, from 0 to 1, that players of one address can start.
    /// It grows with the connections per address, which operators raise for a proxy.</summary>
    public double MatchesPerAddress { get; private init; } = ShareOfMatches;

    /// <summary>The number of guests from one address in the same match. Guests need no account, and would otherwise take all places.</summary>
    public int GuestsPerAddress { get; init; } = 4;

    /// <summary>True if guests may bring equipment that players with an account have to earn.</summary>
    public bool GuestsBringLuggage { get; init; }

    /// <summary>Applies the operator's settings; 0 keeps the default.</summary>
    public AccountLimits With(int connections, int connectionsPerAddress, int newAccountsPerAddress, int guestsPerAddress) => this with
    {
        Connections = connections > 0 ? connections : Connections,
        ConnectionsPerAddress = connectionsPerAddress > 0 ? connectionsPerAddress : ConnectionsPerAddress,
        MatchesPerAddress = connectionsPerAddress > 0 ? Math.Max(ShareOfMatches, connectionsPerAddress / (double)(connections > 0 ? connections : Connections)) : MatchesPerAddress,
        NewAccounts = newAccountsPerAddress > 0 ? NewAccounts with { Most = newAccountsPerAddress } : NewAccounts,
        GuestsPerAddress = guestsPerAddress > 0 ? guestsPerAddress : GuestsPerAddress,
    };

    /// <summary>The number of files and sockets that this process may open.</summary>
    private static int FindMostFiles()
    {
        const string Limits = "/proc/self/limits";
        var line = File.Exists(Limits) ? File.ReadLines(Limits).FirstOrDefault(static line => line.StartsWith("Max open files", StringComparison.Ordinal)) : null;
        return line != null && int.TryParse(line.Split(' ', StringSplitOptions.RemoveEmptyEntries)[3], out var files) ? files : FilesWithoutLimit;
    }
}
