using Backend.Hosting;
using Game.Account.Connection;
using Game.Account.Routes;
using Google.Protobuf;

namespace Backend.Storage;

/// <summary>Everything that one request reads and changes: it is stored whole, or nothing of it is.</summary>
/// <remarks>No other one runs meanwhile, so whoever changes two accounts need not think of locks. Nothing in it may wait.</remarks>
internal sealed class Transaction(World world)
{
    private readonly Dictionary<string, Participant> _players = [];
    private readonly List<Action> _afterwards = [];

    /// <summary>The time in Unix seconds, which does not pass meanwhile.</summary>
    public long Now { get; } = world.ReadTime();

    public Random Random => world.Options.Random;

    /// <summary>For tables of a feature's own. Accounts are stored by themselves.</summary>
    public Database Database => world.Database;

    /// <inheritdoc cref="Hosting.World.Get"/>
    public T Shared<T>() where T : class => world.Get<T>();

    public World World => world;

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

    /// <summary>True the first time that something is counted, however often word of it arrives.</summary>
    /// <param name="deed">Names it among everything that ever happens: "code:" + code + player.</param>
    public bool Once(string deed) => world.Database.Change("INSERT OR IGNORE INTO deeds VALUES (?1)", deed) > 0;

    /// <summary>Whether <see cref="Once"/> has noted something, and nobody has taken it since.</summary>
    public bool Did(string deed) => world.Database.Find("SELECT 1 FROM deeds WHERE id = ?1", deed) != null;

    /// <summary>True when something was noted before; it is not any more.</summary>
    public bool Take(string deed) => world.Database.Change("DELETE FROM deeds WHERE id = ?1", deed) > 0;

    /// <summary>Does something that cannot be taken back, once everything is stored.</summary>
    public void Afterwards(Action action) => _afterwards.Add(action);

    /// <summary>Tells a player something once everything is stored, before the request is answered. Nobody hears it when he is not there.</summary>
    public void Send<T>(string playerId, Push<T> push, T message) where T : IMessage<T>, new()
    {
        // Handlers may go on to change the message.
        var told = message.Clone();
        Afterwards(() => world.Sessions.Find(playerId)?.Send(push, told));
    }

    public void Store()
    {
        foreach (var player in _players.Values)
            player.Store();
    }

    public void Finish()
    {
        foreach (var action in _afterwards)
            action();
    }

    /// <summary>Makes an account that is opened by whoever has the token with this hash.</summary>
    public Participant Create(string playerId, byte[] tokenHash)
    {
        var player = Participant.Create(world, this, playerId, tokenHash);
        _players.Add(playerId, player);
        return player;
    }
}
