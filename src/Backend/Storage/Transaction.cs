using Backend.Hosting;
using Game.Account.Connection;
using Game.Account.Routes;
using Google.Protobuf;

namespace Backend.Storage;

/// <summary>The changes of one request, which are stored completely or not at all.</summary>
/// <remarks>Transactions run one at a time, so changing two accounts needs no locks. Code inside must never wait.</remarks>
/// <param name="origin">The caller's address, see <see cref="Hosting.Origin"/>; null for the server's own work.</param>
internal sealed class Transaction(World world, string? origin = null)
{
    /// <summary>Factor from the limit of a single player to the limit of an address.
    /// Even many people behind it do not all reach their limits at once.</summary>
    private const int PlayersPerAddress = 20;

    private readonly Dictionary<string, Participant> _players = [];
    private readonly List<Action> _afterwards = [];
    private readonly long _sizeBefore = origin == null ? 0 : world.Database.Size;

    /// <summary>The time in Unix seconds, constant during the transaction.</summary>
    public long Now { get; } = world.ReadTime();

    /// <summary>The caller's address, see <see cref="Hosting.Origin"/>; null for the server's own work.</summary>
    public string? Origin => origin;

    public Random Random => world.Options.Random;

    /// <summary>For a feature's own tables. Accounts are stored automatically.</summary>
    public Database Database => world.Database;

    /// <inheritdoc cref="Hosting.World.Get"/>
    public T Shared<T>() where T : class => world.Get<T>();

    public World World => world;

    /// <summary>True if the request was refused. Its changes and its messages to players are dropped.</summary>
    public bool IsRevoked { get; private set; }

    /// <summary>A player with the account; null if the id is unknown.</summary>
    public Participant? Find(string playerId)
    {
        if (!_players.TryGetValue(playerId, out var player) && Participant.Open(world, this, playerId) is { } opened)
            _players.Add(playerId, player = opened);

        return player;
    }

    /// <summary>Finds a player by the first eight characters of the id, which are unique.</summary>
    public Participant? FindByShortId(string shortId) =>
        world.Database.Find("SELECT id FROM players WHERE id > ?1 AND id < ?1 || 'g'", shortId) is string id ? Find(id) : null;

    /// <summary>Finds the player whose account has this token.</summary>
    public Participant? FindByToken(string token) =>
        world.Database.Find("SELECT id FROM players WHERE token = ?1", LoginToken.HashOf(token)) is string id ? Find(id) : null;

    /// <summary>Replaces an account's token, unless the new one already belongs to an account.</summary>
    public void ChangeToken(string from, string to) =>
        world.Database.Change("UPDATE OR IGNORE players SET token = ?2 WHERE token = ?1", LoginToken.HashOf(from), LoginToken.HashOf(to));

    /// <summary>Makes an action idempotent: true only the first time.</summary>
    /// <param name="deed">A unique name of the action, which ends with the player's id: "code:" + code + player.</param>
    public bool Once(string deed) => world.Database.Change("INSERT OR IGNORE INTO deeds VALUES (?1)", deed) > 0;

    /// <summary>Runs an action after the transaction is stored, for effects that cannot be rolled back.</summary>
    public void Afterwards(Action action) => _afterwards.Add(action);

    /// <summary>Sends a message to a player after the transaction is stored and
    /// before the request is answered. Dropped if the player is offline.</summary>
    public void Send<T>(string playerId, Push<T> push, T message) where T : IMessage<T>, new()
    {
        // The handler may still change the message.
        var told = message.Clone();
        Afterwards(() => world.Sessions.Find(playerId)?.Send(push, told));
    }

    public void Revoke()
    {
        IsRevoked = true;
        _afterwards.Clear();
    }

    /// <exception cref="RequestException">The caller's address has stored too much data.</exception>
    public void Store()
    {
        foreach (var player in _players.Values)
            player.Store();

        if (origin != null && world.Database.Size - _sizeBefore is > 0 and var growth && !world.Limiter.Take($"growth:{origin}", world.Options.Limits.Growth, growth))
        {
            world.Options.LimitReached(AccountLimits.AccountsSetting, origin);
            throw new RequestException(QuenzaCodes.TooMany, "Nothing more from there for a while.");
        }
    }

    /// <summary>Counts an action of a player; false beyond the limit of the player or of the address.</summary>
    /// <param name="deed">The name of the limited action.</param>
    public bool Count(string deed, string playerId, RateLimit limit) =>
        Allows(deed, playerId, limit)
        && world.Limiter.Take($"{deed}:{playerId}", limit)
        && (origin == null || world.Limiter.Take($"{deed}:{origin}", OfCrowd(limit)));

    /// <summary>True if the player is below the limit. Counts nothing.</summary>
    /// <inheritdoc cref="Count"/>
    public bool Allows(string deed, string playerId, RateLimit limit) =>
        world.Limiter.Allows($"{deed}:{playerId}", limit) && (origin == null || world.Limiter.Allows($"{deed}:{origin}", OfCrowd(limit)));

    /// <remarks>The changes are already stored, so the request succeeds even if one of these actions fails.</remarks>
    public void Finish()
    {
        foreach (var action in _afterwards)
        {
            try
            {
                action();
            }
            catch (Exception fault)
            {
                world.Options.Report("A change was stored, but a step after it failed", fault);
            }
        }
    }

    private static RateLimit OfCrowd(RateLimit limit) => limit with { Most = PlayersPerAddress * limit.Most };

    /// <summary>Creates an account with the hash of its login token.</summary>
    public Participant Create(string playerId, byte[] tokenHash)
    {
        var player = Participant.Create(world, this, playerId, tokenHash);
        _players.Add(playerId, player);
        return player;
    }
}
