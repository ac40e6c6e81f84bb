using Backend.Players;
using Backend.Shop;
using Backend.Web;
using Game.Account;
using Google.Protobuf;
using Protos;

namespace Backend.Hosting;

/// <summary>How a server of accounts is set up.</summary>
/// <param name="Config">The game configuration in force.</param>
/// <param name="File">Keeps the accounts; without one, they are gone with the server.</param>
public sealed record AccountServerOptions(ConfigGameInfo Config, string? File = null)
{
    private static readonly Announcement Nothing = new();

    /// <summary>When the file is damaged, everybody begins with a new account. A server for many stops instead: who comes before somebody has brought a backup would lose his old account for ever.</summary>
    public bool BeginsAnew { get; init; } = true;

    public TimeProvider Clock { get; init; } = TimeProvider.System;

    /// <summary>Draws what players win. One thread uses it.</summary>
    public Random Random { get; init; } = new SecretRandom();

    /// <summary>Hears what went wrong and where, for a log, without an exception if the words say it all. Players hear only that something did.</summary>
    public Action<string, Exception?> Report { get; init; } = static (_, _) => { };

    /// <summary>Hears by which setting players of an address are turned away, and the address, which may be a proxy that stands for all of them. It is told once an hour.</summary>
    public Action<string, string> LimitReached { get; init; } = static (_, _) => { };

    /// <summary>What match servers show to be taken for such; without one, none is.</summary>
    public string? RoomKey { get; init; }

    /// <summary>The game configuration of match servers, where it is not that of players.</summary>
    public ConfigGameInfo? RoomConfig { get; init; }

    /// <summary>Starts one more match server, since players wait and no room is free.</summary>
    public Action OpenRoom { get; init; } = static () => { };

    /// <summary>Tells how many matches all machines together can play at the same time; 0 where nobody knows.</summary>
    public Func<int> CountPlaces { get; init; } = static () => 0;

    /// <summary>Whoever plays alone may choose any game mode, also one that he has not unlocked.</summary>
    public bool AreModesOpen { get; init; }

    /// <summary>What players get for a code, which is in capitals; none for an unknown one.</summary>
    public Func<string, RewardList?> FindCode { get; init; } = static _ => null;

    /// <summary>What there is to say to all players; asked before every request, and so must be quick.</summary>
    public Func<Announcement> FindAnnouncement { get; init; } = static () => Nothing;

    /// <summary>The offers that players get.</summary>
    public OfferPlan Offers { get; init; } = new();

    /// <summary>What else players get in the course of time, a message for each feature.</summary>
    public IReadOnlyList<IMessage> Plans { get; init; } = [];

    /// <summary>Knows which payments in real money are genuine; without it, none is.</summary>
    public IReceiptValidator? Receipts { get; init; }

    /// <summary>Lets in whom a publisher knows; without it, everybody is a guest.</summary>
    public PublisherUsers? Publisher { get; init; }

    /// <inheritdoc cref="AccountLimits"/>
    public AccountLimits Limits { get; init; } = new();

    /// <summary>What anybody may read by HTTP at /files/, and features read for themselves.</summary>
    public EditedFiles? Files { get; init; }

    /// <summary>What those files can name that the server reads for itself; without it, they are only checked for how they are written.</summary>
    public KnownNames? Names { get; init; }

    /// <summary>Answers the requests of whoever tries the game out, which give him for nothing what others play for.</summary>
    public bool AllowsCheats { get; init; }

    /// <summary>For tests: every request makes sure that all it has changed is stored.</summary>
    public bool IsForTests { get; init; }

    internal HttpRoutes HttpRoutes { get; init; } = HttpRoutes.All;

    /// <inheritdoc cref="Storage.AccountSteps"/>
    internal IReadOnlyList<Action<PlayerAccount>> AccountSteps { get; init; } = Storage.AccountSteps.All;
}
