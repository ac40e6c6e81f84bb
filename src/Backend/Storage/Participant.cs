using Backend.Hosting;
using Backend.Players;
using Game.Account;
using Game.Account.Routes;
using Google.Protobuf;

namespace Backend.Storage;

/// <summary>A player whose account takes part in a transaction.</summary>
internal sealed class Participant
{
    private readonly World _world;
    private readonly Transaction _transaction;
    private readonly long _key;
    private readonly HashSet<ISection> _touched = [];
    private bool _isErased;

    private Participant(World world, Transaction transaction, long key, string id)
    {
        (_world, _transaction, _key, Id) = (world, transaction, key, id);
        Account = new PlayerAccount(world.Config, Read);
        Account.SectionTouched += section => _touched.Add(section);
    }

    public string Id { get; }

    /// <summary>The account. Its sections are read when first accessed, and stored if they were touched.</summary>
    public PlayerAccount Account { get; }

    /// <summary>The hash of the account's login token.</summary>
    public byte[] TokenHash => (byte[])_world.Database.Find("SELECT token FROM players WHERE key = ?1", _key)!;

    /// <summary>True if the player has ever finished a match, which distinguishes players from mass-made accounts.</summary>
    public bool HasPlayed => Account.Get<PlayerRecord>().Data.LastMatch.Length > 0;

    public bool IsOnline => _world.Sessions.Find(Id) != null;

    public static Participant? Open(World world, Transaction transaction, string id)
    {
        if (world.Database.Read("SELECT key, version FROM players WHERE id = ?1", static row => (Key: row.GetInt64(0), Version: row.GetInt32(1)), id) is not [var found])
            return null;

        var player = new Participant(world, transaction, found.Key, id);
        var steps = world.Options.AccountSteps;
        if (found.Version < steps.Count)
        {
            foreach (var step in steps.Skip(found.Version))
                step(player.Account);

            world.Database.Change("UPDATE players SET version = ?2 WHERE key = ?1", found.Key, steps.Count);
        }

        return player;
    }

    public static Participant Create(World world, Transaction transaction, string id, byte[] tokenHash)
    {
        world.Database.Change("INSERT INTO players (id, token, version) VALUES (?1, ?2, ?3)", id, tokenHash, world.Options.AccountSteps.Count);
        return new Participant(world, transaction, (long)world.Database.Find("SELECT last_insert_rowid()")!, id);
    }

    /// <inheritdoc cref="Transaction.Send{T}"/>
    public void Send<T>(Push<T> push, T message) where T : IMessage<T>, new() => _transaction.Send(Id, push, message);

    public void Erase()
    {
        _world.Database.Change("DELETE FROM sections WHERE player = ?1", _key);
        _world.Database.Change("DELETE FROM players WHERE key = ?1", _key);

        // Deeds such as "code:OTTERS:PLAYER" end with the player's id.
        _world.Database.Change("DELETE FROM deeds WHERE substr(id, -length(?1)) = ?1", Id);
        _isErased = true;
    }

    public void Store()
    {
        if (_isErased)
            return;

        if (_touched.Count > 0)
        {
            foreach (var part in Parts<IChangePart>.Make(new Visit(_transaction, this)))
                part.Follow(_touched);
        }

        foreach (var section in _touched)
        {
            _world.Database.Change(
                "INSERT INTO sections VALUES (?1, ?2, ?3) ON CONFLICT DO UPDATE SET data = excluded.data",
                _key, section.Name, section.Message.ToByteArray());
        }

        if (_world.Options.IsForTests)
            CheckTouches();
    }

    /// <summary>A section as it is stored, without parsing it; null if it is not stored.</summary>
    public ByteString? Read(string section) =>
        _world.Database.Find("SELECT data FROM sections WHERE player = ?1 AND name = ?2", _key, section) is byte[] data ? UnsafeByteOperations.UnsafeWrap(data) : null;

    /// <summary>Throws if a section was changed without a call of Touch(), since that change would be lost.</summary>
    private void CheckTouches()
    {
        foreach (var section in Account.Sections.Except(_touched))
        {
            var message = section.Message;
            if (!message.Descriptor.Parser.ParseFrom(Read(section.Name) ?? ByteString.Empty).Equals(message))
                throw new InvalidOperationException($"{section.Name} has changed, but nobody has called Touch().");
        }
    }
}
