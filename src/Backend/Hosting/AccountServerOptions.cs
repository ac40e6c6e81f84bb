using Backend.Players;
using Backend.Shop;
using Backend.Web;
using Game.Account;
using Google.Protobuf;
using Protos;

namespace Backend.Hosting;

/// <summary>The options of an account server.</summary>
/// <param name="Config">The game configuration in force.</param>
/// <param name="File">The file that stores the accounts; without one, they are lost when the server ends.</param>
public sealed record AccountServerOptions(ConfigGameInfo Config, string? File = null)
{
    private static readonly Announcement Nothing = new();

    /// <summary>Begins with empty accounts when the file is damaged. A public server stops instead:
    /// players who logged in before a backup is restored would lose their old accounts for good.</summary>
    public bool BeginsAnew { get; init; } = true;

    public TimeProvider Clock { get; init; } = TimeProvider.System;

    /// <summary>The random source for rewards. Used by one thread only.</summary>
    public Random Random { get; init; } = new SecretRandom();

    /// <summary>Receives errors for a log: what failed, and an exception unless the
    /// text says everything. Players see only that an error occurred.</summary>
    public Action<string, Exception?> Report { get; init; } = static (_, _) => { };

    /// <summary>Receives what operators have decided or mended, for a log.</summary>
    public Action<string> Note { get; init; } = static _ => { };

    /// <summary>Called, at most once an hour, with the setting whose limit turned players
    /// away and their address, which may be a proxy that stands for all players.</summary>
    public Action<string, string> LimitReached { get; init; } = static (_, _) => { };

    /// <summary>The key by which match servers authenticate; without one, none is accepted.</summary>
    public string? RoomKey { get; init; }

    /// <summary>The game configuration of match servers; null if it is the players' one.</summary>
    public ConfigGameInfo? RoomConfig { get; init; }

    /// <summary>Starts another match server when players wait and no room is free.</summary>
    public Action OpenRoom { get; init; } = static () => { };

    /// <summary>Returns the number of matches that all machines together can run; 0 if unknown.</summary>
    public Func<int> CountPlaces { get; init; } = static () => 0;

    /// <summary>True if all game modes can be chosen without unlocking them, for a player alone.</summary>
    public bool AreModesOpen { get; init; }

    /// <summary>Returns the rewards of a code, which is given in capitals; null for an unknown code.</summary>
    public Func<string, RewardList?> FindCode { get; init; } = static _ => null;

    /// <summary>Returns the current announcement. Called before every request, so it has to be fast.</summary>
    public Func<Announcement> FindAnnouncement { get; init; } = static () => Nothing;

    /// <summary>The offers that players get.</summary>
    public OfferPlan Offers { get; init; } = new();

    /// <summary>The plans of further features, one message for each.</summary>
    public IReadOnlyList<IMessage> Plans { get; init; } = [];

    /// <summary>Validates receipts of real-money payments; without it, none is accepted.</summary>
    public IReceiptValidator? Receipts { get; init; }

    /// <summary>Logs in players with a publisher account; without it, everybody is a guest.</summary>
    public PublisherUsers? Publisher { get; init; }

    /// <inheritdoc cref="AccountLimits"/>
    public AccountLimits Limits { get; init; } = new();

    /// <summary>Edited files, which anybody can read by HTTP at /files/ and which features read themselves.</summary>
    public EditedFiles? Files { get; init; }

    /// <summary>The names that edited files may refer to; without them, only the files' format is checked.</summary>
    public KnownNames? Names { get; init; }

    /// <summary>True if the server answers cheat requests, which give for free what players otherwise have to earn.</summary>
    public bool AllowsCheats { get; init; }

    /// <summary>For tests: after every request, checks that all changes are marked for storing.</summary>
    public bool IsForTests { get; init; }

    internal HttpRoutes HttpRoutes { get; init; } = HttpRoutes.All;

    /// <inheritdoc cref="Storage.AccountSteps"/>
    internal IReadOnlyList<Action<PlayerAccount>> AccountSteps { get; init; } = Storage.AccountSteps.All;
}
