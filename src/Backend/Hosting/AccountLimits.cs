namespace Backend.Hosting;

/// <summary>What a server grants to everybody behind one address and to all together, so that nobody can take it from the others.</summary>
public sealed record AccountLimits
{
    /// <summary>The setting by which operators raise <see cref="Connections"/>.</summary>
    public const string AllConnectionsSetting = "MOST_CONNECTIONS";

    /// <summary>The setting for <see cref="ConnectionsPerAddress"/>.</summary>
    public const string ConnectionsSetting = "CONNECTIONS_PER_ADDRESS";

    /// <summary>The setting for <see cref="NewAccounts"/>, and <see cref="Growth"/> with it.</summary>
    public const string AccountsSetting = "NEW_ACCOUNTS_PER_ADDRESS";

    private const int MostConnections = 20_000;

    /// <summary>Enough for a thousand phones behind one router of their network, whose players also chat with their clans.</summary>
    private const int MostOfOneOrigin = 2500;

    private const double ShareOfMatches = 0.75;
    private const int KilobytesPerAccount = 7;
    private const int FilesWithoutLimit = 10_000;

    /// <summary>Connections at a time: each player has one for his account and one for his clan's chat. Databases, matches and logs need files beside them.</summary>
    public int Connections { get; init; } = Math.Min(MostConnections, FindMostFiles() / 2);

    /// <summary>How many of them may come from one address, behind which a whole school may be.</summary>
    public int ConnectionsPerAddress { get; init; } = Math.Min(MostOfOneOrigin, FindMostFiles() / 8);

    /// <summary>How many of them come in at the same time. A program that starts opens a few connections at once; hundreds of them let all others be answered in between.</summary>
    public int VisitsAtOnce => Math.Max(8, ConnectionsPerAddress / 300);

    /// <summary>How fast one connection may ask. A program that has just started asks for much at once; who goes on like that is no player, and waits.</summary>
    public RateLimit Requests { get; init; } = new(100, 5);

    /// <summary>How many pages and files are looked up for one address at a time.</summary>
    public int SearchesPerAddress => Math.Max(2, ConnectionsPerAddress / 1250);

    /// <summary>The accounts that one address can make.</summary>
    public RateLimit NewAccounts { get; init; } = new(100, 180);

    /// <summary>The kilobytes by which all that comes from one address can make the accounts grow on the disk, most of which new ones need.</summary>
    public RateLimit Growth => NewAccounts with { Most = KilobytesPerAccount * NewAccounts.Most };

    /// <summary>The share of all matches that players of one address can begin, so that some are left to others. It grows where operators have set the connections for a proxy.</summary>
    public double MatchesPerAddress { get; private init; } = ShareOfMatches;

    /// <summary>Guests who may be in one match from the same address. They cost nothing, and take places.</summary>
    public int GuestsPerAddress { get; init; } = 4;

    /// <summary>Guests may bring along what players with an account have to earn.</summary>
    public bool GuestsBringLuggage { get; init; }

    /// <summary>Takes over what whoever runs the server has set; what is 0 stays as it is.</summary>
    public AccountLimits With(int connections, int connectionsPerAddress, int newAccountsPerAddress, int guestsPerAddress) => this with
    {
        Connections = connections > 0 ? connections : Connections,
        ConnectionsPerAddress = connectionsPerAddress > 0 ? connectionsPerAddress : ConnectionsPerAddress,
        MatchesPerAddress = connectionsPerAddress > 0 ? Math.Max(ShareOfMatches, connectionsPerAddress / (double)(connections > 0 ? connections : Connections)) : MatchesPerAddress,
        NewAccounts = newAccountsPerAddress > 0 ? NewAccounts with { Most = newAccountsPerAddress } : NewAccounts,
        GuestsPerAddress = guestsPerAddress > 0 ? guestsPerAddress : GuestsPerAddress,
    };

    /// <summary>The files and sockets that this program may have open.</summary>
    private static int FindMostFiles()
    {
        const string Limits = "/proc/self/limits";
        var line = File.Exists(Limits) ? File.ReadLines(Limits).FirstOrDefault(static line => line.StartsWith("Max open files", StringComparison.Ordinal)) : null;
        return line != null && int.TryParse(line.Split(' ', StringSplitOptions.RemoveEmptyEntries)[3], out var files) ? files : FilesWithoutLimit;
    }
}
