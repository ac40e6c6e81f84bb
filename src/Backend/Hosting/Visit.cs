using Backend.Storage;
using Game.Account;
using Game.Account.Routes;
using Google.Protobuf;

namespace Backend.Hosting;

/// <summary>One request of a player: his account, the time, chance, and everybody else.</summary>
/// <remarks>A handler takes it as its one constructor argument. When the handler throws, nothing has happened.</remarks>
internal sealed class Visit(Transaction transaction, Participant player)
{
    /// <summary>Who asks.</summary>
    public Participant Player => player;

    public PlayerAccount Account => player.Account;

    /// <summary>What happens whole or not at all, for helpers that serve more than visits.</summary>
    public Transaction Transaction => transaction;

    /// <inheritdoc cref="Transaction.Now"/>
    public long Now => transaction.Now;

    public AccountServerOptions Options => transaction.World.Options;

    /// <summary>What a feature has for players in the course of time; nothing when nobody has planned it.</summary>
    public T? GetPlan<T>() where T : class, IMessage => Options.Plans.OfType<T>().FirstOrDefault();

    /// <inheritdoc cref="Transaction.Random"/>
    public Random Random => transaction.Random;

    /// <inheritdoc cref="Transaction.Database"/>
    public Database Database => transaction.Database;

    /// <inheritdoc cref="Transaction.Find"/>
    public Participant? Find(string playerId) => transaction.Find(playerId);

    /// <inheritdoc cref="Transaction.Once"/>
    public bool Once(string deed) => transaction.Once(deed);

    /// <summary>Counts something that the player does, and refuses it when it was too much.</summary>
    /// <inheritdoc cref="Transaction.Count"/>
    /// <exception cref="RequestException">Not so often.</exception>
    public void Limit(string deed, RateLimit limit)
    {
        if (!transaction.Count(deed, player.Id, limit))
            throw new RequestException(QuenzaCodes.TooMany, $"Too often: {deed}");
    }

    /// <summary>Refuses what the player has done too often already, and counts nothing.</summary>
    /// <inheritdoc cref="Limit"/>
    public void CheckLimit(string deed, RateLimit limit)
    {
        if (!transaction.Allows(deed, player.Id, limit))
            throw new RequestException(QuenzaCodes.TooMany, $"Too often: {deed}");
    }

    /// <inheritdoc cref="Transaction.Shared"/>
    public T Shared<T>() where T : class => transaction.Shared<T>();

    /// <inheritdoc cref="Transaction.Afterwards"/>
    public void Afterwards(Action action) => transaction.Afterwards(action);

    /// <summary>Tells the player something, before he gets his answer.</summary>
    public void Send<T>(Push<T> push, T message) where T : IMessage<T>, new() => player.Send(push, message);
}
