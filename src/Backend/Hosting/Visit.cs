using Backend.Storage;
using Game.Account;
using Game.Account.Routes;
using Google.Protobuf;

namespace Backend.Hosting;

/// <summary>One request of a player, with access to the player's account, the time, random numbers and other players.</summary>
/// <remarks>A handler takes it as its only constructor argument. When the handler throws, all changes are rolled back.</remarks>
internal sealed class Visit(Transaction transaction, Participant player)
{
    /// <summary>The player who sent the request.</summary>
    public Participant Player => player;

    public PlayerAccount Account => player.Account;

    /// <summary>The transaction that this request belongs to, for helpers that also run outside requests.</summary>
    public Transaction Transaction => transaction;

    /// <inheritdoc cref="Transaction.Now"/>
    public long Now => transaction.Now;

    public AccountServerOptions Options => transaction.World.Options;

    /// <summary>A feature's plan, such as its schedule; null if the server has none.</summary>
    public T? GetPlan<T>() where T : class, IMessage => Options.Plans.OfType<T>().FirstOrDefault();

    /// <inheritdoc cref="Transaction.Random"/>
    public Random Random => transaction.Random;

    /// <inheritdoc cref="Transaction.Database"/>
    public Database Database => transaction.Database;

    /// <inheritdoc cref="Transaction.Find"/>
    public Participant? Find(string playerId) => transaction.Find(playerId);

    /// <inheritdoc cref="Transaction.Once"/>
    public bool Once(string deed) => transaction.Once(deed);

    /// <summary>Counts an action of the player, and refuses it beyond the limit.</summary>
    /// <inheritdoc cref="Transaction.Count"/>
    /// <exception cref="RequestException">The limit is reached.</exception>
    public void Limit(string deed, RateLimit limit)
    {
        if (!transaction.Count(deed, player.Id, limit))
            throw new RequestException(QuenzaCodes.TooMany, $"Too often: {deed}");
    }

    /// <summary>Refuses an action beyond the limit, without counting it.</summary>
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

    /// <summary>Sends the player a message that arrives before the answer to the request.</summary>
    public void Send<T>(Push<T> push, T message) where T : IMessage<T>, new() => player.Send(push, message);
}
