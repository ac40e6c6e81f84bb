using Backend.Hosting;
using Game.Account.Connection;
using Game.Account.Routes;
using Google.Protobuf;

namespace Backend.Storage;

/// <summary>Everything that one request reads and changes: it is stored whole, or nothing of it is.</summary>
/// <remarks>No other one runs meanwhile, so whoever changes two accounts need not think of locks. Nothing in it may wait.</remarks>
/// <param name="origin">The address for which it is done, see <see cref="Hosting.Origin"/>; none for the server's own affairs.</param>
internal sealed class Transaction(World world, string? origin = null)
{
    /// <summary>So many players behind one address do the same thing as fast as they can, if they are no machines.</summary>
    private const int Crowd = 20;

    private readonly Dictionary<string, Participant> _players = [];
    private readonly List<Action> _afterwards = [];
    private readonly long _sizeBefore = origin == null ? 0 : world.Database.Size;

    /// <summary>The time in Unix seconds, which does not pass meanwhile.</summary>
    public long Now { get; } = world.ReadTime();

    /// <summary>The address for which it is done, see <see cref="Hosting.Origin"/>; none for the server's own affairs.</summary>
    public string? Origin => origin;

    public Random Random => world.Options.Random;

    /// <summary>For tables of a feature's own. Accounts are stored by themselves.</summary>
    public Database Database => world.Database;

    /// <inheritdoc cref="Hosting.World.Get"/>
    public T Shared<T>() where T : class => world.Get<T>();

    public World World => world;

    /// <summary>The request was refused: nothing of it is stored, and nobody hears of it but who asked.</summary>
    public bool IsRevoked { get; private set; }

    /// <summary>A player with his account; none when nobody has this id.</summary>
    public Participant? Find(string playerId)
    {
        if (!_players.TryGetValue(playerId, out var player) && Participant.Open(world, this, playerId) is { } opened)
            _players.Add(playerId, player = opened);

        return player;
    }

    /// <summary>A player by the first eight characters of his id, which no other one has.</summary>
    public Participant? FindByShortId(string shortId) =>
        world.Database.Find("SELECT id FROM players WHERE id > ?1 AND id < ?1 || 'g'", shortId) is string id ? Find(id) : null;

    /// <summary>The player whose account this token opens.</summary>
    public Participant? FindByToken(string token) =>
        world.Database.Find("SELECT id FROM players WHERE token = ?1", LoginToken.HashOf(token)) is string id ? Find(id) : null;

    /// <summary>Lets another token open an account, unless that one opens an account already.</summary>
    public void ChangeToken(string from, string to) =>
        world.Database.Change("UPDATE OR IGNORE players SET token = ?2 WHERE token = ?1", LoginToken.HashOf(from), LoginToken.HashOf(to));

    /// <summary>Makes a deed idempotent: true the first time that it is counted, however often word of it arrives.</summary>
    /// <param name="deed">Names it among everything that ever happens: "code:" + code + player.</param>
    public bool Once(string deed) => world.Database.Change("INSERT OR IGNORE INTO deeds VALUES (?1)", deed) > 0;

    /// <summary>Does something that cannot be taken back, once everything is stored.</summary>
    public void Afterwards(Action action) => _afterwards.Add(action);

    /// <summary>Tells a player something once everything is stored, before the request is answered. Nobody hears it when he is not there.</summary>
    public void Send<T>(string playerId, Push<T> push, T message) where T : IMessage<T>, new()
    {
        // Handlers may go on to change the message.
        var told = message.Clone();
        Afterwards(() => world.Sessions.Find(playerId)?.Send(push, told));
    }

    public void Revoke()
    {
        IsRevoked = true;
        _afterwards.Clear();
    }

    /// <exception cref="RequestException">The address fills the disk.</exception>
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

    /// <summary>Counts something that a player does, whose address as well gets no more than a crowd of players; false when it was too much.</summary>
    /// <param name="deed">Names it among everything that has a limit.</param>
    public bool Count(string deed, string playerId, RateLimit limit) =>
        Allows(deed, playerId, limit)
        && world.Limiter.Take($"{deed}:{playerId}", limit)
        && (origin == null || world.Limiter.Take($"{deed}:{origin}", OfCrowd(limit)));

    /// <summary>Whether a player may do something once more.</summary>
    /// <inheritdoc cref="Count"/>
    public bool Allows(string deed, string playerId, RateLimit limit) =>
        world.Limiter.Allows($"{deed}:{playerId}", limit) && (origin == null || world.Limiter.Allows($"{deed}:{origin}", OfCrowd(limit)));

    /// <remarks>Everything is stored by then, and whoever asked has to hear so, whatever becomes of the rest.</remarks>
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
                world.Options.Report("Something was stored, but not all that follows from it has happened", fault);
            }
        }
    }

    private static RateLimit OfCrowd(RateLimit limit) => limit with { Most = Crowd * limit.Most };

    /// <summary>Makes an account that is opened by whoever has the token with this hash.</summary>
    public Participant Create(string playerId, byte[] tokenHash)
    {
        var player = Participant.Create(world, this, playerId, tokenHash);
        _players.Add(playerId, player);
        return player;
    }
}
